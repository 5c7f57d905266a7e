import { define, type int } from '../../../kernel/asc';
import type { WContext3D } from './WContext3D';
import type { GL } from './WContext3DStateCache';

const BYTES_PER_PIXEL = 4;
/** Bytes of textures: more than the game has on a large tablet. */
const MANY = 256 * 2 ** 20;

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
  if (bytes > 0 && WTextureBase.__vramUsed > MANY) remindOfGarbage(bytes);
}
/** Browsers look for garbage when the page's own memory grows, not the GPU's: blocks of the same size, dropped at once, stand for it. */
function remindOfGarbage(bytes: number): void {
  try {
    new ArrayBuffer(bytes);
  } catch {
    // no room for it: the browser has just looked
  }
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
  readonly __gl: GL;
  /** Bit n: level n has a picture, on each side. Level 0 alone will do until somebody samples with mipmaps. */
  private levels: int = 0;
  /** By level: bit n says that side n has it. */
  private readonly sides: int[] = [];
  /** The GL made the smaller ones from level 0. */
  private isGenerated = false;
  private isCompressed = false;
  private readonly storage: Storage = { bytes: 0 };
  private framebuffer: WebGLFramebuffer | null = null;
  private depthStencil: WebGLRenderbuffer | null = null;

  constructor(
    protected readonly context: WContext3D,
    readonly __textureTarget: GLenum,
    /** One, or the six faces of a cube. What is drawn into the texture goes to the last. */
    private readonly images: readonly GLenum[],
    readonly __width: int,
    readonly __height: int,
    readonly __optimizeForRenderToTexture: boolean = false,
    readonly __streamingLevels: int = 0,
  ) {
    this.__gl = context.__gl;
    this.__textureID = this.__gl.createTexture() as WebGLTexture;
    forgotten?.register(this, this.storage);
    this.__use();
  }
  /** Whether samplers may ask for smaller levels. The GL makes none of compressed ones. */
  get __hasMipmaps(): boolean {
    return !this.isCompressed || this.levels === this.allLevels;
  }
  private get allLevels(): int {
    return 2 ** (Math.floor(Math.log2(Math.max(this.__width, this.__height))) + 1) - 1;
  }

  /** Makes the storage of level 0, once. */
  init(): void {
    if (!(this.levels & 1)) this.allocate(0);
  }
  private allocate(level: int): void {
    for (let side = 0; side < this.images.length; side++) this.uploadLevel(level, null, side);
  }
  __use(): void {
    this.__lastFrame = this.context.__frameNumber;
  }

  /** Replaces a whole level of one side; without data it becomes transparent. */
  protected uploadLevel(level: int, data: Uint8Array | null, side: int = 0): void {
    const { __gl: gl } = this;
    const width = this.__width >> level;
    const height = this.__height >> level;
    if (!width && !height) return;
    this.prepareUpload(level, false, false, side);
    const image = this.images[side] as GLenum;
    gl.texImage2D(image, level, gl.RGBA, Math.max(width, 1), Math.max(height, 1), 0, gl.RGBA, gl.UNSIGNED_BYTE, data);
  }
  /** Replaces a piece of a level. A size of -1 stands for the whole side. */
  protected uploadPiece(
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
  protected prepareUpload(level: int, premultiply: boolean, isCompressed = false, side: int = 0): void {
    const state = this.context.__stateCache;
    state.bindTextureToEdit(this);
    state.premultiplyUploads(premultiply);
    if (!this.storage.bytes) this.vramUpdtate(this.__width * this.__height * BYTES_PER_PIXEL * this.images.length);
    if (!level) this.isCompressed = isCompressed;
    if (!level && this.isGenerated) this.forgetLevels();
    this.sides[level] = (this.sides[level] ?? 0) | (1 << side);
    if (this.sides[level] === 2 ** this.images.length - 1) this.levels |= 1 << level;
    this.__use();
  }
  /** For a sampler that reads all levels, with the texture bound. */
  __completeLevels(): void {
    this.init();
    const all = this.allLevels;
    if (this.levels === all) return;
    this.__gl.generateMipmap(this.__textureTarget);
    this.levels = all;
    this.isGenerated = true;
  }
  /** All but level 0 are of an old picture. */
  protected forgetLevels(): void {
    this.levels = 1;
    this.sides.length = 1;
    this.isGenerated = false;
  }

  __bindAsTarget(withDepthAndStencil: boolean): void {
    this.init();
    this.__use();
    this.forgetLevels();
    const { __gl: gl } = this;
    const state = this.context.__stateCache;
    const isNew = !this.framebuffer;
    this.framebuffer ??= gl.createFramebuffer();
    state.bindFramebuffer(this.framebuffer);
    if (isNew) {
      const image = this.images[this.images.length - 1] as GLenum;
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
