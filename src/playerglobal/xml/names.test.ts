/*
 * Checks which values count as XML names, and how qualified names and namespaces are built, copied
 * and compared. One namespace and one name made from it are shared by the checks of the second
 * test, so their results all refer to the URI "urn:u".
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { isXMLName } from './isXMLName';
import { Namespace } from './Namespace';
import { QName } from './QName';

test('isXMLName accepts the names of XML 1.0 that contain no colon', () => {
  const cases: [value: unknown, isName: boolean][] = [
    ['_', true],
    ['a1-._\u0300\u00b7', true],
    ['\u4e00', true],
    ['\u3007', true],
    ['\u00aa', false],
    ['\u0300', false],
    ['a:b', false],
    ['1a', false],
    ['-a', false],
    ['', false],
    ['a\u{1f600}', false],
    ['a\n', false],
    [5, false],
    [null, false],
    [undefined, false],
    [{ toString: () => 'ok' }, true],
  ];
  // Values other than null and undefined are converted to text first: 5 fails because a name can't
  // start with a digit, while the object passes as "ok".
  for (const [value, isName] of cases) assert.equal(isXMLName(value), isName, String(value));
});

test('qualified names and namespaces are created from texts and from each other', () => {
  const ns = new Namespace('p', 'urn:u');
  const name = new QName(ns, 'a');
  assert.deepEqual(
    [new QName(), new QName('a'), name, new QName(null, 'a'), new QName(name), new QName(name, 'b')].map(String),
    ['', 'a', 'urn:u::a', '*::a', 'a', 'urn:u::b'],
  );
  const prefixes = [ns, new Namespace(), new Namespace(''), new Namespace('abc'), new Namespace('urn:u')];
  assert.deepEqual(
    prefixes.map((n) => [n.prefix, n.uri]),
    [
      ['p', 'urn:u'],
      ['', ''],
      ['', ''],
      ['abc', 'abc'],
      [undefined, 'urn:u'],
    ],
  );
  assert.equal(new Namespace(new Namespace('urn:u')).prefix, null, 'in a copy, an undefined prefix becomes null');
  assert.equal(new Namespace(name).uri, 'urn:u');
  // Both names have the local part "a" but different namespaces, so the second argument alone
  // decides the result.
  assert.ok(name.__matches(new QName('urn:other', 'a'), true) && !name.__matches(new QName('urn:other', 'a'), false));
  assert.ok(name.__matches(new QName('*'), true) && !name.__matches(new QName('b'), true));
  // Both namespaces in the list have the right URI, yet the one with the name's own prefix is
  // returned, although it comes last.
  assert.equal(name.__getNamespace([new Namespace('q', 'urn:u'), ns]), ns);
  assert.equal(name.__getNamespace().prefix, 'p');
});
