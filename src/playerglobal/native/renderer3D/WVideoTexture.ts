import { ASError, define, type int } from '../../../kernel/asc';
import type { WContext3D } from './WContext3D';
import { WTextureBase } from './WTextureBase';

/** A video stream. `__video` is the HTML element that plays it; without this element, there is no picture. */
export interface VideoStream {
  readonly __video?: HTMLVideoElement;
}

/**
 * A texture that shows a video. Each time the texture is selected for drawing (`setTextureAt`), the current video frame
 * is copied into it. While the video is paused, the texture keeps the last frame.
 */
export class WVideoTexture extends WTextureBase {
  videoWidth: int = 0;
  videoHeight: int = 0;
  /** Called once the size of an attached stream is known. */
  __onReady: (() => void) | null = null;
  private video: HTMLVideoElement | null = null;
  constructor(context: WContext3D) {
    const { TEXTURE_2D } = context.__gl;
    super(context, TEXTURE_2D, [TEXTURE_2D], 1, 1);
    this.init();
  }
  override get __hasMipmaps(): boolean {
    return false;
  }
  attachNetStream(stream: VideoStream | null): void {
    const video = stream?.__video ?? null;
    this.video = video;
    if (!video) return;
    const ready = () => {
      if (this.video !== video) return;
      this.videoWidth = video.videoWidth;
      this.videoHeight = video.videoHeight;
      this.__onReady?.();
    };
    if (video.readyState === video.HAVE_ENOUGH_DATA) setTimeout(ready);
    else video.addEventListener('canplay', ready, { once: true });
  }
  override __bindAsTarget(): void {
    throw new ASError('Invalid texture');
  }
  /** Copies the current video frame into the texture. */
  override __update(): void {
    const { __gl: gl, video } = this;
    if (!video || video.paused || video.readyState < video.HAVE_CURRENT_DATA) return;
    const state = this.context.__stateCache;
    state.bindTextureToEdit(this);
    state.premultiplyUploads(true);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, video);
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WVideoTexture', { plain: true });
  }
}
