import type { Instance } from './Instance';

/**
 * The module runs twice. `heap` holds the blocks of the callers and packs and unpacks them. `workshop` reads pictures,
 * fonts and video, where damaged data can stop the libraries or spoil their memory: nobody outside holds anything there,
 * so it can start afresh at any time.
 */
let running: { readonly heap: Instance; readonly workshop: Instance } | null = null;

const started = () => {
  if (!running) throw new Error('The codec module has not started');
  return running;
};
export const heap = (): Instance => started().heap;
export const workshop = (): Instance => started().workshop;
export const setInstances = (heap: Instance, workshop: Instance): void => {
  running = { heap, workshop };
};

const HEADER_WORDS = 8;
const SIZE_WORD = 3;
/** The bytes of a caller's block. */
export function blockBytes(address: number): Uint8Array {
  const { words, bytes } = heap();
  return bytes.subarray(address, address + (words[(address >> 2) - HEADER_WORDS + SIZE_WORD] as number));
}
