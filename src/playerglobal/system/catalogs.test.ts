/*
 * Checks how catalogs collect names from roots and when a later root may replace a class. Both
 * tests fill the shared `catalogInfo` first, because `map` ignores roots without an entry there.
 * New catalogs keep the tests apart.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define, definition } from '../../kernel/asc';
import { catalog, catalogInfo } from './catalogs';

test('a catalog has the names of the roots that were added to it', () => {
  catalogInfo.set('global', ['flash.nothing::Thing', 'TypeError']);
  const [a, b] = [catalog.new(), catalog.new()];
  catalog.map(a, 'global');
  // Mapping the same root again must not list its names twice.
  catalog.map(a, 'global');
  assert.deepEqual(catalog.names(a), ['flash.nothing::Thing', 'TypeError']);
  assert.equal(catalog.get(a, 'TypeError'), definition('TypeError'));
  // The name is listed but nothing is defined under it, hence null. The catalog without roots
  // below gives undefined.
  assert.equal(catalog.get(a, 'flash.nothing.Thing'), null);
  assert.equal(catalog.get(b, 'TypeError'), undefined);
  catalogInfo.set('hash of a film', ['TypeError']);
  catalog.map(b, 'hash of a film');
  assert.deepEqual([catalog.names(b), catalog.get(b, 'TypeError')], [['TypeError'], definition('TypeError')]);
});

test('a class of a film is replaced once the film is unloaded', () => {
  const hash = `__${'a'.repeat(32)}`;
  class Old {
    static {
      define(this, `${hash}.game::Hero`);
    }
  }
  class New {
    static {
      define(this, 'game::Hero');
    }
  }
  for (const root of [hash, 'first', 'second']) catalogInfo.set(root, ['game::Hero']);
  const name = catalog.new();
  catalog.map(name, hash);
  assert.equal(catalog.get(name, 'game.Hero'), Old);
  catalog.map(name, 'first', (film) => film === hash);
  assert.equal(catalog.get(name, 'game.Hero'), Old);
  // Needs a root that wasn't mapped yet, because `map` skips known ones before it asks about the
  // film.
  catalog.map(name, 'second', () => false);
  assert.equal(catalog.get(name, 'game.Hero'), New);
});
