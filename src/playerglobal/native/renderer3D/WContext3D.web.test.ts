/*
 * Draws small rectangles with real WebGL contexts, reads the pixels back and compares them with
 * expected colours, so the tests check what ends up on the canvas or in a texture. A `Painter`
 * sets up the context, a simple shader and a rectangle, and its methods turn pixel positions into
 * shader constants and back into array offsets. The contexts are shared, so state survives from
 * one test to the next. `Painter` resets the target, blending, program, vertices, texture and
 * sampler state of unit 0, but not culling, the stencil actions or the depth comparison. A test
 * that changes those has to set them back itself.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callsOf, testOnBothVersions } from '../../../../tools/testing/gl';
import { Rectangle } from '../../geom/Rectangle';
import { ByteArray } from '../../utils/ByteArray';
import { BitmapStore } from '../bitmap/BitmapStore';
import { ASM } from '../codec/ASM';
import { ModuleCPP } from '../codec/ModuleCPP';
import { startCodec } from '../codec/startCodec';
import { current } from '../now';
import {
  WContext3DBlendEquation,
  WContext3DBlendFactor,
  WContext3DClearMask,
  WContext3DCompareMode,
  WContext3DMipFilter,
  WContext3DProgramType,
  WContext3DStencilAction,
  WContext3DTextureFilter,
  WContext3DTriangleFace,
  WContext3DVertexBufferFormat,
  WContext3DWrapMode,
} from './enumerations';
import { WContext3D } from './WContext3D';
import type { WTexture } from './WTexture';
import { WTextureBase } from './WTextureBase';
import { WTextureCache } from './WTextureCache';

const { VERTEX, FRAGMENT } = WContext3DProgramType;
const { CLAMP, REPEAT } = WContext3DWrapMode;
const { NEAREST, LINEAR, ANISOTROPIC16X } = WContext3DTextureFilter;
const { MIPNONE, MIPLINEAR } = WContext3DMipFilter;
/**
 * The side of the canvas and of the textures used as render targets. `rect` and `pixel` compute
 * with this size, so a target of another size would give wrong positions.
 */
const SIZE = 64;

const RED = [255, 0, 0, 255];
const GREEN = [0, 255, 0, 255];
const BLUE = [0, 0, 255, 255];
const CLEAR = [0, 0, 0, 0];

/** The contexts by WebGL version. Tests share them, because browsers allow only a few. */
const contexts = new Map<number, WContext3D>();
/**
 * The version serves as the key of the map, while `createContext` takes the version to use from
 * `sMaxVersion`, so callers must pass that value. Attributes can't change once a canvas has its
 * context. Depth and stencil are therefore requested for all tests, and alpha is requested so that
 * transparent pixels can be read back.
 */
function contextOf(version: number): WContext3D {
  const attributes = { alpha: true, premultipliedAlpha: true, depth: true, stencil: true };
  const context = contexts.get(version) ?? WContext3D.createContext(document.createElement('canvas'), attributes);
  contexts.set(version, context);
  return context;
}

/** Draws rectangles and reads pixels. Positions are in pixels of the render target, from its top left corner. */
class Painter {
  readonly context: WContext3D;
  private readonly indices;
  constructor(withDepthAndStencil = false) {
    const context = contextOf(WContext3D.sMaxVersion);
    this.context = context;
    // Leaves a texture that an earlier test may have kept as its target. `configureBackBuffer`
    // updates the viewport and the depth and stencil tests at once only if the back buffer is the
    // target.
    context.setRenderToBackBuffer();
    context.configureBackBuffer(SIZE, SIZE, withDepthAndStencil);
    context.setBlendFactorsSeparate(null, null, null, null, null, null);
    context.setSamplerStateAt(0, CLAMP, LINEAR, MIPNONE);
    const program = context.createProgram();
    // `vc0` holds the position (xy) and size (zw) of the rectangle in clip space, `vc1` its depth,
    // `fc0` a colour multiplied with the texture, and `fc1` how often the texture is repeated. The
    // tests don't write `vcPositionScale`, but the position must be multiplied by it, because y is
    // flipped there when the target is a texture.
    program.uploadFromGLSL(
      `attribute vec2 va0; uniform vec4 vc0, vcPositionScale; uniform float vc1; varying vec2 uv;
       void main() { uv = va0; gl_Position = vec4(vc0.xy + va0 * vc0.zw, vc1, 1.) * vcPositionScale; }`,
      `precision highp float; uniform sampler2D fs0; uniform vec4 fc0; uniform vec2 fc1; varying vec2 uv;
       void main() { gl_FragColor = texture2D(fs0, uv * fc1) * fc0; }`,
    );
    context.setProgram(program);
    const corners = context.createVertexBuffer(4, 2);
    // The leading 9, 9 is a vertex that the start position 1 skips. The four corners follow: top
    // left, top right, bottom right, bottom left.
    corners.uploadFromVector([9, 9, 0, 0, 1, 0, 1, 1, 0, 1], 1, 4);
    context.setVertexBufferAt(0, corners, 0, WContext3DVertexBufferFormat.FLOAT_2);
    this.indices = context.createIndexBuffer(6);
    // Both triangles run counter-clockwise on the screen, for example top left, bottom right, top
    // right. For `setCulling` they are back faces, which the culling test relies on.
    this.indices.uploadFromTypedArray(new Uint16Array([0, 2, 1, 0, 3, 2]));
    // A single white pixel leaves the colour passed to `rect` unchanged, until a test sets another
    // texture.
    context.setTextureAt(0, this.texture([255, 255, 255, 255]));
  }
  /** Creates a texture. `pixels`: red, green, blue and alpha of each pixel. By default, all pixels are in one row. */
  texture(pixels: number[], width = pixels.length / 4, height = 1): WTexture {
    const texture = this.context.createTexture(width, height);
    texture.uploadFromTypedArray(new Uint8Array(pixels));
    return texture;
  }
  /**
   * Draws with the texture that is currently set for unit 0, multiplied by `color`. `depth` is
   * given in clip space, and a `tiles` above 1 repeats the texture only if the sampler state
   * wraps.
   */
  rect(x: number, y: number, width: number, height: number, color: number[], depth = 0, tiles = 1): void {
    const { context } = this;
    const k = 2 / SIZE;
    // Clip space is 2 units wide and its y points up, hence the negative height. With x = 0, y =
    // 0, width 10 and height 5, the rectangle starts at (-1, 1) and measures 0.3125 by -0.15625,
    // which covers columns 0 to 9 and rows 0 to 4.
    context.setProgramConstantsFromVector(VERTEX, 0, [x * k - 1, 1 - y * k, width * k, -height * k]);
    context.setProgramConstantsFromVector(VERTEX, 1, [depth]);
    context.setProgramConstantsFromVector(
      FRAGMENT,
      0,
      color.map((c) => c / 255),
    );
    context.setProgramConstantsFromVector(FRAGMENT, 1, [tiles, tiles, 7, 7]); // the shader declares only the first two
    context.drawTriangles(this.indices);
  }
  /**
   * Stretches a texture over the whole target. The texture stays set for unit 0, so later calls of
   * `rect` use it too.
   */
  show(texture: WTextureBase): void {
    this.context.setTextureAt(0, texture);
    this.rect(0, 0, SIZE, SIZE, [255, 255, 255, 255]);
  }
  /**
   * Replaces `__fromPixels` on this one bitmap to get at the raw rows that `drawToBitmapData`
   * hands over. It is called before `drawToBitmapData` returns, so `rows` is filled by then.
   */
  pixel(x: number, y: number): number[] {
    const bitmap = new BitmapStore(SIZE, SIZE);
    let rows: Uint8Array = new Uint8Array();
    let isFlipped = false;
    Object.assign(bitmap, {
      __fromPixels(pixels: Uint8Array, _width: number, _height: number, flip: boolean) {
        rows = pixels;
        isFlipped = flip;
      },
    });
    this.context.drawToBitmapData(bitmap);
    // Rows of the canvas arrive from the bottom up. Pixel (9, 4) is thus in row 59 there, at byte
    // 4 * (59 * 64 + 9) = 15140, but in row 4 of a texture, at byte 1060.
    const at = 4 * ((isFlipped ? SIZE - 1 - y : y) * SIZE + x);
    // Copied into a plain array, because the strict `deepEqual` treats a typed array and an array
    // as different.
    return Array.from(rows.subarray(at, at + 4));
  }
}

testOnBothVersions('the canvas and textures have y = 0 at the top, for drawing, clipping and reading', (version) => {
  const p = new Painter();
  const { context } = p;
  assert.equal(context.version, version);
  const target = context.createTexture(SIZE, SIZE);
  for (const texture of [null, target]) {
    if (texture) context.setRenderToTexture(texture);
    else context.setRenderToBackBuffer();
    context.clear(0, 0, 0, 0);
    p.rect(0, 0, 10, 5, RED);
    // On the canvas, WebGL gets 64 - 30 - 10 = 24 as the lower edge; for a texture, 30 is passed
    // on unchanged. In both cases columns 20 to 29 and rows 30 to 39 must turn blue.
    context.setScissorRectangle(new Rectangle(20, 30, 10, 10));
    context.clear(0, 0, 1, 1);
    assert.deepEqual(
      [p.pixel(9, 4), p.pixel(9, 5), p.pixel(20, 30), p.pixel(29, 39), p.pixel(20, 29), p.pixel(29, 40)],
      [RED, CLEAR, BLUE, BLUE, CLEAR, CLEAR],
    );
  }
  // changing the render target has removed the scissor rectangle, and row 0 of the texture is drawn at the top
  context.setRenderToBackBuffer();
  context.clear(0, 0, 0, 0);
  p.show(target);
  assert.deepEqual([p.pixel(9, 4), p.pixel(9, 5), p.pixel(20, 30)], [RED, CLEAR, BLUE]);
  context.setRenderToTexture(target);
  context.setScissorRectangle(new Rectangle(0, 0, 1, 1));
  // The texture is the same, but the depth setting differs, so the call doesn't return early. If
  // the 1 by 1 scissor rectangle survived, pixel (9, 4) would stay red.
  context.setRenderToTexture(target, true);
  context.clear(0, 0, 1, 1);
  assert.deepEqual(p.pixel(9, 4), BLUE, 'adding a depth buffer also removes the scissor rectangle');
  // deleting the render target makes the canvas the render target again
  target.dispose();
  assert.equal(context.getRenderToTexture(), null);
});

testOnBothVersions('each kind of upload replaces the pixels of a texture', async () => {
  await startCodec();
  const p = new Painter();
  const { context } = p;
  const fill = (color: number[], count: number) => new Uint8Array(Array(count).fill(color).flat());
  // The counter includes the textures of other tests and of the painter, so only differences from
  // this value are compared.
  const before = WTextureBase.__vramUsed;
  const texture = context.createTexture(4, 4);
  // Checks the top left and bottom right pixel of the texture. A texel is 16 screen pixels wide,
  // and both positions lie beyond the centres of the corner texels, so linear filtering mixes in
  // no neighbours.
  const shows = (...expected: number[][]) => {
    p.show(texture);
    assert.deepEqual([p.pixel(1, 1), p.pixel(SIZE - 1, SIZE - 1)], expected);
  };
  texture.init();
  shows(CLEAR, CLEAR);
  texture.fragmentUploadFromTypedArray(fill(RED, 16));
  shows(RED, RED);
  texture.fragmentUploadFromTypedArray(fill(GREEN, 4), 2, 2, 2, 2);
  shows(RED, GREEN);
  texture.uploadFromTypedArray(fill(BLUE, 16));
  shows(BLUE, BLUE);
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 4;
  const pen = canvas.getContext('2d')!;
  // Half transparent red is expected as 128, 0, 0, 128 below, which means the texture holds
  // colours multiplied by alpha. The right half of the canvas stays transparent.
  pen.fillStyle = 'rgb(255 0 0 / .5)';
  pen.fillRect(0, 0, 2, 4);
  texture.uploadFromElement(canvas);
  shows([128, 0, 0, 128], CLEAR);
  // Makes the texture blue again, so that the transparent corner expected below proves that the
  // small canvas also replaced pixels it doesn't cover.
  texture.uploadFromTypedArray(fill(BLUE, 16));
  // Setting the size of a canvas erases it and resets its pen, so the fill style must be set
  // afterwards.
  canvas.width = canvas.height = 2;
  pen.fillStyle = 'lime';
  pen.fillRect(0, 0, 2, 2);
  texture.__uploadCorner(canvas);
  shows(GREEN, CLEAR);
  texture.uploadFromBitmapData(new BitmapStore(2, 9).__fill(0xff00ff00)); // cropped in height and padded in width
  shows(GREEN, CLEAR);
  // 17 pixels are 68 bytes. After the offset of 4 bytes, exactly the 64 bytes of the 4 by 4
  // texture remain.
  texture.uploadFromByteArray(new ByteArray().__fromArrayBuffer(fill(BLUE, 17)), 4);
  shows(BLUE, BLUE);
  const block = ASM.getBuffer(64, 5);
  // These bytes aren't multiplied by alpha yet. The upload has to do that, which turns red 255 at
  // alpha 128 into 128.
  ModuleCPP.HEAPU8.set(fill([255, 0, 0, 128], 16), block);
  texture.fragmentUploadFromCPPMemory(block, 64, 0, 0, 4, 4, 0, true);
  ASM.freeBuffer(block);
  shows([128, 0, 0, 128], [128, 0, 0, 128]);
  // 4 * 4 pixels of 4 bytes are 64 bytes, counted once however many uploads there were.
  assert.equal(WTextureBase.__vramUsed - before, 64);
  texture.dispose();
  assert.equal(WTextureBase.__vramUsed, before);
});

testOnBothVersions('a video texture shows the current frame of its video', async () => {
  const p = new Painter();
  const source = Object.assign(document.createElement('canvas'), { width: 32, height: 16 });
  const pen = source.getContext('2d')!;
  // Muted, because browsers may refuse to play a video with sound before the user has interacted
  // with the page.
  const __video = Object.assign(document.createElement('video'), { muted: true, srcObject: source.captureStream(30) });
  const texture = p.context.createVideoTexture();
  const ready = new Promise<void>((resolve) => {
    texture.__onReady = resolve;
  });
  texture.attachNetStream({ __video });
  void __video.play();
  // A captured canvas delivers a new frame when it is painted, so it is painted repeatedly until
  // the video has one.
  const paint = setInterval(() => {
    pen.fillStyle = 'lime';
    pen.fillRect(0, 0, 32, 16);
  }, 10);
  await ready;
  clearInterval(paint);
  assert.deepEqual([texture.videoWidth, texture.videoHeight], [32, 16]);
  p.show(texture);
  // Compared with a threshold, because video compression and colour conversion can shift the
  // colours a little.
  assert.ok(Number(p.pixel(5, 5)[1]) > 200, `${p.pixel(5, 5)} is not green`);
  __video.pause();
  p.show(texture);
  assert.ok(Number(p.pixel(5, 5)[1]) > 200, 'a paused video keeps its frame');
  texture.dispose();
});

testOnBothVersions('the sampler state can change between draws of a texture; mipmaps are generated if needed', () => {
  const p = new Painter();
  const { context } = p;
  const texture = p.texture([...RED, ...GREEN]);
  const middle: number[][] = [];
  context.setTextureAt(0, texture);
  for (const filter of [NEAREST, LINEAR, NEAREST]) {
    context.setSamplerStateAt(0, CLAMP, filter, MIPNONE);
    p.rect(0, 0, SIZE, SIZE, [255, 255, 255, 255]);
    // The centre of pixel 30 is at texel position 0.95, just left of the border between red and
    // green. Nearest filtering gives pure red, while linear filtering mixes in about 45 % green,
    // or 116.
    middle.push(p.pixel(SIZE / 2 - 2, 5));
  }
  assert.deepEqual([middle[0], middle[2]], [RED, RED]);
  assert.ok(Number(middle[1]?.[1]) > 100, `${middle[1]} is not a mixture of red and green`);
  context.setSamplerStateAt(0, REPEAT, NEAREST, MIPNONE);
  // With two tiles, pixel 40 is at u = 1.27 and pixel 56 at u = 1.77, the red and green half of
  // the second tile. Without wrapping, both would be green.
  p.rect(0, 0, SIZE, SIZE, [255, 255, 255, 255], 0, 2);
  assert.deepEqual([p.pixel(40, 5), p.pixel(56, 5)], [RED, GREEN]);

  // mipmap levels are generated from the picture, and again after it has changed
  context.setSamplerStateAt(0, REPEAT, LINEAR, MIPLINEAR);
  for (const [color, mixed] of [
    [RED, [128, 0, 128, 255]],
    [GREEN, [0, 128, 128, 255]],
  ] as const) {
    texture.uploadFromTypedArray(new Uint8Array([...color, ...BLUE]));
    // 64 tiles on 64 pixels squeeze the whole texture into each pixel, so WebGL reads the level of
    // 1 by 1 pixel, the average of both colours. Rounding differs between drivers, so a deviation
    // of 1 is allowed.
    p.rect(0, 0, SIZE, SIZE, [255, 255, 255, 255], 0, SIZE);
    for (const [i, channel] of p.pixel(5, 5).entries())
      assert.ok(Math.abs(channel - Number(mixed[i])) < 2, `${p.pixel(5, 5)} is not ${mixed}`);
  }
  // WebGL 1 can sample a texture of 3 by 5 pixels only if it is clamped and read without mipmaps.
  // `Samplers` replaces the mip filter here, since the texture has none.
  context.setSamplerStateAt(0, CLAMP, LINEAR, MIPLINEAR);
  const odd = context.createRectangleTexture(3, 5); // has no mipmaps, but can be drawn
  odd.uploadFromTypedArray(new Uint8Array(Array(15).fill(RED).flat()));
  p.show(odd);
  assert.deepEqual(p.pixel(5, 5), RED);
  context.setSamplerStateAt(0, CLAMP, NEAREST, MIPNONE);
  assert.throws(() => context.setSamplerStateAt(8, CLAMP, NEAREST, MIPNONE), /sampler out of range/);
});

testOnBothVersions('anisotropic filtering works, also in Chrome 80', () => {
  const p = new Painter();
  const { context } = p;
  const { __gl: gl } = context;
  const extension = gl.getExtension('EXT_texture_filter_anisotropic');
  assert.ok(extension);
  if ('samplerParameteri' in gl) {
    const set = gl.samplerParameteri.bind(gl);
    // Shadows the method on this context. The sampler object is created at the first draw with its
    // state, so this has to be in place before `rect`.
    gl.samplerParameteri = (sampler, name, value) => {
      if (name !== extension.TEXTURE_MAX_ANISOTROPY_EXT) set(sampler, name, value); // Chrome 80 ignores this one
    };
  }
  // Vertical stripes 4 pixels wide: columns 0 to 3 are green, 4 to 7 red, and so on. Column 18 is
  // green and column 22 red.
  const stripes = Array.from({ length: SIZE * SIZE }, (_, i) => (i & 4 ? RED : GREEN)).flat();
  context.setTextureAt(0, p.texture(stripes, SIZE, SIZE));
  context.setSamplerStateAt(0, CLAMP, ANISOTROPIC16X, MIPLINEAR);
  // Squeezes the texture to a sixteenth of its height but keeps its width. Without anisotropy, a
  // level averaged over 16 pixels in both directions would be read, and the stripes would blur
  // into one mixed colour.
  p.rect(0, 0, SIZE, SIZE / 16, [255, 255, 255, 255]);
  assert.deepEqual([p.pixel(18, 1), p.pixel(22, 1)], [GREEN, RED]);
  // Makes the method of the prototype visible again, because later tests use the same context.
  Reflect.deleteProperty(gl, 'samplerParameteri');
});

testOnBothVersions('blending, depth test, stencil test and culling work on the canvas and on textures', () => {
  const p = new Painter(true);
  const { context } = p;
  context.setDepthTest(false, WContext3DCompareMode.ALWAYS);
  const { ONE, ZERO, SOURCE_ALPHA, ONE_MINUS_SOURCE_ALPHA } = WContext3DBlendFactor;
  const half = [128, 0, 0, 128];
  const drawn = (color: number[]) => {
    p.rect(0, 0, 9, 9, color);
    return p.pixel(3, 3);
  };
  for (const target of [null, context.createTexture(SIZE, SIZE)]) {
    if (target) context.setRenderToTexture(target, true);
    context.clear(0, 0, 1, 1);
    context.setBlendFactors(ONE, ONE_MINUS_SOURCE_ALPHA);
    // The blue background is weighted with 1 - 128/255, which leaves 127. Alpha adds up to 128 +
    // 127 = 255.
    assert.deepEqual(drawn(half), [128, 0, 127, 255]);
    context.setBlendFactorsSeparate(ZERO, SOURCE_ALPHA, WContext3DBlendEquation.ADD, ONE, ONE, null);
    // Colour is the old colour times 128/255, so 128 and 127 both become 64. Alpha uses its own
    // factors, and its sum is cut off at 255.
    assert.deepEqual(drawn(half), [64, 0, 64, 255]);
    // MAX ignores the factors and keeps the larger value of each channel.
    context.setBlendFactors(ONE, ONE, WContext3DBlendEquation.MAX);
    assert.deepEqual(drawn([0, 200, 0, 0]), [64, 200, 64, 255]);
    context.setBlendFactorsSeparate(null, null, null, null, null, null);
    assert.deepEqual(drawn(half), half);

    context.setDepthTest(true, WContext3DCompareMode.LESS);
    // The earlier draws wrote no depth, so red is compared with the cleared depth and passes.
    // Green lies behind red and is rejected.
    p.rect(0, 0, 9, 9, RED, 0.2);
    p.rect(0, 0, 9, 9, GREEN, 0.5);
    assert.deepEqual(p.pixel(3, 3), RED);
    context.clear(0, 1, 0, 1, 1, 0, WContext3DClearMask.DEPTH); // doesn't clear the colour
    assert.deepEqual(p.pixel(3, 3), RED);
    context.setDepthTest(false, WContext3DCompareMode.ALWAYS);

    context.setStencilReferenceValue(1);
    // Writes the reference value 1 into the 5 by 5 pixels of the blue rectangle; the rest still
    // has the 0 from `clear`. With EQUAL, green then reaches only those pixels, and (7, 7) stays
    // red.
    context.setStencilActions(undefined, WContext3DCompareMode.ALWAYS, WContext3DStencilAction.SET);
    p.rect(0, 0, 5, 5, BLUE);
    context.setStencilActions(undefined, WContext3DCompareMode.EQUAL);
    p.rect(0, 0, 9, 9, GREEN);
    assert.deepEqual([p.pixel(3, 3), p.pixel(7, 7)], [GREEN, RED]);
    context.setStencilActions();

    // The rectangles are back faces, so blue is dropped and the green from before remains. With
    // FRONT, red is drawn.
    context.setCulling(WContext3DTriangleFace.BACK);
    const kept = drawn(BLUE);
    context.setCulling(WContext3DTriangleFace.FRONT);
    assert.deepEqual([kept, drawn(RED)], [GREEN, RED], 'the same faces are culled on the canvas and on textures');
    context.setCulling(WContext3DTriangleFace.NONE);
  }
});

testOnBothVersions('constants can be set from byte arrays and matrices, vertices from byte arrays', () => {
  const p = new Painter();
  const { context } = p;
  const floats = (...values: number[]) => new ByteArray().__fromArrayBuffer(new Float32Array(values).buffer);
  const program = context.createProgram();
  program.uploadFromGLSL(
    'attribute vec2 va0; uniform vec4 vcPositionScale; void main() { gl_Position = vec4(va0, 0., 1.) * vcPositionScale; }',
    'precision highp float; uniform mat4 fc3; uniform float fc7[3]; void main() { gl_FragColor = fc3[1] + fc7[2]; }',
  );
  context.setProgram(program);
  const vertices = context.createVertexBuffer(3, 2);
  // The offset of 4 bytes skips the 9, and the start position 1 skips the vertex (0, 0). The
  // remaining three vertices form a triangle that is larger than the target and so covers all of
  // it.
  vertices.uploadFromByteArray(floats(9, 0, 0, -1, -1, 3, -1, -1, 3), 4, 1, 3);
  context.setVertexBufferAt(0, vertices, 0, WContext3DVertexBufferFormat.FLOAT_2);
  const indices = context.createIndexBuffer(3);
  indices.uploadFromByteArray(new ByteArray().__fromArrayBuffer(new Uint16Array([7, 0, 1, 2]).buffer), 0, 1, 3);
  const constants = floats(9, 0, 0, 0.2, 9);
  constants.length++; // an incomplete number at the end is ignored
  // Skipping 4 of the 21 bytes leaves 17, which is one complete register: 0, 0, 0.2, 9. The
  // shader's `fc7[2]` is its third number, 0.2.
  context.setProgramConstantsFromByteArray(FRAGMENT, 7, -1, constants, 4);
  const columns = Array.from({ length: 16 }, (_, i) => i / 20);
  for (const [transposed, color] of [
    [false, [102, 115, 128, 140]],
    [true, [64, 115, 166, 217]],
  ] as const) {
    // The shader reads column 1 of the matrix. Untransposed, it is 0.2, 0.25, 0.3, 0.35, and
    // adding 0.2 gives 0.4 * 255 = 102 for red. Transposed, it consists of elements 1, 5, 9 and
    // 13, so red is 0.05 + 0.2, or 64.
    context.setProgramConstantsFromMatrix(FRAGMENT, 3, { rawData: columns }, transposed);
    context.drawTriangles(indices);
    assert.deepEqual(p.pixel(30, 30), color);
  }
  // The 8 bytes of the vertex would fit behind the offset, but 6 isn't a multiple of the 4 bytes
  // of a float. Constants differ here: their offset is rounded down.
  assert.throws(() => vertices.uploadFromByteArray(floats(1, 2, 3, 4), 6, 0, 1), RangeError);
});

testOnBothVersions('state that WebGL already has is not sent again', () => {
  const p = new Painter();
  const { context } = p;
  const textures = [p.texture(RED), p.texture(GREEN)];
  const target = context.createTexture(SIZE, SIZE);
  const frame = () => {
    for (const texture of textures) {
      context.setBlendFactors(WContext3DBlendFactor.ONE, WContext3DBlendFactor.ONE_MINUS_SOURCE_ALPHA);
      context.setCulling(WContext3DTriangleFace.NONE);
      context.setSamplerStateAt(0, CLAMP, LINEAR, MIPNONE);
      p.show(texture);
      p.show(texture);
    }
  };
  // Brings the context into the state in which a frame ends. The counted frame then has to bind
  // each of the two textures once; its constants equal the previous ones, so they aren't sent.
  frame();
  assert.deepEqual(callsOf(frame), { bindTexture: 2, drawElements: 4 });
  // an upload between two draws binds another texture to the unit; the next draw must bind its own texture again
  const upload = () => textures[0]?.uploadFromTypedArray(new Uint8Array(BLUE));
  p.show(textures[1]!);
  upload();
  p.rect(0, 0, SIZE, SIZE, [255, 255, 255, 255]);
  assert.deepEqual(p.pixel(0, 0), GREEN);
  context.setRenderToTexture(target);
  frame();
  const switches = callsOf(() => {
    context.setRenderToBackBuffer();
    context.setRenderToTexture(target);
    context.setRenderToTexture(target);
  });
  // The third call changes nothing and returns early. No viewport is sent either, because the
  // canvas and the texture have the same size.
  assert.deepEqual(switches, { bindFramebuffer: 2, frontFace: 2 });
});

testOnBothVersions('a program that fails to compile logs the error and draws nothing', () => {
  const p = new Painter();
  const { context } = p;
  const program = context.createProgram();
  const lines: unknown[] = [];
  const { log } = console;
  console.log = (line: unknown) => lines.push(line);
  try {
    program.uploadFromGLSL(
      'attribute vec2 va0; void main() { gl_Position = vec4(va0, 0., 1.); }',
      'void main() { oops }',
    );
    assert.equal(program.linked, false);
    // Read a second time to check that the error isn't logged again; one line is expected in
    // total.
    assert.equal(program.linked, false);
  } finally {
    console.log = log;
  }
  assert.equal(lines.length, 1);
  assert.match(String(lines[0]), /fragment: .*oops/s);
  context.clear(0, 0, 0, 0);
  context.setProgram(program);
  p.rect(0, 0, 9, 9, RED);
  assert.deepEqual(p.pixel(3, 3), CLEAR);
});

test('the texture cache returns unused textures of the same size, and deletes them after a while', () => {
  const { context } = new Painter();
  const cache = context.__textureCache;
  const textures = Array.from({ length: 9 }, () => context.createTexture(2048, 2048));
  for (const texture of textures) cache.pushTexture(texture);
  // A texture takes 2048 * 2048 * 4 bytes, or 16 MiB, so the ninth one exceeds the limit and isn't
  // kept. The next matching request returns the last one that was.
  assert.equal(cache.vramUsed, WTextureCache.MAX_BYTES, 'there is room for eight of them');
  assert.equal(cache.popTexture(2048, 1024), null);
  assert.equal(cache.popTexture(2048, 2048), textures[7]);
  // Ages the seven textures still in the cache, so that `clearUnused` deletes them. `textures[7]`
  // is pushed after the jump and survives, whereas `drawn`, which was filled from a canvas, isn't
  // handed out again.
  current.frame += 1000;
  const drawn = context.createTexture(2048, 2048);
  drawn.uploadFromElement(document.createElement('canvas'));
  cache.pushTexture(drawn);
  cache.pushTexture(textures[7]!);
  cache.clearUnused();
  assert.deepEqual([cache.popTexture(2048, 2048), cache.popTexture(2048, 2048)], [textures[7], null]);
  assert.equal(cache.vramUsed, 0);
});
