// Makes the title font show capitals in place of small letters. So all headings look alike, although the game's code
// writes some in capitals and others not.

/**
 * Returns a font whose small letters look like capitals. `file` is a TrueType font. A new table of characters, appended
 * to the file, replaces the font's own.
 */
export function capitals(file: Uint8Array): Uint8Array {
  const font = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const entry = Array.from({ length: font.getUint16(4) }, (_, i) => 12 + 16 * i).find(
    (at) => font.getUint32(at) === 0x636d6170, // "cmap"
  );
  if (entry === undefined) throw new Error('the font has no table of characters');
  const glyphs = readGlyphs(font, font.getUint32(entry + 8));
  for (const code of [...glyphs.keys()]) {
    const capital = String.fromCharCode(code).toUpperCase();
    const glyph = capital.length === 1 && glyphs.get(capital.charCodeAt(0));
    if (glyph) glyphs.set(code, glyph);
  }
  const table = writeGlyphs(glyphs);
  const start = Math.ceil(file.length / 4) * 4;
  const made = new Uint8Array(start + Math.ceil(table.length / 4) * 4);
  made.set(file);
  made.set(table, start);
  const view = new DataView(made.buffer);
  let checksum = 0;
  for (let at = start; at < made.length; at += 4) checksum = (checksum + view.getUint32(at)) >>> 0;
  [checksum, start, table.length].forEach((value, i) => {
    view.setUint32(entry + 4 + 4 * i, value);
  });
  return made;
}

/** Returns the font's glyph numbers by character code. `cmap` is the byte offset of its table of characters. */
function readGlyphs(font: DataView, cmap: number): Map<number, number> {
  const glyphs = new Map<number, number>();
  for (let i = 0; i < font.getUint16(cmap + 2); i++) {
    const record = cmap + 4 + 8 * i;
    const at = cmap + font.getUint32(record + 4);
    // only character maps for Windows in format 4 are read
    if (font.getUint32(record) !== 0x30001 || font.getUint16(at) !== 4) continue;
    // The subtable divides the character codes into ranges, called segments. It consists of several lists, each with
    // two bytes for every segment.
    const bytesPerList = font.getUint16(at + 6);
    for (let segment = 0; segment < bytesPerList; segment += 2) {
      const value = (list: number) => font.getUint16(at + 14 + list * bytesPerList + (list ? 2 : 0) + segment);
      const [last, first, delta, range] = [value(0), value(1), value(2), value(3)];
      for (let code = first; code <= last && code < 0xffff; code++) {
        const place = at + 16 + 3 * bytesPerList + segment + range + 2 * (code - first);
        const glyph = range ? font.getUint16(place) : code;
        if (glyph) glyphs.set(code, (glyph + delta) & 0xffff);
      }
    }
  }
  return glyphs;
}
function writeGlyphs(glyphs: ReadonlyMap<number, number>): Uint8Array {
  const segments: { first: number; last: number; delta: number }[] = [];
  for (const [code, glyph] of [...glyphs].sort(([a], [b]) => a - b)) {
    const run = segments[segments.length - 1];
    const delta = (glyph - code) & 0xffff;
    if (run && run.last === code - 1 && run.delta === delta) run.last = code;
    else segments.push({ first: code, last: code, delta });
  }
  segments.push({ first: 0xffff, last: 0xffff, delta: 1 });
  const { length } = segments;
  const power = 2 ** Math.floor(Math.log2(length));
  const words = [
    ...[0, 1, 3, 1, 0, 12], // the table's header: it has a single subtable, for Windows
    ...[4, 16 + 8 * length, 0, 2 * length, 2 * power, Math.log2(power), 2 * (length - power)],
    ...segments.map(({ last }) => last),
    0,
    ...segments.map(({ first }) => first),
    ...segments.map(({ delta }) => delta),
    ...segments.map(() => 0),
  ];
  return new Uint8Array(words.flatMap((word) => [word >> 8, word & 0xff]));
}
