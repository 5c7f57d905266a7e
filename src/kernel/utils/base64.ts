// Base64 for the kernel: embedded files and the codec module. Characters outside the alphabet count as zero bits.
const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';
const CODE = new Uint8Array(256);
for (let i = 0; i < ALPHABET.length; i++) CODE[ALPHABET.charCodeAt(i)] = i;

const bits = (text: string, i: number): number => CODE[text.charCodeAt(i) & 255] as number;

/** Writes 3 bytes for each 4 characters; what lies beyond the target's end is dropped. */
function decodeGroups(text: string, target: Uint8Array, at: number): void {
  for (let i = 0; i < text.length; i += 4) {
    const group = (bits(text, i) << 18) | (bits(text, i + 1) << 12) | (bits(text, i + 2) << 6) | bits(text, i + 3);
    target[at++] = group >> 16;
    target[at++] = group >> 8;
    target[at++] = group;
  }
}

export const Base64 = {
  encode(bytes: ArrayLike<number>): string {
    const out: string[] = [];
    for (let i = 0; i < bytes.length; i += 3) {
      const left = bytes.length - i;
      const group = ((bytes[i] as number) << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0);
      const letter = (shift: number) => ALPHABET[(group >> shift) & 63] as string;
      out.push(letter(18), letter(12), left > 1 ? letter(6) : '=', left > 2 ? letter(0) : '=');
    }
    return out.join('');
  },
  decode(text: string): Uint8Array {
    const fill = text.endsWith('==') ? 2 : text.endsWith('=') ? 1 : 0;
    const bytes = new Uint8Array(Math.floor(text.length * 0.75) - fill);
    decodeGroups(text, bytes, 0);
    return bytes;
  },
};

/** Decodes into a place of its caller's, such as the codec module's heap. */
export const Base64ASM = {
  decodedSize: (text: string): number => text.length * 0.75,
  /** Writes nothing when the text needs more than `capacity`. */
  decode(text: string, target: Uint8Array, offset: number, capacity: number): void {
    if (Base64ASM.decodedSize(text) <= capacity) decodeGroups(text, target, offset);
  },
};
