// Parses style sheets into rule records. It never throws: text that can't be parsed is skipped or marked as
// `defective`.
export interface CSSDeclaration {
  key: string;
  value: string;
  /** Set if the declaration has no colon. */
  defective?: true;
}
export interface CSSRule {
  selector: string;
  type?: string;
  comments?: string;
  rules?: CSSDeclaration[];
  children?: CSSRule[];
  styles?: string;
}

const COMMENT_OR_QUOTED = /\/\*[\s\S]*?\*\/|"(?:\\[\s\S]|[^"\\])*"|'(?:\\[\s\S]|[^'\\])*'/g;
const COMMENT = /\/\*[\s\S]*?\*\//g;
const STATEMENTS = { charset: /@charset [^;\n]*;/g, imports: /@import [^;\n]*;/g };
const WITH_CHILDREN = new Set(['media', 'supports', 'keyframes', 'page']);

/**
 * Replaces comments and quoted strings by spaces. Braces and semicolons are searched in the result, whose positions
 * match `text`.
 */
const blankOut = (text: string): string => text.replace(COMMENT_OR_QUOTED, (part) => ' '.repeat(part.length));
const trimLines = (text: string): string =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .join('\n');

export const css = {
  parse: (text: string): CSSRule[] => parseRules(text.replace(/\r\n/g, '\n')),
};

function parseRules(text: string): CSSRule[] {
  const found: CSSRule[] = [];
  let mask = blankOut(text);
  // These statements are taken out before the blocks are searched, so their records come first
  // wherever they stand in the text.
  for (const [type, pattern] of Object.entries(STATEMENTS))
    mask = mask.replace(pattern, (statement: string, at: number) => {
      found.push({ selector: `@${type}`, type, styles: text.slice(at, at + statement.length) });
      // Spaces of equal length keep the positions in `text` and `mask` aligned, and keep the
      // statement out of the next selector.
      text = text.slice(0, at) + ' '.repeat(statement.length) + text.slice(at + statement.length);
      return ' '.repeat(statement.length);
    });
  const ends = endsOfBlocks(mask);
  let at = 0;
  // After a parsed block the search goes on behind its `}`, which skips nested blocks. After an
  // unclosed `{` it moves on by one character but `at` stays, so the skipped text joins the next
  // selector.
  for (let open = mask.indexOf('{'); open >= 0; open = mask.indexOf('{', Math.max(at, open + 1))) {
    const close = ends.get(open);
    if (close === undefined) continue;
    found.push(parseRule(text.slice(at, open), text.slice(open + 1, close)));
    at = close + 1;
  }
  return found;
}
/** Maps the position of each "{" to that of its "}". Unclosed blocks are missing. */
function endsOfBlocks(mask: string): Map<number, number> {
  const ends = new Map<number, number>();
  const open: number[] = [];
  for (let i = 0; i < mask.length; i++) {
    // The innermost open brace is on top of the stack. A `}` without an open block is ignored.
    if (mask[i] === '{') open.push(i);
    else if (mask[i] === '}' && open.length) ends.set(open.pop()!, i);
  }
  return ends;
}

function parseRule(prelude: string, body: string): CSSRule {
  const rule: CSSRule = { selector: trimLines(prelude.replace(COMMENT, '')) };
  const [comment] = prelude.match(COMMENT) ?? [];
  if (comment) rule.comments = comment;
  const type = rule.selector.match(/^[\s\S]*@([a-z_-][\w-]*)/i)?.[1];
  if (type) rule.type = type;
  if (type && WITH_CHILDREN.has(type)) rule.children = parseRules(body);
  else rule.rules = parseDeclarations(body.replace(COMMENT, ''));
  return rule;
}

function parseDeclarations(body: string): CSSDeclaration[] {
  const found: CSSDeclaration[] = [];
  const mask = blankOut(body);
  for (let start = 0; start < body.length; ) {
    const next = mask.indexOf(';', start);
    const end = next < 0 ? body.length : next;
    const colon = mask.indexOf(':', start);
    const oneLine = (from: number) => trimLines(body.slice(from, end)).replace(/\n/g, ' ');
    // A colon behind the semicolon belongs to a later declaration. In "odd; a: b" the semicolon is
    // at 3 and the colon at 6, so "odd" is defective.
    if (colon < 0 || colon >= end) {
      const value = oneLine(start);
      if (value) found.push({ key: '', value, defective: true });
    } else {
      const key = body.slice(start, colon).trim();
      const value = oneLine(colon + 1);
      // A declaration with an empty key or value, such as "color:", is dropped without a mark.
      if (key && value) found.push({ key, value });
    }
    start = end + 1;
  }
  return found;
}
