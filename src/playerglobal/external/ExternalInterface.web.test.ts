/*
 * Tests calls between program and page against a real `document` and `location`, and the refusal
 * of native extensions. The tests share the global functions and class records that are set up
 * first.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import records from 'all-classes';
import { classInfo } from '../../kernel/asc';
import { Point } from '../geom/Point';
import { Dictionary } from '../utils/Dictionary';
import { XML } from '../xml/XML';
import { ExtensionContext } from './ExtensionContext';
import { ExternalInterface } from './ExternalInterface';

// The conversion of class instances such as `Point` looks up their members by class.
for (const name in records) classInfo.set(name, records[name]!);
/**
 * Works detached because the method refers to `ExternalInterface`, not to `this`.
 */
const { call } = ExternalInterface;
// Code created with `new Function` sees only global names.
Object.assign(globalThis, { sum: (a: number, b: number) => a + b, keep: (value: object) => value });

test('call accepts the name of a function, an expression, statements and a whole function', () => {
  // Has no parentheses, so the call is appended.
  assert.equal(call('window.location.href.toString'), location.href);
  assert.equal(call('sum', 2, 3), 5);
  // Has parentheses already, so it isn't called a second time.
  assert.equal(call('sum(1, 1)'), 2);
  assert.equal(call('var a = 7; return a'), 7);
  assert.equal(call('function () { return 7 }'), 7);
  assert.equal(call('function add(a, b) { return a + b; }', 1, 2), 3);
  assert.equal(call(new XML('<s><![CDATA[function(a) { return a * 2 }]]></s>'), 4), 8);
  // The first throws when it runs, the second when it is compiled; both give null.
  assert.equal(call('no.such.thing'), null);
  assert.equal(call('not script'), null);
});

test('values arrive as copies that the page can read', () => {
  const table = new Dictionary();
  table.__set(5, 'five');
  const list = [{ a: [null, true] }];
  const copy = call('keep', list) as typeof list;
  assert.deepEqual(copy, list);
  assert.ok(copy !== list && copy[0] !== list[0]);
  assert.deepEqual(call('keep', table), { 5: 'five' });
  // `length` is a getter, yet arrives as a plain value.
  assert.deepEqual(call('keep', new Point(3, 4)), { x: 3, y: 4, length: 5 });
  const circle: { self?: object } = {};
  circle.self = circle;
  // Arguments are converted outside the `try`, so this error reaches the caller.
  assert.throws(() => call('keep', circle), /contains itself/);
});

test('the page can call functions that were added with addCallback', () => {
  ExternalInterface.addCallback('ping', (text) => [text, { text }]);
  // No ID was set, so the element's ID is the string 'null'.
  const element = document.getElementById(String(ExternalInterface.objectID)) as unknown as {
    ping(t: string): unknown;
  };
  assert.deepEqual(element.ping('a'), ['a', { text: 'a' }]);
});

test('there are no native extensions', () => {
  assert.throws(() => ExtensionContext.createExtensionContext(null as unknown as string, ''), { errorID: 2004 });
  assert.throws(() => ExtensionContext.createExtensionContext('a', ''), /native extensions/);
});
