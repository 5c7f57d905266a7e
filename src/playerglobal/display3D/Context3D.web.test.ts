/*
 * Draws with `Context3D` on a real canvas and compares the pixels read back with known colours. A
 * `Painter` holds a context, two small programs and a square, and draws either rectangles of one
 * colour or a repeated texture. Most tests get theirs from `painter()`, which keeps one per WebGL
 * version, so settings such as blending or the scissor rectangle survive from test to test and
 * must be put back by whoever changes them. The rotated cube is checked against a ray caster that
 * shares only its tables of colours and light with the drawing, and the compressed textures
 * against files built byte by byte.
 */
import assert from 'node:assert/strict';
import { assemble } from '../../../tools/testing/agal';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { startContext } from '../../../tools/testing/renderer';
import { clock, type int, scheduler, settings } from '../../kernel/asc';
import { host } from '../../kernel/host';
import { BitmapData } from '../display/BitmapData';
import { JPEGXREncoderOptions } from '../display/encoderOptions';
import { IllegalOperationError } from '../errors/errors';
import { Event } from '../events/Event';
import { Matrix3D } from '../geom/Matrix3D';
import { Rectangle } from '../geom/Rectangle';
import { Vector3D } from '../geom/Vector3D';
import { startCodec } from '../native/codec/startCodec';
import { WContext3D } from '../native/renderer3D/WContext3D';
import { ByteArray } from '../utils/ByteArray';
import { Vector$Number, Vector$uint } from '../vec/Vector';
import type { Program3D } from './buffers';
import { Context3D } from './Context3D';
import type { TextureBase } from './textures';

/**
 * The width and height of the canvas, and of the textures that tests draw into and compare. It is
 * even, so pixel SIZE / 2 is the first one right of or below the middle.
 */
const SIZE = 64;

const bytesOf = (data: Uint8Array<ArrayBuffer>) => new ByteArray().__fromArrayBuffer(data);
const numbers = (...values: number[]) => Vector$Number.create(...values) as Vector$Number;

/** Draws rectangles and textures through the public API, with shaders in bytecode. */
class Painter {
  readonly context: Context3D;
  /**
   * `flat` fills its shape with the colour in fragment constant 0. `textured` samples texture 0
   * instead, and reads the texture coordinates of corner n from vertex constant n.
   */
  private readonly flat: Program3D;
  private readonly textured: Program3D;
  private readonly corners;
  private readonly square;
  constructor() {
    startContext(); // needed by the bitmaps that `reader` creates
    // The depth and stencil buffers have to be requested here, because tests of both kinds run on
    // this context.
    const context = new Context3D(document.createElement('canvas'), { depth: true, stencil: true });
    this.context = context;
    context.configureBackBuffer(SIZE, SIZE, 0);
    // a vertex is only the index of a corner (0 to 3); the corner's position is in the constant register 20 + index
    this.flat = this.program(['mov op, vc[va0.x+20]'], ['mov oc, fc0']);
    this.textured = this.program(
      ['mov op, vc[va0.x+20]', 'mov v0, vc[va0.x]'],
      ['tex ft0, v0, fs0 <repeat,linear,mipnearest>', 'mov oc, ft0'],
    );
    // Each of the four vertices is a single number, so shapes are changed by writing constants and
    // this buffer is never uploaded again.
    this.corners = context.createVertexBuffer(4, 1);
    this.corners.uploadFromVector(numbers(0, 1, 2, 3), 0, 4);
    // Two triangles that share the diagonal from corner 0 to corner 2.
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
  /** Draws a rectangle. Coordinates are from -1 to 1, and y counts upwards. */
  rect(left: number, bottom: number, right: number, top: number, color: number[], depth = 0): void {
    const { context } = this;
    // The corners run counterclockwise from the bottom left, in the same order as the positions
    // and texture coordinates in `texel`.
    const places = [left, bottom, right, bottom, right, top, left, top];
    // Completes each x and y to a register of four numbers, with w = 1. For example, the third
    // corner of rect(0, 0, 1, 1) at depth 0 becomes 1, 1, 0, 1.
    const corners = [0, 2, 4, 6].flatMap((i) => [...places.slice(i, i + 2), depth, 1]);
    context.setProgram(this.flat);
    context.setProgramConstantsFromVector('vertex', 20, numbers(...corners));
    context.setProgramConstantsFromVector('fragment', 0, numbers(...color));
    // Must be set for each rectangle, because the cube test binds its own buffer with another
    // format to attribute 0.
    context.setVertexBufferAt(0, this.corners, 0, 'float1');
    context.drawTriangles(this.square);
  }
  /**
   * Fills the canvas with a texture that is repeated `repeats` times in each direction. Returns the colour in the
   * middle.
   */
  texel(texture: TextureBase, repeats: number, program = this.textured): number[] {
    const { context } = this;
    context.setProgram(program);
    // One register per corner, with coordinates from 0 to `repeats`. With 256 repeats, 4 copies
    // fall on each of the 64 pixels. That is 8 texels per pixel for a texture 2 texels wide, so
    // the smallest mipmap level is sampled; with 1 repeat the texture is magnified and level 0 is
    // seen.
    context.setProgramConstantsFromVector(
      'vertex',
      0,
      numbers(0, 0, 0, 1, repeats, 0, 0, 1, repeats, repeats, 0, 1, 0, repeats, 0, 1),
    );
    context.setTextureAt(0, texture);
    // Also resets the depth to 1. Otherwise an earlier shape at depth 0 or nearer would hide the
    // square under the compare mode `less`.
    context.clear();
    context.setVertexBufferAt(0, this.corners, 0, 'float1');
    context.setProgramConstantsFromVector('vertex', 20, numbers(-1, -1, 0, 1, 1, -1, 0, 1, 1, 1, 0, 1, -1, 1, 0, 1));
    context.drawTriangles(this.square);
    return this.reader()(SIZE / 2, SIZE / 2);
  }
  /**
   * Reads the pixels of the canvas. Returns a function that returns red, green and blue of a pixel. Row 0 is the top.
   */
  reader(): (x: number, y: number) => number[] {
    // The pixels are copied once, so the returned function doesn't see what is drawn later. Call
    // `reader` again after further drawing.
    const bitmap = new BitmapData(SIZE, SIZE, false);
    this.context.drawToBitmapData(bitmap);
    return (x, y) => {
      const color = bitmap.getPixel(x, y);
      // Splits 0xRRGGBB into channels: 0x0033ff gives 0, 51, 255.
      return [color >> 16, (color >> 8) & 255, color & 255];
    };
  }
}

/** The painters by WebGL version. Tests share them, because browsers allow only a few contexts. */
const painters = new Map<int, Painter>();
function painter(): Painter {
  const version = WContext3D.sMaxVersion;
  const known = painters.get(version) ?? new Painter();
  painters.set(version, known);
  // Only the depth test and the stencil actions return to their defaults here. The stencil
  // reference value and masks, blend factors and scissor rectangle stay as the previous test left
  // them.
  known.context.setDepthTest(true, 'less');
  known.context.setStencilActions();
  return known;
}

/** The colours of the four quarters of the texture that is drawn on each side of the cube, from 0 to 1. */
const QUARTERS = [
  [1, 1, 1],
  [1, 0.6, 0.2],
  [0.2, 0.6, 1],
  [0.4, 0.4, 0.4],
] as const;
/** The colours by which the texture is multiplied on each side of the cube: +x, -x, +y, -y, +z, -z. */
const SIDES = [
  [255, 102, 102],
  [102, 255, 102],
  [102, 102, 255],
  [255, 255, 102],
  [102, 255, 255],
  [255, 102, 255],
] as const;
/** The direction from the cube to the light. */
const LIGHT = [0, 0.6, -0.8] as const;
/** The brightness of sides that the light doesn't reach. */
const AMBIENT = 0.2;
/** Half the length of the cube's edges, where the canvas reaches from -1 to 1. */
const SCALE = 0.5;

/** Returns the 36 vertices of the cube's triangles. Each has a position, texture coordinates and a normal. */
function cubeCorners(): number[] {
  const corners: number[] = [];
  // Sides are numbered as in `SIDES`: `side >> 1` is the axis, and odd sides face the negative
  // direction. On side 3 the axis is y and the direction is 0, -1, 0; u then runs along z and v
  // along x, so the corner u = 1, v = 0 lies at -1, -1, 1.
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
      // Eight numbers per vertex: the position at offset 0, the texture coordinates at 3 and the
      // normal at 5. The buffer size and the attribute offsets in the cube test depend on this
      // layout.
      corners.push(...place, u, v, ...direction);
    }
  return corners;
}
/**
 * Computes by ray casting which colour a pixel must have. Returns null if the ray misses the cube, or hits it so close
 * to an edge that the result depends on rounding.
 */
function expected(x: number, y: number, turn: ArrayLike<number>): number[] | null {
  // The matrix is stored column by column.
  const at = (row: number, column: number) => turn[4 * column + row]!;
  // The centre of the pixel, from -1 to 1 with y upwards. Pixel 0, 0 gives about -0.984, 0.984.
  const eye = [((x + 0.5) * 2) / SIZE - 1, 1 - ((y + 0.5) * 2) / SIZE];
  // Turns the ray back into the coordinates of the cube instead of turning the cube. The inverse
  // of a rotation is its transpose, hence the swapped row and column. Dividing by `SCALE` makes
  // the cube reach from -1 to 1. The ray starts at z = 0, so the third row adds nothing.
  const start = [0, 1, 2].map((i) => (at(0, i) * Number(eye[0]) + at(1, i) * Number(eye[1])) / SCALE);
  // The viewing direction, +z, in the coordinates of the cube. Smaller depths are nearer to the
  // viewer.
  const way = [0, 1, 2].map((i) => at(2, i));
  // For each axis, how far along the ray it crosses the plane of the side that faces the viewer.
  // With way 0.5 and start 0.2, that is (-1 - 0.2) / 0.5 = -2.4. The ray is inside the cube only
  // after it has crossed all three planes, so the largest value is the entry point.
  const entries = start.map((s, i) => (-Math.sign(Number(way[i])) - s) / Number(way[i]));
  const axis = entries.indexOf(Math.max(...entries));
  const hit = start.map((s, i) => s + Number(entries[axis]) * Number(way[i]));
  // The axes must be assigned to u and v as in `cubeCorners`.
  const [u, v] = [1, 2].map((i) => (Number(hit[(axis + i) % 3]) + 1) / 2) as [number, number];
  // Values outside of 0 to 1 mean that the ray misses the side. Values near 0.5 are left out too,
  // because linear filtering mixes the quarters of the picture there.
  if ([u, v].some((t) => t < 0.05 || t > 0.95 || Math.abs(t - 0.5) < 0.05)) return null;
  const sign = -Math.sign(Number(way[axis]));
  // The normal of the side is `sign` times one column of the rotation. Its dot product with
  // `LIGHT` is the brightness, which never falls below `AMBIENT`.
  const light = Math.max(
    LIGHT.reduce<number>((sum, l, row) => sum + l * sign * at(row, axis), 0),
    AMBIENT,
  );
  // Bit 0 is set in the right half and bit 1 for v above 0.5, which is the lower half of the
  // picture, as v counts downwards from its top row.
  const quarter = QUARTERS[(u > 0.5 ? 1 : 0) + (v > 0.5 ? 2 : 0)] as readonly number[];
  const side = SIDES[2 * axis + (sign < 0 ? 1 : 0)] as readonly number[];
  const isCovered = x >= SIZE / 2;
  // The right half lies under half-transparent blue. A channel of 102 * 0.6 * 0.5 = 30.6 becomes
  // 15.3 there, and in the blue channel 142.8.
  return side.map(
    (s, i) => s * Number(quarter[i]) * light * (isCovered ? 0.5 : 1) + (isCovered && i === 2 ? 127.5 : 0),
  );
}

testOnBothVersions('draws a rotated cube with textures and light behind a transparent rectangle', async () => {
  await startCodec();
  const p = painter();
  const { context } = p;
  const picture = context.createTexture(SIZE, SIZE, 'bgra', true);
  context.setRenderToTexture(picture);
  assert.equal(context.renderBufferWidth, SIZE);
  // Fills the picture with the colour of the upper left quarter. The three rectangles then cover
  // the upper right, lower left and lower right ones, in the order in which `expected` counts
  // them.
  context.clear(...QUARTERS[0]);
  p.rect(0, 0, 1, 1, [...QUARTERS[1], 1]);
  p.rect(-1, -1, 0, 0, [...QUARTERS[2], 1]);
  p.rect(0, -1, 1, 0, [...QUARTERS[3], 1]);
  context.setRenderToBackBuffer();
  const surroundings = context.createCubeTexture(1, 'bgra', false);
  // The bytes of a pixel are given red first, although the format is called `bgra`.
  SIDES.forEach(
    (color, side) => void surroundings.uploadFromByteArray(bytesOf(new Uint8Array([...color, 255])), 0, side),
  );
  // The sides are numbered from 0 to 5, so side 6 is an error at a level that exists.
  assert.throws(() => surroundings.uploadFromByteArray(new ByteArray(), 0, 6), IllegalOperationError);
  surroundings.uploadFromByteArray(new ByteArray(), 0, 6, 1); // ignored, because this texture has no level 1

  // The untransformed position serves as the direction into the cube texture, so the colours of
  // the sides turn with the cube. The vertex shader turns the normal, and the larger of its dot
  // product with the light and the ambient brightness in vc4.w goes to the fragment shader.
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
  // The vertices already stand in drawing order, so each index is its own position.
  const order = p.indices(...Array.from({ length: 36 }, (_, i) => i));
  // Each turn shows three sides. The second shows those opposite to the first, so both together
  // cover all six.
  for (const degrees of [40, 200]) {
    const turn = new Matrix3D();
    turn.appendRotation(degrees, new Vector3D(0.6, 0.8, 0));
    // Needed in each round, because the transparent rectangle of the previous one wrote depth -1
    // to the right half.
    context.clear();
    context.setProgram(program);
    context.setTextureAt(0, picture);
    context.setTextureAt(1, surroundings);
    context.setVertexBufferAt(0, corners, 0, 'float3');
    context.setVertexBufferAt(1, corners, 3, 'float2');
    context.setVertexBufferAt(2, corners, 5, 'float3');
    // A scaled copy, because `expected` needs the rotation alone.
    const scaled = new Matrix3D(turn.rawData);
    scaled.appendScale(SCALE, SCALE, SCALE);
    // Transposed, so that each register holds a row of the matrix, as `m44` and `m33` multiply by
    // rows.
    context.setProgramConstantsFromMatrix('vertex', 0, scaled, true);
    // `m33` uses the scaled matrix and shortens the normals to half. Dividing the light by `SCALE`
    // makes up for it: 0.5 * 2 = 1.
    context.setProgramConstantsFromVector('vertex', 4, numbers(...LIGHT.map((l) => l / SCALE), AMBIENT));
    // Triangles 0 to 4 use the indices 0 to 14, so the next call starts at index 15. Together the
    // calls cover an explicit count and the default one.
    context.drawTriangles(order, 0, 5);
    context.drawTriangles(order, 15); // all remaining triangles
    // The rectangle must be drawn after the cube, because blending uses the colours that are
    // already there. The corners of the cube are about 0.87 from its centre, so depth -1 is in
    // front of all of it.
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
    // Guards against a test that passes because `expected` returned null for nearly all pixels.
    assert.ok(seen > 700, `only ${seen} pixels were compared`);
    // These two pixels lie outside of the cube. The left one is still black, and the right one
    // shows half of the rectangle's blue, 127.5 rounded up.
    assert.deepEqual(
      [pixel(1, 1), pixel(SIZE - 2, 1)],
      [
        [0, 0, 0],
        [0, 0, 128],
      ],
    );
  }
});

testOnBothVersions('`present` makes the canvas the render target again', () => {
  const p = painter();
  const { context } = p;
  context.setRenderToTexture(context.createTexture(SIZE, SIZE, 'bgra', true));
  context.present();
  context.clear(1, 0.2, 0);
  // Makes sure that the canvas is read. If `present` had left the texture as the target, `clear`
  // would have coloured the texture and the canvas would lack this colour.
  context.setRenderToBackBuffer();
  assert.deepEqual(p.reader()(0, 0), [255, 51, 0]);
});

testOnBothVersions('a scissor rectangle clips triangles, but not `clear`', () => {
  const p = painter();
  const { context } = p;
  // these rectangles have small rounding errors, as after a transformation by a matrix
  for (const rectangle of [new Rectangle(0, 0, 8, 8 - 1e-9), new Rectangle(-4, -4 + 1e-9, 12, 12)]) {
    // Blackens the canvas first, so that the colour outside of the rectangle can only come from
    // the second `clear`.
    context.clear();
    context.setScissorRectangle(rectangle);
    context.clear(1, 0.2, 0);
    p.rect(-1, -1, 1, 1, [0, 0.2, 1, 1]);
    // The painter is shared, so the scissor rectangle must not stay in force for later tests.
    context.setScissorRectangle(null);
    const pixel = p.reader();
    // Both rectangles must end exactly at pixel 8 despite the rounding errors: 7, 7 is inside, and
    // its neighbours to the right and below are outside.
    assert.deepEqual(
      [pixel(7, 7), pixel(8, 7), pixel(7, 8)],
      [
        [0, 51, 255],
        [255, 51, 0],
        [255, 51, 0],
      ],
    );
  }
});

testOnBothVersions('`clear` also clears the stencil buffer if its write mask is 0', () => {
  const p = painter();
  const { context } = p;
  context.clear(0, 0, 0, 1, 1, 1);
  // With this write mask, drawing can't change the stencil buffer. `clear` has to set it from 1 to
  // 0 nevertheless, or neither rectangle passes the test `equal` and the pixel stays black.
  context.setStencilReferenceValue(0, 255, 0);
  context.clear();
  context.setStencilActions('frontAndBack', 'equal', 'invert');
  p.rect(-1, -1, 1, 1, [1, 0.2, 0, 1]);
  // Passes only if the first rectangle left the stencil at 0. If `clear` had not put the write
  // mask back, `invert` would have changed the value and the first colour would remain.
  p.rect(-1, -1, 1, 1, [0, 0.2, 1, 1], -0.5);
  // Restores the default masks for the tests that follow.
  context.setStencilReferenceValue(0);
  assert.deepEqual(p.reader()(0, 0), [0, 51, 255], 'drawing respects the write mask again');
});

testOnBothVersions('stencil actions have the order of the API, and an unknown compare mode changes nothing', () => {
  const p = painter();
  const { context } = p;
  context.clear();
  context.setStencilReferenceValue(1);
  p.rect(-1, -1, 0, 1, [1, 0, 0, 1], -0.5);
  context.setStencilActions('frontAndBack', 'always', 'keep', 'set', 'keep'); // sets the stencil behind the red half
  // Green fails the depth test behind the red left half, which sets the stencil to 1 there, and is
  // drawn on the right, where the stencil stays 0. From then on, `equal` lets only the left half
  // pass.
  p.rect(-1, -1, 1, 1, [0, 1, 0, 1]);
  context.setStencilActions('frontAndBack', 'equal');
  assert.throws(() => context.setDepthTest(false, 'ALWAYS'), IllegalOperationError);
  // White must appear nowhere: on the left it is behind red, and on the right the stencil rejects
  // it. It would cover red if the failed call had switched the depth test to `always`.
  p.rect(-1, -1, 1, 1, [1, 1, 1, 1], -0.2);
  context.setDepthTest(false, 'always');
  // Covers only the lower left quarter, as the stencil still excludes the right half. If the depth
  // and stencil actions were swapped, no stencil value would have been set and blue would be
  // missing.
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

testOnBothVersions(
  'mipmap levels can be uploaded in any order; `setProgram` restores the sampler states of the program',
  () => {
    const p = painter();
    const texture = p.context.createTexture(2, 2, 'bgra', false);
    // The blue level 1, a single pixel, is uploaded before the white level 0.
    texture.uploadFromByteArray(bytesOf(new Uint8Array([0, 0, 255, 255])), 0, 1);
    texture.uploadFromByteArray(bytesOf(new Uint8Array(16).fill(255)), 0);
    assert.deepEqual([p.texel(texture, 1), p.texel(texture, 256)], [WHITE, BLUE]);
    const target = p.context.createTexture(2, 2, 'bgra', true);
    // Only level 1 is uploaded. Level 0 gets its content by being drawn into, and must then show
    // up as red.
    target.uploadFromByteArray(bytesOf(new Uint8Array(4)), 0, 1);
    p.context.setRenderToTexture(target);
    p.context.clear(1, 0, 0);
    p.context.setRenderToBackBuffer();
    assert.deepEqual(p.texel(target, 1), RED);
    // `texel` calls `setProgram`, which has to bring back `mipnearest` from the shader. If
    // `mipnone` stayed in force, level 0 would be sampled and the result would be white.
    p.context.setSamplerStateAt(0, 'repeat', 'linear', 'mipnone');
    assert.deepEqual(p.texel(texture, 256), BLUE);
  },
);

testOnBothVersions('a cube texture can be drawn while some of its sides lack the smaller mipmap levels', () => {
  const p = painter();
  const cube = p.context.createCubeTexture(2, 'bgra', false);
  for (let side = 0; side < 6; side++) cube.uploadFromBitmapData(new BitmapData(2, 2, false, 0xff0000), side);
  // Only side 0 gets a level 1. WebGL samples an incomplete texture as black, so a red pixel shows
  // that the gaps don't matter.
  cube.uploadFromBitmapData(new BitmapData(1, 1, false, 0xff0000), 0, 1);
  const program = p.program(
    ['mov op, vc[va0.x+20]', 'mov v0, vc[va0.x]'],
    ['tex ft0, v0, fs0 <cube,linear,mipnearest>', 'mov oc, ft0'],
  );
  assert.deepEqual(p.texel(cube, 1, program), RED);
});

testOnBothVersions('pixels read from the canvas are opaque, even in Safari, where it has an alpha channel', () => {
  const { browser } = host;
  // The name is replaced only while the painter creates its context. A shared painter would not
  // do, as its context may already exist.
  host.browser = 'Safari';
  const p = new Painter();
  host.browser = browser;
  p.context.clear();
  p.context.setBlendFactors('sourceAlpha', 'oneMinusSourceAlpha');
  p.rect(-1, -1, 1, 1, [0, 0, 1, 0.5]);
  // With an alpha channel, blending leaves an alpha of 0.5 * 0.5 + 0.5 = 0.75 on the canvas. Blue
  // must still be read as 128, without being divided by that alpha.
  assert.deepEqual(p.reader()(1, 1), [0, 0, 128]);
});

testOnBothVersions('in debug mode, uploading an invalid shader throws an error', () => {
  const { debug } = settings;
  settings.debug = true;
  const program = painter().context.createProgram();
  // The vertex shader is valid, so the error has to come from the fragment shader.
  const [vertex, fragment] = ['void main() { gl_Position = vec4(0); }', 'no program'].map((text) =>
    bytesOf(new TextEncoder().encode(text)),
  ) as [ByteArray, ByteArray];
  assert.throws(() => program.upload(vertex, fragment), { message: /^Error compiling fragment shader: / });
  settings.debug = debug;
});

testOnBothVersions('numbers that fill only a part of a constant register are ignored', () => {
  const { context } = painter();
  context.setProgramConstantsFromVector('fragment', 0, numbers(1, 2, 3, 4, 5, 6, 7, 8));
  // Five numbers fill one register, as 5 >> 2 is 1. The fifth is dropped, and the second register
  // keeps its 5.
  context.setProgramConstantsFromVector('fragment', 0, numbers(9, 9, 9, 9, 9));
  const registers = context.__wctx3D.__fragmentConstants.__values.subarray(0, 8);
  assert.deepEqual([...registers], [9, 9, 9, 9, 5, 6, 7, 8]);
});

/**
 * Creates an ATF file with a texture of 4 x 4 pixels. `levels`: for each mipmap level, the data in each of its formats.
 */
function atf(format: number, version: number, ...levels: number[][][]): Uint8Array<ArrayBuffer> {
  // Four bytes, the highest first: 70000 gives 0, 1, 17, 112.
  const long = (n: number) => [n >>> 24, (n >> 16) & 255, (n >> 8) & 255, n & 255];
  // Each block is preceded by its length, so a reader can skip formats that it can't use.
  const blocks = levels.flat().flatMap((block) => [...long(block.length), ...block]);
  const content = [format, 2, 2, levels.length, ...blocks];
  return new Uint8Array([0x41, 0x54, 0x46, 0, 0, 0, 255, version, ...long(content.length), ...content]);
}
/**
 * Tests further up use these constants too, so their bodies must not run before this line has been
 * evaluated.
 */
const [WHITE, RED, GREEN, BLUE, BLACK] = [
  [255, 255, 255],
  [255, 0, 0],
  [0, 255, 0],
  [0, 0, 255],
  [0, 0, 0],
] as const;
/** Returns 4 x 4 pixels of one colour, compressed in the format DXT1. */
const dxt1 = ([r, g, b]: readonly number[]) => [
  (g ? 0xe0 : 0) | (b ? 31 : 0),
  (r ? 0xf8 : 0) | (g ? 7 : 0),
  0,
  0,
  0,
  0,
  0,
  0,
];
/** Returns 4 x 4 pixels of one colour, compressed in the format ETC1. */
const etc = (color: readonly number[]) => [...color, 0, 0, 0, 0, 0];
/** The compressed alpha of 4 x 4 opaque pixels. */
const OPAQUE = [255, 255, 0, 0, 0, 0, 0, 0];

testOnBothVersions('uploads all levels of ATF files, in the first supported format', async () => {
  await startCodec();
  const p = painter();
  const texture = p.context.createTexture(4, 4, 'compressed', false);
  const { __gl: gl } = p.context.__wctx3D;
  // Keeps the real method, bound to its context, because the loop below replaces it on `gl`.
  const getExtension = gl.getExtension.bind(gl);
  const picture = (color: number) => [
    ...new BitmapData(4, 4, false, color).encode(new Rectangle(0, 0, 4, 4), new JPEGXREncoderOptions(1))!.__bytes,
  ];
  // Each format holds another colour, so the colour on the canvas tells which one was chosen. The
  // three arbitrary bytes must be skipped.
  const blocks = (color: readonly number[]) => [dxt1(color), [1, 2, 3], etc(GREEN), etc(BLUE)];
  const alphaBlocks = [[], [], [...etc(GREEN), ...etc(RED)], [...OPAQUE, ...etc(BLUE)]];
  const pictures = [[picture(0xff0000)], [picture(0xff)], [picture(0xff)]];
  // Each row has a file, the available extensions, and the colours expected from the largest and
  // the smallest level. All rows reuse one texture, so a file with a single level must not show
  // small levels of an earlier file.
  for (const [file, extensions, large, small] of [
    [atf(3, 3, blocks(RED), blocks(BLUE), blocks(BLUE)), ['s3tc', 'etc1', 'etc'], RED, BLUE],
    [atf(3, 2, blocks(RED).slice(0, 3), blocks(BLUE).slice(0, 3), blocks(BLUE).slice(0, 3)), ['s3tc'], RED, BLUE],
    [atf(3, 3, blocks(RED)), ['s3tc'], RED, RED],
    [atf(3, 3, blocks(RED)), ['etc1', 'etc'], GREEN, GREEN],
    [atf(3, 3, blocks(RED)), ['etc'], BLUE, BLUE],
    [atf(3, 3, blocks(RED)), [], BLACK, BLACK],
    [atf(5, 3, alphaBlocks), ['etc1', 'etc'], GREEN, GREEN],
    [atf(5, 3, alphaBlocks), ['etc'], BLUE, BLUE],
    [atf(0, 3, ...pictures), [], RED, BLUE],
    [atf(1, 3, ...pictures), [], RED, BLUE],
  ] as const) {
    // The underscore and `endsWith` keep `etc` from matching a name that ends in `etc1`.
    gl.getExtension = (name: string) => (extensions.some((e) => name.endsWith(`_${e}`)) ? getExtension(name) : null);
    texture.uploadCompressedTextureFromByteArray(bytesOf(file), 0);
    for (const [repeats, color] of [
      [1, large],
      [256, small],
    ] as const) {
      const seen = p.texel(texture, repeats);
      assert.ok(
        seen.every((channel, i) => Math.abs(channel - Number(color[i])) < 6),
        `${extensions} ${repeats}: ${seen}, not ${color}`,
      );
    }
  }
  const tooLong = atf(3, 3, blocks(RED));
  // The header takes 12 bytes and the start of the content 4, so the length of the first block is
  // at 16 to 19. This changes it from 8 to 200, more than the file holds.
  tooLong[19] = 200;
  for (const [file, message] of [
    [tooLong, /^ATF length exceeds byte array length$/],
    [atf(3, 3, blocks(RED)).subarray(0, 40), /^ATF length exceeds/],
    [atf(0x83, 3, blocks(RED)), /^ATF Cube maps are not supported$/],
    [atf(2, 3, blocks(RED)), /^Only ATF block compressed textures/],
  ] as const)
    assert.throws(() => texture.uploadCompressedTextureFromByteArray(bytesOf(file.slice()), 0), { message });
  const other = p.context.createTexture(8, 4, 'compressed', false);
  const cube = p.context.createCubeTexture(4, 'compressed', false);
  const ready: unknown[] = [];
  for (const target of [texture, other, cube]) {
    target.addEventListener(Event.TEXTURE_READY, (event) => ready.push(event.target));
    const upload = () => target.uploadCompressedTextureFromByteArray(bytesOf(atf(3, 3, blocks(RED))), 0, true);
    // A wrong size is reported at once even for an asynchronous upload, and this texture must not
    // get an event later.
    if (target === other) assert.throws(upload, /width and height dont match/);
    else upload();
  }
  assert.deepEqual(ready, []);
  // Moves the clock forward and runs the scheduler by hand, so the pending events arrive without
  // waiting. The real clock is put back before the assertion, which may throw.
  const { now } = clock;
  clock.now = () => now() + 5;
  scheduler.frame();
  scheduler.resolve();
  clock.now = now;
  assert.deepEqual(ready, [texture, cube]);
});
