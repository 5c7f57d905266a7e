// Loads the native modules: as WebAssembly, or as asm.js where the browser can't run that. Here the asm.js build of a
// module is called its second build.
import { loadFile, missingFile, withRetry } from './files';

const EMPTY_MODULE = Uint8Array.of(0, 0x61, 0x73, 0x6d, 1, 0, 0, 0);

/**
 * Returns whether the browser can run WebAssembly. Excludes Chrome 91 and 92 on Android, which execute it incorrectly.
 */
export function canRunWasm(userAgent: string): boolean {
  try {
    const probe = new WebAssembly.Instance(new WebAssembly.Module(EMPTY_MODULE));
    const chrome = userAgent.includes('Android') && userAgent.match(/Chrome.(\d+)/);
    return probe instanceof WebAssembly.Instance && !(chrome && ['91', '92'].includes(chrome[1]!));
  } catch {
    return false;
  }
}
export const hostRunsWasm = (): boolean => canRunWasm(typeof navigator === 'undefined' ? '' : navigator.userAgent);

/** Loads and compiles the WebAssembly module in an imported file. */
export const loadModule = (file: Uint8Array | string): Promise<WebAssembly.Module> =>
  loadFile(file, (bytes) => WebAssembly.compile(bytes as BufferSource));

/** Loads NAME.asm.js and returns the factory function that it defines. */
const loadSecondBuild = <T>(name: string): Promise<T> =>
  new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = `${name}.asm.js`;
    script.onload = script.onerror = () => {
      const build = Reflect.get(globalThis, `${name}SecondBuild`);
      if (build) resolve(build);
      else reject(missingFile(script.src, 'it defines no module'));
    };
    document.head.append(script);
  });
/**
 * Loads the WebAssembly module in an imported file. If the browser can't run or load that, loads NAME.asm.js instead
 * and returns its factory function.
 */
export function loadBuild<T>(name: string, file: Uint8Array | string): Promise<WebAssembly.Module | T> {
  const second = (): Promise<T> => withRetry(() => loadSecondBuild(name));
  return hostRunsWasm() ? loadModule(file).catch(second) : second();
}
