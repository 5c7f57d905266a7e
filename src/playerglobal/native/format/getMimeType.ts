import { ByteArray } from '../../utils/ByteArray';

const LESS = 0x3c;
const GREATER = 0x3e;
const QUESTION = 0x3f;
const EXCLAMATION = 0x21;
const DASHES = [0x2d, 0x2d];
const SPACES = [0x0a, 0x0d, 0x09, 0x20];
const BYTE_ORDER_MARK = [0xef, 0xbb, 0xbf];
const SVG = [0x73, 0x76, 0x67];
const UNKNOWN = 'application/octet-stream';

const SIGNATURES: readonly (readonly [type: string, ...bytes: number[]])[] = [
  ['application/x-shockwave-flash', 0x46, 0x57, 0x53],
  ['application/x-shockwave-flash', 0x43, 0x57, 0x53],
  ['application/x-shockwave-flash', 0x5a, 0x57, 0x53],
  ['image/jpeg', 0xff, 0xd8, 0xff],
  ['image/vnd.ms-photo', 0x49, 0x49, 0xbc],
  ['image/gif', 0x47, 0x49, 0x46],
  ['image/png', 0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a],
  ['audio/mpeg', 0x49, 0x44, 0x33],
  ['audio/mpeg', 0xff, 0xe3],
  ['audio/mpeg', 0xff, 0xf3],
  ['audio/mpeg', 0xff, 0xfa],
  ['audio/mpeg', 0xff, 0xfb],
];

const holds = (bytes: Uint8Array, at: number, wanted: readonly number[]): boolean =>
  wanted.every((byte, i) => bytes[at + i] === byte);

/**
 * Returns the index of the ">" that ends an XML instruction, declaration or comment, or -1 if it is missing. Skips
 * markup inside declarations and comments.
 */
function findEnd(bytes: Uint8Array, at: number): number {
  if (bytes[at + 1] === QUESTION) return bytes.indexOf(GREATER, at);
  const isComment = holds(bytes, at + 2, DASHES);
  let open = 0;
  for (let i = at; i < bytes.length; i++) {
    if (bytes[i] === LESS) open++;
    else if (bytes[i] === GREATER && (isComment ? holds(bytes, i - 2, DASHES) : --open === 0)) return i;
  }
  return -1;
}
/** Returns the index of the "<" with which the root element of an XML text begins, or -1 if there is none. */
function findRoot(bytes: Uint8Array): number {
  let at = 0;
  while (at < bytes.length) {
    if (SPACES.includes(bytes[at]!)) at++;
    else if (holds(bytes, at, BYTE_ORDER_MARK)) at += BYTE_ORDER_MARK.length;
    else if (bytes[at] !== LESS) return -1;
    else if (bytes[at + 1] !== QUESTION && bytes[at + 1] !== EXCLAMATION) return at;
    else {
      const end = findEnd(bytes, at);
      if (end < 0) return -1;
      at = end + 1;
    }
  }
  return -1;
}
function endsInMarkup(bytes: Uint8Array): boolean {
  let last = bytes.length - 1;
  while (SPACES.includes(bytes[last]!)) last--;
  return bytes[last] === GREATER;
}

/** Detects the MIME type of a file from its content. */
export function getMimeType(file: unknown): string {
  let bytes: Uint8Array;
  if (file instanceof ByteArray) bytes = file.__bytes;
  else if (ArrayBuffer.isView(file)) bytes = new Uint8Array(file.buffer, file.byteOffset, file.byteLength);
  else if (file instanceof ArrayBuffer) bytes = new Uint8Array(file);
  else return UNKNOWN;
  const signature = SIGNATURES.find(([, ...wanted]) => holds(bytes, 0, wanted));
  if (signature) return signature[0];
  const root = findRoot(bytes);
  if (root < 0) return UNKNOWN;
  if (holds(bytes, root + 1, SVG)) return 'image/svg-xml';
  return endsInMarkup(bytes) ? 'text/xml' : UNKNOWN;
}
