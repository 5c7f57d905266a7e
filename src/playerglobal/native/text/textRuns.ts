// Reads and changes the runs of a text field, which are the stretches of text that have their own format.

import type { int } from '../../../kernel/asc';
import type { TextField } from '../../text/TextField';
import { TextFormat } from '../../text/TextFormat';
import { TextRange } from './TextRange';

const startOf = ({ _start }: TextRange): int => Math.max(_start, 0);
const endOf = ({ _end }: TextRange, text: string): int => (_end < 0 ? text.length : _end);

/**
 * Returns a format with the properties that all characters from `begin` up to `end` have in common. The other
 * properties are null.
 */
export function getCommonFormat(field: TextField, begin: int, end: int): TextFormat {
  const { _text: text, _defaultTextFormat: plain, _customRanges } = field;
  if (!text) return new TextFormat();
  const last = end < 0 ? text.length : Math.min(end, text.length);
  const formats: TextFormat[] = [];
  let at = begin;
  for (const run of _customRanges) {
    const start = startOf(run);
    const stop = endOf(run, text);
    if (start >= last || stop <= begin) continue;
    if (start > at) formats.push(plain);
    formats.push(run._format);
    at = stop;
  }
  if (at < last || !formats.length) formats.push(plain);
  const common = (formats[0] as TextFormat).__clone();
  for (const format of formats) TextFormat.__intersect(common, format);
  return common;
}
export function getFormatOfChar({ _text, _customRanges, _defaultTextFormat }: TextField, index: int): TextFormat {
  const run = _customRanges.find((r) => index >= startOf(r) && index < endOf(r, _text));
  return run?._format ?? _defaultTextFormat;
}

/**
 * Returns the runs of a field after changing the format of the characters from `begin` up to `end`. Properties of
 * `format` that are null stay as they are. If `end` is -1, the range extends to the end of the text.
 */
export function applyFormat(field: TextField, format: TextFormat, begin: int, end: int): readonly TextRange[] {
  const { _text: text, _defaultTextFormat: plain } = field;
  const last = end < 0 ? text.length : Math.min(end, text.length);
  if (last <= begin) return field._customRanges;
  const runs: TextRange[] = [];
  const add = (base: TextFormat, start: int, stop: int, change: TextFormat | null, isOpen = false): void => {
    if (stop <= start) return;
    const own = base.__clone();
    if (change) TextFormat.__assign(own, change);
    runs.push(new TextRange(own.__validate().__setEmbedFonts(field._embedFonts), start, isOpen ? -1 : stop));
  };
  let at = begin;
  for (const run of field._customRanges) {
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
