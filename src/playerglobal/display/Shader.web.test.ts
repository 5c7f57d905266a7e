/*
 * Tests shaders from their source text to the pixels they give. The first test parses kernels and
 * reads the resulting `ShaderData` without a GPU context. The other two start a context, run a
 * shader as a filter or as a blend shader, and compare single pixels with colors worked out by
 * hand.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { areAlike, filtered, isNear, pixelAt } from '../../../tools/testing/filters';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { startContext } from '../../../tools/testing/renderer';
import { settings } from '../../kernel/asc';
import { ShaderFilter } from '../filters/ShaderFilter';
import { ByteArray } from '../utils/ByteArray';
import { BitmapData } from './BitmapData';
import { Shader, ShaderData, type ShaderParameter } from './Shader';
import { Shape } from './Shape';
import { Sprite } from './Sprite';

const bytesOf = (text: string): ByteArray => {
  const bytes = new ByteArray();
  bytes.writeUTFBytes(text);
  return bytes;
};
const shaderOf = (text: string): Shader => new Shader(bytesOf(text));
/** Shader data with the parameters that the shader's code declares. */
type Declared = ShaderData & Record<string, ShaderParameter & { maxValue?: number[] }>;

/**
 * The attributes in angle brackets become values of the parameters. The comment behind `amount`
 * makes the parser skip text between two declarations.
 */
const TINT = `<languageVersion : 1.0;>
kernel Tint<namespace : "effects"; vendor : "us"; version : 1;>
{
  parameter float amount<minValue : 0.0; maxValue : 1.0; defaultValue : 0.5;>; // how much
  parameter float3 tint<defaultValue : float3(1.0, 0.0, 0.5);>;
  input image4 src;
  output pixel4 dst;
  void evaluatePixel() {
    float4 color = sampleNearest(src, outCoord(), fc0);
    dst = float4(mix(color.rgb, tint * color.a, amount), color.a);
  }
}`;

test("a shader's parameters and attributes can be read; invalid code is rejected", () => {
  const data = shaderOf(TINT).data as Declared;
  assert.ok(data.__ready);
  const { name, vendor, version } = data as unknown as Record<string, string>;
  assert.deepEqual([name, vendor, version], ['Tint', 'us', '1']);
  const { amount, tint } = data;
  assert.deepEqual([amount?.type, amount?.index, amount?.value, amount?.maxValue], ['float', 0, [0.5], [1]]);
  assert.deepEqual([tint?.type, tint?.index, tint?.value], ['float3', 1, [1, 0, 0.5]]);

  const kernel = (declarations: string) =>
    shaderOf(`<languageVersion : 1.0;>kernel K<>{${declarations}\nvoid evaluatePixel() {}\n}`).data as Declared;
  // `int(3.7)` is cut to 3, and a parameter without a default value gets an empty array.
  // `outputScale` starts with the word `output` but must be read as a parameter name. `_size` has
  // a single underscore, so `__addMember` doesn't leave it out.
  const { count, outputScale, _size } = kernel(
    'parameter int count<defaultValue : int(3.7);>;parameter float outputScale;parameter float2 _size;output pixel4 o;',
  );
  assert.deepEqual([count?.value, outputScale?.value, _size?.type], [[3], [], 'float2']);
  // A property of this name would replace the prototype of the data, so `__addMember` skips it and
  // the object stays a `ShaderData`.
  assert.ok(kernel('parameter float __proto__;output pixel4 o;') instanceof ShaderData);
  // In UTF-8 the second text starts with the byte 0xc2, not 0xa5, so it reaches the parser instead
  // of the check for the '.pbj' format. Each `replace` changes the first match, such as the
  // language version for '1.0'.
  const invalid = [
    '',
    '\u00a5\u0001',
    TINT.replace('1.0', '2.0'),
    TINT.replace('kernel', 'shader'),
    TINT.replace('output', 'outcome'),
    TINT.replace('float amount', 'amount'),
  ];
  for (const text of invalid) assert.ok(!shaderOf(text).data?.__ready, text);
  // Written as a number, the bytes are 0xa5 and 1, which `read` turns down before it parses
  // anything.
  const binary = new ByteArray();
  binary.writeShort(0xa501);
  assert.ok(!new Shader(binary).data?.__ready);
});

testOnBothVersions('a shader works as a filter, with the present values of its parameters', () => {
  startContext();
  const source = new BitmapData(8, 8, true, 0xff204060);
  const shader = shaderOf(TINT);
  const filter = new ShaderFilter(shader);
  // With an amount of 0.5, each channel is halfway between the pixel (32, 64, 96) and the tint
  // (255, 0, 127.5), which gives about (143, 32, 112).
  isNear(pixelAt(filtered(source, filter), 3, 3), [143, 32, 112, 255]);
  const before = filter.__getHash();
  // The value is replaced on the parameter, without a call on the filter. The filter has to notice
  // this by itself: its next result is the pure tint, and its hash differs from the one taken
  // before.
  Object.assign((shader.data as Declared).amount ?? {}, { value: [1] });
  isNear(pixelAt(filtered(source, filter), 3, 3), [255, 0, 128, 255]);
  assert.notEqual(filter.__getHash(), before);
  // Equal source text doesn't make two shaders equal, since the parameters of each can change on
  // their own.
  assert.notEqual(new ShaderFilter(shaderOf(TINT)).__getHash(), new ShaderFilter(shaderOf(TINT)).__getHash());
  filter.leftExtension = 5;
  assert.equal(filter.clone()?.__getHash(), filter.__getHash());
  areAlike(filtered(source, new ShaderFilter()), source, 0);

  const two = shaderOf(`<languageVersion : 1.0;>kernel Two<>{input image4 a; input image4 b; output pixel4 o;
    void evaluatePixel() { o = sampleNearest(a, outCoord(), fc0) + sampleNearest(b, outCoord() * .5, fc1); }
  }`);
  const other = new BitmapData(4, 4, true, 0);
  other.setPixel32(1, 2, 0xffff0000);
  // The first input stands for the filtered picture, so the second is the one that needs a bitmap.
  Object.assign(two.data?._inputs[1] ?? {}, { input: other });
  const sum = filtered(source, new ShaderFilter(two));
  // Pixel (3, 5) reads `b` at half its position, which is the red pixel (1, 2), and red is capped
  // at 255. Pixel (5, 5) reads the transparent pixel (2, 2), so the source color stays.
  isNear(pixelAt(sum, 3, 5), [255, 64, 96, 255]);
  isNear(pixelAt(sum, 5, 5), [32, 64, 96, 255]);
});

testOnBothVersions('a shader blends an object with the picture below it', () => {
  startContext();
  const box = (color: number, x: number) => {
    const shape = new Shape();
    shape.graphics.beginFill(color);
    shape.graphics.drawRect(x, 0, 8, 8);
    return shape;
  };
  const drawn = (code: string) => {
    const group = new Sprite();
    // `&&` gives the result of the second call, so `over` is the upper box. It covers x from 4 to
    // 12, and the lower box covers 0 to 8.
    const over = group.addChild(box(0x4080c0, 0)) && group.addChild(box(0xff2000, 4));
    over.blendShader =
      shaderOf(`<languageVersion : 1.0;>kernel B<>{input image4 front; input image4 back; output pixel4 o;
      void evaluatePixel() { ${code} }
    }`);
    const bitmap = new BitmapData(12, 8, true, 0);
    bitmap.draw(group);
    // At x 2 there is just the lower box, at x 6 both overlap.
    return [2, 6].map((x) => pixelAt(bitmap, x, 4));
  };
  const [below, both] = drawn(
    'o = sampleNearest(src, outCoord(), fc1).rbga * .5 + sampleNearest(dst, outCoord(), fc0) * .5;',
  );
  isNear(below!, [64, 128, 192, 255]);
  // The upper color (255, 32, 0) with green and blue swapped is (255, 0, 32). Its mean with (64,
  // 128, 192) is about (160, 64, 112).
  isNear(both!, [160, 64, 112, 255]);
  const { debug } = settings;
  settings.debug = false;
  // A shader that can't be built leaves normal blending, so the upper box hides the lower one at x
  // 6.
  isNear(drawn('this is no program')[1]!, [255, 32, 0, 255]);
  settings.debug = debug;
});
