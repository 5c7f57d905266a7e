// Reduces a font to the letters that players read and type: those of all languages with Latin letters, including
// Vietnamese.
import subsetFont from 'subset-font';

const RANGES = [
  [0x20, 0x7e],
  [0xa0, 0x17f],
  [0x1a0, 0x1a1], // o with horn
  [0x1af, 0x1b0], // u with horn
  [0x218, 0x21b], // Romanian
  [0x300, 0x323], // combining accents
  [0x1ea0, 0x1ef9],
  [0x2013, 0x2026], // dashes, quotation marks, bullet, ellipsis
  [0x2039, 0x203a],
  [0x20ac, 0x20ac],
  [0x2122, 0x2122],
] as const;
const LETTERS = RANGES.map(([first, last]) =>
  String.fromCharCode(...Array.from({ length: last - first + 1 }, (_, i) => first + i)),
).join('');

/** Returns the reduced font file. Besides the letters, it keeps what the codec module reads, such as kerning. */
export const subset = (file: Uint8Array): Promise<Uint8Array> =>
  subsetFont(Buffer.from(file), LETTERS, {
    targetFormat: 'truetype',
    keepFeatures: ['kern'],
    noHinting: true,
    noLayoutClosure: true,
  });
