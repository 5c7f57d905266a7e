// Base64 for embedded files and the codec module. Characters outside of the alphabet are decoded as zero bits.
const LETTERS = new TextEncoder().encode('ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/');
const PADDING = 0x3d;
const CODE = new Uint8Array(256);
LETTERS.forEach((letter, i) => {
  CODE[letter] = i;
});

const bits = (text: string, i: number): number => CODE[text.charCodeAt(i) & 255]!;

/** Writes 3 bytes for every 4 characters. Bytes beyond the end of `target` are dropped. */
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
    const letters = new Uint8Array(Math.ceil(bytes.length / 3) * 4).fill(PADDING);
    const letter = (value: number) => LETTERS[value & 63]!;
    for (let i = 0, at = 0; i < bytes.length; i += 3, at += 4) {
      const group = (bytes[i]! << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0);
      letters[at] = letter(group >> 18);
      letters[at + 1] = letter(group >> 12);
      if (i + 1 < bytes.length) letters[at + 2] = letter(group >> 6);
      if (i + 2 < bytes.length) letters[at + 3] = letter(group);
    }
    return new TextDecoder().decode(letters);
  },
  decode(text: string): Uint8Array {
    const padding = text.endsWith('==') ? 2 : text.endsWith('=') ? 1 : 0;
    const bytes = new Uint8Array(Math.floor(text.length * 0.75) - padding);
    decodeGroups(text, bytes, 0);
    return bytes;
  },
};

/** Decodes into an existing array, such as the codec module's heap. */
export const Base64ASM = {
  decodedSize: (text: string): number => text.length * 0.75,
  /** Writes nothing if the decoded text, including its padding, has more than `capacity` bytes. */
  decode(text: string, target: Uint8Array, offset: number, capacity: number): void {
    if (Base64ASM.decodedSize(text) <= capacity) decodeGroups(text, target, offset);
  },
};
