/*
 * Checks that constructors can run on an object that already exists, and run again, without losing
 * what was set before. `blank` makes the object, the test assigns values, and each `construct`
 * then continues on it through `existingOr` in the root class.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define, type int } from '../../../kernel/asc';
import { blank, construct, existingOr, resetFields } from './construct';

/** The root of a class family whose objects can be placed before their constructors run. */
class Shown {
  declare name: string | null;
  declare __parent: Shown | null;
  constructor() {
    // biome-ignore lint/correctness/noConstructorReturn: derived constructors then continue on the existing object
    return existingOr(this, new.target);
  }
  static {
    define(this, 'test::Shown', { defaults: { name: null, __parent: null } });
  }
}
class Crate extends Shown {
  /**
   * Only declared, so running the constructor again leaves `body` alone, whereas the initialiser
   * of `life` sets 3 each time.
   */
  declare body: Shown | null;
  life: int = 3;
  static {
    define(this, 'test::Crate', { defaults: { body: null } });
  }
}

test('an object can be placed before its constructors run, and a pool can run them again', () => {
  const c = blank(Crate, Shown);
  const body = new Shown();
  c.name = 'crate';
  c.__parent = new Shown();
  c.body = body;
  construct(c);
  assert.ok(c.body === body && c.name === 'crate' && c.life === 3);
  c.life = -2;
  (c as unknown as { extra: number }).extra = 1;
  construct(c);
  assert.ok(c.life === 3 && c.body === body);
  assert.notEqual(new Crate(), c);
  const parent = c.__parent;
  // Keeps `__parent` because of its underscore. `extra` is undeclared and has no default, so it is
  // deleted.
  resetFields(c, (name) => name.startsWith('_'));
  construct(c);
  assert.ok(c.body === null && c.life === 3 && c.name === null && c.__parent === parent && !('extra' in c));
});
