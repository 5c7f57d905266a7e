const MARK = 0xff;
const SOI = 0xd8;
const EOI = 0xd9;
const SOS = 0xda;

function join(...parts: readonly Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let end = 0;
  for (const part of parts) {
    bytes.set(part, end);
    end += part.length;
  }
  return bytes;
}
/**
 * Joins the JPEG tables and the picture of a film to one valid file. In films, both may have start and end markers, and
 * the first or last marker may be wrong or missing. Truncated pictures get an end marker, so that decoders show the
 * part that exists.
 */
export function joinJPEG(tables: Uint8Array | null, picture: Uint8Array): Uint8Array {
  const bytes = tables ? join(tables, picture) : picture;
  const parts: Uint8Array[] = [];
  let kept = 0;
  let hasStart = false;
  for (let at = 0; bytes[at] === MARK && bytes[at + 1] !== SOS; ) {
    const mark = bytes[at + 1];
    if (mark === EOI || (mark === SOI && hasStart)) {
      parts.push(bytes.subarray(kept, at));
      kept = at + 2;
    }
    hasStart ||= mark === SOI;
    at += 2;
    if (mark !== SOI && mark !== EOI) at += (bytes[at]! << 8) | bytes[at + 1]!;
  }
  if (!hasStart) return bytes;
  const isEnded = bytes[bytes.length - 2] === MARK && bytes[bytes.length - 1] === EOI;
  if (isEnded && !parts.length) return bytes;
  return join(...parts, bytes.subarray(kept), isEnded ? new Uint8Array() : new Uint8Array([MARK, EOI]));
}
