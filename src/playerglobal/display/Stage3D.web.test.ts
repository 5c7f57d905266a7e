import assert from 'node:assert/strict';
import { test } from 'node:test';
import { assemble } from '../../../tools/testing/agal';
import { colorAt } from '../../../tools/testing/driver';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { box, pageFrames, startStage } from '../../../tools/testing/stage';
import type { Program3D } from '../display3D/buffers';
import type { Context3D } from '../display3D/Context3D';
import { IllegalOperationError } from '../errors/errors';
import { Event } from '../events/Event';
import { Matrix3D } from '../geom/Matrix3D';
import { Vector3D } from '../geom/Vector3D';
import '../native/renderer/WebGLContext2D';
import { startCodec } from '../native/codec/startCodec';
import { ByteArray } from '../utils/ByteArray';
import { Vector$Number, Vector$uint } from '../vec/Vector';
import { BitmapData } from './BitmapData';
import type { Stage3D } from './Stage3D';
import { StageAlign, StageScaleMode } from './stageEnumerations';

const SIZE = 64;
const stage = startStage();
const layer = stage.stage3Ds[0] as Stage3D;

const bytesOf = (data: Uint8Array<ArrayBuffer>) => new ByteArray().__fromArrayBuffer(data);
const numbers = (...values: number[]) => Vector$Number.create(...values) as Vector$Number;

/** Draws with shader bytecode alone, on the layer's canvas. */
class Painter {
  readonly context: Context3D;
  private readonly flat: Program3D;
  private readonly corners;
  private readonly square;
  constructor() {
    layer.requestContext3D();
    const context = layer.context3D as Context3D;
    this.context = context;
    context.configureBackBuffer(SIZE, SIZE, 0);
    context.setDepthTest(true, 'less');
    // corners are numbers, their places are constants
    this.flat = this.program(['mov op, vc[va0.x+20]'], ['mov oc, fc0']);
    this.corners = context.createVertexBuffer(4, 1);
    this.corners.uploadFromVector(numbers(0, 1, 2, 3), 0, 4);
    this.square = this.indices(0, 1, 2, 0, 2, 3);
  }
  program(vertex: string[], fragment: string[]): Program3D {
    const program = this.context.createProgram();
    program.upload(bytesOf(assemble('vertex', ...vertex)), bytesOf(assemble('fragment', ...fragment)));
    return program;
  }
  indices(...values: number[]) {
    const buffer = this.context.createIndexBuffer(values.length);
    buffer.uploadFromVector(Vector$uint.create(...values) as Vector$uint, 0, values.length);
    return buffer;
  }
  /** From -1 to 1, upwards. */
  rect(left: number, bottom: number, right: number, top: number, color: number[], depth = 0): void {
    const { context } = this;
    const places = [left, bottom, right, bottom, right, top, left, top];
    const corners = [0, 2, 4, 6].flatMap((i) => [...places.slice(i, i + 2), depth, 1]);
    context.setProgram(this.flat);
    context.setProgramConstantsFromVector('vertex', 20, numbers(...corners));
    context.setProgramConstantsFromVector('fragment', 0, numbers(...color));
    context.setVertexBufferAt(0, this.corners, 0, 'float1');
    context.drawTriangles(this.square);
  }
  /** Reads red, green and blue, counted from the top left. */
  reader(): (x: number, y: number) => number[] {
    const bitmap = new BitmapData(SIZE, SIZE, false);
    this.context.drawToBitmapData(bitmap);
    return (x, y) => {
      const color = bitmap.getPixel(x, y);
      return [color >> 16, (color >> 8) & 255, color & 255];
    };
  }
}

/** What the quarters of the cube's picture are, and its sides: +x, -x, +y, -y, +z, -z. */
const QUARTERS = [
  [1, 1, 1],
  [1, 0.6, 0.2],
  [0.2, 0.6, 1],
  [0.4, 0.4, 0.4],
] as const;
const SIDES = [
  [255, 102, 102],
  [102, 255, 102],
  [102, 102, 255],
  [255, 255, 102],
  [102, 255, 255],
  [255, 102, 255],
] as const;
const LIGHT = [0, 0.6, -0.8] as const;
const AMBIENT = 0.2;
const SCALE = 0.5;

/** 36 corners: place, place in the picture, direction of the side. */
function cubeCorners(): number[] {
  const corners: number[] = [];
  for (let side = 0; side < 6; side++)
    for (const [u, v] of [
      [0, 0],
      [1, 0],
      [1, 1],
      [0, 0],
      [1, 1],
      [0, 1],
    ] as const) {
      const axis = side >> 1;
      const direction = [0, 0, 0];
      direction[axis] = side % 2 ? -1 : 1;
      const place = [...direction];
      place[(axis + 1) % 3] = 2 * u - 1;
      place[(axis + 2) % 3] = 2 * v - 1;
      corners.push(...place, u, v, ...direction);
    }
  return corners;
}
/** The colour that a ray through the pixel meets; null: nothing, or so near to an edge that rounding decides. */
function expected(x: number, y: number, turn: ArrayLike<number>): number[] | null {
  const at = (row: number, column: number) => turn[4 * column + row] as number;
  const eye = [((x + 0.5) * 2) / SIZE - 1, 1 - ((y + 0.5) * 2) / SIZE];
  const start = [0, 1, 2].map((i) => (at(0, i) * Number(eye[0]) + at(1, i) * Number(eye[1])) / SCALE);
  const way = [0, 1, 2].map((i) => at(2, i));
  const entries = start.map((s, i) => (-Math.sign(Number(way[i])) - s) / Number(way[i]));
  const axis = entries.indexOf(Math.max(...entries));
  const hit = start.map((s, i) => s + Number(entries[axis]) * Number(way[i]));
  const [u, v] = [1, 2].map((i) => (Number(hit[(axis + i) % 3]) + 1) / 2) as [number, number];
  if ([u, v].some((t) => t < 0.05 || t > 0.95 || Math.abs(t - 0.5) < 0.05)) return null;
  const sign = -Math.sign(Number(way[axis]));
  const light = Math.max(
    LIGHT.reduce<number>((sum, l, row) => sum + l * sign * at(row, axis), 0),
    AMBIENT,
  );
  const quarter = QUARTERS[(u > 0.5 ? 1 : 0) + (v > 0.5 ? 2 : 0)] as readonly number[];
  const side = SIDES[2 * axis + (sign < 0 ? 1 : 0)] as readonly number[];
  const isCovered = x >= SIZE / 2;
  return side.map(
    (s, i) => s * Number(quarter[i]) * light * (isCovered ? 0.5 : 1) + (isCovered && i === 2 ? 127.5 : 0),
  );
}

testOnBothVersions('a cube turns: textured, lit, in depth, under glass', async () => {
  await startCodec();
  const p = new Painter();
  const { context } = p;
  const picture = context.createTexture(SIZE, SIZE, 'bgra', true);
  context.setRenderToTexture(picture);
  assert.equal(context.renderBufferWidth, SIZE);
  context.clear(...QUARTERS[0]);
  p.rect(0, 0, 1, 1, [...QUARTERS[1], 1]);
  p.rect(-1, -1, 0, 0, [...QUARTERS[2], 1]);
  p.rect(0, -1, 1, 0, [...QUARTERS[3], 1]);
  context.setRenderToBackBuffer();
  const surroundings = context.createCubeTexture(1, 'bgra', false);
  SIDES.forEach(
    (color, side) => void surroundings.uploadFromByteArray(bytesOf(new Uint8Array([...color, 255])), 0, side),
  );

  const program = p.program(
    [
      'm44 op, va0, vc0',
      'mov v0, va0',
      'mov v1, va1',
      'm33 vt0.xyz, va2, vc0',
      'dp3 vt0.x, vt0, vc4',
      'max v2, vt0.x, vc4.w',
    ],
    ['tex ft0, v1, fs0 <clamp>', 'tex ft1, v0, fs1 <cube>', 'mul ft0, ft0, ft1', 'mul ft0.xyz, ft0, v2', 'mov oc, ft0'],
  );
  const corners = context.createVertexBuffer(36, 8);
  corners.uploadFromVector(numbers(...cubeCorners()), 0, 36);
  const order = p.indices(...Array.from({ length: 36 }, (_, i) => i));
  for (const degrees of [40, 200]) {
    const turn = new Matrix3D();
    turn.appendRotation(degrees, new Vector3D(0.6, 0.8, 0));
    context.clear();
    context.setProgram(program);
    context.setTextureAt(0, picture);
    context.setTextureAt(1, surroundings);
    context.setVertexBufferAt(0, corners, 0, 'float3');
    context.setVertexBufferAt(1, corners, 3, 'float2');
    context.setVertexBufferAt(2, corners, 5, 'float3');
    const scaled = new Matrix3D(turn.rawData);
    scaled.appendScale(SCALE, SCALE, SCALE);
    context.setProgramConstantsFromMatrix('vertex', 0, scaled, true);
    context.setProgramConstantsFromVector('vertex', 4, numbers(...LIGHT.map((l) => l / SCALE), AMBIENT));
    context.drawTriangles(order, 0, 5);
    context.drawTriangles(order, 15); // the rest
    context.setBlendFactors('sourceAlpha', 'oneMinusSourceAlpha');
    p.rect(0, -1, 1, 1, [0, 0, 1, 0.5], -1);
    context.setBlendFactors('one', 'zero');
    const pixel = p.reader();
    let seen = 0;
    for (let y = 0; y < SIZE; y++)
      for (let x = 0; x < SIZE; x++) {
        const color = expected(x, y, turn.rawData);
        if (!color) continue;
        seen++;
        const isNear = pixel(x, y).every((channel, i) => Math.abs(channel - Number(color[i])) < 2.5);
        assert.ok(isNear, `${degrees}° at ${x}, ${y}: ${pixel(x, y)}, not ${color}`);
      }
    assert.ok(seen > 700, `${seen} pixels`);
    assert.deepEqual(
      [pixel(1, 1), pixel(SIZE - 2, 1)],
      [
        [0, 0, 0],
        [0, 0, 128],
      ],
    );
  }
});

testOnBothVersions('stencil actions come in the order of the API, and a wrong word changes nothing', () => {
  const p = new Painter();
  const { context } = p;
  context.clear();
  context.setStencilReferenceValue(1);
  p.rect(-1, -1, 0, 1, [1, 0, 0, 1], -0.5);
  context.setStencilActions('frontAndBack', 'always', 'keep', 'set', 'keep'); // marks what lies behind the red half
  p.rect(-1, -1, 1, 1, [0, 1, 0, 1]);
  context.setStencilActions('frontAndBack', 'equal');
  assert.throws(() => context.setDepthTest(false, 'ALWAYS'), IllegalOperationError);
  p.rect(-1, -1, 1, 1, [1, 1, 1, 1], -0.2);
  context.setDepthTest(false, 'always');
  p.rect(-1, -1, 1, 0, [0, 0, 1, 1]);
  const pixel = p.reader();
  const [quarter, other] = [SIZE / 4, (3 * SIZE) / 4];
  assert.deepEqual(
    [pixel(quarter, quarter), pixel(quarter, other), pixel(other, other)],
    [
      [255, 0, 0],
      [0, 0, 255],
      [0, 255, 0],
    ],
  );
});

test('layers show under the picture of the stage, in their order', async () => {
  stage.scaleMode = StageScaleMode.NO_SCALE;
  stage.align = StageAlign.TOP_LEFT;
  stage.addChild(box('red', 60, 0, 20));
  const upper = stage.stage3Ds[1] as Stage3D;
  const events: unknown[] = [];
  upper.addEventListener(Event.CONTEXT3D_CREATE, (event) => events.push(event.target));
  upper.x = 40.7;
  for (const [l, blue] of [
    [upper, 1],
    [layer, 0],
  ] as const) {
    l.requestContext3D();
    l.context3D?.configureBackBuffer(100, 50, 0);
    l.context3D?.clear(0, 1 - blue, blue);
  }
  assert.deepEqual(events, []);
  await pageFrames(4);
  assert.deepEqual(events, [upper]);
  const colors = async () => [await colorAt(39, 10), await colorAt(40, 10), await colorAt(70, 10)];
  assert.deepEqual(await colors(), [
    [0, 255, 0],
    [0, 0, 255],
    [255, 0, 0],
  ]);
  upper.visible = false;
  await pageFrames(1);
  assert.deepEqual((await colors())[1], [0, 255, 0]);
});

test('a layer has one canvas: a new context takes the place of the last, a failed one leaves it', () => {
  const canvases = () => [...stage.__getBodyInternal().querySelectorAll('canvas')];
  const before = canvases();
  const { context3D } = layer;
  const { getContext } = HTMLCanvasElement.prototype;
  HTMLCanvasElement.prototype.getContext = () => null;
  try {
    assert.throws(() => layer.requestContext3D(), { errorID: 3710 });
  } finally {
    HTMLCanvasElement.prototype.getContext = getContext;
  }
  assert.deepEqual([layer.context3D, canvases()], [context3D, before]);
  layer.requestContext3D();
  assert.equal(canvases().length, before.length);
  assert.ok(context3D?.__wctx3D.__gl.isContextLost());
});
