/*
 * Checks that shape tags keep their encoded bytes when parsed and decode them when they are first
 * drawn, and that drawing produces the right commands. `triangle` and `shape` build the input, and
 * `reread` publishes a tag, optionally damages the bytes, and parses them into a new instance. The
 * result is exported either to a recorder that lists the calls or to a `Drawing`. Coordinates in
 * the input are twips, 20 to a pixel, while bounds and commands are in pixels.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { change, fill, line, recorder, straight } from '../../../../../../tools/testing/fakes/shapes';
import { TwoFrameFilm } from '../../../../../../tools/testing/fakes/timelines';
import type { BitmapData } from '../../../../display/BitmapData';
import { Matrix } from '../../../../geom/Matrix';
import { Rectangle } from '../../../../geom/Rectangle';
import { Opcode } from '../../../renderer/commands';
import { Drawing } from '../../../renderer/Drawing';
import { SWFGradient } from '../data/SWFGradient';
import { SWFGradientRecord } from '../data/SWFGradientRecord';
import { SWFShapeWithStyle } from '../data/SWFShapeWithStyle';
import { AS3GraphicsDataShapeExporter } from '../exporters/AS3GraphicsDataShapeExporter';
import { SWFData } from '../SWFData';
import { TagDefineScalingGrid } from './TagDefineScalingGrid';
import { TagDefineShape } from './TagDefineShape';
import { TagDefineShape3 } from './TagDefineShape3';
import { TagDefineShape4 } from './TagDefineShape4';

/**
 * Three edges that lead back to the start, so the outline is closed. 200 twips are 10 pixels.
 */
const triangle = (styles: object) => [change(styles), straight(200, 0), straight(0, 200), straight(-200, -200)];
const shape = (values: Partial<SWFShapeWithStyle>): SWFShapeWithStyle => Object.assign(new SWFShapeWithStyle(), values);

/**
 * Writes a tag and reads it into a new instance of the same class. `damage` changes the written
 * bytes and not the tag, so one tag can serve for several damages.
 */
function reread<T extends TagDefineShape>(tag: T, damage: (data: SWFData) => void = () => {}): T {
  const data = new SWFData();
  tag.publish(data);
  damage(data);
  data.writeUI8(0xee); // the next tag
  data.position = 0;
  const read = new (tag.constructor as new () => T)();
  const { tagLength, contentLength } = data.readTagHeader();
  read.parse(data, contentLength, 9);
  // Parsing has to stop at the end of this tag, in front of the extra byte, even when the shape
  // inside is damaged.
  assert.equal(data.position, tagLength);
  return read;
}

test('a shape is decoded once, when it is first drawn', () => {
  const tag = new TagDefineShape4();
  tag.characterId = 12;
  tag.flags = 7;
  tag.shapeBounds.__setTwips(-10, 210, -10, 210);
  tag.edgeBounds.__setTwips(0, 200, 0, 200);
  tag.shapes = shape({ records: triangle({ fillStyle0: 1 }), fillStyles: [fill({ rgb: 0x80ff0000 })] });
  const read = reread(tag);
  // The bounds are available before the shape is decoded. They run from -10 to 210 twips, which is
  // -0.5 with a size of 11 pixels.
  assert.equal(String(read.exportBounds(new Rectangle())), '(x=-0.5, y=-0.5, w=11, h=11)');
  assert.equal(read.shapes, null);
  const first = recorder();
  read.exportShape(first.exporter);
  // Kept to compare identity: the second export must use this very object and not decode the bytes
  // again.
  const decoded = read.shapes;
  const second = recorder();
  read.exportShape(second.exporter);
  assert.deepEqual(second.calls, first.calls);
  assert.equal(first.calls.at(-1), 'endShape');
  assert.equal(read.shapes, decoded);
  // The flags 7 are 1 + 2 + 4, so all three names appear in the text.
  assert.equal(
    read.toString().split('\n')[0],
    '[83:DefineShape4] ID: 12, UsesFillWindingRule, UsesNonScalingStrokes, UsesScalingStrokes, ShapeBounds: (x=-0.5, y=-0.5, w=11, h=11), EdgeBounds: (x=0, y=0, w=10, h=10)',
  );
  assert.throws(() => reread(new TagDefineShape()), /has no records/);
});

test('a damaged shape causes an error only when it is drawn, and does not affect the next shape', () => {
  const tag = new TagDefineShape3();
  tag.shapes = shape({ records: triangle({ fillStyle0: 1 }), fillStyles: [fill({ rgb: 0xff00ff00 })] });
  // Positions count from the end of the written tag, where the records take the last 9 bytes. The
  // byte 16 from the end is the type of the fill, and the one before it is the number of fills.
  // There 0xff announces a longer count in the next two bytes, so the following data is misread as
  // many fills.
  const damages: [damage: (data: SWFData) => void, error: RegExp][] = [
    [(data) => data.__set(data.length - 16, 0x20), /Unknown fill style type/],
    [(data) => data.__set(data.length - 17, 0xff), /Unknown fill|End of file/],
    // the shape has no end record: reading it must not continue into the next tag
    [(data) => data.__bytes.fill(0xff, data.length - 8), /End of file/],
  ];
  for (const [damage, error] of damages) {
    const { exporter, calls } = recorder();
    const read = reread(tag, damage);
    assert.throws(() => read.exportShape(exporter), error);
    // The exporter must not have been called at all: a shape is decoded completely before the
    // first call, so nothing is left half drawn.
    assert.deepEqual(calls, []);
  }
  // The same tag without damage can still be drawn.
  const { exporter, calls } = recorder();
  reread(tag).exportShape(exporter);
  assert.equal(calls.length, 10);
});

test('a shape is converted to the commands of a drawing', () => {
  const film = new TwoFrameFilm();
  const gradient = Object.assign(new SWFGradient(), {
    records: [Object.assign(new SWFGradientRecord(), { ratio: 128, color: 0x80112233 })],
  });
  // Three triangles with different fills, and a line around the first one only. The state 14 is 2
  // + 4 + 8: it sets both fills and the line, here to none, before the next triangle begins.
  const tag = new TagDefineShape3();
  tag.shapes = shape({
    records: [
      ...triangle({ fillStyle0: 1, lineStyle: 1 }),
      change({ states: 14 }),
      ...triangle({ fillStyle0: 2 }),
      change({ states: 14 }),
      ...triangle({ fillStyle0: 3 }),
    ],
    fillStyles: [
      fill({ rgb: 0xffff0000 }),
      fill({ type: 0x10, gradient, gradientMatrix: new Matrix() }),
      fill({ type: 0x41, bitmapId: 1 }), // character 1 of the film is a shape, not a picture
    ],
    lineStyles: [line({ width: 20, color: 0xff0000ff })],
  });
  const drawing = new Drawing();
  // Stands in for the lookup of pictures. Its result must not show up below, because character 1
  // is no picture; that fill becomes transparent black.
  const pictureOf = () => 'picture' as unknown as BitmapData;
  tag.exportShape(new AS3GraphicsDataShapeExporter(film, drawing, pictureOf));

  const names = Object.keys(Opcode);
  // Turns each command into a list with its opcode's name first. This needs the keys of `Opcode`
  // to be in the order of their numbers, and the values to be in the order of the command's
  // properties. `from` is left out of the comparison; the null ahead of the spread lets it be
  // taken out of commands that lack it.
  const commands = drawing.commands.map(({ opcode, ...more }) => {
    const { from: _, ...values } = { from: null, ...more };
    return [names[opcode], ...Object.values(values)];
  });
  const path = [
    ['MOVE_TO', 0, 0],
    ['LINE_TO', 10, 0],
    ['LINE_TO', 10, 10],
    ['LINE_TO', 0, 0],
  ];
  // A width of NaN means no line. It ends the outline of the first triangle.
  const noLine = ['LINE_STYLE', Number.NaN, 0, 1, false, null, null, null, 3];
  // The fill of a triangle comes before its line. The width of 20 twips becomes 1 pixel, and the
  // gradient colour 0x80112233 is split into 0x112233 and an alpha of 128 / 255.
  assert.deepEqual(commands, [
    ['BEGIN_FILL', 0xff0000, 1],
    ...path,
    ['END_FILL'],
    ['LINE_STYLE', 1, 0x0000ff, 1, false, 'normal', 'round', 'round', 3],
    ...path,
    noLine,
    ['BEGIN_GRADIENT_FILL', 'linear', [0x112233], [128 / 255], [128], new Matrix(), 'pad', 'rgb', 0],
    ...path,
    ['END_FILL'],
    ['BEGIN_FILL', 0, 0],
    ...path,
    ['END_FILL'],
  ]);
});

test('a scaling grid is written, read and copied', () => {
  const grid = new TagDefineScalingGrid();
  grid.characterId = 4;
  grid.splitter.__setTwips(100, 300, 100, 200);
  const data = new SWFData();
  grid.publish(data);
  data.position = 0;
  const read = new TagDefineScalingGrid();
  read.parse(data, data.readTagHeader().contentLength, 9);
  // Printing the clone checks reading and copying at once. The twips 100 to 300 give x=5 and w=10,
  // and 100 to 200 give y=5 and h=5.
  assert.equal(read.clone().toString(), '[78:DefineScalingGrid] CharacterID: 4, Splitter: (x=5, y=5, w=10, h=5)');
});
