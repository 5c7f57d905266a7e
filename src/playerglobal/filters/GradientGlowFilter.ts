import { as, define, type int, strict, type uint } from '../../kernel/asc';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { emptyLike } from './BitmapFilter';
import { blur, composite, type Shadow, setColorConstant } from './blurPasses';
import { DropShadowFilter } from './DropShadowFilter';
import { BitmapFilterType } from './enumerations';
import { setFragmentShader } from './fragmentPrograms';
import { drawSides, type Sided } from './sides';

/**
 * The shader code by the number of colours in the gradient. The shader reads the blurred silhouette of the picture. Its
 * alpha selects the colour of each pixel. Nothing is drawn where it is lower than the position of the first colour.
 */
const programs: string[] = [];
const programFor = (stops: int): string => {
  programs[stops] ??= `
precision highp float;
uniform sampler2D fs0; varying vec2 uv;
uniform vec4 fc0[${stops}]; uniform float fc${stops}[${stops}]; // the colours, and the alpha at which each is used
void main() {
  float alpha = texture2D(fs0, uv).a;
  vec4 color = vec4(0.);
  for (int i = 1; i < ${stops}; i++) {
    float start = fc${stops}[i - 1];
    float end = fc${stops}[i];
    if (start <= alpha && alpha <= end) color = mix(fc0[i - 1], fc0[i], (alpha - start) / max(end - start, 1e-6));
  }
  if (alpha >= fc${stops}[${stops - 1}]) color = fc0[${stops - 1}];
  gl_FragColor = vec4(color.rgb * color.a, color.a);
}`;
  return programs[stops];
};

/**
 * Converts the position of a colour in the gradient (0 to 255) to an alpha value. The colour is drawn where the blurred
 * silhouette of the picture has this alpha.
 */
export type Range = (ratio: number) => number;
const WHOLE: Range = (ratio) => ratio / 255;
const NO_SHADOW: Shadow = { __offsetX: 0, __offsetY: 0, color: 0xffffff, strength: 1, alpha: 1, inner: false };

/** A glow with the colours of a gradient, from the outer edge to the middle. */
export class GradientGlowFilter extends DropShadowFilter implements Sided {
  // copies of the filter share the arrays `colors`, `alphas` and `ratios`
  colors: uint[];
  alphas: number[];
  /** The position of each colour in the gradient, from 0 to 255. */
  ratios: number[];
  /** Whether the glow is drawn inside of the picture, outside of it, or both. A value of `BitmapFilterType`. */
  type: string | null;
  constructor(
    distance = 4,
    angle = 45,
    colors: uint[] | null = null,
    alphas: number[] | null = null,
    ratios: number[] | null = null,
    blurX = 4,
    blurY = 4,
    strength = 1,
    quality: int = 1,
    type: string | null = BitmapFilterType.INNER,
    knockout = false,
  ) {
    super(distance, angle, 0xffffff, 1, blurX, blurY, strength, quality, false, knockout, true);
    this.colors = (strict(colors, Array) as uint[] | null) ?? [];
    this.alphas = (strict(alphas, Array) as number[] | null) ?? [];
    this.ratios = (strict(ratios, Array) as number[] | null) ?? [];
    this.type = as(type, String);
  }
  override __settings(): readonly unknown[] {
    const { distance, angle, colors, alphas, ratios, blurX, blurY, strength, quality, type, knockout } = this;
    return [distance, angle, colors, alphas, ratios, blurX, blurY, strength, quality, type, knockout];
  }
  override __apply(ctx: WebGLContext2D, source: BitmapStore): BitmapStore {
    return drawSides(ctx, source, this);
  }
  __drawSide(ctx: WebGLContext2D, source: BitmapStore, inner: boolean): BitmapStore {
    const { __offsetX, __offsetY } = this;
    const glow = this.__drawGradient(ctx, source, { __offsetX, __offsetY }, WHOLE);
    return composite(ctx, glow, { picture: source, inner, knockout: this.knockout });
  }
  /**
   * Returns the blurred silhouette of the picture in the colours of the gradient, or in white if `colors`, `alphas` and
   * `ratios` have different lengths. `offset` moves it.
   */
  __drawGradient(
    ctx: WebGLContext2D,
    source: BitmapStore,
    offset: Pick<Shadow, '__offsetX' | '__offsetY'> | null,
    range: Range,
  ): BitmapStore {
    const { colors, alphas, ratios, strength } = this;
    const count = colors.length;
    if (count < 2) return emptyLike(source);
    const shadow = blur(ctx, source, this, { shadow: { ...NO_SHADOW, ...offset, strength } });
    if (alphas.length !== count || ratios.length !== count) return shadow;
    const result = emptyLike(source);
    ctx.saveAndReset();
    setStops(ctx, colors, alphas, ratios, range);
    ctx.setRenderToBitmapData(result).drawImage(shadow, false);
    ctx.restore();
    shadow.dispose();
    return result;
  }
  static {
    define(this, 'flash.filters::GradientGlowFilter');
  }
}

/** Selects the shader for the gradient, and sets its colours and their positions. */
function setStops(
  ctx: WebGLContext2D,
  colors: readonly uint[],
  alphas: readonly number[],
  ratios: readonly number[],
  range: Range,
): void {
  const count = colors.length;
  const values = new Float32Array(5 * count);
  const stops = colors.map((color, i) => ({ color, alpha: alphas[i]!, place: range(ratios[i]!) }));
  if (range(0) > range(255)) stops.reverse();
  stops.forEach(({ color, alpha, place }, i) => {
    setColorConstant(values, 4 * i, color);
    values[4 * i + 3] = alpha;
    values[4 * count + i] = place;
  });
  setFragmentShader(ctx, programFor(count));
  ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, values);
}
