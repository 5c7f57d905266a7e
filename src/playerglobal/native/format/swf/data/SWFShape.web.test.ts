/*
 * Checks the whole path of a shape from records to pixels. A shape with a ring, an outlined square
 * and a gradient is published as a tag, parsed again, turned into a drawing and rendered on a
 * canvas, where single pixels are compared.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { canvas } from '../../../../../../tools/testing/canvas';
import { change, fill, line, straight } from '../../../../../../tools/testing/fakes/shapes';
import { Matrix } from '../../../../geom/Matrix';
import { CanvasRenderer } from '../../../renderer/canvas/CanvasRenderer';
import { FilmDrawing } from '../../../symbols/FilmDrawing';
import { SWFData } from '../SWFData';
import { TagDefineShape3 } from '../tags/TagDefineShape3';
import { SWFGradient } from './SWFGradient';
import { SWFGradientRecord } from './SWFGradientRecord';
import type { SWFShapeRecord } from './SWFShapeRecord';
import { SWFShapeWithStyle } from './SWFShapeWithStyle';

/**
 * Goes right, down, left and up, back to the start. There are 20 twips to a pixel, so `square(10)`
 * has sides of 200.
 */
const square = (size: number): SWFShapeRecord[] => [
  straight(20 * size, 0),
  straight(0, 20 * size),
  straight(-20 * size, 0),
  straight(0, -20 * size),
];
const at = (x: number, y: number) => ({ moveDeltaX: 20 * x, moveDeltaY: 20 * y });

test('the fills, lines and gradients of a shape from a film are drawn in the right colours', () => {
  const gradient = new SWFGradient();
  for (const [ratio, color] of [
    [0, 0xff000000],
    [255, 0xffffffff],
  ] as const)
    gradient.records.push(Object.assign(new SWFGradientRecord(), { ratio, color }));
  // The gradient goes from black at x = 40 to white at x = 60.
  const gradientMatrix = new Matrix(20 / 1638.4, 0, 0, 1, 50, 0);
  const tag = new TagDefineShape3();
  tag.shapeBounds.__setTwips(0, 1200, 0, 400);
  // The inner square has style 1 on its other side, which leaves a hole. Its `states` of 4 writes
  // `fillStyle1` as 0; without the flag, the 0 would be left out and the earlier 1 would still
  // apply. A change with 14 clears both fills and the line in the same way.
  const shapes = {
    records: [
      // a red ring
      change({ ...at(0, 0), fillStyle1: 1 }),
      ...square(20),
      change({ ...at(5, 5), fillStyle0: 1, states: 4 }),
      ...square(10),
      change({ states: 14 }),
      change({ ...at(20, 0), fillStyle0: 2, lineStyle: 1 }),
      ...square(20),
      change({ states: 14 }),
      change({ ...at(40, 0), fillStyle1: 3 }),
      ...square(20),
    ],
    fillStyles: [fill({ rgb: 0xffff0000 }), fill({ rgb: 0x8000ff00 }), fill({ type: 0x10, gradient, gradientMatrix })],
    lineStyles: [line({ width: 40, color: 0xff0000ff })],
  };
  const data = new SWFData();
  tag.shapes = Object.assign(new SWFShapeWithStyle(), shapes);
  tag.publish(data);
  data.position = 0;
  const read = new TagDefineShape3();
  // The argument is evaluated before the call, so the tag header has been read when `parse` starts
  // on the content.
  read.parse(data, data.readTagHeader().contentLength, 9);
  const drawing = new FilmDrawing(read, 0);
  drawing.parse();
  const ctx = canvas(60, 20);
  CanvasRenderer.renderGraphics(ctx, drawing, new Matrix(), false, false);
  const pixel = (x: number, y: number) => [...ctx.getImageData(x, y, 1, 1).data];
  // In order: ring, hole, half-transparent green, and two points on the blue line. The line is 2
  // pixels wide and covers x from 19 to 21, so pixel 20 is fully blue.
  assert.deepEqual(
    [pixel(2, 10), pixel(10, 10), pixel(30, 10), pixel(20, 10), pixel(30, 0)],
    [
      [255, 0, 0, 255],
      [0, 0, 0, 0],
      [0, 255, 0, 128],
      [0, 0, 255, 255],
      [0, 0, 255, 255],
    ],
  );
  // Measured at pixel centres: (45.5 - 40) / 20 * 255 is about 70, and (55.5 - 40) / 20 * 255
  // about 198.
  const [dark = 0, light = 0] = [pixel(45, 10)[0], pixel(55, 10)[0]];
  assert.ok(Math.abs(dark - 70) < 8 && Math.abs(light - 198) < 8, `${dark}, ${light}`);
});
