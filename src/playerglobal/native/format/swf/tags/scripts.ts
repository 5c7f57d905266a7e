// Compiled scripts. The code of a film comes from elsewhere, so these are written, never read.
import { BYTES, type Field, STRING } from '../layout';
import { tagOf } from './tagOf';

/**
 * A flag stored in 32 bits. Reading looks at the lowest bit alone, and writing gives 1 or 0.
 */
const LAZY: Field<boolean> = {
  initial: () => true,
  read: (data) => (data.readUI32() & 1) !== 0,
  write: (data, value) => data.writeUI32(value ? 1 : 0),
  copy: (value) => value,
};
/**
 * The pairs are in the order of the bytes: flag, name, code. `isOnlyWritten` keeps the class out
 * of the types that the factory creates, so type 82 is read as `TagUnknown`.
 */
export const TagDoABC = tagOf(
  'flash.__native.format.swf.tags::TagDoABC',
  { type: 82, version: 9, isOnlyWritten: true },
  [
    ['lazyInitializeFlag', LAZY],
    ['abcName', STRING],
    ['bytes', BYTES],
  ],
  ({ lazyInitializeFlag, abcName, bytes }) =>
    `Lazy: ${lazyInitializeFlag}, ${abcName ? `Name: ${abcName}, ` : ''}Length: ${bytes.length}`,
);
/**
 * Holds the code alone, without a flag or name ahead of it.
 */
export const TagDoABCDeprecated = tagOf(
  'flash.__native.format.swf.tags::TagDoABCDeprecated',
  { type: 72, version: 9, isOnlyWritten: true },
  [['bytes', BYTES]],
  ({ bytes }) => `Length: ${bytes.length}`,
);
