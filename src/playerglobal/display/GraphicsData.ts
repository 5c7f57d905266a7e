// Objects that describe drawings: `Graphics.drawGraphicsData` draws them, `Graphics.readGraphicsData` returns them.

import { as, define, defineInterface, type int, strict, toNumber, type uint } from '../../kernel/asc';
import { Matrix } from '../geom/Matrix';
import { Vector$int, Vector$Number } from '../vec/Vector';
import type { BitmapData } from './BitmapData';
import { GraphicsPathCommand } from './enumerations';

export type IGraphicsData = object;
export const IGraphicsData = defineInterface<IGraphicsData>('flash.display::IGraphicsData');
export type IGraphicsFill = object;
export const IGraphicsFill = defineInterface<IGraphicsFill>('flash.display::IGraphicsFill');
export type IGraphicsPath = object;
export const IGraphicsPath = defineInterface<IGraphicsPath>('flash.display::IGraphicsPath');
export type IGraphicsStroke = object;
export const IGraphicsStroke = defineInterface<IGraphicsStroke>('flash.display::IGraphicsStroke');
/**
 * `BitmapData.draw` accepts only objects whose class implements this interface. It has no members, so TypeScript can't
 * check that; `draw` does it at runtime.
 */
export type IBitmapDrawable = object;
export const IBitmapDrawable = defineInterface<IBitmapDrawable>('flash.display::IBitmapDrawable');
export type IDrawCommand = object;
export const IDrawCommand = defineInterface<IDrawCommand>('flash.display::IDrawCommand');

export class GraphicsSolidFill {
  color: uint;
  alpha: number;
  constructor(color: uint = 0, alpha = 1) {
    this.color = toNumber(color) >>> 0;
    this.alpha = toNumber(alpha);
  }
  toString(): string {
    return '[object GraphicsSolidFill]';
  }
  static {
    define(this, 'flash.display::GraphicsSolidFill', { implements: [IGraphicsFill, IGraphicsData] });
  }
}

export class GraphicsGradientFill {
  type: string | null;
  colors: uint[] | null;
  alphas: number[] | null;
  ratios: number[] | null;
  matrix: Matrix | null;
  spreadMethod: string | null;
  interpolationMethod: string | null;
  focalPointRatio: number;
  constructor(
    type: string | null = 'linear',
    colors: uint[] | null = null,
    alphas: number[] | null = null,
    ratios: number[] | null = null,
    matrix: Matrix | null = null,
    spreadMethod: string | null = 'pad',
    interpolationMethod: string | null = 'rgb',
    focalPointRatio = 0,
  ) {
    this.type = as(type, String);
    this.colors = strict<number[]>(colors, Array);
    this.alphas = strict<number[]>(alphas, Array);
    this.ratios = strict<number[]>(ratios, Array);
    this.matrix = strict(matrix, Matrix);
    this.spreadMethod = as(spreadMethod, String);
    this.interpolationMethod = as(interpolationMethod, String);
    this.focalPointRatio = toNumber(focalPointRatio);
  }
  toString(): string {
    return '[object GraphicsGradientFill]';
  }
  static {
    define(this, 'flash.display::GraphicsGradientFill', { implements: [IGraphicsFill, IGraphicsData] });
  }
}

export class GraphicsBitmapFill {
  bitmapData: BitmapData | null;
  matrix: Matrix | null;
  repeat: boolean;
  smooth: boolean;
  constructor(bitmapData: BitmapData | null = null, matrix: Matrix | null = null, repeat = true, smooth = false) {
    this.bitmapData = bitmapData;
    this.matrix = strict(matrix, Matrix) ?? new Matrix();
    this.repeat = Boolean(repeat);
    this.smooth = Boolean(smooth);
  }
  toString(): string {
    return '[object GraphicsBitmapFill]';
  }
  static {
    define(this, 'flash.display::GraphicsBitmapFill', { implements: [IGraphicsFill, IGraphicsData] });
  }
}

export class GraphicsShaderFill {
  shader: object | null;
  matrix: Matrix | null;
  constructor(shader: object | null = null, matrix: Matrix | null = null) {
    this.shader = shader;
    this.matrix = strict(matrix, Matrix);
  }
  toString(): string {
    return '[object GraphicsShaderFill]';
  }
  static {
    define(this, 'flash.display::GraphicsShaderFill', { implements: [IGraphicsFill, IGraphicsData] });
  }
}

export class GraphicsEndFill {
  toString(): string {
    return '[object GraphicsEndFill]';
  }
  static {
    define(this, 'flash.display::GraphicsEndFill', { implements: [IGraphicsFill, IGraphicsData] });
  }
}

export class GraphicsStroke {
  thickness: number;
  pixelHinting: boolean;
  scaleMode: string | null;
  caps: string | null;
  joints: string | null;
  miterLimit: number;
  fill: IGraphicsFill | null;
  constructor(
    thickness: number = Number.NaN,
    pixelHinting = false,
    scaleMode: string | null = 'normal',
    caps: string | null = 'none',
    joints: string | null = 'round',
    miterLimit = 3,
    fill: IGraphicsFill | null = null,
  ) {
    this.thickness = toNumber(thickness);
    this.pixelHinting = Boolean(pixelHinting);
    this.scaleMode = as(scaleMode, String);
    this.caps = as(caps, String);
    this.joints = as(joints, String);
    this.miterLimit = toNumber(miterLimit);
    this.fill = strict(fill, IGraphicsFill);
  }
  toString(): string {
    return '[object GraphicsStroke]';
  }
  static {
    define(this, 'flash.display::GraphicsStroke', { implements: [IGraphicsStroke, IGraphicsData] });
  }
}

export class GraphicsPath {
  commands: Vector$int | null;
  data: Vector$Number | null;
  winding: string | null;
  constructor(
    commands: Vector$int | null = null,
    data: Vector$Number | null = null,
    winding: string | null = 'evenOdd',
  ) {
    this.commands = strict(commands, Vector$int) ?? new Vector$int();
    this.data = strict(data, Vector$Number) ?? new Vector$Number();
    this.winding = as(winding, String);
  }
  moveTo(x: number, y: number): void {
    this.__push(GraphicsPathCommand.MOVE_TO, x, y);
  }
  lineTo(x: number, y: number): void {
    this.__push(GraphicsPathCommand.LINE_TO, x, y);
  }
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this.__push(GraphicsPathCommand.CURVE_TO, controlX, controlY, anchorX, anchorY);
  }
  cubicCurveTo(
    controlX1: number,
    controlY1: number,
    controlX2: number,
    controlY2: number,
    anchorX: number,
    anchorY: number,
  ): void {
    this.__push(GraphicsPathCommand.CUBIC_CURVE_TO, controlX1, controlY1, controlX2, controlY2, anchorX, anchorY);
  }
  wideMoveTo(x: number, y: number): void {
    this.__push(GraphicsPathCommand.WIDE_MOVE_TO, 0, 0, x, y);
  }
  wideLineTo(x: number, y: number): void {
    this.__push(GraphicsPathCommand.WIDE_LINE_TO, 0, 0, x, y);
  }
  __push(command: int, ...data: number[]): void {
    this.commands ??= new Vector$int();
    this.data ??= new Vector$Number();
    this.commands.push(command);
    this.data.push(...data);
  }
  toString(): string {
    return '[object GraphicsPath]';
  }
  static {
    define(this, 'flash.display::GraphicsPath', { implements: [IGraphicsPath, IGraphicsData] });
  }
}

export class GraphicsTrianglePath {
  vertices: Vector$Number | null;
  indices: Vector$int | null;
  uvtData: Vector$Number | null;
  culling: string | null;
  constructor(
    vertices: Vector$Number | null = null,
    indices: Vector$int | null = null,
    uvtData: Vector$Number | null = null,
    culling: string | null = 'none',
  ) {
    this.vertices = strict(vertices, Vector$Number);
    this.indices = strict(indices, Vector$int);
    this.uvtData = strict(uvtData, Vector$Number);
    this.culling = as(culling, String);
  }
  toString(): string {
    return '[object GraphicsTrianglePath]';
  }
  static {
    define(this, 'flash.display::GraphicsTrianglePath', { implements: [IGraphicsPath, IGraphicsData] });
  }
}
