import { as, define, type int, strict, type uint } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import type { Context2D } from '../native/renderer/Context2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { emptyLike } from './BitmapFilter';
import { blur, composite, type Shadow, setColorConstant } from './blurPasses';
import { DropShadowFilter } from './DropShadowFilter';
import { BitmapFilterType } from './enumerations';
import { setFragmentShader } from './fragmentPrograms';
import { drawSides, type Sided } from './sides';

/** Shaders by number of gradient stops. Each pixel gets the gradient's colour at its alpha; below the first stop nothing is drawn. */
const programs: string[] = [];
const programFor = (stops: int): string => {
  programs[stops] ??= `
precision highp float;
uniform sampler2D fs0; varying vec2 uv;
uniform vec4 fc0[${stops}]; uniform float fc${stops}[${stops}]; // colours and positions of the stops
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

/** Converts the ratio of a stop (0 to 255) to the alpha that gets its colour. */
export type Range = (ratio: number) => number;
const WHOLE: Range = (ratio) => ratio / 255;
const NO_SHADOW: Shadow = { __offsetX: 0, __offsetY: 0, color: 0xffffff, strength: 1, alpha: 1, inner: false };

/** A glow whose colours follow a gradient, from its outer edge to its centre. */
export class GradientGlowFilter extends DropShadowFilter implements Sided {
  // clones share these arrays, so a change within them affects all clones at their next drawing
  colors: uint[];
  alphas: number[];
  /** From 0 to 255. */
  ratios: number[];
  /** A BitmapFilterType. */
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
  override __apply(ctx: Context2D, source: BitmapData, pooled: boolean): BitmapData {
    return drawSides(ctx, source, pooled, this);
  }
  __drawSide(ctx: Context2D, source: BitmapData, pooled: boolean, inner: boolean): BitmapData {
    const { __offsetX, __offsetY } = this;
    const glow = this.__drawGradient(ctx, source, { __offsetX, __offsetY }, WHOLE);
    return composite(ctx, glow, pooled, source, inner, this.knockout);
  }
  /** Returns the picture's blurred silhouette, coloured by the gradient. It stays white if the lists differ in length. */
  __drawGradient(
    ctx: Context2D,
    source: BitmapData,
    offset: Pick<Shadow, '__offsetX' | '__offsetY'> | null,
    range: Range,
  ): BitmapData {
    const { colors, alphas, ratios, strength } = this;
    const count = colors.length;
    if (count < 2) return emptyLike(source);
    const shadow = blur(ctx, source, true, this, { ...NO_SHADOW, ...offset, strength });
    if (alphas.length !== count || ratios.length !== count) return shadow;
    const result = emptyLike(source);
    ctx.saveAndReset();
    setStops(ctx, colors, alphas, ratios, range);
    ctx.setRenderToBitmapData(result).drawImage(shadow, false, false, true);
    ctx.restore();
    shadow.dispose();
    return result;
  }
  static {
    define(this, 'flash.filters::GradientGlowFilter');
  }
}

function setStops(
  ctx: Context2D,
  colors: readonly uint[],
  alphas: readonly number[],
  ratios: readonly number[],
  range: Range,
): void {
  const count = colors.length;
  const values = new Float32Array(5 * count);
  const stops = colors.map((color, i) => ({ color, alpha: alphas[i] as number, place: range(ratios[i] as number) }));
  if (range(0) > range(255)) stops.reverse();
  stops.forEach(({ color, alpha, place }, i) => {
    setColorConstant(values, 4 * i, color);
    values[4 * i + 3] = alpha;
    values[4 * count + i] = place;
  });
  setFragmentShader(ctx, programFor(count));
  ctx.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, values);
}
