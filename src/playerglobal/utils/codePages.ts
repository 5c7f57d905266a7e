// Text in code pages other than UTF-8. The host reads them all but writes none: its decoder, turned around, is our table.

const tables = new Map<string, Map<string, number[]>>();

function table(codePage: string): Map<string, number[]> {
  const decoder = new TextDecoder(codePage, { fatal: true, ignoreBOM: true });
  let found = tables.get(decoder.encoding);
  if (found) return found;
  found = new Map();
  const add = (...bytes: number[]): boolean => {
    try {
      const text = decoder.decode(Uint8Array.from(bytes));
      if (!found?.has(text)) found?.set(text, bytes);
      return true;
    } catch {
      return false;
    }
  };
  for (let first = 0; first < 256; first++)
    if (!add(first)) for (let second = 0; second < 256; second++) add(first, second);
  tables.set(decoder.encoding, found);
  return found;
}

const UNKNOWN = [0x3f]; // a question mark

export const decodeText = (bytes: Uint8Array, codePage: string): string => new TextDecoder(codePage).decode(bytes);

export function encodeText(text: string, codePage: string): Uint8Array {
  const { encoding } = new TextDecoder(codePage);
  if (encoding === 'utf-8') return new TextEncoder().encode(text);
  if (encoding.startsWith('utf-16')) {
    const view = new DataView(new ArrayBuffer(text.length * 2));
    for (let i = 0; i < text.length; i++) view.setUint16(i * 2, text.charCodeAt(i), encoding === 'utf-16le');
    return new Uint8Array(view.buffer);
  }
  const bytes = table(encoding);
  return Uint8Array.from([...text].flatMap((character) => bytes.get(character) ?? UNKNOWN));
}
