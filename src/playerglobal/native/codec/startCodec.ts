// Starts the codec module: the WebAssembly build inside the page's script, or the second build, a file of its own.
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

/** Whatever unpacks, decodes, encodes or draws text waits for this. It starts the module once. */
export function startCodec(): Promise<void> {
  started ??= start();
  return started;
}
