// Filters that convert the colours of video frames to RGB while a frame is drawn: call `filter.__setup(ctx, frame)`,
// then `ctx.drawImage(frame, …)`. The frame's texture stores brightness, blue difference, red difference and alpha
// instead of red, green, blue and alpha.

import { define } from '../../kernel/asc';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { BitmapFilter } from './BitmapFilter';
import { setFragmentShader } from './fragmentPrograms';

const COLORED = `
precision highp float;
uniform sampler2D fs0; varying vec2 uv;
vec4 frame;
vec3 colored() {
  frame = texture2D(fs0, uv);
  vec2 difference = frame.gb - .5;
  return 1.164 * (frame.r - .0625)
    + vec3(1.596 * difference.y, -.813 * difference.y - .391 * difference.x, 2.018 * difference.x);
}`;
const OPAQUE = `${COLORED}
void main() { gl_FragColor = clamp(vec4(colored(), 1.), 0., 1.); }`;
const WITH_ALPHA = `${COLORED}
void main() { gl_FragColor = vec4(clamp(colored(), 0., frame.a), frame.a); }`;

/** Converts video frames without alpha. The result is opaque. */
export class YUVToRGBFilter extends BitmapFilter {
  override __setup(ctx: WebGLContext2D): void {
    setFragmentShader(ctx, OPAQUE);
  }
  static {
    define(this, 'flash.__native.filters.extensions::YUVToRGBFilter', { plain: true });
  }
}

/** Converts video frames with alpha. Their colours must already be multiplied by alpha. */
export class YUVYToRGBAFilter extends BitmapFilter {
  override __setup(ctx: WebGLContext2D): void {
    setFragmentShader(ctx, WITH_ALPHA);
  }
  static {
    define(this, 'flash.__native.filters.extensions::YUVYToRGBAFilter', { plain: true });
  }
}
