import { define, trace } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import { ASM } from '../native/codec/ASM';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { getCachedObjects } from '../native/display/idleCaches';
import { SystemBitmapData } from '../native/display/SystemBitmapData';
import { BlendMode } from '../native/format/swf/data/consts/BlendMode';
import { current } from '../native/now';
import { WTextureBase } from '../native/renderer3D/WTextureBase';

/** Bytes that the processor and the graphics chip keep. */
class Tally {
  ram = 0;
  vram = 0;
  count = 0;
  add({ _width, _height, _pixels }: BitmapData): void {
    this.vram += 4 * _width * _height;
    this.ram += _pixels?.length ?? 0;
  }
  toString(): string {
    return `VRAM: ${megabytes(this.vram)} MB, RAM: ${megabytes(this.ram)} MB`;
  }
}
const megabytes = (bytes: number): string => (bytes / 1048576).toFixed(3);

/** Why an object has a raster: the first that holds. */
const REASONS: readonly [name: string, holds: (o: DisplayObjectInternal) => boolean][] = [
  ['filters cache', (o) => Boolean(o.__filters?.length)],
  ['blendMode cache', (o) => o._blendMode > BlendMode.NORMAL_1],
  ['maskedObject cache', (o) => o.__maskedObject !== null],
  ['scrollRect cache', (o) => o._scrollRect !== null],
  ['masks cache', (o) => o.__mask !== null],
  ['graphics cache', () => true],
];

/** Prints what the runtime keeps for drawing. */
export class MemoryManager {
  static print(isDetailed = false): void {
    const total = new Tally();
    const tell = (line: string): void => trace(`\t${line}`);
    trace('Memory statistics:');

    const device = current.ctx?.context();
    const screen = 4 * (device?.backBufferWidth ?? 0) * (device?.backBufferHeight ?? 0);
    total.vram += screen;
    tell(`render: VRAM: ${megabytes(screen)} MB`);

    const tallies = new Map(REASONS.map(([name]) => [name, new Tally()]));
    for (const object of getCachedObjects()) {
      const [reason] = REASONS.find(([, holds]) => holds(object)) as (typeof REASONS)[number];
      const tally = tallies.get(reason) as Tally;
      tally.count++;
      for (const bitmap of bitmapsOf(object)) {
        tally.add(bitmap);
        total.add(bitmap);
      }
    }
    const all = new Tally();
    for (const { ram, vram } of tallies.values()) {
      all.ram += ram;
      all.vram += vram;
    }
    tell(`caches: ${all}`);
    if (isDetailed) for (const [name, tally] of tallies) tell(`\t${name}: ${tally} (cnt: ${tally.count})`);

    const { __vramUsed, __vramUsedMax } = WTextureBase;
    tell(
      `textures: VRAM: ${megabytes(__vramUsed)} MB, maxVRAM: ${megabytes(__vramUsedMax)} MB (with garbage collected)`,
    );

    total.ram += ASM.heapSize();
    tell(`asm: RAM: ${megabytes(ASM.heapSize())} MB`);
    if (isDetailed) tell(`\theap usage size: RAM: ${megabytes(ASM.heapUsageSize())} MB`);

    const cached = device?.__textureCache.vramUsed() ?? 0;
    total.vram += cached;
    tell(`textureCache: VRAM: ${megabytes(cached)} MB`);

    const buffers = new Tally();
    for (const buffer of SystemBitmapData.__idleBuffers()) {
      buffers.add(buffer);
      if (isDetailed) tell(`\t${buffer._width}x${buffer._height}`);
    }
    total.vram += buffers.vram;
    tell(`system bitmap datas: VRAM: ${megabytes(buffers.vram)} MB`);
    trace(`Total: ${total}`);
  }
  static {
    define(this, 'flash.__native.utils::MemoryManager');
  }
}
function bitmapsOf(o: DisplayObjectInternal): BitmapData[] {
  const found = o._cache ? [o._cache] : [];
  for (const cache of [o._graphics?._cache, o._contentCache])
    for (let i = 0; i < (cache?.getSize() ?? 0); i++) {
      const bitmap = cache?.getPartAt(i).getCache();
      if (bitmap) found.push(bitmap);
    }
  return found;
}
