/*
 * Tests the choice between the two codec builds: first by user agent strings alone, then by a real
 * start without WebAssembly, proved by a string that survives compression.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import asm from '../../../../codec/dist/codec.asm.js';
import { codec } from '../../../kernel/codec';
import { canRunWasm } from '../../../kernel/wasm';
import { ByteArray } from '../../utils/ByteArray';
import { startCodec } from './startCodec';

test('all browsers with WebAssembly use it, except Chrome 91 and 92 on Android', () => {
  const android = (chrome: string) =>
    `Mozilla/5.0 (Linux; Android 11) AppleWebKit/537.36 Chrome/${chrome} Mobile Safari`;
  // 191 contains 91, so matching only part of the version number would fail here.
  assert.deepEqual(
    [android('90.0.1'), android('91.0.1'), android('92.0.1'), android('191.0.1'), 'Chrome/92.0.1 Windows'].map(
      canRunWasm,
    ),
    [true, false, false, true, true],
  );
});

test('a browser without WebAssembly loads the asm.js build from a separate file', async () => {
  // Must precede `startCodec`, which starts the module once and then keeps returning the same
  // promise.
  Object.defineProperty(globalThis, 'WebAssembly', { value: undefined });
  const { head } = document;
  head.append = (script) => {
    const element = script as HTMLScriptElement;
    assert.equal(element.getAttribute('src'), 'codec.asm.js');
    element.src = URL.createObjectURL(new Blob([asm]));
    // `head.append` is now this replacement, so calling it here would recurse endlessly.
    Element.prototype.append.call(head, element);
  };
  await startCodec();
  assert.deepEqual([codec.cppInitialized, codec.wasmAvailable], [true, false]);
  const bytes = new ByteArray();
  bytes.writeUTF('packed');
  bytes.compress();
  bytes.uncompress();
  assert.equal(bytes.readUTF(), 'packed');
});
