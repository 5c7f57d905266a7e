import type { Pixmap } from './Pixmap';

/** An asynchronous read-back of the render target into a bitmap. The constructor starts it. */
export class PixelFetch {
  private readonly buffer: WebGLBuffer | null;
  private readonly fence: WebGLSync | null;
  constructor(
    private readonly gl: WebGL2RenderingContext,
    private readonly bitmap: Pixmap,
  ) {
    const { _width: width, _height: height } = bitmap;
    this.buffer = gl.createBuffer();
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, this.buffer);
    gl.bufferData(gl.PIXEL_PACK_BUFFER, 4 * width * height, gl.STREAM_READ);
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, 0);
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
    this.fence = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
  }
  /** True once the GPU has copied the pixels, so that `take` doesn't have to wait. */
  get hasArrived(): boolean {
    return !this.fence || this.gl.clientWaitSync(this.fence, 0, 0) !== this.gl.TIMEOUT_EXPIRED;
  }
  /** Writes the pixels into the bitmap. Waits for the GPU if necessary. Can only be called once. */
  take(): void {
    const { gl, buffer } = this;
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
    gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, this.bitmap.__allocPixels());
    gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
    this.dispose();
  }
  dispose(): void {
    this.gl.deleteBuffer(this.buffer);
    this.gl.deleteSync(this.fence);
  }
}
