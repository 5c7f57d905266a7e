import assert from 'node:assert/strict';
import { test } from 'node:test';
import { WContext3DBlendEquation, WContext3DBlendFactor, WContext3DProgramType } from './device';
import { FakeBitmap } from './fakes/bitmap';
import { RecordingContext2D } from './fakes/context2d';
import { NullDevice } from './fakes/device';
import { FakeDrawing } from './fakes/drawing';
import { TwoFrameFilm } from './fakes/film';
import { Matrix, Rectangle } from './fakes/geometry';
import type { IShapeExporter, SWFTimelineContainer, TagPlaceObject } from './film';
import { ARGUMENTS_LENGTH, Command, type Graphics } from './graphics';
import type { DisplayObjectInternal } from './internals';
import { current, scope } from './ports';

/** Plays a film's shape into a drawing, as the exporter of the film room does. */
function exporter(to: Graphics): IShapeExporter {
  const nothing = () => {};
  return {
    init: nothing,
    free: nothing,
    beginShape: () => to.__clear(),
    endShape: () => void to.__modified(0),
    beginFills: nothing,
    endFills: nothing,
    beginLines: nothing,
    endLines: () => to.__lineStyle(Number.NaN),
    beginFill: (color, alpha = 1) => to.__beginFill(color, alpha),
    beginGradientFill: (...a) => to.__beginGradientFill(...a),
    beginBitmapFill: nothing,
    endFill: () => to.__endFill(),
    lineStyle: nothing,
    lineGradientStyle: (...a) => to.__lineGradientStyle(...a),
    moveTo: (x, y) => to.__moveTo(x, y),
    lineTo: (x, y) => to.__lineTo(x, y),
    curveTo: (...a) => to.__curveTo(...a),
  };
}
/** The least of a timeline: every object of a frame, under its own matrix. */
function show(film: SWFTimelineContainer, frame: number, drawing: Graphics, ctx: RecordingContext2D): void {
  for (const o of film._frames[frame]?.getObjectsSortedByDepth() ?? []) {
    const matrix = (film._tags[o.m] as TagPlaceObject).matrix ?? new Matrix();
    const object = { __getWorldTransform: () => matrix } as DisplayObjectInternal;
    ctx.save().drawGraphics(object, drawing, false);
    ctx.restore();
  }
}

test('a film reaches the drawing context through all rooms', () => {
  const film = new TwoFrameFilm();
  const drawing = new FakeDrawing();
  film.box.exportShape(exporter(drawing), 0);
  const ctx = new RecordingContext2D();
  current.ctx = ctx;
  show(film, 0, drawing, ctx);
  show(film, 1, drawing, ctx);
  const square = 'drawRect(0 0 10 10 16711680)';
  assert.deepEqual(ctx.log, [
    ...['save', square, '  at 1 0 0 1 100 50', 'restore'],
    ...['save', square, '  at 2 0 0 2 100 50', 'restore'],
  ]);
});

test('a drawing is read by opcodes and argument counts, and knows its bounds', () => {
  const g = FakeDrawing.rect(0, 0, 10, 10);
  const names = Object.keys(Command);
  const read: string[] = [];
  for (let i = 0; i < g._commandsLength; i += 1 + Number(ARGUMENTS_LENGTH[Number(g._commands[i])]))
    read.push(String(names[Number(g._commands[i])]));
  assert.deepEqual([g._commandsLength, ...read], [18, 'BEGIN_FILL', 'MOVE_TO', ...Array(4).fill('LINE_TO')]);
  const turned = new Matrix().__rotate(Math.PI / 2).__translate(20, 5);
  assert.ok(g.__getBounds(new Rectangle(), turned).__equalsWithRange(new Rectangle(10, 5, 10, 10), 1e-9));
  assert.ok(g.__hitTest(null, 15, 10, true, turned) && !g.__hitTest(null, 5, 10, true, turned));
});

test('a device without a GPU counts', () => {
  const device = new NullDevice(1);
  const { ONE, ONE_MINUS_SOURCE_ALPHA } = WContext3DBlendFactor;
  const indices = device.createIndexBuffer(12);
  indices.uploadFromTypedArray(new Uint16Array(12));
  device.drawTriangles(indices);
  device.setProgram(device.createProgram());
  device.setBlendFactorsSeparate(ONE, ONE_MINUS_SOURCE_ALPHA, WContext3DBlendEquation.ADD, null, null, null);
  device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 6, [0.5, 0.5]);
  device.drawTriangles(indices, 12); // bytes: the second quad on
  assert.deepEqual([device.draws, device.triangles, device.constants.get('fc6')], [1, 2, [0.5, 0.5]]);
});

test('a bitmap keeps premultiplied pixels, and a context draws it', () => {
  const b = new FakeBitmap(3, 2, true, 0x80ff0000);
  assert.deepEqual([...b.__getPixels().subarray(0, 4), b._p2width, b._p2height], [128, 0, 0, 128, 4, 2]);
  const ctx = new RecordingContext2D();
  ctx.translate(5, 0).drawImage(b, false, true, false);
  assert.deepEqual(ctx.log, [`drawImage(${b._uid} true)`, '  at 1 0 0 1 5 0']);
});

test('whoever switches game code on puts back what was', () => {
  const before = scope.__setPublicScope(1);
  assert.equal(scope.__setPublicScope(before), 1);
  assert.equal(scope.sPublicScope, 0);
});
