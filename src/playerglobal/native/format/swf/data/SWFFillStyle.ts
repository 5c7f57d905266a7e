/*
 * Reads, writes, copies and prints one fill of a shape: a plain colour, a gradient or a bitmap.
 * The type byte comes first and decides what follows, so `parse` and `publish` branch on it in the
 * same order. Matrices are kept in pixels and converted to the stored units on the way in and out.
 * Reader and writer must use the same `level`, which is handed on to the colours.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import { Matrix } from '../../../../geom/Matrix';
import type { SWFData } from '../SWFData';
import { hex } from '../text';
import { colorToString, convertTo, copyFields, readColor, writeColor } from './records';
import { SWFFocalGradient } from './SWFFocalGradient';
import { SWFGradient } from './SWFGradient';
import { publishMatrix, SWFMatrix } from './SWFMatrix';

export const FillType = {
  SOLID: 0x00,
  LINEAR_GRADIENT: 0x10,
  RADIAL_GRADIENT: 0x12,
  FOCAL_GRADIENT: 0x13,
  REPEATING_BITMAP: 0x40,
  CLIPPED_BITMAP: 0x41,
  ROUGH_REPEATING_BITMAP: 0x42, // "rough" bitmaps are drawn without smoothing
  ROUGH_CLIPPED_BITMAP: 0x43,
} as const;
/**
 * Also serves as the list of known types for `checkFillType` and `isGradient`.
 */
const NAMES = new Map<uint, string>([
  [FillType.SOLID, 'solid'],
  [FillType.LINEAR_GRADIENT, 'linear gradient'],
  [FillType.RADIAL_GRADIENT, 'radial gradient'],
  [FillType.FOCAL_GRADIENT, 'focal radial gradient'],
  [FillType.REPEATING_BITMAP, 'repeating bitmap'],
  [FillType.CLIPPED_BITMAP, 'clipped bitmap'],
  [FillType.ROUGH_REPEATING_BITMAP, 'non-smoothed repeating bitmap'],
  [FillType.ROUGH_CLIPPED_BITMAP, 'non-smoothed clipped bitmap'],
]);
/**
 * 0x11 is within the range but has no name, so it does not count as a gradient.
 */
export const isGradient = (type: uint): boolean => type >= 0x10 && type <= 0x13 && NAMES.has(type);
export function checkFillType(type: uint): void {
  if (!NAMES.has(type)) throw new ASError(`Unknown fill style type: 0x${hex(type)}`);
}

export class SWFFillStyle {
  type: uint = FillType.SOLID;
  rgb: uint = 0; // 0xAARRGGBB
  gradient: SWFGradient | null = null;
  gradientMatrix: Matrix | null = null; // maps the gradient square (-819.2 to 819.2) to pixels of the shape
  bitmapId: uint = 0;
  bitmapMatrix: Matrix | null = null; // maps pixels of the bitmap to pixels of the shape
  /**
   * Set by `parse` for use in `toString`; `publish` goes by its own argument.
   */
  _level: uint = 1;
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, level: uint = 1): void {
    this._level = level;
    this.type = data.readUI8();
    // The layout of the following bytes depends on the type, so reading cannot go on after an
    // unknown one.
    checkFillType(this.type);
    if (this.type === FillType.SOLID) this.rgb = readColor(data, level);
    else if (isGradient(this.type)) {
      this.gradientMatrix = new SWFMatrix(data);
      this.gradient = new (gradientClass(this.type))(data, level);
    } else {
      this.bitmapId = data.readUI16();
      // A stored scale of 20 twips per bitmap pixel becomes 1. `SWFMatrix` has already converted
      // the translation.
      this.bitmapMatrix = new SWFMatrix(data).divideByUnits(20);
    }
  }
  publish(data: SWFData, level: uint = 1): void {
    checkFillType(this.type);
    data.writeUI8(this.type);
    if (this.type === FillType.SOLID) writeColor(data, this.rgb, level);
    else if (isGradient(this.type)) {
      publishMatrix(data, this.gradientMatrix ?? new Matrix());
      // The type decides the class, whatever object was set: type 0x13 needs a focal point after
      // the records, the other gradients must not have one.
      convertTo(gradientClass(this.type), this.gradient ?? new SWFGradient()).publish(data, level);
    } else {
      const { a, b, c, d, tx, ty } = this.bitmapMatrix ?? new Matrix();
      data.writeNumber(2, this.bitmapId);
      // Reverses the division in `parse`: a scale of 1 is stored as 20. `publishMatrix` itself
      // multiplies `tx` and `ty` by 20.
      publishMatrix(data, new Matrix(a * 20, b * 20, c * 20, d * 20, tx, ty));
    }
  }
  clone(): SWFFillStyle {
    return copyFields(this, new SWFFillStyle());
  }
  toString(): string {
    const { type, gradient, gradientMatrix } = this;
    const start = `[SWFFillStyle] Type: ${hex(type, 2)} (${NAMES.get(type)}), `;
    if (type === FillType.SOLID) return `${start}Color: ${colorToString(this.rgb, this._level)}`;
    if (!isGradient(type)) return `${start}BitmapID: ${this.bitmapId}`;
    const focalPoint = type === FillType.FOCAL_GRADIENT ? `, FocalPoint: ${gradient?.focalPoint}` : '';
    return `${start}Gradient: ${gradient}, Matrix: ${gradientMatrix}${focalPoint}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFFillStyle', { plain: true });
  }
}
const gradientClass = (type: uint) => (type === FillType.FOCAL_GRADIENT ? SWFFocalGradient : SWFGradient);
