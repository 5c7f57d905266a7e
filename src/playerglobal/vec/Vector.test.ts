/*
 * Checks the vector classes by calling their methods directly and comparing whole contents, return
 * values and errors. Contents are spread into plain arrays first, because strict deep equality
 * also compares prototypes. The tests build their own vectors, but inside a test the statements
 * often build on each other, so their order matters. The last test also changes the kernel's
 * shared `settings` and puts them back at its end.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  __indexOf__F,
  className,
  equality__F,
  In,
  is,
  NUMERIC,
  RETURNINDEXEDARRAY,
  registered,
  settings,
} from '../../kernel/asc';
import {
  Vector$any,
  Vector$Boolean,
  Vector$Function,
  Vector$int,
  Vector$Number,
  Vector$String,
  Vector$uint,
  vectorOf,
} from './Vector';

const FIXED = { id: 1126, message: 'Cannot change the length of a fixed Vector.' };

test('vectors convert values to the type of their elements', () => {
  // Each row holds a type, the given values and what must be stored. For int, 3.9 is cut to 3 and
  // 2147483648 wraps to -2147483648; for uint, -1 wraps to 4294967295. The text '0' becomes true
  // because it isn't empty.
  const cases = [
    [Vector$int, [3.9, 2147483648, '12', 'x', null], [3, -2147483648, 12, 0, 0]],
    [Vector$uint, [-1, 2.7], [4294967295, 2]],
    [Vector$Number, [undefined, null, true, '1.5'], [Number.NaN, 0, 1, 1.5]],
    [Vector$Boolean, [1, '0', 0, '', null], [true, true, false, false, false]],
    [Vector$String, [5, null, undefined, 'a'], ['5', null, null, 'a']],
    [Vector$any, [5, undefined, 'a'], [5, undefined, 'a']],
  ] as const;
  for (const [type, given, stored] of cases) {
    assert.deepEqual([...type.create(...given)], stored);
    const v = new type();
    assert.equal(v.push(...given), given.length);
    v.unshift(...given);
    v.splice(1, 0, ...given);
    // `push` stores one series, `unshift` puts a second before it, and `splice` inserts a third
    // after the first element. That leaves the second series split around the third.
    assert.deepEqual([...v], [stored[0], ...stored, ...stored.slice(1), ...stored]);
    assert.deepEqual([...type.create(0, 0).map(() => given[0])], [stored[0], stored[0]]);
    // The index equal to `length` is allowed and appends. The result is the converted value, not
    // the given one.
    assert.equal(v.__set(v.length, given[1]), stored[1]);
  }
});

test('elements that were never set are empty, or have the default value of the type', () => {
  assert.deepEqual([...new Vector$int(3)], [0, 0, 0]);
  assert.deepEqual([...new Vector$Boolean(1)], [false]);
  // This type has no default value, so the constructor only sets `length` and leaves three gaps.
  // `__has` checks just the range and is therefore true for a gap.
  const texts = new Vector$String(3);
  texts.forEach(() => void assert.fail('elements that are not set are skipped'));
  assert.ok(texts.join() === ',,' && texts.__get(1) === undefined && texts.__has(2));
  // Makes four elements, of which only the first is set; `removeAt(-1)` then drops index 3. Moving
  // a gap must delete the target index, or `In` would list more than '0'.
  texts.insertAt(0, 'a');
  texts.removeAt(-1);
  assert.deepEqual(In(texts), ['0'], 'elements that are not set remain so when they are moved');
  const numbers = new Vector$Number();
  numbers.length = 2;
  assert.equal(numbers.__postinc(1), 0, 'elements that were added by setting `length` are 0');
  assert.deepEqual([numbers.__get(0), numbers.__get(1), numbers.__get(-1), numbers.__get(9)], [0, 1, 0, 0]);
  // -1 becomes 4294967295 as a uint. That is too many elements to fill with 0, while `Vector$any`
  // fills nothing and only sets its length.
  assert.throws(() => new Vector$Number(-1), { name: 'RangeError' });
  assert.equal(new Vector$any(-1).length, 4294967295);
});

test('`from` turns an array itself into a vector, but copies vectors of other types', () => {
  const array: unknown[] = ['a', 5];
  const v = Vector$String.from(array);
  // The array keeps its identity: its prototype is replaced and 5 is converted to '5' in place.
  assert.ok(v === array && is(array, Vector$String) && is(array, Array));
  assert.deepEqual([...array], ['a', '5']);
  assert.equal(Vector$String.from(v), v);
  const numbers = Vector$Number.create(1.5, 2);
  numbers.fixed = true;
  const whole = Vector$int.from(numbers);
  assert.deepEqual([[...numbers], [...whole], whole.fixed, numbers.fixed], [[1.5, 2], [1, 2], false, true]);
  assert.throws(() => Vector$int.from(null), {
    id: 1034,
    message: 'Type Coercion failed: cannot convert null to __AS3__.vec.Vector$int.',
  });
  // @ts-expect-error no argument
  assert.throws(() => Vector$int.from(), {
    id: 1112,
    message: 'Argument count mismatch on class coercion.  Expected 1, got 0.',
  });
});

test('a fixed vector keeps its length', () => {
  const v = new Vector$int(2, true);
  // The length check comes before anything else, so even calls that would change nothing throw,
  // such as `push()` or `removeAt(5)`. `__set(2, 1)` counts as resizing because 2 is the current
  // length.
  const resizing = [
    () => v.push(),
    () => v.pop(),
    () => v.shift(),
    () => v.unshift(1),
    () => v.splice(),
    () => v.insertAt(0, 1),
    () => v.removeAt(5),
    () => v.__set(2, 1),
  ];
  for (const resize of resizing) assert.throws(resize, FIXED);
  v.__set(1, 7);
  assert.deepEqual([...v.reverse()], [7, 0]);
  // Copies are new arrays without their own `__fixed`, so they can be resized.
  assert.ok(!v.slice().fixed && !v.concat().fixed);
  assert.deepEqual(
    [In(v), Object.keys(v)],
    [
      ['0', '1'],
      ['0', '1'],
    ],
    'the property `fixed` is not listed',
  );
});

test('a `for…in` loop takes account of elements that its body adds and removes', () => {
  const v = Vector$int.create(1, 2, 3);
  // Read once, before the changes: the same object must list one key after two removals and four
  // after three additions.
  const keys = In(v);
  v.removeAt(0);
  v.shift();
  assert.deepEqual(keys, ['0']);
  v.insertAt(0, 5);
  v.push(6, 7);
  assert.deepEqual(keys, ['0', '1', '2', '3']);
});

test('reading and writing by index', () => {
  const v = Vector$int.create(1, 2, 2147483647);
  assert.throws(() => v.__set(4, 0), { name: 'RangeError', id: 1125, message: 'The index 4 is out of range 3.' });
  assert.throws(() => v.__set(-1, 0), { message: 'The index -1 is out of range 3.' });
  // The calls run from left to right. 2147483647 + 1 wraps when it is stored, and `__postdec`
  // returns the old 2 although 1 is stored.
  assert.deepEqual(
    [v.__preinc(2), v.__get(2), v.__predec(0), v.__postdec(1), v.__get(1)],
    [-2147483648, -2147483648, 0, 2, 1],
  );
  assert.equal(Vector$any.create('5').__preinc(0), 6);
});

test('negative indexes count from the end, and indexes outside of the vector are limited', () => {
  const abc = (): Vector$any => Vector$any.create('a', 'b', 'c');
  const after = (change: (v: Vector$any) => unknown): unknown[] => {
    const v = abc();
    const result = change(v);
    return [[...v].join(''), Array.isArray(result) ? [...result].join('') : result];
  };
  // Each row holds a change to 'abc', the text left and the result. Position -1 becomes 3 - 1 = 2,
  // so 'x' lands before 'c', and -9 is limited to 0. A delete count of -1 becomes a huge uint,
  // limited to the two elements that remain.
  const cases: [(v: Vector$any) => unknown, string, unknown][] = [
    [(v) => v.insertAt(-1, 'x'), 'abxc', undefined],
    [(v) => v.insertAt(9, 'x'), 'abcx', undefined],
    [(v) => v.removeAt(5), 'abc', undefined],
    [(v) => v.removeAt(-1), 'ab', 'c'],
    [(v) => v.removeAt(-9), 'bc', 'a'],
    [(v) => v.shift(), 'bc', 'a'],
    [(v) => v.pop(), 'ab', 'c'],
    [(v) => v.unshift('x', 'y'), 'xyabc', 5],
    [(v) => v.splice(1), 'a', 'bc'],
    [(v) => v.splice(1, -1), 'a', 'bc'],
    [(v) => v.splice(-2, 1, 'x', 'y', 'z'), 'axyzc', 'b'],
    [(v) => v.splice(0, 2, 'x'), 'xc', 'ab'],
    [(v) => v.splice(Number.NaN, 0), 'abc', ''],
    [(v) => v.splice(), 'abc', ''],
    [(v) => v.slice(-2), 'abc', 'bc'],
    [(v) => v.slice(2, 1), 'abc', ''],
    [(v) => v.filter((e) => e !== 'b'), 'abc', 'ac'],
  ];
  for (const [change, left, result] of cases) assert.deepEqual(after(change), [left, result], String(change));
});

test('`concat` accepts only vectors of the same type', () => {
  const v = Vector$int.create(1, 2);
  const removed = v.splice(0, 1);
  assert.deepEqual([...v.concat(removed, v)], [2, 1, 2]);
  assert.ok(is(removed, Vector$int));
  // The message says 1 because a vector turned into text is its joined elements.
  assert.throws(() => v.concat(Vector$uint.create(1)), {
    id: 1034,
    message: /cannot convert 1 to __AS3__.vec.Vector\$int\.$/,
  });
  // Accepted because the other vector classes extend `Vector$any`.
  assert.equal(Vector$any.create('a').concat(v, Vector$uint.create(1)).length, 3);
});

test('sorting by text, by flags and by a function', () => {
  const v = Vector$int.create(10, 9, 1);
  // Returns the positions of 1, 9 and 10 instead of the vector. Without flags, '10' sorts before
  // '9'.
  assert.deepEqual(v.sort(RETURNINDEXEDARRAY | NUMERIC), [2, 1, 0]);
  assert.equal(v.sort(), v);
  assert.deepEqual([...v], [1, 10, 9]);
  assert.deepEqual([...v.sort((a, b) => a - b)], [1, 9, 10]);
});

test('a vector of functions binds them to itself', () => {
  const f = function (this: unknown): unknown {
    return this;
  };
  const v = Vector$Function.create(f, Vector$any);
  assert.equal((v[0] as typeof f)(), v);
  assert.equal(v[1], Vector$any, 'classes are stored unchanged');
  const bound = v[0];
  const other = Vector$Function.create(bound);
  // A function that is already bound isn't bound again, so `other` holds the one tied to `v`.
  assert.ok(other[0] === bound && equality__F(bound, v[0]));
  assert.deepEqual(
    [__indexOf__F(v, f), __indexOf__F(other, f)],
    [0, -1],
    'the original function is found in the vector that has bound it',
  );
});

test('vectors for objects of a class check their elements only in debug builds', () => {
  const type = vectorOf<Error>('flash.geom::Vector3D');
  assert.equal(className(type), '__AS3__.vec::Vector$flash_DOT_geom_DOT_Vector3D');
  assert.equal(registered('__AS3__.vec::Vector$flash_DOT_geom_DOT_Vector3D'), type);
  const nested = registered('__AS3__.vec::Vector$Vector$Number') as typeof Vector$any;
  assert.throws(() => nested.create(5), { name: 'TypeError', id: 1034 });
  // In this mode the element check lets 5 through, and undefined stays undefined. The setting is
  // shared, so it must be reset afterwards.
  settings.release = true;
  assert.deepEqual([...nested.create(5, undefined)], [5, undefined]);
  settings.release = false;
});
