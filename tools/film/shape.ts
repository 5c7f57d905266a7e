// Converts a drawing to the shape of a film. Each path has its own group of edges, so that its line is above its fill
// and below the next path. Films fill paths by the even-odd rule, and the drawings are made for it.
import { endOf, type Gradient, type Path } from '../../assets/film/kit/draw';
import { apply, type Matrix, scaleOf, times } from '../../assets/film/matrix';
import { pictureBox } from '../../assets/film/measure';
import type { int, uint } from '../../src/kernel/asc';
import { FillType, SWFFillStyle } from '../../src/playerglobal/native/format/swf/data/SWFFillStyle';
import { SWFGradient } from '../../src/playerglobal/native/format/swf/data/SWFGradient';
import { SWFGradientRecord } from '../../src/playerglobal/native/format/swf/data/SWFGradientRecord';
import { SWFLineStyle } from '../../src/playerglobal/native/format/swf/data/SWFLineStyle';
import type { SWFShapeRecord } from '../../src/playerglobal/native/format/swf/data/SWFShapeRecord';
import { SWFShapeRecordCurvedEdge } from '../../src/playerglobal/native/format/swf/data/SWFShapeRecordCurvedEdge';
import { SWFShapeRecordStraightEdge } from '../../src/playerglobal/native/format/swf/data/SWFShapeRecordStraightEdge';
import {
  StyleState,
  SWFShapeRecordStyleChange,
} from '../../src/playerglobal/native/format/swf/data/SWFShapeRecordStyleChange';
import { SWFShapeWithStyle } from '../../src/playerglobal/native/format/swf/data/SWFShapeWithStyle';
import { TagDefineShape3 } from '../../src/playerglobal/native/format/swf/tags/TagDefineShape3';
import { argb, make, matrixOf, rectangle, TWIPS } from './values';

/** Half the side of the square on which films define gradients, in pixels. */
const GRADIENT_SQUARE = 819.2;

function gradientFill(gradient: Gradient, opacity: number, matrix: Matrix): SWFFillStyle {
  const records = gradient.stops.map(([offset, colour, own = 1]) =>
    make(SWFGradientRecord, { ratio: Math.round(offset * 255), color: argb(colour, opacity * own) }),
  );
  const fill = { gradient: make(SWFGradient, { records }) };
  if ('r' in gradient) {
    const { cx, cy, r } = gradient;
    const scale = r / GRADIENT_SQUARE;
    const gradientMatrix = matrixOf(times(matrix, [scale, 0, 0, scale, cx, cy]));
    return make(SWFFillStyle, { type: FillType.RADIAL_GRADIENT, ...fill, gradientMatrix });
  }
  const { x1, y1, x2, y2 } = gradient;
  const a = (x2 - x1) / 2 / GRADIENT_SQUARE;
  const b = (y2 - y1) / 2 / GRADIENT_SQUARE;
  const gradientMatrix = matrixOf(times(matrix, [a, b, -b, a, (x1 + x2) / 2, (y1 + y2) / 2]));
  return make(SWFFillStyle, { type: FillType.LINEAR_GRADIENT, ...fill, gradientMatrix });
}

/** Fill or line styles without duplicates. Edges refer to them by their numbers, which start at 1. */
class Styles<T> {
  private readonly numbers = new Map<string, uint>();
  constructor(private readonly list: T[]) {}
  number(key: string, create: () => T): uint {
    const known = this.numbers.get(key) ?? this.list.push(create());
    this.numbers.set(key, known);
    return known;
  }
}

/** Writes edges. The position is always rounded to whole twips, so that rounding errors don't add up. */
class Pen {
  private x: int = 0;
  private y: int = 0;
  private start: readonly [x: int, y: int] = [0, 0];
  constructor(
    private readonly records: SWFShapeRecord[],
    private readonly fillStyle0: uint,
    private readonly lineStyle: uint,
  ) {}
  private go(x: int, y: int): { deltaX: int; deltaY: int } {
    const delta = { deltaX: x - this.x, deltaY: y - this.y };
    this.x = x;
    this.y = y;
    return delta;
  }
  move(x: int, y: int): void {
    const { fillStyle0, lineStyle } = this;
    const change = { states: StyleState.MOVE, moveDeltaX: x, moveDeltaY: y, fillStyle0, lineStyle };
    this.records.push(make(SWFShapeRecordStyleChange, change));
    this.go(x, y);
    this.start = [x, y];
  }
  line(x: int, y: int): void {
    this.records.push(make(SWFShapeRecordStraightEdge, this.go(x, y)));
  }
  curve(controlX: int, controlY: int, x: int, y: int): void {
    const control = this.go(controlX, controlY);
    const anchor = this.go(x, y);
    this.records.push(
      make(SWFShapeRecordCurvedEdge, {
        controlDeltaX: control.deltaX,
        controlDeltaY: control.deltaY,
        anchorDeltaX: anchor.deltaX,
        anchorDeltaY: anchor.deltaY,
      }),
    );
  }
  /** Closes a filled area, but not its line, which may stay open. */
  end(): void {
    if (!this.fillStyle0 || (this.x === this.start[0] && this.y === this.start[1])) return;
    if (this.lineStyle) this.records.push(make(SWFShapeRecordStyleChange, { states: StyleState.LINE }));
    this.line(...this.start);
  }
}

function drawPath({ d, matrix }: Path, pen: Pen): void {
  const at = (x: number, y: number) => apply(matrix, x, y).map((value) => Math.round(value * TWIPS)) as [int, int];
  for (const [start, ...edges] of d) {
    if (!start) continue;
    pen.move(...at(...endOf(start)));
    for (const edge of edges) {
      const end = at(...endOf(edge));
      if (edge.length === 4) pen.curve(...at(edge[0], edge[1]), ...end);
      else pen.line(...end);
    }
    pen.end();
  }
}

/** Returns the tag that defines a picture as a shape of the film. */
export function shapeOf(picture: readonly Path[]): TagDefineShape3 {
  const shapes = new SWFShapeWithStyle();
  const { records } = shapes;
  const fills = new Styles(shapes.fillStyles);
  const lines = new Styles(shapes.lineStyles);
  for (const path of picture) {
    const { matrix, fill, a, line, w = 1 } = path;
    const fillStyle = !fill
      ? 0
      : typeof fill === 'string'
        ? fills.number(`${fill} ${a}`, () => make(SWFFillStyle, { rgb: argb(fill, a) }))
        : fills.number(`${JSON.stringify(fill)} ${a} ${matrix}`, () => gradientFill(fill, a, matrix));
    const width = Math.round(w * scaleOf(matrix) * TWIPS);
    const lineStyle = line
      ? lines.number(`${line} ${a} ${width}`, () => make(SWFLineStyle, { width, color: argb(line, a) }))
      : 0;
    if (records.length) records.push(make(SWFShapeRecordStyleChange, { states: StyleState.STYLES }));
    drawPath(path, new Pen(records, fillStyle, lineStyle));
  }
  return make(TagDefineShape3, { shapes, shapeBounds: rectangle(pictureBox(picture)) });
}
