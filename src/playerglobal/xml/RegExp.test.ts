/*
 * Tests three sides of `ASRegExp`: the properties that `exec` adds for named groups, the treatment
 * of flags, and its use as an argument of string methods. The native expression inside keeps
 * `lastIndex`, so repeated calls on one object depend on each other.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ASRegExp } from './RegExp';

test('exec returns the texts of named groups as properties of the match', () => {
  const pairs = new ASRegExp('(?P<prop>[^&=]+)=(?P<val>[^&]*)', 'g');
  const read: string[] = [];
  // The search continues at `lastIndex`: the first match ends at 9, the second at 15. The third
  // call finds nothing, sets `lastIndex` back to 0 and returns null, which ends the loop.
  for (let m = pairs.exec('version=3&note='); m; m = pairs.exec('version=3&note=')) read.push(`${m.prop}:${m.val}`);
  assert.deepEqual(read, ['version:3', 'note:']);
  assert.equal(pairs.lastIndex, 0);
  assert.equal(new ASRegExp('(?P<a>x)|y').exec('y')?.a, '', 'a group that is not part of the match is empty');
  // The match has three entries: the whole text and two groups. Defining the group "length" on the
  // array would collide with its own `length`, so `exec` skips that name.
  const size = new ASRegExp('(?P<length>\\d+)x(?P<width>\\d+)').exec('12x8');
  assert.deepEqual([size?.length, size?.width], [3, '8'], '`length` is that of the match, not the group');
});

test('the flag "x" ignores white space, and invalid flags throw', () => {
  const loose = new ASRegExp('a b', ' x g ');
  assert.ok(loose.extended && loose.global && loose.test('ab'));
  // `source` keeps the space, while the string shows the native pattern without it, with "x" put
  // after the native flags. A pattern that isn't a string, such as 5, counts as empty.
  assert.deepEqual([loose.source, String(loose), String(new ASRegExp(5))], ['a b', '/ab/gx', '/(?:)/']);
  // Empty flags are allowed here and don't clear the copied ones.
  const copy = new ASRegExp(loose, '');
  assert.deepEqual([copy.source, String(copy)], ['a b', '/ab/gx']);
  assert.throws(() => new ASRegExp(loose, 'g'), {
    id: 1100,
    message: 'Cannot supply flags when constructing one RegExp from another.',
  });
  // Only the first "x" is taken out, so the second one reaches the native constructor, which
  // rejects it.
  assert.throws(() => new ASRegExp('a', 'xx'), SyntaxError);
  assert.ok(new ASRegExp('^null$').exec(null));
});

test('methods of strings accept the class like a native regular expression', () => {
  // The cast is only for the compiler. At run time strings find the `Symbol` methods of the class
  // and call those.
  const dot = new ASRegExp('\\.', 'g') as unknown as RegExp;
  assert.equal('a.b.c'.replace(dot, '-'), 'a-b-c');
  assert.equal('a.b'.search(dot), 1);
  assert.deepEqual('a.b.c'.split(dot), ['a', 'b', 'c']);
  // With the flag "g" a failed `match` gives [], where a native expression would give null.
  assert.deepEqual(['a.b.c'.match(dot)?.length, 'abc'.match(dot)], [2, []]);
  assert.equal('abc'.match(new ASRegExp('z') as unknown as RegExp), null);
});
