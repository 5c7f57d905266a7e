import { define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import type { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { BitmapFilter } from './BitmapFilter';
import { setColorConstant } from './blurPasses';
import { setFragmentShader } from './fragmentPrograms';

/**
 * The maximum number of neighbours that are read for each pixel. Some GPUs don't support more, and the 65,025 that
 * films can specify would freeze the page.
 */
const MAX_NEIGHBORS = 225;
/**
 * Returns the number of neighbours to the left of a pixel (or above it) that are read. If `size` is even, one more is
 * read on the opposite side.
 */
const countBefore = (size: int): int => Math.max(0, Math.trunc((size + 1) / 2 - 1));

const programs = new Map<string, string>();
/**
 * Returns the shader code for a kernel size. `isClamped`: pixels outside of the picture have the colour of its nearest
 * edge. `isStraight`: colours are calculated without their alpha, which remains unchanged.
 */
function programFor(columns: int, rows: int, isClamped: boolean, isStraight: boolean): string {
  const key = [columns, rows, isClamped, isStraight].join();
  const known = programs.get(key);
  if (known) return known;
  const taps: string[] = [];
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      const i = row * columns + column;
      const place = `vec2(${column - countBefore(columns)}, ${row - countBefore(rows)})`;
      taps.push(`neighbor(${place}) * fc4[${i >> 2}].${'xyzw'[i & 3]}`);
    }
  const program = `
precision highp float;
uniform sampler2D fs0; varying vec2 uv;
uniform vec4 fc0; // xy: width and height of a pixel in texture coordinates; z: divisor; w: bias
uniform vec4 fc1; // bounds of the picture in texture coordinates: left, top, right, bottom
uniform vec4 fc2; // colour outside of the picture
uniform vec4 fc3; // bounds of the area to draw, in texture coordinates: left, top, right, bottom
uniform vec4 fc4[${Math.max(1, Math.ceil(taps.length / 4))}];
bool isWithin(vec2 p, vec4 area) { return all(lessThanEqual(area.xy, p)) && all(lessThanEqual(p, area.zw)); }
vec4 neighbor(vec2 at) {
  vec2 p = uv + at * fc0.xy;
  ${isClamped ? '' : 'if (!isWithin(p, fc1)) return fc2;'}
  vec4 s = texture2D(fs0, clamp(p, fc1.xy + fc0.xy * .5, fc1.zw - fc0.xy * .5));
  ${isStraight ? 'if (s.a > 0.) s.rgb /= s.a;' : ''}
  return s;
}
void main() {
  vec4 sum = ${taps.join(' + ') || 'neighbor(vec2(0.))'};
  sum = clamp(sum / fc0.z + fc0.w, 0., 1.);
  ${isStraight ? 'sum.a = neighbor(vec2(0.)).a; sum.rgb *= sum.a;' : ''}
  gl_FragColor = isWithin(uv, fc3) ? sum : vec4(0.);
}`;
  programs.set(key, program);
  return program;
}
const constants = new Float32Array(16);

/** Replaces each pixel by the weighted sum of its neighbours. */
export class ConvolutionFilter extends BitmapFilter {
  matrixX: number;
  matrixY: number;
  /** The weights of the neighbours, row by row. Copies of the filter share this array. */
  matrix: number[] | null;
  divisor: number;
  /** This number is added to each colour value of the result. Colour values range from 0 to 255. */
  bias: number;
  /** True: the filter changes only the colours, not alpha. */
  preserveAlpha: boolean;
  /** True: pixels outside of the picture have the colour of its nearest edge. False: they have `color` and `alpha`. */
  clamp: boolean;
  color: uint;
  alpha: number;
  constructor(
    matrixX = 0,
    matrixY = 0,
    matrix: number[] | null = null,
    divisor = 1,
    bias = 0,
    preserveAlpha = true,
    clamp = true,
    color: uint = 0,
    alpha = 0,
  ) {
    super();
    this.matrixX = toNumber(matrixX);
    this.matrixY = toNumber(matrixY);
    this.matrix = strict(matrix, Array) as number[] | null;
    this.divisor = toNumber(divisor);
    this.bias = toNumber(bias);
    this.preserveAlpha = Boolean(preserveAlpha);
    this.clamp = Boolean(clamp);
    this.color = toNumber(color) >>> 0;
    this.alpha = toNumber(alpha);
  }
  override __settings(): readonly unknown[] {
    const { matrixX, matrixY, matrix, divisor, bias, preserveAlpha, clamp, color, alpha } = this;
    return [matrixX, matrixY, matrix, divisor, bias, preserveAlpha, clamp, color, alpha];
  }
  /** Also copies `matrix`, which `clone` doesn't do. */
  override __forDrawing(pixels: number): this {
    const copy = super.__forDrawing(pixels);
    copy.matrix = copy.matrix?.slice() ?? null;
    return copy;
  }
  /** Returns true if the kernel has too many weights to be used. A width or height of 0 counts as 1. */
  __isTooLarge(): boolean {
    return !(Math.max(1, this.matrixX) * Math.max(1, this.matrixY) <= MAX_NEIGHBORS);
  }
  override __bounds(rect: Rectangle): Rectangle {
    if (this.__isTooLarge()) return rect;
    const x = countBefore(this.matrixX);
    const y = countBefore(this.matrixY);
    return rect.__pad(y, x, y, x);
  }
  override __setup(ctx: WebGLContext2D, source: BitmapStore, rect: Rectangle | null = null): void {
    const texture = source.__getTexture();
    if (!texture || this.__isTooLarge()) return;
    const { matrix, preserveAlpha, alpha } = this;
    const columns = Math.max(0, Math.trunc(this.matrixX));
    const rows = Math.max(0, Math.trunc(this.matrixY));
    const { __width: width, __height: height } = texture;
    const [left, top] = rect ? [rect.x, rect.y] : [0, 0];
    const right = rect ? left + rect.width : source._width;
    const bottom = rect ? top + rect.height : source._height;
    const [x, y] = [countBefore(columns), countBefore(rows)];
    setColorConstant(constants, 8, this.color);
    if (!preserveAlpha) for (let i = 8; i < 11; i++) constants[i]! *= alpha;
    constants.set([1 / width, 1 / height, this.divisor || 1, this.bias / 255]);
    constants.set([left / width, top / height, right / width, bottom / height], 4);
    constants[11] = alpha;
    constants.set([(left - x) / width, (top - y) / height, (right + x) / width, (bottom + y) / height], 12);
    const weights = Array.from({ length: columns * rows }, (_, i) => toNumber(matrix?.[i]) || 0);
    setFragmentShader(ctx, programFor(columns, rows, this.clamp, preserveAlpha));
    ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
    ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 4, weights);
  }
  static {
    define(this, 'flash.filters::ConvolutionFilter');
  }
}
