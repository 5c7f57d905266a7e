import { ASTypeError, toNumber } from '../../kernel/asc';
import type { E4XNode } from './E4XNode';
import { QName } from './QName';

export const isInteger = (text: string): boolean => String(Number(text) | 0) === text;
export const isNumeric = (text: string): boolean => !Number.isNaN(toNumber(text));
export const isAttributeName = (name: unknown): boolean => String(name).startsWith('@');

/**
 * Returns the part of a name by which nodes are searched: "a" for "a", "@a" and "prefix:a". If there is no name,
 * returns "*", which finds all nodes.
 */
export function localPart(name: unknown): string {
  if (name instanceof QName) return name._localName;
  const written = String(name || '*');
  const text = written.startsWith('@') ? written.slice(1) : written;
  if (isInteger(text)) throw new ASTypeError('invalid element name');
  return text.slice(text.lastIndexOf(':') + 1);
}
export const named = (nodes: readonly E4XNode[], local: string): E4XNode[] =>
  local === '*' ? nodes.slice() : nodes.filter((node) => node._name?._localName === local);
