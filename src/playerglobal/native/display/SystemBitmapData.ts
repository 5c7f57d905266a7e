import { ASError, define, type int, type uint } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import { BitmapStore, type ImageFile, roomySide } from '../bitmap/BitmapStore';
import type { Pixels } from '../bitmap/bitmapPixels';
import { hooks } from '../hooks';
import { current } from '../now';
import { BitmapKind } from '../renderer/bitmaps';
import { WContext3D } from '../renderer3D/WContext3D';
import { getFilmOf } from '../stage/frameLists';

/** The pooled buffers that are not in use, by the size of their texture. */
const freeBuffers = new Map<int, SystemBitmapData[]>();
const keyOf = (width: int, height: int): int => (width << 16) | height;
/** Kinds of bitmaps whose size changes often. Their textures are larger than necessary, so that they can be reused. */
const ROOMY: readonly int[] = [BitmapKind.DISPLAY, BitmapKind.FILTERS, BitmapKind.BUFFER];

/** A bitmap that the runtime makes for itself. Its `BitmapKind` says who owns it and how long its texture is kept. */
export class SystemBitmapData extends BitmapData {
  /** Seconds after which an unused pooled buffer is freed. */
  static readonly sUnusedTime = 5;
  /** The file from which the texture was made. From it, a disposed texture can be made again. */
  private textureFile: ImageFile | null = null;
  /** The `_version` of the picture in the file. After a change, the texture can't be made again from the file. */
  private fileVersion: int = 0;
  /** True for clones. They share the pixels of the original (`_source`) until they are written to. */
  private isClone = false;
  constructor(kind: int, width: int, height: int, transparent = true, fillColor: uint = 0xffffffff, fill = true) {
    super(width, height, transparent, fillColor, fill);
    this._type = kind;
    this.__isRoomy = ROOMY.includes(kind);
  }
  /**
   * True for pictures of films and of the app. They have many users, so `dispose` leaves them alone, and clones share
   * their pixels.
   */
  private get isShared(): boolean {
    return this._type === BitmapKind.SWF || this._type === BitmapKind.EMBED;
  }
  override clone(): SystemBitmapData {
    const copy = new SystemBitmapData(this._type, this._width, this._height, this._transparent, 0, false);
    copy.isClone = true;
    if (this._source instanceof BitmapStore) BitmapData.__clone__lazy(this._source, copy);
    else if (this.isShared && !this.isClone) BitmapData.__clone__lazy(this, copy);
    else BitmapData.__clone(this, copy);
    return copy;
  }
  override dispose(): void {
    if (this._type === BitmapKind.BUFFER) SystemBitmapData.__pushBuffer(this);
    else if (!this.isShared) this.__free();
  }
  override __allocPixels(): Pixels {
    if (this._type === BitmapKind.CPP_BUFFER) throw new ASError("This type of buffer doesn't support local pixels");
    return super.__allocPixels();
  }

  /** Returns a new transparent bitmap. `kind`: see `BitmapKind`. */
  static __create(kind: int, width: int, height: int): BitmapData {
    return new SystemBitmapData(kind, width, height, true, 0);
  }
  /**
   * Returns a pooled bitmap as a temporary target. It can be larger than requested; `_systemWidth` and
   * `_systemHeight` hold the requested size.
   */
  static __popBuffer(width: int, height: int, transparent: boolean, clean = true): SystemBitmapData {
    const w = Math.min(Math.trunc(width), WContext3D.sMaxTextureWidth);
    const h = Math.min(Math.trunc(height), WContext3D.sMaxTextureHeight);
    const wide = roomySide(w);
    const high = roomySide(h);
    let buffer = freeBuffers.get(keyOf(wide, high))?.pop();
    if (buffer) {
      buffer._transparent = transparent;
      if (clean) buffer.__clean();
    } else buffer = new SystemBitmapData(BitmapKind.BUFFER, wide, high, transparent, 0);
    buffer._systemWidth = w;
    buffer._systemHeight = h;
    return buffer;
  }
  /** Returns the pooled buffers that are not in use. */
  static __idleBuffers(): SystemBitmapData[] {
    return [...freeBuffers.values()].flat();
  }
  static __pushBuffer(buffer: SystemBitmapData): void {
    if (buffer._type !== BitmapKind.BUFFER) return;
    const key = keyOf(buffer._width, buffer._height);
    const list = freeBuffers.get(key);
    if (!list) freeBuffers.set(key, [buffer]);
    else if (!list.includes(buffer)) list.push(buffer);
  }
  static __clearUnused(): void {
    const oldest = current.frame - SystemBitmapData.sUnusedTime * (current.stage?._frameRate ?? 0);
    for (const [key, list] of freeBuffers) {
      if (list.every((buffer) => buffer._requestedInFrame >= oldest)) continue;
      const used = list.filter((buffer) => buffer._requestedInFrame >= oldest);
      for (const buffer of list) if (!used.includes(buffer)) buffer.__free();
      freeBuffers.set(key, used);
    }
  }

  /** Registers the picture with its film, which disposes textures that are idle and can be made again. */
  override __textureCreated(): void {
    super.__textureCreated();
    if (this._type !== BitmapKind.SWF) return;
    const source = this.__getSource();
    this.textureFile = typeof source === 'object' && source?.kind === 'file' ? source : null;
    this.fileVersion = this._version;
    if (this.textureFile || this.hasCurrentPixels) getFilmOf(this)?.__addActiveBitmapData(this);
  }
  private get hasCurrentPixels(): boolean {
    return this._pixels !== null && !this.__hasStalePixels;
  }
  override __gc(limit: int): void {
    super.__gc(limit);
    if (this._type !== BitmapKind.SWF || !this._texture) return;
    const file = this._version === this.fileVersion ? this.textureFile : null;
    if (file || this.hasCurrentPixels) this.__unloadTexture(file);
  }
  static {
    define(this, 'flash.__native.display::SystemBitmapData', { plain: true });
    hooks.createBitmap = SystemBitmapData.__create;
    hooks.popBuffer = SystemBitmapData.__popBuffer;
  }
}
