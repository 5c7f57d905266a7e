// Reads and changes the runs of a text field, which are the stretches of text that have their own format.

import type { int } from '../../../kernel/asc';
import { TextFormat } from '../../text/TextFormat';
import type { TextContent } from './TextContent';
import { TextRange } from './TextRange';

const endOf = ({ _end }: TextRange, text: string): int => (_end < 0 ? text.length : _end);

/** Divides the text into runs of one format: the field's custom ranges, and its default format between them. */
export function runsOf({ text, customRanges, defaultTextFormat: plain }: TextContent): TextRange[] {
  const runs: TextRange[] = [];
  let covered = 0;
  for (const { _format, _start, _end } of customRanges) {
    const start = Math.max(_start, covered);
    const end = _end < 0 ? text.length : Math.min(_end, text.length);
    if (end <= start) continue;
    if (start > covered) runs.push(new TextRange(plain, covered, start));
    runs.push(new TextRange(_format, start, end));
    covered = end;
  }
  if (covered < text.length || !runs.length) runs.push(new TextRange(plain, covered, text.length));
  return runs;
}
/**
 * Returns a format with the properties that all characters from `begin` up to `end` have in common. The other
 * properties are null.
 */
export function getCommonFormat(content: TextContent, begin: int, end: int): TextFormat {
  const { text, defaultTextFormat } = content;
  if (!text) return new TextFormat();
  const last = end < 0 ? text.length : Math.min(end, text.length);
  const runs = runsOf(content).filter(({ _start, _end }) => _start < last && _end > begin);
  const common = (runs[0]?._format ?? defaultTextFormat).__clone();
  for (const { _format } of runs) TextFormat.__intersect(common, _format);
  return common;
}
export function getFormatOfChar({ text, customRanges, defaultTextFormat }: TextContent, index: int): TextFormat {
  const run = customRanges.find((r) => index >= r._start && index < endOf(r, text));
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
    const { _start: start } = run;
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
