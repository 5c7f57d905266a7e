// Helpers for `toString` of tags and records. Each nested level is indented by two more spaces.
import type { uint } from '../../../../kernel/asc';

/** Flag for `toString`: also print scenes, frames and layers. */
export const TIMELINE_STRUCTURE = 1;
/**
 * Flag for `toString`: print old (AVM1) scripts as assembler code with labels, such as "jump L1". Otherwise each
 * instruction is printed with its fields, such as "[ActionJump] BranchOffset: -12 [1]".
 */
export const AVM1_BYTECODE = 2;

export const hex = (value: uint, digits = 1): string => (value >>> 0).toString(16).padStart(digits, '0');
export const newLine = (indent: uint): string => `\n${' '.repeat(indent)}`;

/**
 * Returns a title and an indented line for each item, numbered from `first`. Returns an empty string if there are no
 * items.
 */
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
