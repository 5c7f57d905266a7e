import assert from 'node:assert/strict';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { nextFrame, startContext } from '../../../tools/testing/renderer';
import { ColorTransform } from '../geom/ColorTransform';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { ASM } from '../native/codec/ASM';
import { startCodec } from '../native/codec/startCodec';
import { WTextureBase } from '../native/renderer3D/WTextureBase';
import { ByteArray } from '../utils/ByteArray';
import { BitmapData } from './BitmapData';
import { PNGEncoderOptions } from './encoderOptions';
import { Graphics } from './Graphics';

const RED = 0xffff0000;
const GREEN = 0xff00ff00;
const BLUE = 0xff0000ff;
const ORIGIN = new Point();

/** The letter that `rowsOf` returns for each colour. */
const LETTERS = new Map([
  [RED, 'r'],
  [GREEN, 'g'],
  [BLUE, 'b'],
  [0xffffffff, 'w'],
  [0xff000000, 'k'],
  [0, '.'],
]);
const rowsOf = (b: BitmapData): string[] =>
  Array.from({ length: b.height }, (_, y) =>
    Array.from(b.getVector(new Rectangle(0, y, b.width, 1)), (c) => LETTERS.get(c) ?? c.toString(16)).join(''),
  );
/** Creates a bitmap whose columns are red, green and blue in turn. */
function stripes(width: number, height = 1, transparent = true): BitmapData {
  const b = new BitmapData(width, height, transparent, 0);
  for (let i = 0; i < width * height; i++) b.setPixel32(i % width, i / width, [RED, GREEN, BLUE][(i % width) % 3]!);
  return b;
}

testOnBothVersions('pixels and texture of a bitmap stay in sync, whatever the order of changes on CPU and GPU', () => {
  const ctx = startContext();
  const [W, H] = [13, 9];
  let seed = 5;
  const random = (n: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % n;
  };
  const colors = [RED, GREEN, BLUE, 0, 0xffffffff];
  const model = [0, 1].map(() => new Uint32Array(W * H));
  const bitmaps = model.map(() => new BitmapData(W, H, true, 0)) as [BitmapData, BitmapData];
  const paint = (
    to: Uint32Array,
    x: number,
    y: number,
    w: number,
    h: number,
    color: (i: number, j: number) => number,
  ) => {
    const old = to.slice();
    for (let j = Math.max(y, 0); j < Math.min(y + h, H); j++)
      for (let i = Math.max(x, 0); i < Math.min(x + w, W); i++) old[j * W + i] = color(i, j);
    to.set(old);
  };
  const changes: ((b: BitmapData, m: Uint32Array, other: BitmapData, o: Uint32Array) => void)[] = [
    function fillRect(b, m) {
      const [x, y, w, h, color] = [random(W) - 2, random(H) - 2, random(W) + 1, random(H) + 1, colors[random(5)]!];
      b.fillRect(new Rectangle(x, y, w, h), color);
      paint(m, x, y, w, h, () => color);
    },
    function fill(b, m) {
      const color = colors[random(5)]!;
      b.fillRect(b.rect, color);
      m.fill(color);
    },
    function setPixel32(b, m) {
      const [x, y, color] = [random(W), random(H), colors[random(5)]!];
      b.setPixel32(x, y, color);
      m[y * W + x] = color;
    },
    function copyPixels(b, m, other, o) {
      const [x, y, w, h, dx, dy] = [random(W), random(H), random(W), random(H), random(9) - 4, random(9) - 4];
      b.copyPixels(other, new Rectangle(x, y, w, h), new Point(x + dx, y + dy));
      const [right, bottom] = [Math.min(x + w, W), Math.min(y + h, H)];
      paint(m, x + dx, y + dy, right - x, bottom - y, (i, j) => o[(j - dy) * W + i - dx]!);
    },
    function scroll(b, m) {
      const [dx, dy] = [random(9) - 4, random(9) - 4];
      b.scroll(dx, dy);
      const old = m.slice();
      paint(m, dx, dy, W, H, (i, j) => old[(j - dy) * W + i - dx]!);
    },
    function draw(b, m, other, o) {
      const [dx, dy] = [random(9) - 4, random(9) - 4];
      b.draw(other, new Matrix(1, 0, 0, 1, dx, dy));
      const old = m.slice();
      paint(m, dx, dy, W, H, (i, j) => o[(j - dy) * W + i - dx] || old[j * W + i]!);
    },
    /** Copies pixels from a bitmap that never changes. The renderer collects such copies in a batch. */
    function stamp(b, m) {
      const [x, y] = [random(W), random(H)];
      b.copyPixels(sheet, new Rectangle(1, 0, 2, 2), new Point(x, y));
      paint(m, x, y, 2, 2, (i) => (i === x ? GREEN : BLUE));
    },
    function floodFill(b, m) {
      b.floodFill(0, 0, b.getPixel32(0, 0));
      assert.equal(b.getPixel32(0, 0), m[0]);
    },
    function fetchPixels(b) {
      b.__fetchPixels();
    },
  ];
  const sheet = stripes(3, 2);
  const log: string[] = [];
  for (let i = 0; i < 150; i++) {
    if (i % 7 === 0) nextFrame();
    if (i % 50 === 0) ctx.batchStart();
    if (i % 50 === 25) ctx.batchStop();
    const a = random(2);
    const b = random(4) ? 1 - a : a;
    const change = changes[random(changes.length)]!;
    log.push(`${change.name} ${a} ${b}`);
    change(bitmaps[a]!, model[a] as Uint32Array, bitmaps[b]!, (model[b] as Uint32Array).slice());
    if (random(4) === 0)
      assert.deepEqual(
        Array.from(bitmaps[a]!.getVector(bitmaps[0].rect)),
        Array.from(model[a] as Uint32Array),
        log.slice(-8).join(', '),
      );
  }
  ctx.batchStop();
});

testOnBothVersions('pixels that are read from a bitmap contain what the context has drawn into it', () => {
  const ctx = startContext();
  const [picture, target] = [stripes(3), new BitmapData(3, 1, true, 0)];
  const draws = [
    () => ctx.drawImage(picture, false),
    () => ctx.fillRect(new Rectangle(0, 0, 1, 1), BLUE),
    () => ctx.clear(),
  ];
  const seen = draws.map((draw) => {
    ctx.save().setRenderToBitmapData(target);
    draw();
    ctx.restore();
    return [...rowsOf(target), ...rowsOf(target.clone())];
  });
  assert.deepEqual(seen, [
    ['rgb', 'rgb'],
    ['bgb', 'bgb'],
    ['...', '...'],
  ]);
});

testOnBothVersions('fillRect runs on the CPU once the program has read the pixels', () => {
  startContext();
  const b = new BitmapData(4, 1);
  b.draw(stripes(4));
  const seen = [BLUE, GREEN].map((color, i) => {
    b.fillRect(new Rectangle(2 * i, 0, 1 + 9 * i, 1), color);
    return [b.__isOnGPU(), ...rowsOf(b)];
  });
  assert.deepEqual(seen, [
    [true, 'bgbr'],
    [false, 'bggg'],
  ]);
  b.fillRect(b.rect, RED);
  b.fillRect(new Rectangle(0, 0, 3, 1), BLUE);
  assert.deepEqual(
    [b.__isOnGPU(), ...rowsOf(b)],
    [false, 'bbbr'],
    'fillRect still runs on the CPU after it has filled the whole bitmap',
  );
});

testOnBothVersions('setting a few pixels of a picture on the GPU happens there, setting many reads it back', () => {
  startContext();
  const seen = [true, false].map((transparent) => {
    const b = new BitmapData(4, 1, transparent, 0);
    b.draw(stripes(4));
    b.setPixel32(0, 0, BLUE);
    if (transparent) b.setPixel32(1, 0, 0x80ffffff);
    else b.setPixel(1, 0, 0xffffff);
    b.setPixel32(2.7, 0, 0);
    return [b.__isOnGPU(), ...rowsOf(b)];
  });
  assert.deepEqual(seen, [
    [true, 'b80ffffff.r'],
    [true, 'bwkr'],
  ]);
  const b = new BitmapData(64, 64);
  b.draw(stripes(64));
  for (let i = 0; i < 4096; i++) b.setPixel(i % 64, i / 64, i);
  assert.equal(b.__isOnGPU(), false, 'the picture is read back after many changes');
  assert.deepEqual(
    [0, 900, 4095].map((i) => b.getPixel(i % 64, i / 64)),
    [0, 900, 4095],
  );
});

testOnBothVersions('creating and dropping bitmaps leaks neither textures nor memory', async () => {
  const ctx = startContext();
  const { gc, performance } = globalThis as unknown as {
    gc: () => void;
    performance: { memory: { usedJSHeapSize: number } };
  };
  const target = new BitmapData(64, 64);
  const bytes = async () => {
    for (let i = 0; i < 40; i++) {
      nextFrame();
      ctx.batchStart();
      const b = new BitmapData(128, 128, true, RED);
      b.setPixel32(1, 1, GREEN);
      target.draw(b);
      if (i % 2) b.dispose(); // the others are left to the garbage collector
      ctx.batchStop();
    }
    gc();
    await new Promise((resolve) => setTimeout(resolve, 20));
    return [WTextureBase.__vramUsed, performance.memory.usedJSHeapSize] as const;
  };
  await bytes();
  const [texturesBefore, heapBefore] = await bytes();
  const [textures, heap] = await bytes();
  // the textures of all 40 bitmaps have 2.6 MB
  assert.ok(textures - texturesBefore < 300_000, `textures: ${texturesBefore}, then ${textures}`);
  assert.ok(heap - heapBefore < 300_000, `heap: ${heapBefore}, then ${heap}`);
});

testOnBothVersions('a colour that is filled on the GPU reads the same as one that is filled on the CPU', () => {
  startContext();
  const b = new BitmapData(64, 1, true, 0);
  const colors = Array.from({ length: 64 }, (_, i) => ((i * 0x04050701) ^ 0x80402010) >>> 0);
  for (const [x, color] of colors.entries()) b.fillRect(new Rectangle(x, 0, 1, 1), color);
  assert.deepEqual(
    Array.from(b.getVector(b.rect)),
    colors.map((color) => new BitmapData(1, 1, true, color).getPixel32(0, 0)),
  );
});

testOnBothVersions('copyPixels replaces pixels, blends them, or masks them with the alpha of another bitmap', () => {
  startContext();
  const opaque = new BitmapData(4, 1, false, RED);
  const source = stripes(4);
  source.setPixel32(1, 0, 0);
  opaque.copyPixels(source, source.rect, ORIGIN);
  assert.deepEqual(rowsOf(opaque), ['rrbr'], 'transparent pixels leave an opaque target unchanged');
  const clear = new BitmapData(4, 1, true, GREEN);
  clear.copyPixels(source, source.rect, ORIGIN);
  assert.deepEqual(rowsOf(clear), ['r.br']);
  clear.fillRect(clear.rect, GREEN);
  clear.copyPixels(source, source.rect, ORIGIN, null, null, true);
  assert.deepEqual(rowsOf(clear), ['rgbr']);

  const wide = new BitmapData(6, 1, true, 0);
  wide.copyPixels(stripes(6), new Rectangle(1.3, 0, 3, 1), new Point(2, 0));
  assert.deepEqual(rowsOf(wide), ['..gbr.'], 'the position of the rectangle is truncated to whole pixels');
  wide.fillRect(new Rectangle(3.7, 0.7, 2.6, 0.6), BLUE);
  assert.deepEqual(rowsOf(wide), ['..gbbb'], 'a rectangle that ends beyond the edge is filled up to the edge');

  const own = stripes(15);
  own.copyPixels(own, new Rectangle(0, 0, 10, 1), new Point(5, 0));
  assert.deepEqual(rowsOf(own), ['rgbrgrgbrgbrgbr'], 'a bitmap copied onto itself is read before it changes');
  own.scroll(14, 0);
  own.scroll(15, 0);
  assert.deepEqual(rowsOf(own), ['rgbrgrgbrgbrgbr']);

  // masks the copied pixels with the alpha of another bitmap, whose column 1 belongs to the first copied pixel
  const mask = new BitmapData(4, 1, true, 0);
  mask.setPixel32(2, 0, 0xff000000);
  mask.setPixel32(3, 0, 0x80000000);
  const masked = new BitmapData(6, 1, true, 0xffffffff);
  masked.copyPixels(stripes(6), new Rectangle(0, 0, 6, 1), ORIGIN, mask, new Point(1, 0));
  assert.deepEqual(rowsOf(masked), ['.g80' + '0000ffwww'], 'pixels that the mask does not cover are not copied');
  for (const beyond of [mask, opaque])
    masked.copyPixels(stripes(6), new Rectangle(0, 0, 6, 1), ORIGIN, beyond, new Point(4, 0));
  assert.deepEqual(rowsOf(masked), ['.g800000ffwww']);
  masked.fillRect(masked.rect, 0xffffffff);
  masked.copyPixels(stripes(6), new Rectangle(0, 0, 6, 1), new Point(-2, 0), mask);
  assert.deepEqual(
    rowsOf(masked),
    ['b80ff0000wwww'],
    'pixels that land left of the target still use up the first pixels of the mask',
  );
});

testOnBothVersions('draw applies matrix, colour transform, blend mode and clip rectangle to a bitmap', () => {
  startContext();
  const source = stripes(4, 2);
  const drawn = (...args: unknown[]) => {
    const b = new BitmapData(6, 2, true, 0);
    Reflect.apply(b.draw, b, [source, ...args]);
    return rowsOf(b);
  };
  const right = new Matrix(1, 0, 0, 1, 1, 0);
  assert.deepEqual(drawn(), ['rgbr..', 'rgbr..']);
  assert.deepEqual(drawn(right, null, 'no such mode', new Rectangle(0, 1, 3, 9)), ['......', '.rg...']);
  assert.deepEqual(drawn(new Matrix(-1, 0, 0, 1, 4, 0)), ['rbgr..', 'rbgr..']);
  assert.deepEqual(drawn(null, new ColorTransform(0, 0, 0, 1, 0, 255)), ['gggg..', 'gggg..']);

  const b = stripes(8);
  const version = b._version;
  b.draw(stripes(8), null, null, null, new Rectangle(8, 0, 5, 5));
  b.draw(null!);
  assert.equal(b._version, version);
  b.draw(b, new Matrix(1, 0, 0, 1, 5, 0));
  assert.deepEqual(rowsOf(b), ['rgbrgrgb']);
  b.draw(stripes(8), null, null, 'erase', new Rectangle(2, 0, 3, 1));
  assert.deepEqual(rowsOf(b), ['rg...rgb']);
});

testOnBothVersions('image files and page elements are loaded into their bitmap at first use', async () => {
  startContext();
  await startCodec();
  const picture = stripes(5, 4);
  picture.setPixel32(0, 0, 0x80ffffff);
  const png = picture.encode(null, new PNGEncoderOptions())!;
  /**
   * Returns a bitmap with the decoded file. It gets the texture that a red bitmap has released, so that red pixels
   * would show at smoothed edges if the texture weren't cleared.
   */
  const decoded = (width: number, height: number, bytes = png, alpha: ByteArray | null = null, transparent = true) => {
    const old = new BitmapData(8, 4, true, RED);
    old.__getTexture();
    old.dispose();
    nextFrame();
    return new BitmapData(width, height, transparent, 0).__fromEncoded(bytes, alpha);
  };
  const whole = decoded(5, 4);
  assert.equal(whole._texture, null);
  assert.deepEqual(rowsOf(whole), ['80ffffffgbrg', 'rgbrg', 'rgbrg', 'rgbrg']);
  const edge = new BitmapData(20, 1, true, 0);
  edge.draw(whole, new Matrix(4, 0, 0, 4, 0, -8), null, null, null, true);
  assert.equal(edge.getPixel(19, 0) & 0xff0000, 0, 'the texture contains no red pixels of its previous owner');
  assert.deepEqual(rowsOf(decoded(5, 4).clone()), rowsOf(whole));
  const moved = decoded(5, 4);
  moved.scroll(1, 0);
  assert.equal(rowsOf(moved)[1], 'rrgbr', 'the file is decoded before the picture is first changed');
  assert.deepEqual(
    rowsOf(decoded(8, 3)),
    ['80ffffffgbrg...', 'rgbrg...', 'rgbrg...'],
    'a file that is narrower than the bitmap fills its left part',
  );
  assert.deepEqual(rowsOf(decoded(3, 2)).slice(1), ['rgb']);

  const opaque = new ByteArray().__fromArrayBuffer(new Uint8Array(20).fill(255));
  const [late, read] = [decoded(5, 4), decoded(5, 4, png, opaque)];
  const { getBuffer } = ASM;
  ASM.getBuffer = () => {
    throw new Error('no memory');
  };
  assert.throws(() => late.__getTexture(), /no memory/);
  assert.equal(read.getPixel32(1, 0), 0);
  ASM.getBuffer = getBuffer;
  assert.deepEqual(rowsOf(late), rowsOf(whole));
  const seen = new BitmapData(5, 4, true, 0);
  seen.draw(read);
  assert.deepEqual(rowsOf(seen)[1], rowsOf(whole)[1]);

  // with a separate alpha channel, the colours in the file count as premultiplied
  const plane = new ByteArray().__fromArrayBuffer(Uint8Array.from({ length: 20 }, (_, i) => (i < 5 ? 255 : 0)));
  const packed = new ByteArray().__fromByteArray(plane, true);
  packed.compress();
  const black = new ByteArray().__fromArrayBuffer(new Uint8Array([1, 2, 3]));
  for (const [alpha, row] of [
    [plane, 'gbrg'],
    [packed, 'gbrg'],
    [black, '....'],
  ] as const)
    assert.deepEqual(rowsOf(decoded(5, 4, png, alpha))[0]?.slice(-4), row);
  assert.deepEqual(rowsOf(decoded(2, 1, black)), ['..']);
  assert.equal(ASM.heapUsageSize(), 0, 'the codec module has freed all its memory');

  const element = Object.assign(document.createElement('canvas'), { width: 3, height: 2 });
  const pen = element.getContext('2d')!;
  pen.fillStyle = '#0f0';
  pen.fillRect(1, 0, 2, 1);
  const shown = new BitmapData(3, 2, true, RED);
  shown.__getTexture();
  shown.__fromElement(element);
  const copy = shown.clone();
  shown.setPixel32(0, 0, BLUE);
  const changed = new BitmapData(3, 2, true, RED);
  changed.setPixel32(0, 0, BLUE); // the texture doesn't show this yet
  changed.__fromElement(element);
  assert.deepEqual(
    [rowsOf(shown), rowsOf(copy), rowsOf(changed)],
    [
      ['bgg', '...'],
      ['.gg', '...'],
      ['.gg', '...'],
    ],
  );

  const drawing = new Graphics();
  drawing.beginFill(0xff0000);
  drawing.drawRect(0, 0, 1, 1);
  copy.__fromGraphics(drawing.__drawing, new Matrix(2, 0, 0, 1, 1, 1), false, false);
  assert.deepEqual(rowsOf(copy), ['...', '.rr']);

  // patterns repeat at the size of the bitmap, with colours that aren't premultiplied
  const board = Object.assign(document.createElement('canvas'), { width: 8, height: 1 }).getContext('2d', {
    willReadFrequently: true,
  })!;
  const pattern = (b: BitmapData, repeat: boolean) => {
    board.clearRect(0, 0, 8, 1);
    board.fillStyle = b.__createPattern(board, repeat);
    board.fillRect(0, 0, 8, 1);
    const { data } = board.getImageData(0, 0, 8, 1);
    return Array.from({ length: 8 }, (_, i) =>
      data[4 * i + 3]! ? 'rgb'[data.slice(4 * i, 4 * i + 3).indexOf(255)] : '.',
    ).join('');
  };
  const half = stripes(3);
  half.setPixel32(1, 0, 0x8000ff00);
  assert.deepEqual(
    [pattern(half, true), pattern(half, false), pattern(shown, true)],
    ['rgbrgbrg', 'rgb.....', 'bggbggbg'],
  );
  half.dispose();
  assert.equal(pattern(half, true), '........');
});
