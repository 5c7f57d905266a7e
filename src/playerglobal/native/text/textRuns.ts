// Reads and changes the runs of a text field, which are the stretches of text that have their own format.

import type { int } from '../../../kernel/asc';
import { TextFormat } from '../../text/TextFormat';
import type { TextContent } from './TextContent';
import { TextRange } from './TextRange';

const startOf = ({ _start }: TextRange): int => Math.max(_start, 0);
const endOf = ({ _end }: TextRange, text: string): int => (_end < 0 ? text.length : _end);

/**
 * Returns a format with the properties that all characters from `begin` up to `end` have in common. The other
 * properties are null.
 */
export function getCommonFormat(content: TextContent, begin: int, end: int): TextFormat {
  const { text, defaultTextFormat: plain, customRanges } = content;
  if (!text) return new TextFormat();
  const last = end < 0 ? text.length : Math.min(end, text.length);
  const formats: TextFormat[] = [];
  let at = begin;
  for (const run of customRanges) {
    const start = startOf(run);
    const stop = endOf(run, text);
    if (start >= last || stop <= begin) continue;
    if (start > at) formats.push(plain);
    formats.push(run._format);
    at = stop;
  }
  if (at < last || !formats.length) formats.push(plain);
  const common = formats[0]!.__clone();
  for (const format of formats) TextFormat.__intersect(common, format);
  return common;
}
export function getFormatOfChar({ text, customRanges, defaultTextFormat }: TextContent, index: int): TextFormat {
  const run = customRanges.find((r) => index >= startOf(r) && index < endOf(r, text));
  return run?._format ?? defaultTextFormat;
}

/**
 * Returns the runs of a field after changing the format of the characters from `begin` up to `end`. Properties of
 * `format` that are null stay as they are. If `end` is -1, the range extends to the end of the text.
 */
export function applyFormat(content: TextContent, format: TextFormat, begin: int, end: int): readonly TextRange[] {
  const { text, defaultTextFormat: plain } = content;
  const last = end < 0 ? text.length : Math.min(end, text.length);
  if (last <= begin) return content.customRanges;
  const runs: TextRange[] = [];
  const add = (base: TextFormat, start: int, stop: int, change: TextFormat | null, isOpen = false): void => {
    if (stop <= start) return;
    const own = base.__clone();
    if (change) TextFormat.__assign(own, change);
    runs.push(new TextRange(own.__validate().__setEmbedFonts(content.embedFonts), start, isOpen ? -1 : stop));
  };
  let at = begin;
  for (const run of content.customRanges) {
    const start = startOf(run);
    const stop = endOf(run, text);
    add(plain, at, Math.min(start, last), format);
    if (stop <= begin || start >= last) runs.push(run);
    else {
      const isWhole = start >= begin && stop <= last;
      add(run._format, start, begin, null);
      add(run._format, Math.max(start, begin), Math.min(stop, last), format, isWhole && run._end < 0);
      add(run._format, last, stop, null);
    }
    at = Math.max(at, Math.min(stop, last));
  }
  add(plain, at, last, format, end < 0);
  return runs;
}
