// A running instance of the codec module: its operations, its memory and the functions that it imports.
import { codec } from '../../../kernel/codec';

type Operation =
  | '_initialize'
  | 'heapStart'
  | 'resultWords'
  | 'stackSave'
  | 'stackRestore'
  | 'getBuffer'
  | 'freeBuffer'
  | 'bytesInUse'
  | 'heapUsageSize'
  | 'heapLastSize'
  | 'heapLastFragment'
  | 'compressZLIB'
  | 'compressDeflate'
  | 'compressLZMA'
  | 'decompressZLIB'
  | 'decompressInflate'
  | 'decompressLZMA'
  | 'decode'
  | 'decodeHead'
  | 'encodePNG'
  | 'encodeJPEG'
  | 'encodeJXR'
  | 'imageAlphaJoin'
  | 'imageAlphaDivide'
  | 'fontLoad'
  | 'fontDelete'
  | 'fontGlyph'
  | 'fontKern'
  | 'fontBox'
  | 'fontRender'
  | 'videoNew'
  | 'videoDelete'
  | 'videoInit'
  | 'videoPush'
  | 'videoPop'
  | 'videoDecode'
  | 'videoReceive'
  | 'videoWidth'
  | 'videoHeight'
  | 'videoKey';
type Exports = { readonly [name in Operation]: (...values: number[]) => number } & {
  readonly memory: { readonly buffer: ArrayBuffer; grow(pages: number): number };
};
export type SecondBuild = (imports: WebAssembly.Imports) => Exports;
export type Build = WebAssembly.Module | SecondBuild;

const PAGE = 65536;
const MAX_MEMORY = 2 ** 31;
const RESULT_WORDS = 18;
/**
 * Returns the error code ENOSYS for system calls that need files, the clock or the environment. No operation depends on
 * them.
 */
const absent = (): number => 52;

/** Starts an instance of the module. `growing` is called with the new size in bytes before its memory grows. */
export async function startInstance(build: Build, growing: (size: number) => void = () => {}): Promise<Instance> {
  let run: Exports;
  const grow = (size: number): boolean => {
    const pages = Math.ceil((size - run.memory.buffer.byteLength) / PAGE);
    growing(run.memory.buffer.byteLength + pages * PAGE);
    try {
      return run.memory.grow(pages) >= 0;
    } catch {
      return false;
    }
  };
  const growHeap = (needed: number): number => {
    const size = needed >>> 0;
    const ahead = Math.min(run.memory.buffer.byteLength * 1.25, MAX_MEMORY);
    return Number((ahead > size && grow(ahead)) || grow(size));
  };
  const writeLog = (_file: number, parts: number, count: number, written: number): number => {
    const view = new DataView(run.memory.buffer);
    let size = 0;
    let text = '';
    for (let at = parts; at < parts + count * 8; at += 8) {
      const part = new Uint8Array(run.memory.buffer, view.getUint32(at, true), view.getUint32(at + 4, true));
      text += String.fromCharCode(...part);
      size += part.length;
    }
    view.setUint32(written, size, true);
    codec.cpp.log(text);
    return 0;
  };
  const imports = {
    env: { growHeap },
    wasi_snapshot_preview1: {
      clock_time_get: absent,
      environ_get: absent,
      environ_sizes_get: absent,
      fd_close: absent,
      fd_fdstat_get: absent,
      fd_read: absent,
      fd_seek: absent,
      fd_write: writeLog,
      proc_exit(code: number): never {
        throw new Error(`The codec module stopped: ${code}`);
      },
    },
  };
  run =
    typeof build === 'function'
      ? build(imports)
      : ((await WebAssembly.instantiate(build, imports)).exports as unknown as Exports);
  return new Instance(run);
}

export class Instance {
  /** The number of restarts so far. Addresses from before a restart are invalid. */
  generation = 0;
  private bytesNow = new Uint8Array(0);
  private wordsNow = new Uint32Array(0);
  private readonly initialData: Uint8Array;
  private readonly initialStack: number;
  private readonly resultAt: number;
  constructor(readonly run: Exports) {
    run._initialize();
    this.initialStack = run.stackSave();
    this.initialData = this.bytes.slice(this.initialStack, run.heapStart());
    this.resultAt = run.resultWords();
  }

  /**
   * The module's memory as bytes. The array is replaced when the memory grows, so read this property again after each
   * operation.
   */
  get bytes(): Uint8Array {
    if (this.bytesNow.buffer !== this.run.memory.buffer) this.bytesNow = new Uint8Array(this.run.memory.buffer);
    return this.bytesNow;
  }
  get words(): Uint32Array {
    if (this.wordsNow.buffer !== this.run.memory.buffer) this.wordsNow = new Uint32Array(this.run.memory.buffer);
    return this.wordsNow;
  }
  /** The numbers that the last operation has returned. */
  get results(): Int32Array {
    return new Int32Array(this.run.memory.buffer, this.resultAt, RESULT_WORDS);
  }

  /** Runs an operation that damaged data can crash. After a crash it restarts the module and returns null. */
  attempt(operation: Operation, ...values: number[]): number | null {
    try {
      return this.run[operation](...values);
    } catch {
      this.restart();
      return null;
    }
  }
  /** Restores the module's initial data and clears its heap. */
  restart(): void {
    this.bytes.fill(0);
    this.bytes.set(this.initialData, this.initialStack);
    this.run.stackRestore(this.initialStack);
    this.generation++;
  }
  /** Allocates a block with a copy of the bytes. `owner`: see `ASMMemOwner`. Returns 0 if there is no memory left. */
  take(bytes: Uint8Array, owner: number): number {
    const block = this.run.getBuffer(bytes.length, owner) >>> 0;
    if (block) this.bytes.set(bytes, block);
    return block;
  }
}
