/*
 * Assigns the options twice and checks that the second assignment is ignored and that `define`
 * yields constants of the right types.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { compiler } from './compiler';

test('the compiler’s options can be set only once', () => {
  // `rel` negates `debug`, so `debug` has to come before it in the list.
  compiler.arguments = {
    locale: 'en_US',
    define: "CONFIG::debug,true CONFIG::ver,'2' CONFIG::rel,!CONFIG::debug CONFIG::n,1.5",
  };
  compiler.arguments = { locale: 'xx' };
  assert.equal(compiler.arguments.locale, 'en_US');
  assert.deepEqual({ ...compiler.CONFIG }, { debug: true, ver: '2', rel: false, n: 1.5 });
});
