/*
 * Covers error reporting at start, the merging of package tables and the lookup of classes. The
 * first test depends on its order, because an error is reported before a handler exists and the
 * handler's answer changes midway.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define, definition } from './asc';
import { mapping } from './lookup';
import { init, initialize, onerror, provideSync, reportInitError } from './provision';

test('errors at start are queued for the page’s handler, and end the start unless that returns true', () => {
  reportInitError('early');
  const heard: unknown[] = [];
  let answer = true;
  // The handler reads `answer` on each call, so the assignment further down changes its reply
  // without a new handler.
  onerror.set((e) => {
    heard.push(e instanceof Error ? e.message : e);
    return answer;
  });
  assert.deepEqual(heard, ['early']);
  assert.ok(provideSync('lib', ['global.TypeError']));
  provideSync('lib', ['flash.nothing.Missing']);
  assert.deepEqual(heard, ['early', 'flash.nothing.Missing not loaded']);
  assert.ok(initialize([]), 'the start continues if the handler returns true');
  answer = false;
  reportInitError('fatal');
  assert.equal(init.error, 'fatal');
  assert.equal(initialize([]), undefined);
});

test('`mapping` merges two package tables under both names', () => {
  const own = { a: 1 };
  const tables: Record<string, unknown> = { old: { b: 2 }, own };
  mapping(tables, 'old', 'own');
  // Both names must lead to the same object, not to equal copies.
  assert.ok(tables.old === own && tables.own === own);
  assert.deepEqual(own, { a: 1, b: 2 });
});

test('a class is found even if its static fields look up other names', () => {
  class Curious {
    declare static readonly answer: unknown;
    static {
      // The initialiser looks up a name that this file doesn't define; the outer lookup must still
      // return the class.
      define(this, 'test::Curious', { statics: { answer: () => definition('nobody.Here') } });
    }
  }
  assert.equal(definition('test::Curious'), Curious);
});
