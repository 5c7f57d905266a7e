// Parses XML with the library saxes. The nodes are created by the function `make`.
import { SaxesParser } from 'saxes';
import { ASTypeError } from '../../kernel/asc';
import type { E4XNode, NodeKind } from './E4XNode';
import { QName } from './QName';

/** Defines which parts of a document are ignored. */
export interface ReadingSettings {
  readonly ignoreComments: boolean;
  readonly ignoreProcessingInstructions: boolean;
  /**
   * Also trims text with other content: `<a> x </a>` then gives "x", and text or CDATA of white
   * space alone creates no node.
   */
  readonly ignoreWhitespace: boolean;
}
/** The maximum depth of elements. Deeper documents would cause a stack overflow in recursive functions. */
const MAX_DEPTH = 1000;
type MakeNode = (kind: NodeKind, name: QName | null, value: string) => E4XNode;

function qualified({ uri = '', local = '', prefix = '' }): QName {
  const name = new QName(uri, local);
  if (prefix) name._prefix = prefix;
  return name;
}

/** Parses a document and returns its root element. */
export function parse(text: string, settings: ReadingSettings, make: MakeNode): E4XNode {
  const { ignoreComments, ignoreProcessingInstructions, ignoreWhitespace } = settings;
  const parser = new SaxesParser({ xmlns: true });
  // The elements whose end tag is still to come, outermost first. Its length is the current depth.
  const open: E4XNode[] = [];
  let current: E4XNode | undefined;
  let root: E4XNode | undefined;
  parser.on('opentag', (tag) => {
    // `fail` calls the error handler below, which throws, so element 1001 of a nested chain is
    // never created.
    if (open.length === MAX_DEPTH) parser.fail('elements are nested too deeply.');
    const element = make('element', qualified(tag), '');
    for (const name in tag.attributes) {
      const attribute = tag.attributes[name]!;
      element.__add(make('attribute', qualified(attribute), attribute.value));
    }
    current?.__add(element);
    root ??= element;
    current = element;
    open.push(element);
  });
  parser.on('closetag', () => {
    open.pop();
    // Undefined again after the root's end tag, so `current?.` drops comments and processing
    // instructions that follow the root.
    current = open[open.length - 1];
  });
  parser.on('text', (raw) => {
    const value = ignoreWhitespace ? raw.trim() : raw;
    if (value) current?.__add(make('text', null, value));
  });
  parser.on('cdata', (raw) => {
    const value = ignoreWhitespace ? raw.trim() : raw;
    if (!value) return;
    // The markers stay in the value because `escapeElement` in print.ts finds the section by them
    // and leaves it unescaped.
    const section = make('text', null, `<![CDATA[${value}]]>`);
    section.__isCData = true;
    current?.__add(section);
  });
  if (!ignoreComments) parser.on('comment', (value) => current?.__add(make('comment', null, value)));
  if (!ignoreProcessingInstructions)
    parser.on('processinginstruction', ({ target, body }) =>
      current?.__add(make('processing-instruction', new QName(target), body)),
    );
  parser.on('error', ({ message }) => {
    throw new ASTypeError(`XML parser failure: ${message}`, 1090);
  });
  // `close` reports unclosed elements and a missing root as errors. The handler throws for them,
  // so `root` is set when the next line is reached.
  parser.write(text).close();
  return root!;
}
