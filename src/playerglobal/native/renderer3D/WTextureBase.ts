import { define, type int } from '../../../kernel/asc';
import type { WContext3D } from './WContext3D';
import type { GL } from './WContext3DStateCache';

const BYTES_PER_PIXEL = 4;
/**
 * If textures use more bytes than this, the browser is prompted to collect garbage. The game needs less, even on large
 * tablets.
 */
const GARBAGE_THRESHOLD = 256 * 2 ** 20;

interface Storage {
  bytes: number;
}
/** Undefined in old web views. */
const Registry = globalThis.FinalizationRegistry as typeof FinalizationRegistry | undefined;
/** Subtracts the memory of textures that were garbage-collected without `dispose`. */
const collected = Registry && new Registry<Storage>((storage) => countBytes(storage, -storage.bytes));
function countBytes(storage: Storage, bytes: number): void {
  storage.bytes += bytes;
  WTextureBase.__vramUsed += bytes;
  WTextureBase.__vramUsedMax = Math.max(WTextureBase.__vramUsedMax, WTextureBase.__vramUsed);
  if (bytes > 0 && WTextureBase.__vramUsed > GARBAGE_THRESHOLD) promptGarbageCollection(bytes);
}
/**
 * Makes the browser collect garbage. Browsers do this when the page's own memory grows, but not when GPU memory does.
 * So this allocates a buffer of the given size and drops it at once.
 */
function promptGarbageCollection(bytes: number): void {
  try {
    new ArrayBuffer(bytes);
  } catch {
    // a failed allocation serves the purpose, too: the browser collects garbage before it reports a lack of memory
  }
}

/** Base class of all textures. They hold premultiplied RGBA with 8 bits a channel. Row 0 is the top. */
export class WTextureBase {
  /** The bytes that the textures of all contexts use now. */
  static __vramUsed: number = 0;
  /** The highest value that `__vramUsed` has had. */
  static __vramUsedMax: number = 0;

  /** WebGL 1 only: the sampler state last written into the texture's parameters. */
  __samplerState: int = 0;
  readonly __textureID: WebGLTexture;
  readonly __gl: GL;
  /**
   * Bit n is set once mipmap level n has pixels on all sides: one for a 2D texture, six for a cube. Levels above 0 are
   * only needed if a sampler uses mipmaps.
   */
  private levels: int = 0;
  /** For each mipmap level: bit n is set once side n has pixels. */
  private readonly sides: int[] = [];
  /** True if WebGL has generated the smaller mipmap levels from level 0. */
  private hasGeneratedLevels = false;
  private isCompressed = false;
  private readonly storage: Storage = { bytes: 0 };
  private framebuffer: WebGLFramebuffer | null = null;
  private depthStencil: WebGLRenderbuffer | null = null;

  constructor(
    protected readonly context: WContext3D,
    readonly __textureTarget: GLenum,
    /**
     * The WebGL targets of the texture's images: one for a 2D texture, six for the sides of a cube. If a cube is the
     * render target, drawing changes only its last side: selecting another one isn't supported.
     */
    private readonly images: readonly GLenum[],
    readonly __width: int,
    readonly __height: int,
  ) {
    this.__gl = context.__gl;
    this.__textureID = this.__gl.createTexture() as WebGLTexture;
    collected?.register(this, this.storage);
  }
  /**
   * True if samplers may use mipmaps. WebGL can't generate mipmaps for compressed textures, so these need all levels to
   * be uploaded.
   */
  get __hasMipmaps(): boolean {
    return !this.isCompressed || this.levels === this.allLevels;
  }
  /** The value of `levels` if no mipmap level is missing. */
  private get allLevels(): int {
    return 2 ** (Math.floor(Math.log2(Math.max(this.__width, this.__height))) + 1) - 1;
  }

  /** Allocates level 0 if that hasn't been done yet. */
  init(): void {
    if (!(this.levels & 1)) this.allocate(0);
  }
  private allocate(level: int): void {
    for (let side = 0; side < this.images.length; side++) this.uploadLevel(level, null, side);
  }
  /** Called each time the texture is selected for drawing. */
  __update(): void {}

  /** Replaces a whole mipmap level of one side. If `data` is null, the level becomes transparent. */
  protected uploadLevel(level: int, data: Uint8Array | null, side: int = 0): void {
    const { __gl: gl } = this;
    const width = this.__width >> level;
    const height = this.__height >> level;
    if (!width && !height) return;
    this.prepareUpload(level, false, false, side);
    const image = this.images[side]!;
    gl.texImage2D(image, level, gl.RGBA, Math.max(width, 1), Math.max(height, 1), 0, gl.RGBA, gl.UNSIGNED_BYTE, data);
  }
  /** Replaces a part of a mipmap level. A width or height of -1 means that of the whole level. */
  protected uploadPart(
    data: Uint8Array,
    x: int,
    y: int,
    width: int,
    height: int,
    level: int,
    premultiply: boolean,
  ): void {
    if (!width || !height) return;
    const { __gl: gl } = this;
    if (!(this.levels & (1 << level))) this.allocate(level);
    this.prepareUpload(level, premultiply);
    gl.texSubImage2D(
      this.__textureTarget,
      level,
      x,
      y,
      width < 0 ? Math.max(this.__width >> level, 1) : width,
      height < 0 ? Math.max(this.__height >> level, 1) : height,
      gl.RGBA,
      gl.UNSIGNED_BYTE,
      data,
    );
  }
  /** Must be called before each upload. Binds the texture, and notes that this level now has pixels on this side. */
  protected prepareUpload(level: int, premultiply: boolean, isCompressed = false, side: int = 0): void {
    const state = this.context.__stateCache;
    state.bindTextureToEdit(this);
    state.premultiplyUploads(premultiply);
    if (!this.storage.bytes) this.vramUpdtate(this.__width * this.__height * BYTES_PER_PIXEL * this.images.length);
    if (!level) this.isCompressed = isCompressed;
    if (!level && this.hasGeneratedLevels) this.invalidateLevels();
    this.sides[level] = (this.sides[level] ?? 0) | (1 << side);
    if (this.sides[level] === 2 ** this.images.length - 1) this.levels |= 1 << level;
  }
  /** Generates missing mipmap levels. The texture must be bound. */
  __completeLevels(): void {
    this.init();
    const all = this.allLevels;
    if (this.levels === all) return;
    this.__gl.generateMipmap(this.__textureTarget);
    this.levels = all;
    this.hasGeneratedLevels = true;
  }
  /** Marks all mipmap levels except level 0 as outdated. */
  protected invalidateLevels(): void {
    this.levels = 1;
    this.sides.length = 1;
    this.hasGeneratedLevels = false;
  }

  __bindAsTarget(withDepthAndStencil: boolean): void {
    this.init();
    this.invalidateLevels();
    const { __gl: gl } = this;
    const state = this.context.__stateCache;
    const isNew = !this.framebuffer;
    this.framebuffer ??= gl.createFramebuffer();
    state.bindFramebuffer(this.framebuffer);
    if (isNew) {
      const image = this.images[this.images.length - 1]!;
      gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, image, this.__textureID, 0);
    }
    if (!withDepthAndStencil || this.depthStencil) return;
    this.depthStencil = gl.createRenderbuffer();
    gl.bindRenderbuffer(gl.RENDERBUFFER, this.depthStencil);
    gl.renderbufferStorage(gl.RENDERBUFFER, gl.DEPTH_STENCIL, this.__width, this.__height);
    gl.framebufferRenderbuffer(gl.FRAMEBUFFER, gl.DEPTH_STENCIL_ATTACHMENT, gl.RENDERBUFFER, this.depthStencil);
  }

  dispose(): void {
    const { __gl: gl } = this;
    this.context.__forgetTexture(this);
    gl.deleteTexture(this.__textureID);
    gl.deleteFramebuffer(this.framebuffer);
    gl.deleteRenderbuffer(this.depthStencil);
    this.vramUpdtate(-this.storage.bytes);
  }
  vramUpdtate(bytes: number): void {
    countBytes(this.storage, bytes);
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WTextureBase', { plain: true });
  }
}
