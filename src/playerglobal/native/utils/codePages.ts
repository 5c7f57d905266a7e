// Converts between text and bytes, in UTF-8 and in older encodings (code pages).

const UTF8 = 'utf-8';
const encoder = new TextEncoder();
const decoder = new TextDecoder();
const scratch = new Uint8Array(4096);
const SHORT = 64; // texts with up to this many bytes are decoded without `TextDecoder`

export function decodeText(bytes: Uint8Array, codePage: string): string {
  if (codePage !== UTF8) return new TextDecoder(codePage).decode(bytes);
  // faster than `TextDecoder` for short texts, which usually contain only ASCII characters
  let text = '';
  if (bytes.length <= SHORT) for (const byte of bytes) if (byte < 128) text += String.fromCharCode(byte);
  return text.length === bytes.length ? text : decoder.decode(bytes);
}

/** Converts a text to bytes. The returned array is reused by the next call. */
export function encodeText(text: string, codePage: string): Uint8Array {
  return codePage === UTF8 ? encodeUtf8(text) : encodeLegacy(text, codePage);
}
function encodeUtf8(text: string): Uint8Array {
  if (text.length * 3 > scratch.length) return encoder.encode(text);
  let size = 0;
  for (; size < text.length; size++) {
    const code = text.charCodeAt(size);
    if (code > 127) return encoder.encode(text);
    scratch[size] = code;
  }
  return scratch.subarray(0, size);
}

/**
 * Contains the bytes for each character of an older encoding. Browsers can decode these encodings, but not encode them.
 * So the table is created by decoding all possible combinations of bytes.
 */
class Table {
  private readonly bytes = new Map<string, readonly number[]>();
  private readonly decoder: TextDecoder;
  constructor(private readonly encoding: string) {
    this.decoder = new TextDecoder(encoding, { fatal: true, ignoreBOM: true });
    for (let first = 0; first < 256; first++)
      if (!this.add([first])) for (let second = 0; second < 256; second++) this.add([first, second]);
  }
  /** Adds the character for these bytes. Returns false if they don't form a complete character. */
  private add(bytes: readonly number[]): boolean {
    try {
      const text = this.decoder.decode(Uint8Array.from(bytes));
      if (!this.bytes.has(text)) this.bytes.set(text, bytes);
      return true;
    } catch {
      return false;
    }
  }
  /** Returns the bytes for a character, or undefined if the encoding doesn't contain it. */
  find(character: string): readonly number[] | undefined {
    const known = this.bytes.get(character);
    if (known || this.encoding !== 'gb18030') return known;
    const code = character.codePointAt(0)!;
    if (code > 0xffff) return fourBytes(code - 0x10000 + FIRST_ABOVE_16_BITS);
    if (!this.bytes.has('\x80')) for (let i = 0; i < LAST_OF_16_BITS; i++) this.add(fourBytes(i));
    return this.bytes.get(character);
  }
}
const tables = new Map<string, Table>();
function tableOf(encoding: string): Table {
  const table = tables.get(encoding) ?? new Table(encoding);
  tables.set(encoding, table);
  return table;
}
const QUESTION_MARK = [0x3f];

function encodeLegacy(text: string, codePage: string): Uint8Array {
  const { encoding } = new TextDecoder(codePage);
  if (encoding === UTF8) return encodeUtf8(text);
  if (encoding.startsWith('utf-16')) {
    const view = new DataView(new ArrayBuffer(text.length * 2));
    for (let i = 0; i < text.length; i++) view.setUint16(i * 2, text.charCodeAt(i), encoding === 'utf-16le');
    return new Uint8Array(view.buffer);
  }
  if (encoding === 'iso-2022-jp') return encodeInModes(text);
  const table = tableOf(encoding);
  return Uint8Array.from([...text].flatMap((character) => table.find(character) ?? QUESTION_MARK));
}

/**
 * In the encoding gb18030, characters with four bytes are numbered. Characters with Unicode values below 0x10000 have
 * the numbers up to `LAST_OF_16_BITS`, those above have the numbers from `FIRST_ABOVE_16_BITS` on.
 */
const LAST_OF_16_BITS = 39420;
const FIRST_ABOVE_16_BITS = 189000;
/** Returns the bytes of the character with this number among the four-byte characters of gb18030. */
const fourBytes = (number: number): number[] => [
  0x81 + Math.trunc(number / 12600),
  0x30 + (Math.trunc(number / 1260) % 10),
  0x81 + (Math.trunc(number / 10) % 126),
  0x30 + (number % 10),
];

/**
 * In the encoding iso-2022-jp, these bytes switch to ASCII, and those of `TO_JAPANESE` to Japanese. Each Japanese
 * character has the same two bytes as in euc-jp, but without the highest bits.
 */
const TO_ASCII = [0x1b, 0x28, 0x42];
const TO_JAPANESE = [0x1b, 0x24, 0x42];
const TOP_BIT = 0x80;
/** Encodes a text in iso-2022-jp. */
function encodeInModes(text: string): Uint8Array {
  const table = tableOf('euc-jp');
  const bytes: number[] = [];
  let isJapanese = false;
  for (const character of text) {
    const found = table.find(character) ?? QUESTION_MARK;
    const isPair = found.length === 2 && found.every((byte) => byte > 0xa0);
    if (isPair !== isJapanese) bytes.push(...(isPair ? TO_JAPANESE : TO_ASCII));
    isJapanese = isPair;
    if (isPair) bytes.push(...found.map((byte) => byte - TOP_BIT));
    else bytes.push(...(found.length === 1 ? found : QUESTION_MARK));
  }
  if (isJapanese) bytes.push(...TO_ASCII);
  return Uint8Array.from(bytes);
}
