/*
 * Measures how fast shapes of a film are read from bytes and turned into drawing commands. Random
 * shapes are written to `stored` once, and `decode` reads them back into `decoded`. `callsOf` then
 * records what these shapes tell an exporter, so that the drawing commands can also be timed
 * without the work of finding the edge paths. The benchmarks share these lists and the drawings,
 * so whatever reads or fills them has to rewind or clear them first.
 */
import { GraphicsContext } from 'pixi.js';
import { SWFFillStyle } from '../src/playerglobal/native/format/swf/data/SWFFillStyle';
import { SWFShape } from '../src/playerglobal/native/format/swf/data/SWFShape';
import { SWFShapeRecordCurvedEdge } from '../src/playerglobal/native/format/swf/data/SWFShapeRecordCurvedEdge';
import { SWFShapeRecordStraightEdge } from '../src/playerglobal/native/format/swf/data/SWFShapeRecordStraightEdge';
import { SWFShapeRecordStyleChange } from '../src/playerglobal/native/format/swf/data/SWFShapeRecordStyleChange';
import { SWFShapeWithStyle } from '../src/playerglobal/native/format/swf/data/SWFShapeWithStyle';
import { AS3GraphicsDataShapeExporter } from '../src/playerglobal/native/format/swf/exporters/AS3GraphicsDataShapeExporter';
import { DefaultShapeExporter } from '../src/playerglobal/native/format/swf/exporters/DefaultShapeExporter';
import type { IShapeExporter } from '../src/playerglobal/native/format/swf/exporters/IShapeExporter';
import type { SWF } from '../src/playerglobal/native/format/swf/SWF';
import { SWFData } from '../src/playerglobal/native/format/swf/SWFData';
import { Drawing } from '../src/playerglobal/native/renderer/Drawing';
import { pictureOf } from '../src/playerglobal/native/symbols/pictures';
import { bench } from '../tools/testing/bench';

const SHAPES = 100;
/** The number of paths in a shape. Each has 8 edges. Shapes of the game's film also have 96 edges on average. */
const PATHS = 12;
/** The version of the shape tag, which is DefineShape3. */
const LEVEL = 3;

/**
 * A fixed seed gives the same shapes in each run, which keeps results comparable.
 */
let seed = 1;
/**
 * Returns a whole number from -range to range - 1. The product stays below 2^53, so it is exact.
 * The first call with 2000 makes the seed 48271, whose remainder by 4000 is 271, and returns
 * -1729.
 */
const random = (range: number): number => {
  seed = (seed * 48271) % 2147483647;
  return (seed % (2 * range)) - range;
};
function makeShape(): SWFData {
  const shape = new SWFShapeWithStyle();
  for (let i = 0; i < PATHS; i++) {
    shape.fillStyles.push(Object.assign(new SWFFillStyle(), { rgb: 0xff000000 + i }));
    // Fill styles are counted from 1, because 0 means no fill in this format. Path i thus uses the
    // style that was added just before.
    const start = { moveDeltaX: random(2000), moveDeltaY: random(2000), fillStyle0: i + 1 };
    shape.records.push(
      Object.assign(new SWFShapeRecordStyleChange(), { states: 14 }),
      Object.assign(new SWFShapeRecordStyleChange(), start),
    );
    // Each round adds a straight and a curved edge, which makes the 8 edges of a path. Their
    // values are relative to the end of the edge before.
    for (let j = 0; j < 4; j++) {
      const curve = {
        controlDeltaX: random(400),
        controlDeltaY: random(400),
        anchorDeltaX: random(400),
        anchorDeltaY: random(400),
      };
      shape.records.push(
        Object.assign(new SWFShapeRecordStraightEdge(), { deltaX: random(400), deltaY: random(400) }),
        Object.assign(new SWFShapeRecordCurvedEdge(), curve),
      );
    }
  }
  const data = new SWFData();
  shape.publish(data, LEVEL);
  return data;
}
const stored = Array.from({ length: SHAPES }, makeShape);
const decode = (data: SWFData): SWFShapeWithStyle => {
  // Reading moves the position forward, so the same data can only be decoded again after going
  // back to its start.
  data.position = 0;
  return new SWFShapeWithStyle(data, LEVEL);
};
const decoded = stored.map(decode);

bench(`decode ${SHAPES} shapes`, {
  SWFShapeWithStyle: () => stored.map(decode),
  'only going over their records'() {
    for (const data of stored) {
      // skips the number of fill styles (1 byte), the fill styles (5 bytes each) and the number of line styles (1 byte)
      data.position = 1 + PATHS * 5 + 1;
      // With 12 paths, this starts at byte 1 + 60 + 1 = 62.
      SWFShape.skip(data);
    }
  },
});

/** Returns the calls that a shape makes to its exporter. */
function callsOf(shape: SWFShape): [name: 'beginFill' | 'moveTo' | 'lineTo' | 'curveTo', values: number[]][] {
  const calls: ReturnType<typeof callsOf> = [];
  // Whatever property the shape asks for, it gets a function that records its name and arguments.
  // Only `beginFill` and names that end in "To" are kept; other calls do nothing. The
  // `DefaultShapeExporter` itself is never called.
  const exporter = new Proxy(new DefaultShapeExporter(), {
    get:
      (_, name) =>
      (...values: number[]) =>
        /To$|^beginFill$/.test(String(name)) && calls.push([name as 'moveTo', values]),
  });
  shape.exportShape(exporter as IShapeExporter);
  return calls;
}
const calls = decoded.map(callsOf);
const film = {} as SWF;
/**
 * One drawing for each shape, used again in each round, so creating them isn't measured.
 */
const drawings = decoded.map(() => new Drawing());

bench(`draw ${SHAPES} decoded shapes into a command list`, {
  'edge paths and exporter'() {
    decoded.forEach(
      (shape, i) => void shape.exportShape(new AS3GraphicsDataShapeExporter(film, drawings[i]!, pictureOf)),
    );
  },
  'the calls alone'() {
    calls.forEach((list, i) => {
      const drawing = drawings[i]!;
      // The drawing still holds the commands of the round before. Without this, the list would
      // grow with each round.
      drawing.clear();
      // Calls have two or four values here. Missing ones become 0, so one pattern fits all of
      // them.
      for (const [name, [a = 0, b = 0, c = 0, d = 0]] of list)
        if (name === 'lineTo') drawing.lineTo(a, b);
        else if (name === 'curveTo') drawing.curveTo(a, b, c, d);
        else if (name === 'moveTo') drawing.moveTo(a, b);
        else drawing.beginFill(a, b);
    });
  },
  'the calls alone, pixi.js'() {
    for (const list of calls) {
      // Starts with an empty context for each list, so its creation is part of the measured time,
      // unlike that of the drawings above.
      const context = new GraphicsContext();
      for (const [name, [a = 0, b = 0, c = 0, d = 0]] of list)
        if (name === 'lineTo') context.lineTo(a, b);
        else if (name === 'curveTo') context.quadraticCurveTo(a, b, c, d);
        else if (name === 'moveTo') context.moveTo(a, b);
        else context.fill(a);
    }
  },
});
