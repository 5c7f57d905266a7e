// Starts the codec module: its WebAssembly build, which is part of the page's script, or else its JavaScript build,
// which is a separate file.
import wasm from '../../../../codec/dist/codec.wasm';
import { codec } from '../../../kernel/codec';
import { loadBuild } from '../../../kernel/wasm';
import { ASM } from './ASM';
import { type Build, type SecondBuild, startInstance } from './Instance';
import { setInstances } from './instances';
import { ModuleCPP } from './ModuleCPP';

export async function startModule(build: Build): Promise<void> {
  setInstances(await startInstance(build, ASM.heapRealloc), await startInstance(build));
  ASM.ready();
  codec.cppInitialized = true;
}

async function start(): Promise<void> {
  Object.assign(globalThis, { ModuleCPP });
  const build = await loadBuild<SecondBuild>('codec', wasm);
  codec.wasmAvailable = typeof build !== 'function';
  await startModule(build);
}
let started: Promise<void> | null = null;

/**
 * Starts the module, if this hasn't been done yet. Wait for the result before you decompress data, decode or encode
 * pictures, or draw text.
 */
export function startCodec(): Promise<void> {
  started ??= start();
  return started;
}
