import { defineInterface, type uint } from '../../../../../kernel/asc';
import type { Graphics } from '../../../../display/Graphics';
import type { Matrix } from '../../../../geom/Matrix';
import type { Gradient } from '../../../renderer/commands';
import type { SWF } from '../SWF';

export type FilmBitmap = [bitmapId: uint, matrix?: Matrix | null, repeat?: boolean, smooth?: boolean];

/** What a shape is played into. */
export interface IShapeExporter {
  init(swf: SWF, graphics: Graphics): void;
  free(): void;
  beginShape(): void;
  endShape(): void;
  beginFills(): void;
  endFills(): void;
  beginLines(): void;
  endLines(closed: boolean): void;
  beginFill(color: uint, alpha?: number): void;
  beginGradientFill(...gradient: Gradient): void;
  beginBitmapFill(...bitmap: FilmBitmap): void;
  endFill(): void;
  /** Nine values, where a drawing takes eight: it gets the start caps. */
  lineStyle(
    thickness?: number, // pixels
    color?: uint,
    alpha?: number,
    pixelHinting?: boolean,
    scaleMode?: string,
    startCaps?: string | null,
    endCaps?: string | null,
    joints?: string | null,
    miterLimit?: number,
  ): void;
  lineGradientStyle(...gradient: Gradient): void;
  lineBitmapStyle(...bitmap: FilmBitmap): void;
  moveTo(x: number, y: number): void; // pixels
  lineTo(x: number, y: number): void;
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void;
}
export const IShapeExporter = defineInterface<IShapeExporter>(
  'flash.__native.format.swf.exporters.core::IShapeExporter',
);
