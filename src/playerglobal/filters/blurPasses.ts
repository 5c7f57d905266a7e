// What all filters share that blur: one program, run along each axis, and what the last run makes of the result.

import type { int, uint } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import { ColorTransform } from '../geom/ColorTransform';
import { Rectangle } from '../geom/Rectangle';
import { BlendMode } from '../native/format/swf/data/consts/BlendMode';
import type { Context2D } from '../native/renderer/Context2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { emptyLike } from './BitmapFilter';
import { kernelFor, MAX_REGISTERS } from './blurKernels';
import { prepareFragmentShader, setFragmentShader } from './fragmentPrograms';

export interface Blur {
  /** Radii in pixels of the bitmap. */
  readonly blurX: number;
  readonly blurY: number;
  readonly quality: int;
}
/** What becomes of the blurred picture. */
export interface Shadow {
  /** In pixels of the bitmap. */
  readonly __offsetX: number;
  readonly __offsetY: number;
  /** Null: it keeps its colours. */
  readonly color: uint | null;
  /** Multiplies its alpha, which ends at 1, */
  readonly strength: number;
  /** and then multiplies it again. */
  readonly alpha: number;
  /** It lies where the picture is not. */
  readonly inner: boolean;
}

const PROGRAM = `
precision highp float;
uniform sampler2D fs0; varying vec2 uv;
uniform vec4 fc0; // the radius in the texture, along both axes; the weight of the pixel itself; how many registers hold pairs
uniform vec4 fc1; // the colour; the strength
uniform vec4 fc2; // whether it takes the colour, and whether it is turned inside out; alpha
uniform vec4 fc3[${MAX_REGISTERS}]; // two pairs in each: distance and weight
vec4 pair(vec2 p) {
  vec2 distance = fc0.xy * p.x;
  return (texture2D(fs0, uv + distance) + texture2D(fs0, uv - distance)) * p.y;
}
void main() {
  vec4 sum = texture2D(fs0, uv) * fc0.z;
  for (int i = 0; i < ${MAX_REGISTERS}; i++) {
    if (float(i) >= fc0.w) break;
    sum += pair(fc3[i].xy) + pair(fc3[i].zw);
  }
  vec3 color = fc2.x > 0. ? fc1.rgb : sum.rgb / max(sum.a, 1e-6);
  float alpha = min((fc2.y > 0. ? 1. - sum.a : sum.a) * fc1.a, 1.) * fc2.z;
  gl_FragColor = vec4(color * alpha, alpha);
}`;
/** The first glow of a battle must not wait for the compiler. */
export const prepareBlur = (ctx: Context2D): void => void prepareFragmentShader(ctx, PROGRAM);

/** A radius that is no number, or below 0, is none. */
const valid = (radius: number): number => (radius > 0 && radius < Number.POSITIVE_INFINITY ? radius : 0);
const constants = new Float32Array(12);

/** Sets the program for one axis. */
function setPass(
  ctx: Context2D,
  source: BitmapData,
  radius: number,
  isVertical: boolean,
  quality: int,
  shadow: Shadow | null,
): void {
  const texture = source.__getTexture();
  if (!texture) return;
  const whole = Math.round(radius);
  const { center, pairs } = kernelFor(whole, quality);
  const color = shadow?.color ?? null;
  constants[0] = isVertical ? 0 : whole / texture.__width;
  constants[1] = isVertical ? whole / texture.__height : 0;
  constants[2] = center;
  constants[3] = pairs.length / 4;
  setColor(constants, 4, color ?? 0);
  constants[7] = shadow?.strength ?? 1;
  constants[8] = color === null ? 0 : 1;
  constants[9] = shadow?.inner ? 1 : 0;
  constants[10] = shadow?.alpha ?? 1;
  setFragmentShader(ctx, PROGRAM);
  ctx.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
  ctx.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 3, pairs);
}
/** Red, green and blue from 0 to 1. */
export function setColor(to: Float32Array, at: int, color: uint): void {
  to[at] = ((color >> 16) & 255) / 255;
  to[at + 1] = ((color >> 8) & 255) / 255;
  to[at + 2] = (color & 255) / 255;
}

/** Returns a new bitmap of the source's size. */
export function blur(
  ctx: Context2D,
  source: BitmapData,
  pooled: boolean,
  { blurX, blurY, quality }: Blur,
  shadow: Shadow | null = null,
): BitmapData {
  const result = emptyLike(source, pooled);
  const x = valid(blurX);
  const y = valid(blurY);
  ctx.saveAndReset().clipRectSeparate(0, 0, source.__usedWidth, source.__usedHeight);
  if (shadow) ctx.translate(shadow.__offsetX, shadow.__offsetY);
  let last = source;
  if (x > 1 && y > 1) {
    last = emptyLike(source);
    setPass(ctx, source, x, false, quality, null);
    ctx.setRenderToBitmapData(last).drawImage(source, false, true, true);
    ctx.resetTransform();
  }
  const isVertical = y > 1 || x <= 1;
  setPass(ctx, last, isVertical ? y : x, isVertical, quality, shadow);
  ctx.setRenderToBitmapData(result).drawImage(last, false, true, true);
  ctx.restore();
  if (last !== source) last.dispose();
  return result;
}

/** Grows and returns `rect` to what a blurred picture covers, */
export function addBlur(rect: Rectangle, { blurX, blurY, quality }: Blur): Rectangle {
  const x = valid(blurX);
  const y = valid(blurY);
  if (x <= 1 && y <= 1) return rect;
  const marginX = x * kernelFor(x, quality).border;
  const marginY = y * kernelFor(y, quality).border;
  return rect.__pad(marginY, marginX, marginY, marginX);
}

const shadow = new Rectangle();
/** or to what it covers with its blurred shadow. */
export function addShadow(rect: Rectangle, blur: Blur, x: number, y: number): Rectangle {
  return rect.__unionInPlace(addBlur(shadow.__copyFrom(rect), blur).__offset(x, y));
}

/** Draws a picture onto what lies around it or, as `inner`, within it. `knockout`: it only cuts that out, or to its shape. */
export function drawOnto(
  ctx: Context2D,
  target: BitmapData,
  source: BitmapData,
  inner: boolean,
  knockout: boolean,
): void {
  const { INTERSECT_INTERCHANGE, ALPHA, ERASE, NORMAL_1 } = BlendMode;
  const mode = inner ? (knockout ? ALPHA : INTERSECT_INTERCHANGE) : knockout ? ERASE : NORMAL_1;
  ctx.saveAndReset().blendMode(mode).setRenderToBitmapData(target).drawImage(source, false, false, false);
  ctx.restore();
}

const silhouette = new ColorTransform();
/** Draws a picture's shape in one colour, moved by so many pixels. */
export function drawSilhouette(
  ctx: Context2D,
  target: BitmapData,
  source: BitmapData,
  x: number,
  y: number,
  color: uint,
  alpha = 1,
  blendMode: int = BlendMode.NORMAL_1,
): void {
  silhouette.color = color & 0xffffff;
  silhouette.alphaMultiplier = alpha;
  ctx.saveAndReset().clipRectSeparate(0, 0, target.__usedWidth, target.__usedHeight);
  ctx.translate(x, y).setColorTransform(silhouette).blendMode(blendMode);
  ctx.setRenderToBitmapData(target).drawImage(source, false, true, false);
  ctx.restore();
}
