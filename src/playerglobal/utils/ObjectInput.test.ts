/*
 * Checks that the two placeholder classes count as implementations of their interfaces, move no
 * data and still check the type of a byte array.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { is } from '../../kernel/asc';
import { ByteArray } from './ByteArray';
import { IDataInput } from './IDataInput';
import { IDataOutput } from './IDataOutput';
import { ObjectInput } from './ObjectInput';
import { ObjectOutput } from './ObjectOutput';

test('`ObjectInput` and `ObjectOutput` return default values, and accept only byte arrays', () => {
  const [input, output, bytes] = [new ObjectInput(), new ObjectOutput(), new ByteArray()];
  assert.ok(is(input, IDataInput) && is(output, IDataOutput));
  input.readBytes(bytes);
  output.writeBytes(bytes);
  assert.deepEqual([input.readInt(), input.readUTF(), input.readObject(), bytes.length], [0, null, undefined, 0]);
  // The cast only satisfies the compiler. At run time the plain object reaches `strict`, which
  // throws error 1034.
  for (const copy of [input.readBytes, output.writeBytes])
    assert.throws(() => copy({} as ByteArray), { name: 'TypeError', id: 1034 });
});
