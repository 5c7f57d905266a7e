// Starts the codec module: the WebAssembly build inside the page's script, or the second build, a file of its own.
import wasm from '../../../../codec/dist/codec.wasm';
import { codec } from '../../../kernel/codec';
import { ASM } from './ASM';
import { type Build, type SecondBuild, startInstance } from './Instance';
import { setInstances } from './instances';
import { ModuleCPP } from './ModuleCPP';

const SECOND_BUILD = 'codec.asm.js';
const EMPTY_MODULE = Uint8Array.of(0, 0x61, 0x73, 0x6d, 1, 0, 0, 0);

/** Chrome 91 and 92 on Android run the module wrongly. */
export function canRunWasm(userAgent: string): boolean {
  try {
    const probe = new WebAssembly.Instance(new WebAssembly.Module(EMPTY_MODULE));
    const chrome = userAgent.includes('Android') && userAgent.match(/Chrome.(\d+)/);
    return probe instanceof WebAssembly.Instance && !(chrome && ['91', '92'].includes(chrome[1] as string));
  } catch {
    return false;
  }
}

const loadSecondBuild = (): Promise<SecondBuild> =>
  new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = SECOND_BUILD;
    script.onload = () => resolve((globalThis as unknown as { codecSecondBuild: SecondBuild }).codecSecondBuild);
    script.onerror = () => reject(new Error(`${SECOND_BUILD} could not be loaded`));
    document.head.append(script);
  });

export async function startModule(build: Build): Promise<void> {
  setInstances(await startInstance(build, ASM.heapRealloc), await startInstance(build));
  ASM.ready();
  codec.cppInitialized = true;
}

async function start(): Promise<void> {
  Object.assign(globalThis, { ModuleCPP });
  codec.wasmAvailable = canRunWasm(typeof navigator === 'undefined' ? '' : navigator.userAgent);
  await startModule(codec.wasmAvailable ? await WebAssembly.compile(wasm) : await loadSecondBuild());
}
let started: Promise<void> | null = null;

/** Whatever unpacks, decodes, encodes or draws text waits for this. It starts the module once. */
export function startCodec(): Promise<void> {
  started ??= start();
  return started;
}
