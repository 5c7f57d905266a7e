import { define, type int } from '../../../kernel/asc';
import type { WContext3D } from './WContext3D';
import type { GL } from './WContext3DStateCache';

const BYTES_PER_PIXEL = 4;

interface Storage {
  bytes: number;
}
/** The browser itself frees what nobody holds any more; the count learns of it here. Old web views don't tell. */
const Registry = globalThis.FinalizationRegistry as typeof FinalizationRegistry | undefined;
const forgotten = Registry && new Registry<Storage>((storage) => countBytes(storage, -storage.bytes));
function countBytes(storage: Storage, bytes: number): void {
  storage.bytes += bytes;
  WTextureBase.__vramUsed += bytes;
  WTextureBase.__vramUsedMax = Math.max(WTextureBase.__vramUsedMax, WTextureBase.__vramUsed);
}

/** What all textures have in common. They hold premultiplied RGBA, 8 bits a channel, row 0 on top. */
export class WTextureBase {
  /** Bytes of all textures of all contexts, and the most there ever were. */
  static __vramUsed: number = 0;
  static __vramUsedMax: number = 0;

  __lastFrame: int = 0;
  /** WebGL 1: the sampler state that the texture's own parameters hold. */
  __samplerState: int = 0;
  readonly __textureID: WebGLTexture;
  protected readonly __gl: GL;
  /** Bit n: level n has a picture. Level 0 alone will do until somebody samples with mipmaps. */
  private __levels: int = 0;
  private __isCompressed = false;
  private readonly __storage: Storage = { bytes: 0 };
  private __framebuffer: WebGLFramebuffer | null = null;
  private __depthStencil: WebGLRenderbuffer | null = null;

  constructor(
    protected readonly __context: WContext3D,
    readonly __textureTarget: GLenum,
    /** One, or the six faces of a cube. What is drawn into the texture goes to the last. */
    private readonly __images: readonly GLenum[],
    readonly __width: int,
    readonly __height: int,
    readonly __optimizeForRenderToTexture: boolean = false,
    readonly __streamingLevels: int = 0,
  ) {
    this.__gl = __context.__gl;
    this.__textureID = this.__gl.createTexture() as WebGLTexture;
    forgotten?.register(this, this.__storage);
    this.__use();
  }
  /** Whether samplers may ask for smaller levels. The GL makes none of compressed ones. */
  get __hasMipmaps(): boolean {
    return !this.__isCompressed || this.__levels === this.__allLevels;
  }
  private get __allLevels(): int {
    return 2 ** (Math.floor(Math.log2(Math.max(this.__width, this.__height))) + 1) - 1;
  }

  /** Makes the storage, once. */
  init(): void {
    if (!this.__levels) this.__allocate(0);
  }
  private __allocate(level: int): void {
    for (const image of this.__images) this.__uploadLevel(level, null, image);
  }
  __use(): void {
    this.__lastFrame = this.__context.__frameNumber;
  }

  /** Replaces a whole level of one image; without data it becomes transparent. */
  protected __uploadLevel(level: int, data: Uint8Array | null, image: GLenum): void {
    const { __gl: gl } = this;
    const width = this.__width >> level;
    const height = this.__height >> level;
    if (!width && !height) return;
    this.__prepareUpload(level, false);
    gl.texImage2D(image, level, gl.RGBA, Math.max(width, 1), Math.max(height, 1), 0, gl.RGBA, gl.UNSIGNED_BYTE, data);
  }
  /** Replaces a piece of a level. A size of -1 stands for the whole side. */
  protected __uploadPiece(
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
    if (!(this.__levels & (1 << level))) this.__allocate(level);
    this.__prepareUpload(level, premultiply);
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
  protected __prepareUpload(level: int, premultiply: boolean, isCompressed = false): void {
    const state = this.__context.__stateCache;
    state.bindTextureToEdit(this);
    state.premultiplyUploads(premultiply);
    if (!this.__storage.bytes) this.vramUpdtate(this.__width * this.__height * BYTES_PER_PIXEL * this.__images.length);
    this.__levels = level ? this.__levels | (1 << level) : 1; // levels of the old picture are stale
    if (!level) this.__isCompressed = isCompressed;
    this.__use();
  }
  /** For a sampler that reads all levels, with the texture bound. */
  __completeLevels(): void {
    this.init();
    const all = this.__allLevels;
    if (this.__levels === all) return;
    this.__gl.generateMipmap(this.__textureTarget);
    this.__levels = all;
  }

  __bindAsTarget(withDepthAndStencil: boolean): void {
    this.init();
    this.__use();
    this.__levels = 1;
    const { __gl: gl } = this;
    const state = this.__context.__stateCache;
    const isNew = !this.__framebuffer;
    this.__framebuffer ??= gl.createFramebuffer();
    state.bindFramebuffer(this.__framebuffer);
    if (isNew) {
      const image = this.__images[this.__images.length - 1] as GLenum;
      gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, image, this.__textureID, 0);
    }
    if (!withDepthAndStencil || this.__depthStencil) return;
    this.__depthStencil = gl.createRenderbuffer();
    gl.bindRenderbuffer(gl.RENDERBUFFER, this.__depthStencil);
    gl.renderbufferStorage(gl.RENDERBUFFER, gl.DEPTH_STENCIL, this.__width, this.__height);
    gl.framebufferRenderbuffer(gl.FRAMEBUFFER, gl.DEPTH_STENCIL_ATTACHMENT, gl.RENDERBUFFER, this.__depthStencil);
  }

  dispose(): void {
    const { __gl: gl } = this;
    this.__context.__forgetTexture(this);
    gl.deleteTexture(this.__textureID);
    gl.deleteFramebuffer(this.__framebuffer);
    gl.deleteRenderbuffer(this.__depthStencil);
    this.vramUpdtate(-this.__storage.bytes);
  }
  vramUpdtate(bytes: number): void {
    countBytes(this.__storage, bytes);
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WTextureBase', { plain: true });
  }
}
