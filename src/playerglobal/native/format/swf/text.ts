// Pieces of the text forms of tags and records: one line, then further lines, each level indented by two more blanks.
import type { uint } from '../../../../kernel/asc';

/** Flags for the text form: scenes, frames and layers too; old scripts as listings. */
export const TIMELINE_STRUCTURE = 1;
export const AVM1_BYTECODE = 2;

export const hex = (value: uint, digits = 1): string => (value >>> 0).toString(16).padStart(digits, '0');
export const newLine = (indent: uint): string => `\n${' '.repeat(indent)}`;

/** A title and, further in, a line for each item, numbered from `first`; nothing for an empty list. */
export function listing<T extends { toString(indent: uint, flags: uint): string }>(
  title: string,
  items: readonly T[] | null,
  indent: uint,
  flags: uint = 0,
  first: uint = 0,
): string {
  if (!items?.length) return '';
  const lines = items.map((item, i) => `${newLine(indent + 2)}[${i + first}] ${item.toString(indent + 2, flags)}`);
  return `${newLine(indent)}${title}:${lines.join('')}`;
}
