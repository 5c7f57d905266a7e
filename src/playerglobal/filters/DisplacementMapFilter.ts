import { as, define, strict, toNumber, type uint } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { BitmapData } from '../display/BitmapData';
import { Point } from '../geom/Point';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { WContext3DProgramType } from '../native/renderer3D/enumerations';
import { BitmapFilter } from './BitmapFilter';
import { setColorConstant } from './blurPasses';
import { DisplacementMapFilterMode } from './enumerations';
import { setFragmentShader } from './fragmentPrograms';

const bitmapClass: Named<BitmapData> = { name: 'flash.display::BitmapData' };

const program = (color: string): string => `
precision highp float;
uniform sampler2D fs0; uniform sampler2D fs1; varying vec2 uv;
uniform vec4 fc0; // (uv + xy) * zw converts texture coordinates of the picture to those of the map
uniform vec4 fc1; // the fraction of the texture's width and height that is used: for the map (xy), for the picture (zw)
uniform vec4 fc2; // colour outside of the picture
uniform vec4 fc3; uniform vec4 fc4; // how far each channel of the map moves a pixel along x (fc3) and y (fc4)
uniform vec4 fc5; // half a pixel of the picture (xy) and of the map (zw), to keep samples within the used parts
vec4 picture(vec2 p) { return texture2D(fs0, clamp(p, fc5.xy, fc1.zw - fc5.xy)); }
bool isWithin(vec2 p, vec2 end) { return all(lessThanEqual(vec2(0.), p)) && all(lessThanEqual(p, end)); }
void main() {
  vec2 at = (uv + fc0.xy) * fc0.zw;
  vec2 end = fc1.zw;
  vec2 p = uv;
  if (isWithin(at, fc1.xy)) {
    vec4 map = texture2D(fs1, clamp(at, fc5.zw, fc1.xy - fc5.zw)) - vec4(.5, .5, .5, 0.);
    p += vec2(dot(map, fc3), dot(map, fc4));
  }
  gl_FragColor = ${color};
}`;
const programs = new Map<string, string>([
  [DisplacementMapFilterMode.CLAMP, program('picture(p)')],
  [DisplacementMapFilterMode.COLOR, program('isWithin(p, end) ? picture(p) : fc2')],
  [DisplacementMapFilterMode.IGNORE, program('picture(isWithin(p, end) ? p : uv)')],
]);
/**
 * The shader for the mode "wrap". A position outside of the picture is moved by the picture's width or height, so that
 * the picture seems to repeat. If it is still outside then, it gets the colour of the nearest edge.
 */
const WRAP = program('picture(p + end * (vec2(lessThan(p, vec2(0.))) - vec2(greaterThanEqual(p, end))))');

const constants = new Float32Array(24);
/** Converts a `BitmapDataChannel` to an index: red 0, green 1, blue 2. All other values mean alpha, 3. */
const channelIndex = (component: uint): number => ({ 1: 0, 2: 1, 4: 2 })[component] ?? 3;

/** Moves the pixels of a picture. The colours of another picture, the map, determine how far each pixel is moved. */
export class DisplacementMapFilter extends BitmapFilter {
  mapBitmap: BitmapData | null;
  /** The position of the map's top left corner in the filtered picture. */
  mapPoint: Point;
  /** The `BitmapDataChannel` of the map that controls horizontal movement. 0: none. */
  componentX: uint;
  /** The `BitmapDataChannel` of the map that controls vertical movement. 0: none. */
  componentY: uint;
  /**
   * How far pixels are moved. Where the map has the value 0, a pixel gets the colour that is `scaleX / 2` pixels
   * further left; where it has 255, the colour that is as far to the right.
   */
  scaleX: number;
  /** Like `scaleX`, but for vertical movement: up for the value 0, down for 255. */
  scaleY: number;
  /** What is drawn where a pixel would come from outside of the picture. A value of `DisplacementMapFilterMode`. */
  mode: string | null;
  color: uint;
  alpha: number;
  /** Enlarges the map, `mapPoint`, `scaleX` and `scaleY` for pictures with several pixels per point. */
  __mapScale = 1;
  constructor(
    mapBitmap: BitmapData | null = null,
    mapPoint: Point | null = null,
    componentX: uint = 0,
    componentY: uint = 0,
    scaleX = 0,
    scaleY = 0,
    mode: string | null = DisplacementMapFilterMode.WRAP,
    color: uint = 0,
    alpha = 0,
  ) {
    super();
    this.mapBitmap = strictNamed(mapBitmap, bitmapClass);
    this.mapPoint = strict(mapPoint, Point) ?? new Point();
    this.componentX = toNumber(componentX) >>> 0;
    this.componentY = toNumber(componentY) >>> 0;
    this.scaleX = toNumber(scaleX);
    this.scaleY = toNumber(scaleY);
    this.mode = as(mode, String);
    this.color = toNumber(color) >>> 0;
    this.alpha = toNumber(alpha);
  }
  override __settings(): readonly unknown[] {
    const { mapBitmap, mapPoint, componentX, componentY, scaleX, scaleY, mode, color, alpha } = this;
    return [mapBitmap, mapPoint, componentX, componentY, scaleX, scaleY, mode, color, alpha];
  }
  override __describe(): string {
    const { mapBitmap, mapPoint, componentX, componentY, scaleX, scaleY, mode, color, alpha } = this;
    const map = [mapBitmap?._uid ?? 0, mapBitmap?._version ?? 0, mapPoint];
    return [alpha, color, componentX, componentY, ...map, mode, scaleX, scaleY].join();
  }
  override __scaleLengths(factor: number): void {
    this.__mapScale *= factor;
  }
  override __isSmooth(): boolean {
    return true;
  }
  override __setup(ctx: WebGLContext2D, source: BitmapStore): void {
    const { mapBitmap: map, mapPoint, componentX, componentY, __mapScale: scale } = this;
    const texture = source.__getTexture();
    const mapTexture = map?.__getTexture();
    if (!map || !texture || !mapTexture) return;
    const { __width: width, __height: height } = texture;
    constants.fill(0);
    constants.set([(-mapPoint.x * scale) / width, (-mapPoint.y * scale) / height]);
    constants.set([width / (mapTexture.__width * scale), height / (mapTexture.__height * scale)], 2);
    constants.set([map._width / mapTexture.__width, map._height / mapTexture.__height], 4);
    constants.set([source._width / width, source._height / height], 6);
    setColorConstant(constants, 8, this.color);
    constants[11] = this.alpha;
    if (componentX) constants[12 + channelIndex(componentX)] = (this.scaleX * scale) / width;
    if (componentY) constants[16 + channelIndex(componentY)] = (this.scaleY * scale) / height;
    constants.set([0.5 / width, 0.5 / height, 0.5 / mapTexture.__width, 0.5 / mapTexture.__height], 20);
    setFragmentShader(ctx, programs.get(this.mode ?? '') ?? WRAP);
    ctx.setSampler1BitmapData(map);
    ctx.device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 0, constants);
  }
  static {
    define(this, 'flash.filters::DisplacementMapFilter');
  }
}
