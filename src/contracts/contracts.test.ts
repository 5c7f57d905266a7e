/*
 * Checks drawing code and its fakes by comparing plain text logs, counters and a few bytes in
 * place of a picture. The film test replays a box into a Graphics once, then draws frames 0 and 1
 * with it on a RecordingContext2D and compares the whole log. The other tests use the counting
 * device, the bitmap and the public scope directly. Both current and scope are shared state: the
 * context has to be in current.ctx before the film is drawn, and the scope test puts its value
 * back.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Graphics } from '../playerglobal/display/Graphics';
import { Matrix } from '../playerglobal/geom/Matrix';
import type { DisplayObjectInternal } from '../playerglobal/native/display/DisplayObjectInternal';
import type { IShapeExporter } from '../playerglobal/native/format/swf/exporters/IShapeExporter';
import type { SWFTimelineContainer } from '../playerglobal/native/format/swf/SWFTimelineContainer';
import type { TagPlaceObject } from '../playerglobal/native/format/swf/tags/TagPlaceObject';
import { WContext3DBlendEquation, WContext3DBlendFactor, WContext3DProgramType } from './device';
import { FakeBitmap } from './fakes/bitmap';
import { RecordingContext2D } from './fakes/context2d';
import { NullDevice } from './fakes/device';
import { TwoFrameFilm } from './fakes/film';
import { current, scope } from './ports';

/** Plays a film's shape into a drawing, as the exporter of the film room does. */
function exporter(to: Graphics): IShapeExporter {
  const nothing = () => {};
  return {
    init: nothing,
    free: nothing,
    // A replay starts from an empty drawing, so a second export does not pile its commands on the
    // first.
    beginShape: () => to.__clear(),
    endShape: () => void to.__modified(0),
    beginFills: nothing,
    endFills: nothing,
    beginLines: nothing,
    // A thickness of NaN means no line, so a stroke does not run on into what is drawn next.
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
  // A frame that does not exist gives an empty list and draws nothing. The order by depth matters
  // because later objects paint over earlier ones.
  for (const o of film._frames[frame]?.getObjectsSortedByDepth() ?? []) {
    const matrix = (film._tags[o.m] as TagPlaceObject).matrix ?? new Matrix();
    // This object has a world transform and nothing else. If drawGraphics calls another method of
    // it, the test throws despite the cast.
    const object = { __getWorldTransform: () => matrix } as DisplayObjectInternal;
    ctx.save().drawGraphics(object, drawing, false);
    ctx.restore();
  }
}

test('a film reaches the drawing context through all rooms', () => {
  const film = new TwoFrameFilm();
  const drawing = new Graphics();
  film.box.exportShape(exporter(drawing), 0);
  const ctx = new RecordingContext2D();
  current.ctx = ctx;
  show(film, 0, drawing, ctx);
  show(film, 1, drawing, ctx);
  const white = ctx.simpleWhiteBitmapDrawRegion()._bitmapData._uid;
  // The square is the white region, coloured and stretched. For scale 2 the matrix entry is "  at
  // 20 0 0 20 100 50": the size doubles and the position stays.
  const square = (scale: number) => [
    ...['save', 'colorTransform(1)', `drawImage(${white} false)`, `  at ${10 * scale} 0 0 ${10 * scale} 100 50`],
    'restore',
  ];
  // The outer save and restore come from show, the inner pair from drawGraphics.
  assert.deepEqual(ctx.log, [...['save', ...square(1), 'restore'], ...['save', ...square(2), 'restore']]);
});

test('a device without a GPU counts', () => {
  const device = new NullDevice(1);
  const { ONE, ONE_MINUS_SOURCE_ALPHA } = WContext3DBlendFactor;
  const indices = device.createIndexBuffer(12);
  indices.uploadFromTypedArray(new Uint16Array(12));
  // No program is set yet, so this call must not count.
  device.drawTriangles(indices);
  device.setProgram(device.createProgram());
  device.setBlendFactorsSeparate(ONE, ONE_MINUS_SOURCE_ALPHA, WContext3DBlendEquation.ADD, null, null, null);
  device.setProgramConstantsFromVector(WContext3DProgramType.FRAGMENT, 6, [0.5, 0.5]);
  device.drawTriangles(indices, 12); // bytes: the second quad on
  assert.deepEqual([device.draws, device.triangles, device.constants.get('fc6')], [1, 2, [0.5, 0.5]]);
});

test('a bitmap keeps premultiplied pixels, and a context draws it', () => {
  const b = new FakeBitmap(3, 2, true, 0x80ff0000);
  // Alpha 0x80 is 128 and red becomes 255 * 128 / 255 = 128. Width 3 rounds up to 4, while height
  // 2 is a power of two already.
  assert.deepEqual([...b.__getPixels().subarray(0, 4), b._p2width, b._p2height], [128, 0, 0, 128, 4, 2]);
  const ctx = new RecordingContext2D();
  ctx.translate(5, 0).drawImage(b, false, true, false);
  assert.deepEqual(ctx.log, [`drawImage(${b._uid} true)`, '  at 1 0 0 1 5 0']);
});

test('whoever switches game code on puts back what was', () => {
  const before = scope.__setPublicScope(1);
  // The setter returns the value it replaces, here the 1 from the line before. The last check also
  // needs the scope to be 0 when the test starts.
  assert.equal(scope.__setPublicScope(before), 1);
  assert.equal(scope.sPublicScope, 0);
});
