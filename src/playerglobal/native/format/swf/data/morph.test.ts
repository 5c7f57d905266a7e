/*
 * Checks how the two drawings of a morph shape are blended at a ratio from 0 to 1: first the edges
 * alone, then fills, lines and gradients, and at last a whole tag. The tag is built in code,
 * published, parsed from its own bytes and published again before it is drawn into a recorder that
 * lists the calls. Lengths are in twips, 20 to a pixel, until they are exported. Many expected
 * values depend on halves being truncated, not rounded.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { change, curve, recorder, straight } from '../../../../../../tools/testing/fakes/shapes';
import { Rectangle } from '../../../../geom/Rectangle';
import { SWFData } from '../SWFData';
import { TagDefineMorphShape2 } from '../tags/TagDefineMorphShape2';
import { interpolateRecords } from './morph';
import { SWFMatrix } from './SWFMatrix';
import { SWFMorphFillStyle } from './SWFMorphFillStyle';
import { SWFMorphFocalGradient } from './SWFMorphFocalGradient';
import { SWFMorphGradientRecord } from './SWFMorphGradientRecord';
import { SWFMorphLineStyle } from './SWFMorphLineStyle';
import { SWFShape } from './SWFShape';
import { SWFShapeRecordEnd } from './SWFShapeRecordEnd';

const end = new SWFShapeRecordEnd();
/**
 * Shortens "[SWFShapeRecordStyleChange]" to "StyleChange", so that the lists below stay readable.
 */
const texts = (records: object[]): string[] =>
  records.map((r) =>
    String(r)
      .replace(/\[SWFShapeRecord(\w+)\] ?/, '$1 ')
      .trim(),
  );

test('the edges of two drawings are interpolated', () => {
  const start = [
    change({ moveDeltaX: 10, fillStyle0: 1 }),
    straight(11, -3),
    change({ lineStyle: 2 }),
    straight(5, 0),
    end,
  ];
  // Only `start` has a second style change, which must not shift the pairs of edges. The edge
  // after `end` must not be reached.
  const finish = [change({ moveDeltaX: 20 }), curve(5, 0, 5, 10), straight(10, 5), end, straight(1, 1)];
  // A straight edge that is paired with a curve becomes a curve, too. Its control point is half of
  // the edge, truncated, and the anchor takes the rest: 11 is split into 5 and 6, and -3 into -1
  // and -2.
  assert.deepEqual(texts(interpolateRecords(start, finish, 0)), [
    'StyleChange MoveTo: 10,0, FillStyle0: 1',
    'CurvedEdge ControlDelta: 5,-1, AnchorDelta: 6,-2',
    'StyleChange LineStyle: 2',
    'StraightEdge General: 5,0',
    'End',
  ]);
  // The points are truncated, not the distances. The curve starts at x = 15; its control point
  // lies between 15 and 25, at 20, and its anchor between 21 and 30, at 25.5, which becomes 25. So
  // both distances are 5.
  assert.deepEqual(texts(interpolateRecords(start, finish, 0.5)), [
    'StyleChange MoveTo: 15,0, FillStyle0: 1',
    'CurvedEdge ControlDelta: 5,0, AnchorDelta: 5,3',
    'StyleChange LineStyle: 2',
    'StraightEdge General: 8,3',
    'End',
  ]);
  // if only the second drawing has a move, and it leads to where the pen is already, the result has none
  const moved = [straight(4, 0), change({ moveDeltaX: 4 }), straight(0, 4), end];
  assert.deepEqual(texts(interpolateRecords([straight(4, 0), straight(0, 4), end], moved, 0.5)), [
    'StraightEdge General: 4,0',
    'StyleChange',
    'StraightEdge General: 0,4',
    'End',
  ]);
  // a closed outline stays closed at any ratio, and has the interpolated size
  const ring = (radius: number) => {
    // Rounds the points of the circle, not the steps between them, so that the 100 steps add up to
    // exactly 0.
    const at = (i: number, f: (angle: number) => number) => Math.round(radius * f((i * Math.PI) / 50));
    return Array.from({ length: 100 }, (_, i) =>
      straight(at(i + 1, Math.cos) - at(i, Math.cos), at(i + 1, Math.sin) - at(i, Math.sin)),
    );
  };
  for (const ratio of [0.3, 65535 / 65536]) {
    const edges = interpolateRecords(ring(100), ring(300), ratio) as ReturnType<typeof straight>[];
    const widthAfter = (count: number) => edges.slice(0, count).reduce((x, { deltaX }) => x + deltaX, 0);
    assert.equal(widthAfter(100), 0);
    // Half of the outline leads from one side to the other, twice the radius to the left. The
    // radius is 100 + 200 * ratio, so at 0.3 the expected x is -320; truncation can shift it by 1.
    assert.ok(Math.abs(widthAfter(50) + 200 + 400 * ratio) <= 1, `after half of the outline, x is ${widthAfter(50)}`);
  }
  // the result ends where the shorter drawing ends
  assert.deepEqual(texts(interpolateRecords([straight(2, 0), straight(3, 0), end], [straight(7, 0), end], 1)), [
    'StraightEdge General: 7,0',
    'End',
  ]);
});

test('the styles of two drawings are interpolated', () => {
  const solid = Object.assign(new SWFMorphFillStyle(), { startColor: 0x00112233, endColor: 0xff112235 });
  // At ratio 0, each of the 256 channel values must come back unchanged. The factor puts the value
  // into all four bytes: 0x80 becomes 0x80808080.
  for (let channel = 0; channel < 256; channel++) {
    solid.startColor = channel * 0x01010101;
    assert.equal(solid.getMorphedFillStyle(0).rgb, solid.startColor);
  }
  const line = Object.assign(new SWFMorphLineStyle(), {
    startWidth: 20,
    endWidth: 41,
    startColor: 0xff000000,
    endColor: 0xffffffff,
  });
  const half = line.getMorphedLineStyle(0.5);
  // The width 30.5 becomes 30, and the channels, at 127.5, become 0x7f.
  assert.deepEqual([half.width, half.color], [30, 0xff7f7f7f]);

  const bitmap = Object.assign(new SWFMorphFillStyle(), {
    type: 0x40,
    startBitmapMatrix: new SWFMatrix().__setTo(20, 0, 0, 20, 0, 0),
    endBitmapMatrix: new SWFMatrix().__setTo(40, 0, 0, 40, 10, 0),
  });
  // The scale is stored in twips per pixel: 30, halfway between 20 and 40, is 1.5. The translation
  // is in pixels already, so its 5 isn't divided.
  assert.equal(String(bitmap.getMorphedFillStyle(0.5).bitmapMatrix), '(a=1.5, b=0, c=0, d=1.5, tx=5, ty=0)');
  const gradient = Object.assign(new SWFMorphFocalGradient(), {
    startFocalPoint: -1,
    endFocalPoint: 1,
    spreadMode: 2,
    records: [Object.assign(new SWFMorphGradientRecord(), { endRatio: 255 })],
  });
  const between = gradient.getMorphedGradient(0.5);
  // The ratio is 127 because it is truncated from 127.5. The spread mode isn't interpolated.
  assert.deepEqual([between.focalPoint, between.spreadMode, between.records[0]?.ratio], [0, 2, 127]);
});

test('a morph shape made by code is written, read and drawn', () => {
  const tag = new TagDefineMorphShape2();
  tag.characterId = 5;
  tag.startBounds.__setTwips(0, 200, 0, 200);
  tag.endBounds.__setTwips(200, 600, 200, 600);
  tag.startEdgeBounds = tag.startBounds.clone();
  tag.endEdgeBounds = tag.endBounds.clone();
  tag._morphFillStyles = [Object.assign(new SWFMorphFillStyle(), { startColor: 0xffff0000, endColor: 0xff0000ff })];
  tag._morphLineStyles = [
    Object.assign(new SWFMorphLineStyle(), { startWidth: 20, endWidth: 60, jointStyle: 2, miterLimitFactor: 1.5 }),
  ];
  tag.startEdges = Object.assign(new SWFShape(), {
    records: [change({ fillStyle0: 1, lineStyle: 1 }), straight(200, 0), straight(-200, 200), end],
  });
  // Has no styles of its own: the interpolated records take them from the first drawing. Only this
  // drawing has a move, so at 0.5 the outline starts at x = 100 twips, which is 5 pixels.
  tag.endEdges = Object.assign(new SWFShape(), {
    records: [change({ moveDeltaX: 200 }), straight(400, 0), straight(-400, 400), end],
  });
  const data = new SWFData();
  tag.publish(data);
  const read = new TagDefineMorphShape2();
  // Publishing leaves the position at the end, and the tag starts with its header.
  data.position = 0;
  const header = data.readTagHeader();
  // `tagLength` includes the header, while `parse` gets only the length of the content that
  // follows it.
  assert.deepEqual([header.type, header.tagLength], [84, data.length]);
  read.parse(data, header.contentLength, 8);
  assert.equal(data.position, data.length);
  assert.equal(read.startEdges, null, 'the edges are only read when they are needed');
  const again = new SWFData();
  read.publish(again);
  // At this point the edges haven't been turned into records, and the tag must still be written
  // byte for byte.
  assert.equal(again.fromArray(again), data.fromArray(data));
  assert.equal(read.toString(), tag.toString());

  const { exporter, calls } = recorder();
  read.exportShape(exporter, 0.5);
  // Halfway between red and blue is 0x7f007f, and between the widths 20 and 60 it is 40 twips, or
  // 2 pixels.
  assert.deepEqual(calls, [
    'beginShape',
    'beginFills',
    `beginFill ${0x7f007f} 1`,
    'moveTo 5 0',
    'lineTo 20 0',
    'lineTo 5 15',
    'endFill',
    'endFills',
    'beginLines',
    'lineStyle 2 0 0 false normal round round miter 1.5',
    'moveTo 5 0',
    'lineTo 20 0',
    'lineTo 5 15',
    'endLines false',
    'endShape',
  ]);
  // Interpolated from the stored bounds, not from the edges: 0 to 200 and 200 to 600 give 100 to
  // 400 twips, so 5 pixels and a size of 15.
  assert.equal(String(read.exportBounds(new Rectangle(), 0.5)), '(x=5, y=5, w=15, h=15)');
});
