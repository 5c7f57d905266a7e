import { define, type int, trace } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { YUVToRGBFilter, YUVYToRGBAFilter } from '../../filters/videoColors';
import { BitmapStore } from '../bitmap/BitmapStore';
import { ASM } from '../codec/ASM';
import { ASMMemOwner } from '../codec/ASMMemOwner';
import type { CPPVideoDecoderFFmpeg } from '../codec/CPPVideoDecoderFFmpeg';
import { ModuleCPP } from '../codec/ModuleCPP';
import { BlendMode } from '../renderer/BlendMode';

/** This bit is set in the first byte of frames that depend on the previous frame. */
const DEPENDENT_FRAME = 0x80;

interface Codec {
  readonly colors: BitmapFilter;
  readonly isTransparent: boolean;
  /** The number of header bytes before the picture data of a frame. */
  readonly head: int;
}
/** Codecs by their number in films: VP6, and VP6 with alpha. */
const CODECS = new Map<int, Codec>([
  [4, { colors: new YUVToRGBFilter(), isTransparent: false, head: 0 }],
  [5, { colors: new YUVYToRGBAFilter(), isTransparent: true, head: 3 }],
]);

/**
 * Decodes the frames of one video. Pass all frames since a key frame in order: each one depends on the previous one.
 */
export class VideoDecoder {
  /** The decoded frame as the codec module returns it: luma, chroma and alpha. */
  private frame: BitmapStore | null = null;
  /** The frame converted to RGB. */
  private picture: BitmapData | null = null;
  /** True if a newly decoded frame hasn't been converted to RGB yet. */
  private isPending = false;
  private constructor(
    private readonly codec: Codec,
    private readonly external: CPPVideoDecoderFFmpeg,
  ) {}
  /** Creates a decoder for a codec number of the film. Returns null if the codec isn't supported. */
  static create(codecID: int): VideoDecoder | null {
    const codec = CODECS.get(codecID);
    if (!codec) {
      trace(`Decoder is not found for codec ${codecID}`);
      return null;
    }
    const external = new ModuleCPP.CPPVideoDecoderFFmpeg();
    const result = external.initWithData(codecID);
    if (result >= 0) return new VideoDecoder(codec, external);
    trace(`initDecoderWithData error: ${result}`);
    external.delete();
    return null;
  }

  isKeyFrame(data: Uint8Array | null): boolean {
    return ((data?.[this.codec.head] ?? DEPENDENT_FRAME) & DEPENDENT_FRAME) === 0;
  }
  /** Decodes the next frame. If it is damaged, the picture stays unchanged. */
  decode(data: Uint8Array): void {
    const block = ASM.getBuffer(data.length, ASMMemOwner.OWNER_VIDEO);
    ModuleCPP.HEAPU8.set(data, block);
    if (this.external.pushFrameFromData(block, data.length) >= 0 && this.external.decodeFrame() >= 0)
      this.isPending = true;
    this.external.popFrame();
    ASM.freeBuffer(block);
  }
  /** Returns the last decoded frame, converted to RGB. */
  getPicture(): BitmapData | null {
    if (this.isPending && this.upload()) this.isPending = false;
    return this.picture;
  }
  private upload(): boolean {
    const { width, height } = this.external;
    if (!width || !height) return false;
    this.frame ??= new BitmapStore(width, height);
    const { frame, codec } = this;
    frame.__forgetPicture();
    const texture = frame.__createTexture(true);
    if (!texture) return false;
    const stride = 4 * texture.__width;
    const size = stride * texture.__height;
    const block = ASM.getBuffer(size, ASMMemOwner.OWNER_VIDEO);
    const isReceived = this.external.receiveFrame(block, size, stride) >= 0;
    if (isReceived) texture.uploadFromCppMemory(block, size);
    ASM.freeBuffer(block);
    if (!isReceived) return false;
    frame.__replaced();
    this.picture ??= new BitmapData(width, height, codec.isTransparent, 0);
    this.picture.__paint((ctx) => {
      ctx.blendMode(BlendMode.DISABLED);
      codec.colors.__setup(ctx, frame);
      ctx.drawImage(frame, false);
    });
    return true;
  }
  /** Releases the decoder. The last decoded picture remains usable. */
  dispose(): void {
    this.external.delete();
    this.isPending = false;
    this.frame?.dispose();
    this.frame = null;
  }
  static {
    define(this, 'flash.__native.media::VideoDecoder', { plain: true });
  }
}
