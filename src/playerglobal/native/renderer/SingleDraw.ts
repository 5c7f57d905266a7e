import type { int } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { type BitmapStore, createBuffer } from '../bitmap/BitmapStore';
import { WContext3DProgramType } from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WTexture } from '../renderer3D/WTexture';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import { BlendMode } from './BlendMode';
import { isColored, multiplier } from './color';
import type { DrawingState } from './DrawingState';
import { bindBlendMode, bindTarget, bindTexture, setConstant, setMatrixConstant } from './deviceState';
import { areaOf, clipOf, quadOf } from './placement';
import { Fragment, Lookup, type Programs, Vertex } from './programs';
import type { QuadBatch } from './QuadBatch';
import { TEXEL_OFFSET } from './snapping';

const { VERTEX, FRAGMENT } = WContext3DProgramType;
const bounds = new Rectangle();
const matrix = new Matrix();
const clamp = (v: number, min: number, max: number): number => Math.max(min, Math.min(v, max));

/**
 * Draws single pictures at once, each with a draw call of its own. Only these can use custom programs or blend modes
 * that read the target, and repeat a picture.
 */
export class SingleDraw {
  /** A copy of the target's pixels, for blend modes that need a GPU program. */
  private backdrop: WTexture | null = null;
  constructor(
    private readonly state: DrawingState,
    private readonly device: WContext3D,
    private readonly programs: Programs,
    private readonly batch: QuadBatch,
  ) {}

  /**
   * Draws a bitmap, or a region of it in bitmap pixels. `lookup`: what fills the area around the picture. For `PLAIN`,
   * which draws only the picture, `tile` is null, and the current matrix maps bitmap pixels to the target. In the other
   * cases, that matrix maps the unit square to the area to fill, and `tile` maps the unit square to coordinates in the
   * picture, from 0 to 1.
   */
  draw(
    bitmap: BitmapStore,
    smoothing: boolean,
    region: Rectangle | null = null,
    lookup: Lookup = Lookup.PLAIN,
    tile: Matrix | null = null,
  ): void {
    const { state, device, programs } = this;
    const target = state.__target;
    this.batch.interrupt();
    // Updates all textures first, because an update may draw something itself. A disposed bitmap has no texture.
    const texture = bitmap.__getTexture();
    const texture1 = state.__sampler1?.__getTexture();
    const texture2 = state.__sampler2?.__getTexture();
    if (!texture || (target && !target.__getTexture())) return;
    const area = areaOf(bitmap, region);
    bindTarget(device, target, clipOf(state, area));
    if (texture === device.getRenderToTexture()) {
      this.drawCopy(bitmap, smoothing, area, lookup, tile);
      return;
    }
    target?.__painted();
    const quad = quadOf(state, tile ? 1 : area.width, tile ? 1 : area.height);
    const program = tile ? null : state.__program;
    const readsTarget = state.__readsTarget();
    const color = state.__colorTransform;
    const isTransformed = isColored(color);
    if (program) device.setProgram(program);
    else device.setProgram(readsTarget ? programs.forBlend(lookup) : programs.forSingle(lookup, isTransformed));
    bindBlendMode(device, readsTarget ? BlendMode.DISABLED : state.__getTargetBlendMode());
    bindTexture(device, 0, texture, smoothing);
    if (readsTarget) bindTexture(device, 1, this.copyBackdrop(quad), smoothing);
    else if (texture1) bindTexture(device, 1, texture1, smoothing);
    if (texture2) bindTexture(device, 2, texture2, smoothing);
    setMatrixConstant(device, VERTEX, Vertex.POSITION, quad);
    setConstant(device, VERTEX, Vertex.TARGET_SCALE, 2 / device.targetWidth, 2 / device.targetHeight);
    setConstant(device, VERTEX, Vertex.SMOOTHING, smoothing ? 1 : 0);
    if (tile) this.setTile(texture, area, smoothing, tile);
    else if (program) this.setRegion(VERTEX, Vertex.UV, texture, area);
    else this.setTexels(texture, area, smoothing, bitmap);
    if (readsTarget && !program) setConstant(device, FRAGMENT, Fragment.MODE, state.__blendMode);
    if (!program && (isTransformed || readsTarget)) this.setColor(color);
    this.batch.drawSingle();
  }
  /** Draws a bitmap into itself. WebGL can't draw a texture into itself, so a copy of the area is drawn. */
  private drawCopy(
    bitmap: BitmapStore,
    smoothing: boolean,
    area: Rectangle,
    lookup: Lookup,
    tile: Matrix | null,
  ): void {
    const { x, y, width, height } = area.clone().__toPixels();
    const piece = area.clone().__offset(-x, -y);
    const copy = createBuffer(width, height, bitmap._transparent);
    copy.__paint((ctx) => ctx.translate(-x, -y).drawImage(bitmap, false));
    this.draw(copy, smoothing, piece, lookup, tile);
    copy.dispose();
  }
  /** Copies the target's pixels under a quad to a texture. `quad` maps the unit square to the quad. */
  private copyBackdrop(quad: Matrix): WTexture {
    const { device } = this;
    const { x, y, width, height } = bounds.__setTo(0, 0, 1, 1).__transform(bounds, quad);
    const left = clamp(Math.floor(x) - 1, 0, device.targetWidth - 1);
    const top = clamp(Math.floor(y) - 1, 0, device.targetHeight - 1);
    const right = clamp(Math.ceil(x + width) + 1, left + 1, device.targetWidth);
    const bottom = clamp(Math.ceil(y + height) + 1, top + 1, device.targetHeight);
    let { backdrop } = this;
    if (!backdrop || backdrop.__width < right - left || backdrop.__height < bottom - top) {
      const size = getNextPowerOfTwo(Math.max(right - left, bottom - top, backdrop?.__width ?? 0));
      backdrop?.dispose();
      backdrop = device.createTexture(size, size);
      this.backdrop = backdrop;
    }
    backdrop.copyFromTarget(left, top, right - left, bottom - top);
    setConstant(device, VERTEX, Vertex.BACKDROP, left, top, 1 / backdrop.__width, 1 / backdrop.__height);
    return backdrop;
  }

  // The constants by which the GPU programs find the pixels of the picture. It may fill only a part of its texture.
  private setTile(texture: WTexture, area: Rectangle, smoothing: boolean, tile: Matrix): void {
    const { width, height } = area;
    const offset = smoothing ? 0 : TEXEL_OFFSET;
    setMatrixConstant(
      this.device,
      VERTEX,
      Vertex.UV,
      matrix.__copyFrom(tile).__translate(offset / width, offset / height),
    );
    this.setRegion(FRAGMENT, Fragment.SOURCE, texture, area);
    setConstant(this.device, FRAGMENT, Fragment.HALF_TEXEL, 0.5 / width, 0.5 / height);
  }
  private setTexels(texture: WTexture, area: Rectangle, smoothing: boolean, bitmap: BitmapStore): void {
    const { device } = this;
    const { x, y, width, height } = area;
    const offset = smoothing ? 0 : TEXEL_OFFSET;
    setMatrixConstant(device, VERTEX, Vertex.UV, matrix.__setTo(width, 0, 0, height, x + offset, y + offset));
    // Without this limit, `TEXEL_OFFSET` could make the last row or column show pixels next to the region.
    const right = smoothing ? bitmap._width : Math.ceil(x + width);
    const bottom = smoothing ? bitmap._height : Math.ceil(y + height);
    setConstant(device, FRAGMENT, Fragment.SOURCE, right - 0.5, bottom - 0.5);
    setConstant(device, FRAGMENT, Fragment.HALF_TEXEL, 1 / texture.__width, 1 / texture.__height, smoothing ? 1 : 0);
  }
  private setRegion(
    type: WContext3DProgramType,
    register: int,
    { __width, __height }: WTexture,
    { x, y, width, height }: Rectangle,
  ): void {
    matrix.__setTo(width, 0, 0, height, x, y).__scale(1 / __width, 1 / __height);
    setMatrixConstant(this.device, type, register, matrix);
  }
  private setColor(color: ColorTransform): void {
    const { device } = this;
    const { redMultiplier: r, greenMultiplier: g, blueMultiplier: b, alphaMultiplier: a } = color;
    setConstant(device, FRAGMENT, Fragment.MULTIPLIER, multiplier(r), multiplier(g), multiplier(b), multiplier(a));
    const { redOffset, greenOffset, blueOffset, alphaOffset } = color;
    const [red, green, blue] = [redOffset / 255, greenOffset / 255, blueOffset / 255];
    setConstant(device, FRAGMENT, Fragment.OFFSET, red, green, blue, alphaOffset / 255);
  }
}
