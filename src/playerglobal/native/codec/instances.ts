import type { Instance } from './Instance';

/**
 * The module runs in two instances. `heap` holds the callers' blocks and compresses and decompresses them. `sandbox`
 * decodes pictures, fonts and video, where damaged data can crash the libraries or corrupt their memory. It can be
 * restarted at any time, as no caller holds an address in it.
 */
let running: { readonly heap: Instance; readonly sandbox: Instance } | null = null;

const started = () => {
  if (!running) throw new Error('The codec module has not started');
  return running;
};
export const heap = (): Instance => started().heap;
export const sandbox = (): Instance => started().sandbox;
export const setInstances = (heap: Instance, sandbox: Instance): void => {
  running = { heap, sandbox };
};

// the header in front of each block: its length, and the position of the block's size in it, in 32-bit words
const HEADER_WORDS = 8;
const SIZE_WORD = 3;
/** Returns a view of a block in the heap. It is invalid once the heap grows. */
export function blockBytes(address: number): Uint8Array {
  const { words, bytes } = heap();
  return bytes.subarray(address, address + words[(address >> 2) - HEADER_WORDS + SIZE_WORD]!);
}
