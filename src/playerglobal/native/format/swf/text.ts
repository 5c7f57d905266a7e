// Pieces of the text forms of tags and records: one line, then further lines, each level indented by two more blanks.
import type { uint } from '../../../../kernel/asc';

export const hex = (value: uint, digits = 1): string => (value >>> 0).toString(16).padStart(digits, '0');
export const newLine = (indent: uint): string => `\n${' '.repeat(indent)}`;
