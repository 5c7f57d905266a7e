/*
 * Checks AMF encoding and decoding end to end through `writeObject` and `readObject` of byte
 * arrays, whose hooks are installed by importing './AMF'. Small helpers turn a value into hex
 * text, hex text into a value, or a value into its decoded copy; the tests compare the results
 * with fixed bytes, whole object graphs and the errors expected for damaged input. Class
 * descriptions and aliases live in maps shared by the tests, so they must be registered before a
 * value that depends on them is written.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import records from 'class-records';
import { classInfo, define, type int } from '../../../../kernel/asc';
import { ColorTransform } from '../../../geom/ColorTransform';
import { ByteArray } from '../../../utils/ByteArray';
import { Dictionary } from '../../../utils/Dictionary';
import { Vector$int, Vector$String } from '../../../vec/Vector';
import { XML } from '../../../xml/XML';
import './AMF';
import { classMap, nameMap } from './aliases';

before(() => {
  for (const name in records) classInfo.set(name, records[name]!);
});

/**
 * The position returns to 0 after writing, because `copy` reads the value back from the same byte
 * array.
 */
const write = (value: unknown, encoding = 3): ByteArray => {
  const bytes = new ByteArray();
  bytes.endian = 'littleEndian'; // has no effect: AMF data are always big-endian
  bytes.objectEncoding = encoding;
  bytes.writeObject(value);
  bytes.position = 0;
  return bytes;
};
const hex = (value: unknown, encoding?: number): string =>
  [...write(value, encoding).__bytes].map((b) => b.toString(16).padStart(2, '0').toUpperCase()).join(' ');
const read = (text: string, encoding = 3): unknown => {
  const bytes = new ByteArray().__fromArrayBuffer(Uint8Array.from(text.split(' '), (b) => Number.parseInt(b, 16)));
  bytes.objectEncoding = encoding;
  return bytes.readObject();
};
const copy = <T>(value: T, encoding?: number): T => write(value, encoding).readObject() as T;
const o = {};

test('values are written in the bytes that AMF3 prescribes, and read again', () => {
  // The low bit of a length header separates inline data from a reference: 'ab' starts with 05,
  // which is 2 << 1 | 1, and its repetition is just 00. Integers up to 268435454 use one to four
  // bytes, while larger and negative ones become doubles. Empty byte arrays take no reference
  // number, so `o` is still object 1 (written 02) when one precedes it.
  const cases: [value: unknown, bytes: string][] = [
    [undefined, '00'],
    [null, '01'],
    [[false, true], '09 05 01 02 03'],
    [0, '04 00'],
    [-0, '04 00'],
    [127, '04 7F'],
    [128, '04 81 00'],
    [16383, '04 FF 7F'],
    [16384, '04 81 80 00'],
    [2097152, '04 80 C0 80 00'],
    [268435454, '04 BF FF FF FE'],
    [268435455, '05 41 AF FF FF FE 00 00 00'],
    [-1, '05 BF F0 00 00 00 00 00 00'],
    [1.5, '05 3F F8 00 00 00 00 00 00'],
    [{}, '0A 0B 01 01'],
    [[{}, {}], '09 05 01 0A 0B 01 01 0A 01 01'],
    [[o, o], '09 05 01 0A 0B 01 01 0A 02'],
    [['ab', 'ab'], '09 05 01 06 05 61 62 06 00'],
    [['', ''], '09 05 01 06 01 06 01'],
    [['é'], '09 03 01 06 05 C3 A9'],
    [new Date(0), '08 01 00 00 00 00 00 00 00 00'],
    [Object.assign([1], { 2: 3, a: 4 }), '09 03 03 32 04 03 03 61 04 04 01 04 01'],
    [[new ByteArray(), o, o], '09 07 01 0C 01 0A 0B 01 01 0A 02'],
    [Object(5), '04 05'],
  ];
  for (const [value, bytes] of cases) {
    assert.equal(hex(value), bytes);
    // -0 loses its sign and a boxed number its wrapper, so these two need explicit expectations.
    assert.deepEqual(read(bytes), value instanceof Number ? 5 : Object.is(value, -0) ? 0 : copy(value));
  }
  // The expected bytes above hold negative numbers and 268435455 as doubles, so these integer
  // forms test only the reader. It must sign-extend 29 bits: FF FF FF FF has all of them set and
  // gives -1.
  const integers = ['04 FF FF FF FF', '04 C0 80 80 00', '04 BF FF FF FF'];
  assert.deepEqual(
    integers.map((bytes) => read(bytes)),
    [-1, -268435456, 268435455],
  );
});

class Hero {
  life: int = 3;
  name: string | null = null;
  _secret = 1;
  get power(): int {
    return this.__power;
  }
  set power(value: int) {
    // Depends on `life` at the time of the call, which makes the order in which members are
    // restored visible in the result.
    this.__power = value * this.life;
  }
  __power = 0;
  get rank(): string {
    return 'first';
  }
  static {
    define(this, 'test::Hero', { dynamic: true });
  }
}
const field = (n: string, t: string) => ({ n, t, b: 'test::Hero', a: 'readwrite' as const });
// The graph test expects `life`, `name` and `power` to be stored, but not the read-only `rank` or
// the members listed under `pr`.
classInfo.set('test::Hero', {
  t: 'class',
  n: 'test::Hero',
  id: 1,
  bs: ['Object'],
  fa: {
    tr: {
      c: null,
      v: [field('life', 'int'), field('name', 'String')],
      a: [field('power', 'int'), { ...field('rank', 'String'), a: 'readonly' }],
    },
    pr: { v: [field('_secret', 'int'), field('__power', 'int')] },
  },
});

test('an object graph is written and read again, as AMF3 and as AMF0', () => {
  for (const encoding of [3, 0]) {
    const hero = Object.assign(new Hero(), { name: 'Ana', extra: [1, 'two'] });
    hero.power = 1;
    const bytes = new ByteArray();
    bytes.writeUTF('save');
    const dictionary = new Dictionary();
    dictionary.__set(hero, 'the hero');
    dictionary.__set('a', 1);
    const vector = Vector$int.create(1, 2);
    vector.length = 3;
    const graph = {
      text: 'x'.repeat(200),
      list: Array.from({ length: 300 }, (_, i) => i / 2),
      when: new Date(86400000),
      vector,
      texts: new Vector$String(2),
      xml: new XML('<a b="1">x &amp; y</a>'),
      name: '\ufeff\u{1f600}é',
      odd: { '': 'no name' },
      deep: { hero, bytes, dictionary, again: hero, nothing: undefined, none: null },
    };
    const back = copy(graph, encoding);
    assert.deepEqual(Object.keys(back).sort(), Object.keys(graph).sort());
    const { deep, when, vector: numbers, texts, xml, ...rest } = back;
    assert.deepEqual(rest, { text: graph.text, list: graph.list, name: graph.name, odd: { '': 'no name' } });
    assert.ok(when.getTime() === 86400000 && when instanceof Date);
    // Vectors come back as plain arrays; the third number is the 0 that setting `length` to 3
    // added.
    assert.deepEqual(
      [numbers, texts],
      [
        [1, 2, 0],
        [undefined, undefined],
      ],
    );
    assert.ok(xml instanceof XML && xml.toXMLString() === '<a b="1">x &amp; y</a>');
    // Without an alias the hero is read as a plain object, so `power` is the stored 3 (1 * 3) and
    // no setter runs.
    assert.deepEqual({ ...deep.hero }, { life: 3, name: 'Ana', power: 3, extra: [1, 'two'] });
    assert.equal(deep.bytes.readUTF(), 'save');
    assert.ok(deep.dictionary instanceof Dictionary && deep.dictionary.__get('a') === 1);
    assert.ok('nothing' in deep && deep.nothing === undefined && deep.none === null);
    // AMF0 writes the hero anew at each occurrence, so identity, and with it the lookup by object
    // key, survives only in AMF3.
    if (encoding === 0) continue;
    assert.equal(deep.again, deep.hero);
    assert.equal(deep.dictionary.__get(deep.hero), 'the hero');
  }
});

test('an object whose class has an alias is read as an instance of this class', () => {
  classMap.set(Hero, 'Hero');
  nameMap.set('Hero', Hero);
  const hero = Object.assign(new Hero(), { self: null as unknown, life: 5, power: 1 });
  hero.self = hero;
  for (const encoding of [3, 0]) {
    const back = copy(hero, encoding);
    assert.ok(back instanceof Hero && back.self === back && back.life === 5);
    // The stored `power` is 1 * 5 = 5. A new Hero starts with `life` 3, gets 5, and then the
    // setter computes 5 * 5; restoring `power` first would give 15.
    assert.equal(back.power, 25, 'the setter of `power` runs when `life` is set already');
  }
  classMap.delete(Hero);
  nameMap.delete('Hero');

  classMap.set(ColorTransform, 'Tint');
  nameMap.set('Tint', ColorTransform);
  const tint = new ColorTransform(0.5, 1, 1, 0.25, 10);
  assert.equal(
    String(copy(tint)),
    String(tint),
    'the multipliers are set again after the setter of `color` has cleared them',
  );
});

test('values that AMF can not store are replaced or cause an error', () => {
  for (const encoding of [3, 0]) {
    // `after` follows the replaced values to show that the reader is still at the right byte.
    const value = { f: () => 1, type: Hero, map: new Map([[1, 2]]), after: 1, list: new XML('<a b="1"/>')['@b'] };
    assert.deepEqual(copy<unknown>(value, encoding), { f: undefined, type: undefined, map: {}, after: 1, list: '1' });
    let deep: unknown = {};
    // 900 levels must pass and 1100 must fail, so the depth limit has to lie between them.
    for (let i = 0; i < 900; i++) deep = { deep };
    assert.deepEqual(copy(deep, encoding), deep);
    for (let i = 0; i < 200; i++) deep = { deep };
    assert.throws(() => write(deep, encoding), { message: 'AMF nesting is too deep' });
  }
  // AMF3 stores the inner occurrence as a reference. AMF0 has none, so there only the depth limit
  // ends the recursion.
  const self: unknown[] = [];
  self.push(self);
  const back = copy(self);
  assert.equal(back[0], back);
  assert.throws(() => write(Object.assign([], { '': 1 })), { message: 'AMF has no place for a member without a name' });
  assert.throws(() => write(self, 0), { message: 'AMF nesting is too deep' });
  assert.throws(() => write('x'.repeat(65536), 0), { message: 'AMF short string exceeded' });
});

test('values are written in the bytes that AMF0 prescribes, and read again', () => {
  const cases: [value: unknown, bytes: string][] = [
    ['hello', '02 00 05 68 65 6C 6C 6F'],
    [[1, 2], '08 00 00 00 02 00 01 30 00 3F F0 00 00 00 00 00 00 00 01 31 00 40 00 00 00 00 00 00 00 00 00 09'],
    [{ a: true, b: null }, '03 00 01 61 01 01 00 01 62 05 00 00 09'],
    [undefined, '06'],
    [new Date(0), '11 08 01 00 00 00 00 00 00 00 00'],
  ];
  for (const [value, bytes] of cases) {
    assert.equal(hex(value, 0), bytes);
    assert.deepEqual(read(bytes, 0), copy(value));
  }
  // The writer uses marker 08 for arrays, so the strict array, 0A, is tested by reading alone.
  assert.deepEqual(read('0A 00 00 00 02 05 06', 0), [null, undefined]);
});

test('reading damaged data ends soon, mostly with an error', () => {
  // Huge counts must fail before anything is allocated for them: the AMF0 array claims 4294967295
  // elements with one byte left.
  const cases: [bytes: string, message: string | RegExp, encoding?: number][] = [
    ['0B', 'AMF0 Unknown marker 11', 0],
    ['03 00 00 08', 'AMF0 End marker is not found', 0],
    ['0A FF FF FF FF 05', /End of file/, 0],
    ['0D 01', 'Not implemented AMF3 marker 13'],
    ['07 01', 'AMF3 Unknown marker 7'],
    ['FF', 'AMF3 Unknown marker -1'],
    ['0A 07 07 48 65 72 05', 'AMF3 externalizable objects are not supported'],
    ['0A 04', 'AMF3 reference 2 is not known'],
    ['06 02', 'AMF3 reference 1 is not known'],
    ['09 BF FF FF FF 01', /End of file/],
    ['0C BF FF FF FF 01', /End of file/],
    ['0A BF FF FF FB 01', /End of file/],
    ['06 09 61', /End of file/],
    ['04', 'Object Encoding', 1],
  ];
  for (const [bytes, message, encoding] of cases) assert.throws(() => read(bytes, encoding), { message }, bytes);

  assert.deepEqual(Object.entries(read(hex({ '': undefined, a: 1 }))!), [
    ['', undefined],
    ['a', 1],
  ]);
  // Neither the stored length 33554431 nor the member called "length", 16777216, may size the
  // array. Its last element has index 1, so it may grow to 2 + 64 places at most.
  const long = read('08 01 FF FF FF 00 01 31 05 00 06 6C 65 6E 67 74 68 00 41 70 00 00 00 00 00 00 00 00 09', 0) as [];
  assert.ok(long.length < 100, 'an excessive length in the data is ignored');
  assert.equal((read(hex(new Array(5), 0), 0) as []).length, 5);

  const whole = write({ a: [1, 2.5, 'text'], b: { a: new Date(0), b: 'text' }, c: new ByteArray() }).__bytes;
  const readBytes = (bytes: Uint8Array): unknown => new ByteArray().__fromArrayBuffer(bytes, true).readObject();
  // The value ends exactly at the last byte, so every shorter prefix has to throw.
  for (let end = 0; end < whole.length; end++) assert.throws(() => readBytes(whole.subarray(0, end)));
  for (let at = 0; at < whole.length; at++)
    for (let bit = 1; bit < 256; bit *= 2) {
      // A fresh copy for each flipped bit keeps the damage to one bit at a time. Decoding to some
      // other value is acceptable too.
      const damaged = whole.slice();
      damaged[at] = damaged[at]! ^ bit;
      try {
        readBytes(damaged);
      } catch (e) {
        assert.ok(e instanceof Error, 'whatever is thrown is an Error');
      }
    }
});

test('a member named "__proto__" does not change the prototype of the object that is read', () => {
  const bytes = '0A 0B 01 13 5F 5F 70 72 6F 74 6F 5F 5F 0A 01 03 61 04 01 01 01';
  const object = read(bytes) as Record<string, unknown>;
  // A plain assignment would make { a: 1 } the prototype, and `object.a` would then be 1.
  assert.ok(Object.getPrototypeOf(object) === Object.prototype && object.a === undefined);
  assert.deepEqual(Object.keys(object), ['__proto__']);
  assert.equal(hex(object), bytes, 'the member is written again');
});
