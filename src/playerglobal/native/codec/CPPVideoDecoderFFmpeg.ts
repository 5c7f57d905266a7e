import type { int, uint } from '../../../kernel/asc';
import { ASMMemOwner } from './ASMMemOwner';
import { blockBytes, heap, sandbox } from './instances';

const FAILED = -1;
const NO_FILES = -2;

/**
 * Decodes a stream of VP6 frames. Call `pushFrameFromData`, `decodeFrame` and `popFrame` for each frame. Negative
 * results are failures. After a failure, decoding continues at the next key frame.
 */
export class CPPVideoDecoderFFmpeg {
  userCodecID: int = 0;
  readonly fps = 0;
  // The addresses `video` and `frame` point into the sandbox instance of the codec module. They are valid only while
  // `generation` equals that of the sandbox, which changes when the sandbox restarts.
  private video = 0;
  private frame = 0;
  private generation = 0;

  /**
   * Starts a decoder. `codecID` is 4 for VP6 and 5 for VP6 with alpha. Returns 0, or a negative number after a failure.
   */
  initWithData(codecID: int): int {
    this.delete();
    this.userCodecID = codecID;
    return this.open();
  }
  /** Always fails: the runtime never plays video from files. */
  initWithFile(_address: uint, _size: uint): int {
    return NO_FILES;
  }
  pushFrameFromFile(): int {
    return NO_FILES;
  }
  get width(): uint {
    return this.run('videoWidth', 0);
  }
  get height(): uint {
    return this.run('videoHeight', 0);
  }
  /** 1 if the current frame is a key frame, else 0. */
  get keyFrame(): int {
    return this.run('videoKey', 0);
  }
  pushFrameFromData(address: uint, size: uint): int {
    if (this.generation !== sandbox().generation) this.open();
    this.popFrame();
    this.frame = sandbox().take(heap().bytes.subarray(address, address + size), ASMMemOwner.OWNER_VIDEO);
    return this.frame ? this.run('videoPush', FAILED, this.frame, size) : FAILED;
  }
  popFrame(): void {
    this.run('videoPop', 0);
    if (this.generation === sandbox().generation) sandbox().run.freeBuffer(this.frame);
    this.frame = 0;
  }
  decodeFrame(): int {
    return this.run('videoDecode', FAILED);
  }
  /**
   * Writes the decoded frame into the heap block at `target`, with four bytes for each pixel: luma, two chroma values
   * and alpha. `stride`: the number of bytes for each row. Returns 0, or a negative number after a failure.
   */
  receiveFrame(target: uint, size: uint, stride: uint): int {
    const instance = sandbox();
    const picture = instance.run.getBuffer(size, ASMMemOwner.OWNER_VIDEO) >>> 0;
    const answer = picture ? this.run('videoReceive', FAILED, picture, size, stride) : FAILED;
    if (answer >= 0) blockBytes(target).set(instance.bytes.subarray(picture, picture + stride * this.height));
    instance.run.freeBuffer(picture);
    return answer;
  }
  delete(): void {
    this.popFrame();
    this.run('videoDelete', 0);
    this.video = 0;
  }

  private open(): int {
    const instance = sandbox();
    this.generation = instance.generation;
    this.frame = 0;
    this.video = instance.run.videoNew();
    return this.run('videoInit', FAILED, this.userCodecID);
  }
  private run(
    operation: `video${'Init' | 'Push' | 'Pop' | 'Decode' | 'Receive' | 'Width' | 'Height' | 'Key' | 'Delete'}`,
    otherwise: int,
    ...values: number[]
  ): int {
    const instance = sandbox();
    return this.video && this.generation === instance.generation
      ? (instance.attempt(operation, this.video, ...values) ?? otherwise)
      : otherwise;
  }
}
