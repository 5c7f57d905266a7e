// Blurs pictures, for all filters with a blur. A picture is blurred first horizontally, then vertically. The last pass
// also combines the result with the original picture.

import type { int, uint } from '../../kernel/asc';
import { ColorTransform } from '../geom/ColorTransform';
import { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import { BlendMode } from '../native/renderer/BlendMode';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { finite } from '../native/utils/finite';
import { emptyLike } from './BitmapFilter';
import { kernelFor, MAX_REGISTERS } from './blurKernels';
import { fragmentProgram, prepareFragmentShader } from './fragmentPrograms';

export interface Blur {
  /** The horizontal radius in pixels. */
  readonly blurX: number;
  /** The vertical radius in pixels. */
  readonly blurY: number;
  readonly quality: int;
}
/** Defines how a blurred picture is moved and coloured to look like a shadow. */
export interface Shadow {
  /** The distance by which the shadow is moved, in pixels. */
  readonly __offsetX: number;
  readonly __offsetY: number;
  /** Null: the shadow has the colours of the picture. */
  readonly color: uint | null;
  /** The blurred alpha is multiplied by this. The result is limited to 1. */
  readonly strength: number;
  /** The opacity of the whole shadow, applied after `strength`. */
  readonly alpha: number;
  /** True: the shadow covers everything outside of the picture, so that its blurred edge reaches into the picture. */
  readonly inner: boolean;
}

const PROGRAM = `
precision highp float;
uniform sampler2D fs0; uniform sampler2D fs1; varying vec2 uv;
uniform vec4 fc0; // xy: radius in texture coordinates; z: weight of the centre pixel; w: number of used elements of fc5
uniform vec4 fc1; // rgb: colour of the shadow; a: strength, by which the blurred alpha is multiplied
uniform vec4 fc2; // x: 1 replaces the picture's colours by that of fc1; y: 1 inverts the blurred alpha; z: opacity
uniform vec4 fc3; // factors that combine picture and shadow: ALONE or one of the constants after it
uniform vec2 fc4; // converts texture coordinates of fs0 (the picture to blur) to those of fs1 (the original picture)
uniform vec4 fc5[${MAX_REGISTERS}]; // distance and weight of two pairs of samples in each register
vec4 pair(vec2 p) {
  vec2 distance = fc0.xy * p.x;
  return (texture2D(fs0, uv + distance) + texture2D(fs0, uv - distance)) * p.y;
}
void main() {
  vec4 sum = texture2D(fs0, uv) * fc0.z;
  for (int i = 0; i < ${MAX_REGISTERS}; i++) {
    if (float(i) >= fc0.w) break;
    sum += pair(fc5[i].xy) + pair(fc5[i].zw);
  }
  vec3 color = fc2.x > 0. ? fc1.rgb : sum.rgb / max(sum.a, 1e-6);
  float alpha = min((fc2.y > 0. ? 1. - sum.a : sum.a) * fc1.a, 1.) * fc2.z;
  vec4 shadow = clamp(vec4(color * alpha, alpha), 0., 1.);
  vec4 picture = texture2D(fs1, uv * fc4);
  gl_FragColor = picture * (fc3.x + fc3.y * shadow.a) + shadow * (fc3.z + fc3.w * picture.a);
}`;
const PICTURE = 3; // the first register that `setPicture` sets: fc3
const PAIRS = 5; // the first register with distances and weights of samples: fc5
/** Starts to compile the blur shader, so that the first blur isn't delayed. */
export const prepareBlur = (ctx: WebGLContext2D): void => void prepareFragmentShader(ctx, PROGRAM);

/**
 * The maximum radius in pixels: 255 points on screens with four pixels per point. The 32,767 that films can specify
 * would freeze the page.
 */
const MAX_RADIUS = 4 * 255;
/** Limits a radius to `MAX_RADIUS`. Negative and infinite values become 0. */
const limitRadius = (radius: number): number =>
  radius > 0 && radius < Number.POSITIVE_INFINITY ? Math.min(radius, MAX_RADIUS) : 0;
const constants = new Float32Array(12);

/** Sets the shader's constants for one pass, which blurs `source` horizontally or vertically. */
function setPass(
  ctx: WebGLContext2D,
  source: BitmapStore,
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
  setColorConstant(constants, 4, color ?? 0);
  constants[7] = shadow ? finite(shadow.strength) : 1;
  constants[8] = color === null ? 0 : 1;
  constants[9] = shadow?.inner ? 1 : 0;
  constants[10] = shadow ? finite(shadow.alpha) : 1;
  ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
  ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, PAIRS, pairs);
}

/**
 * The ways to combine a picture with its shadow. The four factors x, y, z and w result in the colour picture * (x + y *
 * shadow's alpha) + shadow * (z + w * picture's alpha).
 */
const ALONE = [0, 0, 1, 0];
const BEHIND = [1, 0, 1, -1];
const AROUND = [0, 0, 1, -1];
const WITHIN = [1, -1, 0, 1];
const WITHIN_ALONE = [0, 0, 0, 1];
const compositing = new Float32Array(8);
/** The picture with which a shadow is combined. Without one, only the shadow is drawn. */
interface Composition {
  /** Drawn on top of the shadow. */
  readonly picture?: BitmapStore | null;
  /** True: the shadow is instead drawn on top of `picture`, and clipped to it. */
  readonly inner?: boolean;
  /** True: `picture` isn't drawn, but hides or clips the shadow all the same. */
  readonly knockout?: boolean;
}
/** Selects the picture with which the shadow (`source`) is combined. */
function setPicture(ctx: WebGLContext2D, source: BitmapStore, { picture, inner, knockout }: Composition): void {
  const from = source.__getTexture();
  const to = (picture ?? source).__getTexture();
  if (!from || !to) return;
  if (!picture) compositing.set(ALONE);
  else if (knockout) compositing.set(inner ? WITHIN_ALONE : AROUND);
  else compositing.set(inner ? WITHIN : BEHIND);
  compositing[4] = from.__width / to.__width;
  compositing[5] = from.__height / to.__height;
  ctx.setSampler1BitmapData(picture ?? source);
  ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, PICTURE, compositing);
}
/** Stores the red, green and blue values of a colour as numbers from 0 to 1. */
export function setColorConstant(to: Float32Array, at: int, color: uint): void {
  to[at] = ((color >> 16) & 255) / 255;
  to[at + 1] = ((color >> 8) & 255) / 255;
  to[at + 2] = (color & 255) / 255;
}

interface BlurOptions extends Composition {
  /** Moves and colours the result. */
  readonly shadow?: Shadow;
}
/** Blurs `source`, and returns the result as a new bitmap of the same size. */
export function blur(
  ctx: WebGLContext2D,
  source: BitmapStore,
  { blurX, blurY, quality }: Blur,
  options: BlurOptions = {},
): BitmapStore {
  const { shadow = null } = options;
  const result = emptyLike(source);
  const x = limitRadius(blurX);
  const y = limitRadius(blurY);
  const isMoved = shadow !== null && (shadow.__offsetX !== 0 || shadow.__offsetY !== 0);
  const isVertical = y > 1 || x <= 1;
  const program = fragmentProgram(ctx, PROGRAM);
  let last = source;
  ctx.saveAndReset().setProgram(program);
  if (isMoved || (x > 1 && y > 1)) {
    last = emptyLike(source);
    setPass(ctx, source, isVertical ? x : 0, false, quality, null);
    setPicture(ctx, source, {});
    ctx.clipRectSeparate(0, 0, source._width, source._height);
    if (shadow && program) ctx.translate(shadow.__offsetX, shadow.__offsetY);
    ctx.setRenderToBitmapData(last).drawImage(source, true);
    ctx.resetTransform();
  }
  setPass(ctx, last, isVertical ? y : x, isVertical, quality, shadow);
  setPicture(ctx, last, options);
  ctx.setRenderToBitmapData(result).drawImage(last, true);
  ctx.restore();
  if (last !== source) last.dispose();
  return result;
}

const NO_BLUR: Blur = { blurX: 0, blurY: 0, quality: 1 };
/** Combines a shadow and a picture in a new bitmap. Disposes of the shadow. */
export function composite(ctx: WebGLContext2D, shadow: BitmapStore, options: BlurOptions): BitmapStore {
  const result = blur(ctx, shadow, NO_BLUR, options);
  shadow.dispose();
  return result;
}

/** Enlarges `rect`, the bounds of a picture, to those of the blurred picture. Returns `rect`. */
export function addBlur(rect: Rectangle, { blurX, blurY, quality }: Blur): Rectangle {
  const x = limitRadius(blurX);
  const y = limitRadius(blurY);
  if (x <= 1 && y <= 1) return rect;
  const marginX = x * kernelFor(x, quality).border;
  const marginY = y * kernelFor(y, quality).border;
  return rect.__pad(marginY, marginX, marginY, marginX);
}

const shadow = new Rectangle();
/** Enlarges `rect`, the bounds of a picture, to include its blurred shadow. Returns `rect`. */
export function addShadow(rect: Rectangle, blur: Blur, x: number, y: number): Rectangle {
  return rect.__unionInPlace(addBlur(shadow.__copyFrom(rect), blur).__offset(x, y));
}

const silhouette = new ColorTransform();
/** Draws the shape of a picture in a single colour, moved by (x, y) pixels. */
export function drawSilhouette(
  ctx: WebGLContext2D,
  target: BitmapStore,
  source: BitmapStore,
  x: number,
  y: number,
  color: uint,
  alpha = 1,
  blendMode: int = BlendMode.NORMAL_1,
): void {
  silhouette.color = color & 0xffffff;
  silhouette.alphaMultiplier = alpha;
  ctx.saveAndReset().clipRectSeparate(0, 0, target._width, target._height);
  ctx.translate(x, y).setColorTransform(silhouette).blendMode(blendMode);
  ctx.setRenderToBitmapData(target).drawImage(source, true);
  ctx.restore();
}
