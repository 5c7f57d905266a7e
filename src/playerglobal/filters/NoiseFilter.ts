import { define, type int, toNumber, type uint } from '../../kernel/asc';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { BitmapFilter } from './BitmapFilter';
import { setFragmentShader } from './fragmentPrograms';

const PROGRAM = `
precision highp float;
uniform vec4 fc0; // x: seed; y: lowest random value; z: highest minus lowest value; w: 1 for shades of grey, else 0
uniform vec4 fc1; // red, green, blue and alpha: 1 if the channel is random, else 0
float random(float part) {
  vec2 p = gl_FragCoord.xy * fc0.x / part;
  return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453123) * fc0.z + fc0.y;
}
void main() {
  vec4 color = fc0.w > 0.
    ? vec4(vec3(random(.785)), 1.)
    : mix(vec4(0., 0., 0., 1.), vec4(random(.785), random(1.57), random(2.355), random(3.14)), fc1);
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;
const constants = new Float32Array(8);

/** Replaces each pixel by a random colour. The same seed always creates the same picture. */
export class NoiseFilter extends BitmapFilter {
  randomSeed: int;
  /** The lowest random value, from 0 to 255. */
  low: uint;
  /** The highest random value, from 0 to 255. */
  high: uint;
  /** The colour values that are random, as a combination of `BitmapDataChannel` flags. */
  channelOptions: uint;
  grayScale: boolean;
  /** True: alpha is random, too, if `channelOptions` includes it. */
  transparent: boolean;
  constructor(
    randomSeed: int = 0,
    low: uint = 0,
    high: uint = 255,
    channelOptions: uint = 7,
    grayScale = false,
    transparent = true,
  ) {
    super();
    this.randomSeed = toNumber(randomSeed) | 0;
    this.low = toNumber(low) >>> 0;
    this.high = toNumber(high) >>> 0;
    this.channelOptions = toNumber(channelOptions) >>> 0;
    this.grayScale = Boolean(grayScale);
    this.transparent = Boolean(transparent);
  }
  override __settings(): readonly unknown[] {
    return [this.randomSeed, this.low, this.high, this.channelOptions, this.grayScale];
  }
  /** Returns this filter instead of a copy. So display objects also show later changes of its properties. */
  override __forDrawing(): this {
    return this;
  }
  override __setup(ctx: WebGLContext2D): void {
    const { low, high, channelOptions: channels } = this;
    constants[0] = Math.sin(this.randomSeed || -1);
    constants[1] = low / 255;
    constants[2] = (high - low) / 255;
    constants[3] = this.grayScale ? 1 : 0;
    for (let i = 0; i < 4; i++) constants[4 + i] = (channels >> i) & 1;
    if (!this.transparent) constants[7] = 0;
    setFragmentShader(ctx, PROGRAM);
    ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
  }
  static {
    define(this, 'flash.filters::NoiseFilter');
  }
}
