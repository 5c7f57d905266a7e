// Text as bytes: UTF-8, and the code pages of older systems.

const UTF8 = 'utf-8';
const encoder = new TextEncoder();
const decoder = new TextDecoder();
const scratch = new Uint8Array(4096);
const SHORT = 64;

export function decodeText(bytes: Uint8Array, codePage: string): string {
  if (codePage !== UTF8) return new TextDecoder(codePage).decode(bytes);
  // most texts are short and plain: the host would take several times as long
  let text = '';
  if (bytes.length <= SHORT) for (const byte of bytes) if (byte < 128) text += String.fromCharCode(byte);
  return text.length === bytes.length ? text : decoder.decode(bytes);
}

/** The bytes are good until the next call. */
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

/** The host reads all code pages but writes none: its decoder, turned around, is our table. */
const tables = new Map<string, Map<string, number[]>>();
function tableOf(encoding: string): Map<string, number[]> {
  let table = tables.get(encoding);
  if (table) return table;
  const decoder = new TextDecoder(encoding, { fatal: true, ignoreBOM: true });
  table = new Map();
  const add = (...bytes: number[]): boolean => {
    try {
      const text = decoder.decode(Uint8Array.from(bytes));
      if (!table?.has(text)) table?.set(text, bytes);
      return true;
    } catch {
      return false;
    }
  };
  for (let first = 0; first < 256; first++)
    if (!add(first)) for (let second = 0; second < 256; second++) add(first, second);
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
  const table = tableOf(encoding);
  return Uint8Array.from([...text].flatMap((character) => table.get(character) ?? QUESTION_MARK));
}
