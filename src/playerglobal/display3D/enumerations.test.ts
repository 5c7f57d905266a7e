/*
 * Checks both directions of the enumerations with a table of samples: the public value of a
 * constant, and the renderer's number that `toNative` returns for it. The samples favour names
 * whose value is hard to derive, such as those with digits or underscores.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { IllegalOperationError } from '../errors/errors';
import {
  Context3DBlendFactor,
  Context3DClearMask,
  Context3DMipFilter,
  Context3DTextureFilter,
  Context3DTextureFormat,
  Context3DVertexBufferFormat,
  Context3DWrapMode,
} from './enumerations';

test('constants have the strings of the public API, and only these convert to the numbers of the renderer', () => {
  for (const [type, name, value, native] of [
    [Context3DBlendFactor, 'ONE_MINUS_SOURCE_ALPHA', 'oneMinusSourceAlpha', 5],
    [Context3DVertexBufferFormat, 'BYTES_4', 'bytes4', 5],
    [Context3DMipFilter, 'MIPLINEAR', 'miplinear', 3],
    [Context3DTextureFilter, 'ANISOTROPIC16X', 'anisotropic16x', 6],
    [Context3DTextureFormat, 'RGBA_HALF_FLOAT', 'rgbaHalfFloat', 2],
    [Context3DTextureFormat, 'BGRA_PACKED', 'bgraPacked4444', 6],
    [Context3DWrapMode, 'CLAMP_U_REPEAT_V', 'clamp_u_repeat_v', 3],
    [Context3DClearMask, 'ALL', 7, 7],
  ] as const) {
    assert.equal((type as unknown as Record<string, unknown>)[name], value);
    assert.equal(type.toNative(value), native);
    // The name of a constant isn't its value: "BYTES_4" throws, although "bytes4" gives 5.
    assert.throws(() => type.toNative(name), IllegalOperationError);
  }
  // The lookup is exact, so a number that isn't the value of a constant throws, even for bit
  // flags.
  assert.throws(() => Context3DClearMask.toNative(3), IllegalOperationError);
  assert.throws(() => Context3DBlendFactor.toNative(null), IllegalOperationError);
});
