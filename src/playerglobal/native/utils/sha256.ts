// SHA-256 (FIPS 180-4) for synchronous callers: the browser's own implementation is asynchronous.

const BLOCK = 64;
/** The offset in the last block, in bytes, at which the length of the message is stored. */
const LENGTH_AT = 56;
const ROUNDS = 64;

const rotate = (x: number, by: number): number => (x >>> by) | (x << (32 - by));
/** Returns the first 32 bits of the fractional part of a number. */
const fraction = (x: number): number => ((x % 1) * 2 ** 32) | 0;
function firstPrimes(count: number): number[] {
  const primes: number[] = [];
  for (let n = 2; primes.length < count; n++) if (primes.every((p) => n % p)) primes.push(n);
  return primes;
}

/** Pads the message to whole blocks: appends a 1 bit, then zeros, then the length of the message in bits. */
function pad(message: Uint8Array): DataView {
  const size = Math.ceil((message.length + 1 + BLOCK - LENGTH_AT) / BLOCK) * BLOCK;
  const bytes = new Uint8Array(size);
  bytes.set(message);
  bytes[message.length] = 0x80;
  const view = new DataView(bytes.buffer);
  view.setUint32(size - 8, message.length / 2 ** 29);
  view.setUint32(size - 4, message.length << 3);
  return view;
}

export function sha256(message: Uint8Array): Uint8Array {
  const primes = firstPrimes(ROUNDS);
  const constants = primes.map((p) => fraction(Math.cbrt(p)));
  const hash = Int32Array.from(primes.slice(0, 8), (p) => fraction(Math.sqrt(p)));
  const data = pad(message);
  const words = new Int32Array(ROUNDS);
  const word = (i: number): number => words[i]!;
  for (let at = 0; at < data.byteLength; at += BLOCK) {
    let [a, b, c, d, e, f, g, h] = hash as unknown as [number, number, number, number, number, number, number, number];
    for (let i = 0; i < ROUNDS; i++) {
      if (i < 16) words[i] = data.getInt32(at + 4 * i);
      else {
        const [x, y] = [word(i - 15), word(i - 2)];
        const s0 = rotate(x, 7) ^ rotate(x, 18) ^ (x >>> 3);
        const s1 = rotate(y, 17) ^ rotate(y, 19) ^ (y >>> 10);
        words[i] = word(i - 16) + s0 + word(i - 7) + s1;
      }
      const choice = (e & f) ^ (~e & g);
      const majority = (a & b) ^ (a & c) ^ (b & c);
      const t = h + (rotate(e, 6) ^ rotate(e, 11) ^ rotate(e, 25)) + choice + constants[i]! + word(i);
      const u = (rotate(a, 2) ^ rotate(a, 13) ^ rotate(a, 22)) + majority;
      [a, b, c, d, e, f, g, h] = [(t + u) | 0, a, b, c, (d + t) | 0, e, f, g];
    }
    [a, b, c, d, e, f, g, h].forEach((x, i) => {
      hash[i] = hash[i]! + x;
    });
  }
  const digest = new DataView(new ArrayBuffer(32));
  hash.forEach((x, i) => void digest.setInt32(4 * i, x));
  return new Uint8Array(digest.buffer);
}
