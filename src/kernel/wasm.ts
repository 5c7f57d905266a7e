// What the host needs for our modules: WebAssembly, or the second build of each, a file of its own.
import { made, missingFile, twice } from './files';

const EMPTY_MODULE = Uint8Array.of(0, 0x61, 0x73, 0x6d, 1, 0, 0, 0);

/** Chrome 91 and 92 on Android run modules wrongly. */
export function canRunWasm(userAgent: string): boolean {
  try {
    const probe = new WebAssembly.Instance(new WebAssembly.Module(EMPTY_MODULE));
    const chrome = userAgent.includes('Android') && userAgent.match(/Chrome.(\d+)/);
    return probe instanceof WebAssembly.Instance && !(chrome && ['91', '92'].includes(chrome[1] as string));
  } catch {
    return false;
  }
}
export const hostRunsWasm = (): boolean => canRunWasm(typeof navigator === 'undefined' ? '' : navigator.userAgent);

/** The module in an imported file. */
export const moduleOf = (file: Uint8Array | string): Promise<WebAssembly.Module> =>
  made(file, (bytes) => WebAssembly.compile(bytes as BufferSource));

/** The function that NAME.asm.js leaves: it makes the module. */
const loadSecondBuild = <T>(name: string): Promise<T> =>
  new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = `${name}.asm.js`;
    script.onload = script.onerror = () => {
      const build = Reflect.get(globalThis, `${name}SecondBuild`);
      if (build) resolve(build);
      else reject(missingFile(script.src, 'it left nothing'));
    };
    document.head.append(script);
  });
/** The module in an imported file, or its second build, where the host can't run that or it doesn't come. */
export function loadBuild<T>(name: string, file: Uint8Array | string): Promise<WebAssembly.Module | T> {
  const second = (): Promise<T> => twice(() => loadSecondBuild(name));
  return hostRunsWasm() ? moduleOf(file).catch(second) : second();
}
