/*
 * Reports memory use to the log in two independent ways. `print` gathers sections from the
 * renderer, the pools, the caches and the codec; each section function reads the current state and
 * returns finished text along with raw byte counts, which `print` adds up. `_global_stats` instead
 * walks the object graph from the stage and counts the buffers and textures it meets. Both collect
 * their sums in a `Tally`, and sizes in graphics memory are computed at 4 bytes per pixel.
 */
import { define, type int, trace } from '../../kernel/asc';
import { DisplayObject } from '../display/DisplayObject';
import { DisplayObjectContainer } from '../display/DisplayObjectContainer';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import { idleCanvases } from '../native/bitmap/bitmapSources';
import { ASM } from '../native/codec/ASM';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { getCachedObjects } from '../native/display/idleCaches';
import { getMaskedObject } from '../native/display/masks';
import { current } from '../native/now';
import { BlendMode } from '../native/renderer/BlendMode';
import { WTextureBase } from '../native/renderer3D/WTextureBase';

/** The number of objects, and their bytes in main memory (`ram`) and in graphics memory (`vram`). */
class Tally {
  ram = 0;
  vram = 0;
  count = 0;
  add({ ram, vram, count }: Tally): void {
    this.ram += ram;
    this.vram += vram;
    this.count += count;
  }
  /**
   * Leaves `count` alone, since that counts objects, and one object can have several bitmaps. A
   * bitmap of 256x512 adds 524288 bytes of `vram`, which is 0.500 MB; without `_pixels` it adds no
   * `ram`.
   */
  addBitmap({ _width, _height, _pixels }: BitmapStore): void {
    this.vram += 4 * _width * _height;
    this.ram += _pixels?.length ?? 0;
  }
  toString(): string {
    return `VRAM: ${megabytes(this.vram)} MB, RAM: ${megabytes(this.ram)} MB`;
  }
}
const megabytes = (bytes: number): string => (bytes / 1048576).toFixed(3);

/** Reasons why an object has a cached bitmap. The first one that applies counts. */
const REASONS: readonly [name: string, applies: (o: DisplayObjectInternal) => boolean][] = [
  ['filters cache', (o) => o.__filters !== null],
  ['blendMode cache', (o) => o._blendMode > BlendMode.NORMAL_1],
  ['maskedObject cache', (o) => getMaskedObject(o) !== null],
  ['scrollRect cache', (o) => o._scrollRect !== null],
  ['masks cache', (o) => o.__mask !== null],
  ['graphics cache', () => true],
];

/** A part of the report: one line, or a title with lines below it. */
interface Section {
  /**
   * Printed in the brief report. The detailed one prints `title` instead, or this text again if
   * there is no title, followed by `lines`.
   */
  short: string;
  title?: string;
  lines?: string[];
  /** Bytes of graphics memory. Undefined if another section already includes them. */
  vram?: number;
  ram?: number;
}
interface Size {
  readonly width: int;
  readonly height: int;
}
const bytesOf = ({ width, height }: Size): number => 4 * width * height;
const NOTHING: Size = { width: 0, height: 0 };

function renderer(): Section {
  // Without a rendering context, every size falls back to 0x0 and the section is still printed.
  const { device, backBuffer, atlas } = current.ctx ?? {};
  const screen = { width: device?.backBufferWidth ?? 0, height: device?.backBufferHeight ?? 0 };
  const sizes = [screen, backBuffer?.rect ?? NOTHING, atlas?.bitmap?.rect ?? NOTHING];
  const vram = sizes.reduce((sum, size) => sum + bytesOf(size), 0);
  // The names follow the order of `sizes`: screen, back buffer, atlas.
  const [canvas, buffer, batch] = sizes.map(
    (size) => `${size.width}x${size.height} VRAM: ${megabytes(bytesOf(size))} MB`,
  );
  return {
    short: `render: VRAM: ${megabytes(vram)} MB`,
    title: 'render: ',
    lines: [
      `screen canvas: ${canvas}`,
      `back buffer: ${buffer} (for blending with custom shaders)`,
      `batch atlas: ${batch}`,
      `total: VRAM: ${megabytes(vram)} MB`,
    ],
    vram,
  };
}
/** Lists unused buffers that are kept for reuse, by size. */
function pool(name: string, pooled: readonly Size[]): Section {
  // A map keeps the order of insertion, so sizes are listed in the order in which they first occur
  // in the pool.
  const counts = new Map<string, int>();
  for (const { width, height } of pooled) {
    const size = `${width}x${height}`;
    counts.set(size, (counts.get(size) ?? 0) + 1);
  }
  const vram = pooled.reduce((sum, size) => sum + bytesOf(size), 0);
  return {
    short: `${name}: VRAM: ${megabytes(vram)} MB`,
    title: `${name}:`,
    lines: [...[...counts].map(([size, count]) => ` ${size}: ${count}`), `total: VRAM: ${megabytes(vram)} MB`],
    vram,
  };
}
function caches(): Section {
  // Starts with a tally for each reason, so that the lookup below can't fail and reasons without
  // objects are still listed, with zeros, in the order of `REASONS`.
  const tallies = new Map(REASONS.map(([name]) => [name, new Tally()]));
  const objects = getCachedObjects();
  const counted = new Set<BitmapStore>(); // several objects can show the same one
  for (const object of objects) {
    // `find` has a result for every object because the last reason applies to anything.
    const [reason] = REASONS.find(([, applies]) => applies(object))!;
    const tally = tallies.get(reason)!;
    tally.count++;
    for (const bitmap of bitmapsOf(object)) {
      // A shared bitmap is charged to the reason of the first object that shows it. Later objects
      // raise only their own tally's `count`.
      if (!counted.has(bitmap)) tally.addBitmap(bitmap);
      counted.add(bitmap);
    }
  }
  const total = new Tally();
  for (const tally of tallies.values()) total.add(tally);
  return {
    short: `caches: ${total}`,
    title: `caches: ${objects.length}`,
    lines: [...tallies, ['total', total] as const].map(([name, tally]) => `${name}: ${tally} (cnt: ${tally.count})`),
    vram: total.vram,
    ram: total.ram,
  };
}
/**
 * Collects the bitmap of the object's own cache and those of the parts of its two rasters, the one
 * for its graphics and the one for its content. Parts without a bitmap are skipped.
 */
function bitmapsOf(o: DisplayObjectInternal): BitmapStore[] {
  const found: BitmapStore[] = o._cache?.bitmap ? [o._cache.bitmap] : [];
  for (const raster of [o._graphics?.__holder.raster, o._contentCache])
    for (const { bitmap } of raster?._parts ?? []) if (bitmap) found.push(bitmap);
  return found;
}
function textures(): Section {
  const used = `textures: VRAM: ${megabytes(WTextureBase.__vramUsed)} MB`;
  const most = `maxVRAM: ${megabytes(WTextureBase.__vramUsedMax)} MB`;
  // Without `vram`, this section adds 0 to the total in `print`. Without `lines`, it takes a
  // single line in the detailed report too.
  return { short: `${used}, ${most} (with garbage collected)`, title: `${used} (with garbage collected)` };
}
function codec(): Section {
  // Only the heap's full size goes into the total. The usage is a share of it and would be counted
  // twice.
  const ram = ASM.heapSize();
  return {
    short: `asm: RAM: ${megabytes(ram)} MB`,
    title: 'asm: ',
    lines: [`heap size: RAM: ${megabytes(ram)} MB`, `heap usage size: RAM: ${megabytes(ASM.heapUsageSize())} MB`],
    ram,
  };
}
function textureCache(): Section {
  const vram = current.ctx?.device.__textureCache.vramUsed ?? 0;
  return { short: `textureCache: VRAM: ${megabytes(vram)} MB`, vram };
}

/**
 * Bounds the walk in `_global_stats`. Once this many objects are counted, the remaining entries
 * are skipped.
 */
const MAX_COUNTED_OBJECTS = 1e6;
/**
 * The maximum depth of counted objects. Each reference on the path from the stage to an object adds 1, unless a display
 * object holds it.
 */
const MAX_DEPTH = 20;
/** Returns everything that an object refers to. */
function contentOf(value: object): unknown[] {
  // Leads to the buffer, which holds the bytes, so several views of one buffer count its memory
  // once. `Object.values` would list each element of a typed array instead.
  if (ArrayBuffer.isView(value)) return [value.buffer];
  if (value instanceof Map) return [...value.keys(), ...value.values()];
  if (value instanceof Set) return [...value];
  // The response is an accessor on the prototype, which `Object.values` doesn't return.
  if (value instanceof XMLHttpRequest) return [value.response];
  const children = value instanceof DisplayObjectContainer ? value.__internal.__getParts() : [];
  return [...children.map((child) => child.__external), ...Object.values(value)];
}

/** Prints how much memory the runtime uses for drawing. */
export class MemoryManager {
  static print(isDetailed = false): void {
    const total = new Tally();
    trace('Memory statistics:');
    const sections = [renderer(), pool('canvases', idleCanvases()), caches(), textures(), codec(), textureCache()];
    for (const { short, title = short, lines = [], vram = 0, ram = 0 } of sections) {
      trace(`\t${isDetailed ? title : short}`);
      if (isDetailed) for (const line of lines) trace(`\t\t${line}`);
      total.vram += vram;
      total.ram += ram;
    }
    trace(`Total: ${total}`);
  }
  /** Prints the memory of all objects that can be reached from the stage. Called from the browser's console. */
  static _global_stats(_isDetailed = false): void {
    const found = new Tally();
    let textureCount = 0;
    const seen = new Set<object>();
    const waiting: { value: object; depth: int }[] = current.stage ? [{ value: current.stage, depth: 0 }] : [];
    // The loop also visits entries that are pushed while it runs, so the array serves as a queue
    // and no recursion is needed.
    for (const { value, depth } of waiting) {
      if (seen.has(value) || seen.size >= MAX_COUNTED_OBJECTS) continue;
      const isDisplayObject = value instanceof DisplayObject;
      // Comes before `seen.add`, so an object that is too deep on this path can still be counted
      // when a shorter one leads to it.
      if (!isDisplayObject && depth > MAX_DEPTH) continue;
      seen.add(value);
      found.count++;
      if (value instanceof ArrayBuffer) found.ram += value.byteLength;
      if (value instanceof WTextureBase) {
        found.vram += 4 * value.__width * value.__height;
        textureCount++;
      }
      // Functions are not followed, so whatever only a closure holds is not counted.
      for (const next of contentOf(value))
        if (typeof next === 'object' && next !== null)
          waiting.push({ value: next, depth: isDisplayObject ? depth : depth + 1 });
    }
    const vram = `VRAM: ${megabytes(found.vram)} MB (cnt: ${textureCount})`;
    trace(`Flash info: ${vram}, RAM: ${megabytes(found.ram)} MB (cnt: ${found.count})`);
  }
  static {
    define(this, 'flash.__native.utils::MemoryManager');
  }
}
