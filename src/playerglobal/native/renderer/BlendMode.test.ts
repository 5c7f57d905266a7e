/*
 * Checks the two lookup tables against the public enumeration, then probes shared, missing and
 * unknown entries.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BlendMode as PublicNames } from '../../display/enumerations';
import { BlendMode } from './BlendMode';

test('blend modes are found by public name, and public names by number', () => {
  const names = Object.values(PublicNames);
  assert.deepEqual(Object.keys(BlendMode.AMF).sort(), names.sort());
  for (const name of names) assert.equal(BlendMode.toString(BlendMode.AMF[name]), name);
  const { AMF } = BlendMode;
  // "normal" gives 1 because NORMAL_1 overwrites NORMAL_0; without a prototype, the table inherits
  // no `constructor`.
  assert.deepEqual([AMF.normal, AMF.xor, AMF.Normal, AMF.constructor], [1, 21, undefined, undefined]);
  // INTERSECT (20) has a null name, so it's never entered in PUBLIC.
  assert.deepEqual([0, 1, 14, BlendMode.INTERSECT, 255].map(BlendMode.toString), [
    ...['normal', 'normal', 'hardlight', 'unknown', 'unknown'],
  ]);
});
