/*
 * Tests shapes as a whole: they are built from records or bytes, exported to a recorder that lists
 * the drawing calls as text, and written and read again. Comparing the calls covers fills,
 * gradients, matrices and line styles together. Coordinates in records are twips and those in
 * calls are pixels, so 200 appears as 10.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { change, curve, fill, line, recorder, straight } from '../../../../../../tools/testing/fakes/shapes';
import { SWFData } from '../SWFData';
import { FillType } from './SWFFillStyle';
import { SWFFocalGradient } from './SWFFocalGradient';
import { SWFGradientRecord } from './SWFGradientRecord';
import { SWFMatrix } from './SWFMatrix';
import { SWFShape } from './SWFShape';
import type { SWFShapeRecord } from './SWFShapeRecord';
import { SWFShapeWithStyle } from './SWFShapeWithStyle';

/**
 * Adds the end record itself, so tests list just the changes and edges. `styles` replaces fields
 * of the new shape.
 */
const shapeOf = (records: SWFShapeRecord[], styles: Partial<SWFShape> = {}): SWFShapeWithStyle =>
  Object.assign(new SWFShapeWithStyle(), { records: [...records, SWFShape.sHelperRecordEnd], ...styles });
const played = (shape: SWFShape): string[] => {
  const { exporter, calls } = recorder();
  shape.exportShape(exporter);
  return calls;
};
/** Returns the calls of an export without those that are the same for all shapes, such as "beginShape". */
const drawn = (shape: SWFShape): string[] =>
  played(shape).filter((call) => !/^(begin|end)(Shape|Fills|Lines)|^endFill/.test(call));
/**
 * Turns pairs of hex digits into data, rewound so that reading starts at the first byte.
 */
const bytes = (text: string): SWFData => {
  const data = new SWFData();
  for (const byte of text.match(/[0-9a-f]{2}/g) ?? []) data.writeUI8(Number.parseInt(byte, 16));
  data.position = 0;
  return data;
};
/**
 * Publishes a record and returns the data ready for reading.
 */
const written = (record: { publish(data: SWFData, level: number): void }, level = 1): SWFData => {
  const data = new SWFData();
  record.publish(data, level);
  data.position = 0;
  // Reading must start at a whole byte, not at a bit position left over from writing.
  data.bitsPending = 0;
  return data;
};
const red = fill({ rgb: 0xffff0000 });
const blue = fill({ rgb: 0x800000ff });

test('a simple shape is read, printed, drawn and written again byte for byte', () => {
  // a rectangle drawn with a black line
  const stored = '00011400000000012' + '5c9920d21ed488765303b6de1d8b40000';
  // Level 1 matters: it is passed on to the line style, whose colour is stored accordingly.
  const shape = new SWFShapeWithStyle(bytes(stored), 1);
  assert.equal(
    shape.toString(),
    `
LineStyles:
  [1] [SWFLineStyle] Width: 20 Color: #000000
ShapeRecords:
  [0] [SWFShapeRecordStyleChange] MoveTo: 4900,1680, LineStyle: 1
  [1] [SWFShapeRecordStraightEdge] Vertical: 2320
  [2] [SWFShapeRecordStraightEdge] Horizontal: -2880
  [3] [SWFShapeRecordStraightEdge] Vertical: -2320
  [4] [SWFShapeRecordStraightEdge] Horizontal: 2880
  [5] [SWFShapeRecordEnd]`,
  );
  const data = written(shape);
  assert.equal(data.fromArray(data), stored);
  // 4900 and 1680 twips are 245 and 84 pixels. The first edge adds 2320 / 20 = 116, which leads to
  // y = 200.
  assert.deepEqual(drawn(shape), [
    'lineStyle 1 0 1 false normal round round round 3',
    'moveTo 245 84',
    'lineTo 245 200',
    'lineTo 101 200',
    'lineTo 101 84',
    'lineTo 245 84',
  ]);
});

test('each fill gets a closed outline, whose edges all run in one direction', () => {
  // two squares side by side; the edge between them has a fill on either side
  const shape = shapeOf(
    [
      change({ moveDeltaX: 200, fillStyle0: 1, fillStyle1: 2 }),
      straight(0, 200),
      change({ states: 4 }),
      straight(-200, 0),
      straight(0, -200),
      straight(200, 0),
      change({ states: 2, moveDeltaX: 200, moveDeltaY: 200, fillStyle1: 2 }),
      straight(200, 0),
      straight(0, -200),
      curve(-100, -30, -100, 30),
    ],
    { fillStyles: [red, blue] },
  );
  // Red is `fillStyle0` and follows the edges as recorded. Blue is `fillStyle1`, so its edges are
  // reversed: the shared edge runs down for red and up for blue. The reversed curve swaps its ends
  // but keeps its control point, 300 and -30 twips or 15 and -1.5 pixels.
  assert.deepEqual(played(shape), [
    'beginShape',
    'beginFills',
    'beginFill 16711680 1',
    'moveTo 10 0',
    'lineTo 10 10',
    'lineTo 0 10',
    'lineTo 0 0',
    'lineTo 10 0',
    'endFill',
    `beginFill 255 ${128 / 255}`,
    'moveTo 10 10',
    'lineTo 10 0',
    'curveTo 15 -1.5 20 0',
    'lineTo 20 10',
    'lineTo 10 10',
    'endFill',
    'endFills',
    'endShape',
  ]);
});

test('groups of edges are drawn one after the other, and can add styles of their own', () => {
  // Placed between two groups; without it, the fills and lines of both would be drawn together.
  const groupEnd = change({ states: 14 });
  const shape = shapeOf(
    [
      change({ fillStyle1: 1, lineStyle: 1 }),
      straight(20, 0),
      straight(-10, 30),
      straight(-10, -30),
      groupEnd,
      change({
        moveDeltaX: 30,
        fillStyle0: 1,
        fillStyles: [blue],
        lineStyles: [line({ width: 40, noHScaleFlag: true })],
      }),
      straight(0, 30),
      change({ lineStyle: 1, fillStyle0: 9 }),
      straight(30, 0),
    ],
    { fillStyles: [red], lineStyles: [line({ width: 20, noHScaleFlag: true, noVScaleFlag: true, noClose: true })] },
  );
  // Within a group the fills come before the lines. In the second group, index 1 means blue and
  // the line of width 40, because the new styles replace the first ones.
  const expected = [
    'beginFill 16711680 1',
    'moveTo 0 0',
    'lineTo 0.5 1.5',
    'lineTo 1 0',
    'lineTo 0 0',
    'lineStyle 1 0 0 false none round round round 3',
    'moveTo 0 0',
    'lineTo 1 0',
    'lineTo 0.5 1.5',
    'lineTo 0 0',
    `beginFill 255 ${128 / 255}`,
    'moveTo 1.5 0',
    'lineTo 1.5 1.5',
    'beginFill 0 1', // black, because there is no style 9
    'moveTo 1.5 1.5',
    'lineTo 3 1.5',
    'lineStyle 2 0 0 false horizontal round round round 3',
    'moveTo 1.5 1.5',
    'lineTo 3 1.5',
  ];
  assert.deepEqual(drawn(shape), expected);
  // Guards against an export that leaves the styles of the last group in the shape.
  assert.deepEqual(drawn(shape), expected, "a second export starts with the shape's own styles again");
  // Two groups, so the lines are ended twice.
  assert.deepEqual(
    played(shape).filter((call) => call.startsWith('endLines')),
    ['endLines false', 'endLines false'],
  );
  // Written at level 4, since the scaling flags in `expected` have to survive and `SWFLineStyle`
  // does not store them.
  const read = new SWFShapeWithStyle(written(shape, 4), 4);
  assert.deepEqual(drawn(read), expected);
  // Compares the printed text after one more round, which also covers records that draw nothing.
  assert.equal(read.toString(), new SWFShapeWithStyle(written(read, 4), 4).toString());
});

test('the settings of all types of fills and lines are written, read and passed to the exporter', () => {
  // Used for all three gradient types, although it has a focal point, to check that the type
  // decides what is stored.
  const gradient = Object.assign(new SWFFocalGradient(), {
    spreadMode: 1,
    interpolationMode: 1,
    focalPoint: 0.5,
    records: [
      Object.assign(new SWFGradientRecord(), { ratio: 0, color: 0xff112233 }),
      Object.assign(new SWFGradientRecord(), { ratio: 255, color: 0x80445566 }),
    ],
  });
  // The values survive storing without loss: 0.5 and 0.25 are exact in binary, and 3 and 4 pixels
  // are 60 and 80 twips.
  const gradientMatrix = new SWFMatrix().__setTo(0.5, 0, 0, 0.25, 3, 4);
  const bitmapMatrix = new SWFMatrix().__setTo(1, 0, 0, 1, 10, 0);
  // Three edges that return to their start, so the next one begins at the same point. The leading
  // change puts each in a group of its own, which keeps the calls in the order of the styles.
  const square = (styles: object) => [
    change({ states: 14 }),
    change(styles),
    straight(20, 0),
    straight(0, 20),
    straight(-20, -20),
  ];
  const fills = [
    FillType.LINEAR_GRADIENT,
    FillType.RADIAL_GRADIENT,
    FillType.FOCAL_GRADIENT,
    FillType.REPEATING_BITMAP,
    FillType.CLIPPED_BITMAP,
    FillType.ROUGH_REPEATING_BITMAP,
    FillType.ROUGH_CLIPPED_BITMAP,
  ].map((type) => fill(type < 0x40 ? { type, gradient, gradientMatrix } : { type, bitmapId: 7, bitmapMatrix }));
  // The first line sets caps, joint and miter limit and has a gradient; the second leaves the
  // stroke at its defaults and has a bitmap.
  const lines = [
    line({ width: 30, startCapsStyle: 1, endCapsStyle: 2, jointStyle: 2, miterLimitFactor: 1.5, fillType: fills[0] }),
    line({ width: 20, fillType: fills[4] }),
  ];
  // Style numbers in records count from 1, hence `i + 1`.
  const squares = [
    ...fills.flatMap((_, i) => square({ fillStyle0: i + 1 })),
    ...lines.flatMap((_, i) => square({ lineStyle: i + 1 })),
  ];
  const shape = shapeOf(squares, { fillStyles: fills, lineStyles: lines });
  // Both colours are split into RGB and alpha: 0x80445566 gives 0x445566 and 128 / 255.
  const paint = (focalPoint: number) =>
    `[${0xff112233},${0x80445566}] [1,${128 / 255}] [0,255] ${gradientMatrix} reflect linearRGB ${focalPoint}`;
  // The focal point 0.5 appears for the focal type alone; the linear and radial fills are read
  // back with 0. For bitmaps, the two flags vary with the four types.
  const expected = [
    `beginGradientFill linear ${paint(0)}`,
    `beginGradientFill radial ${paint(0)}`,
    `beginGradientFill radial ${paint(0.5)}`,
    `beginBitmapFill 7 ${bitmapMatrix} true true`,
    `beginBitmapFill 7 ${bitmapMatrix} false true`,
    `beginBitmapFill 7 ${bitmapMatrix} true false`,
    `beginBitmapFill 7 ${bitmapMatrix} false false`,
    'lineStyle 1.5 0 0 false normal none square miter 1.5',
    `lineGradientStyle linear ${paint(0)}`,
    'lineStyle 1 0 0 false normal round round round 3',
    `lineBitmapStyle 7 ${bitmapMatrix} false true`,
  ];
  const read = new SWFShapeWithStyle(written(shape, 4), 4);
  // Drops the moves, lines and curves, whose names end in "To", and leaves the calls that set
  // styles.
  const styles = (shape: SWFShape) => drawn(shape).filter((call) => !call.includes('To '));
  assert.deepEqual(styles(read), expected);
  // Clones every record and style. Where `clone` returns nothing, the record itself is used.
  const copy = shapeOf(
    read.records.map((record) => record.clone() ?? record),
    { fillStyles: read.fillStyles.map((s) => s.clone()), lineStyles: read.lineStyles.map((s) => s.clone()) },
  );
  // Writing the copies shows that cloning keeps the fields `publish` needs, including the focal
  // point and the stroke settings.
  assert.deepEqual(
    styles(new SWFShapeWithStyle(written(copy, 4), 4)),
    expected,
    'a copy of the shape is written like the original',
  );
});
