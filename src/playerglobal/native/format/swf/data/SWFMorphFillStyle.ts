/*
 * Holds the start and end state of a fill and computes the fill for any moment between them.
 * `parse` and `publish` handle the type first, then pairs of colours or matrices, start before
 * end. `getMorphedFillStyle` turns the pairs into an ordinary `SWFFillStyle`, leaving gradients to
 * `SWFMorphGradient`. Bitmap matrices stay in the stored units until that point, unlike those of
 * `SWFFillStyle`.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { Matrix } from '../../../../geom/Matrix';
import type { SWFData } from '../SWFData';
import { hex } from '../text';
import { ColorUtils } from '../utils/ColorUtils';
import { MatrixUtils } from '../utils/MatrixUtils';
import { convertTo } from './records';
import { checkFillType, FillType, isGradient, SWFFillStyle } from './SWFFillStyle';
import { publishMatrix, SWFMatrix } from './SWFMatrix';
import { SWFMorphFocalGradient } from './SWFMorphFocalGradient';
import { SWFMorphGradient } from './SWFMorphGradient';

/**
 * A fill that changes during a morph. Its colours always have alpha, so `level`, the version of the shape tag, has no
 * effect.
 */
export class SWFMorphFillStyle {
  type: uint = FillType.SOLID;
  startColor: uint = 0;
  endColor: uint = 0;
  startGradientMatrix: Matrix | null = null;
  endGradientMatrix: Matrix | null = null;
  /**
   * One object covers both states, since its records contain start and end values.
   */
  gradient: SWFMorphGradient | null = null;
  bitmapId: uint = 0;
  startBitmapMatrix: Matrix | null = null; // as stored: maps pixels to twips
  endBitmapMatrix: Matrix | null = null;
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, level: uint = 1): void {
    this.type = data.readUI8();
    checkFillType(this.type);
    if (this.type === FillType.SOLID) {
      this.startColor = data.readRGBA();
      this.endColor = data.readRGBA();
    } else if (isGradient(this.type)) {
      // Both matrices come before the gradient; the order of these reads is the order in the film.
      this.startGradientMatrix = new SWFMatrix(data);
      this.endGradientMatrix = new SWFMatrix(data);
      this.gradient = new (gradientClass(this.type))(data, level);
    } else {
      this.bitmapId = data.readUI16();
      // Not divided by 20 here, so `publish` can write the matrix back without multiplying.
      this.startBitmapMatrix = new SWFMatrix(data);
      this.endBitmapMatrix = new SWFMatrix(data);
    }
  }
  publish(data: SWFData, level: uint = 1): void {
    checkFillType(this.type);
    data.writeUI8(this.type);
    if (this.type === FillType.SOLID) {
      data.writeRGBA(this.startColor);
      data.writeRGBA(this.endColor);
    } else if (isGradient(this.type)) {
      publishMatrix(data, this.startGradientMatrix ?? new Matrix());
      publishMatrix(data, this.endGradientMatrix ?? new Matrix());
      // Picks the class by type, so that the two focal points are written for a focal gradient and
      // for no other.
      convertTo(gradientClass(this.type), this.gradient ?? new SWFMorphGradient()).publish(data, level);
    } else {
      data.writeNumber(2, this.bitmapId);
      publishMatrix(data, this.startBitmapMatrix ?? new Matrix());
      publishMatrix(data, this.endBitmapMatrix ?? new Matrix());
    }
  }
  /**
   * A `ratio` of 0 stands for the start and 1 for the end. Builds a new style and assigns nothing
   * to this one.
   */
  getMorphedFillStyle(ratio: number = 0): SWFFillStyle {
    const style = new SWFFillStyle();
    style.type = this.type;
    if (this.type === FillType.SOLID) style.rgb = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    else if (isGradient(this.type)) {
      style.gradientMatrix = between(this.startGradientMatrix, this.endGradientMatrix, ratio);
      // Without a gradient the result has null, which `SWFFillStyle.publish` writes as an empty
      // gradient.
      style.gradient = this.gradient?.getMorphedGradient(ratio) ?? null;
    } else {
      style.bitmapId = this.bitmapId;
      // Converts to the pixel units that `SWFFillStyle` expects: if the scale is 20 at both ends,
      // the result is 1.
      style.bitmapMatrix = between(this.startBitmapMatrix, this.endBitmapMatrix, ratio).divideByUnits(20);
    }
    return style;
  }
  toString(): string {
    const { type, startColor, endColor, gradient, bitmapId } = this;
    const paint =
      type === FillType.SOLID
        ? `StartColor: ${ColorUtils.rgbaToString(startColor)}, EndColor: ${ColorUtils.rgbaToString(endColor)}`
        : isGradient(type)
          ? `Gradient: ${gradient}`
          : `BitmapID: ${bitmapId}`;
    return `[SWFMorphFillStyle] Type: ${hex(type, 2)}, ${paint}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphFillStyle', { plain: true });
  }
}
const gradientClass = (type: uint) => (type === FillType.FOCAL_GRADIENT ? SWFMorphFocalGradient : SWFMorphGradient);
/**
 * A missing matrix counts as the identity, so a fill with just one of the two can still be
 * morphed.
 */
const between = (from: Matrix | null, to: Matrix | null, ratio: number): SWFMatrix =>
  MatrixUtils.interpolate(from ?? new Matrix(), to ?? new Matrix(), ratio);
