/*
 * Checks how the symbols of a film become objects: which class is chosen for a character id or an
 * exported name, what state an object has when its constructor runs, and which symbol an object
 * created with plain `new` shows. The tests build small films in memory, with a table that links
 * character ids to class names. The table writes these names with dots while `define` registers
 * them with `::`, and lookups have to match the two.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clip, film, place, square, startFrames } from '../../../../tools/testing/fakes/timelines';
import { className, define, is } from '../../../kernel/asc';
import { Bitmap } from '../../display/Bitmap';
import { LoaderInfo } from '../../display/LoaderInfo';
import { MovieClip } from '../../display/MovieClip';
import { FilmBitmap } from './FilmBitmap';
import { FilmMovieClip } from './FilmMovieClip';
import { FilmShape } from './FilmShape';
import { FilmSprite } from './FilmSprite';
import { getDisplayObjectConstructor } from './linkage';
import { createRoot, createSymbol, getDisplayObjectConstructorPublicAPI, proxyDefinition } from './symbolFactory';

test('the root of a film has its parent, children and loader info before its constructor runs', () => {
  const stage = startFrames();
  const log: string[] = [];
  class Root extends FilmMovieClip {
    _root: FilmMovieClip | null = null; // many games declare a field of this name
    constructor() {
      super();
      // Runs inside `createRoot`, so it can read `info`, which is declared after the class. Only
      // four letters of the name are logged, because the number behind them depends on how many
      // roots exist already.
      log.push(`${this.name?.slice(0, 4)} ${this.parent === stage} ${this.numChildren} ${info.content === this}`);
      this.addEventListener('addedToStage', () => log.push('on the stage'));
    }
    static {
      define(this, 'symbols.factory::Root');
    }
  }
  const swf = film([square(1)], [[place(1, 1)]], { 0: 'symbols.factory.Root' });
  const info = new LoaderInfo();
  const type = getDisplayObjectConstructor(swf, 0);
  assert.equal(type, Root);
  const root = createRoot(Root, swf, stage, 0, info);
  assert.deepEqual(log, ['root true 1 true', 'on the stage']);
  // `root.root` can't rely on the `_root` field above: its initialiser runs after `super()` has
  // returned, and sets it to null.
  assert.ok(root.loaderInfo === info && root.root === root);
});

test('a clip is a `Sprite` for `instanceof` and for declared types, and every bitmap is a `Bitmap`', () => {
  class Door extends FilmMovieClip {
    static {
      define(this, 'symbols.factory::Door');
    }
  }
  const swf = film([clip(4, [])], [[]], { 4: 'symbols.factory.Door' });
  const classFor = (declared: typeof FilmSprite) => getDisplayObjectConstructor(swf, 4, className(declared)!);
  assert.deepEqual([FilmSprite, FilmMovieClip].map(classFor), [Door, Door]);
  const door = new Door();
  assert.ok(
    door instanceof FilmSprite && is(door, FilmSprite) && door instanceof FilmMovieClip && door instanceof Door,
  );
  assert.ok(!(new FilmSprite() instanceof FilmMovieClip) && !(new FilmMovieClip() instanceof Door));
  assert.ok(new Bitmap() instanceof FilmBitmap);
});

test('symbols are created by name, and each film gets its own version of a shared class', () => {
  class Mine extends FilmMovieClip {
    static {
      define(this, 'symbols.factory::Mine');
    }
  }
  class Plain extends MovieClip {
    static {
      define(this, 'symbols.factory::Plain');
    }
  }
  // Symbol 4 has a class in both films, 5 names a class that nobody defines and falls back to
  // `FilmMovieClip`, and 1 is a shape linked to a movie clip class, which is still used.
  const names = { 4: 'symbols.factory.Mine', 5: 'symbols.factory.Gone', 1: 'symbols.factory.Plain' };
  const first = film([square(1), clip(4, []), clip(5, [])], [[]], names);
  const second = film([square(1), clip(4, [], [])], [[]], names);
  assert.ok(createSymbol(first, 'symbols.factory::Mine') instanceof Mine);
  assert.equal(createSymbol(first, 'symbols.factory.Gone')?.constructor, FilmMovieClip);
  assert.equal(createSymbol(first, 'Nobody'), null);
  assert.equal(getDisplayObjectConstructor(first, 99), null);
  assert.equal(getDisplayObjectConstructor(first, 1), Plain);

  const frames = (definition: unknown) => new (definition as typeof Mine)().totalFrames;
  // `Mine` itself shows the clip of the first film, with one frame. The second film gets another
  // class, whose clip has two frames but which still passes `instanceof Mine`.
  assert.equal(proxyDefinition(first.uid, Mine), Mine);
  const other = proxyDefinition(second.uid, Mine);
  assert.deepEqual([frames(Mine), frames(other)], [1, 2], 'each film has its own clip of that name');
  assert.ok(new (other as typeof Mine)() instanceof Mine);
  assert.equal(proxyDefinition(second.uid, Date), Date);

  // No class is linked to this square, so the result extends `FilmShape`. The width of 10 shows
  // that `new` without arguments finds the symbol.
  const Square = getDisplayObjectConstructorPublicAPI(film([square(1)], [[]]), 1)!;
  assert.ok(new Square() instanceof FilmShape && new Square().width === 10);
});
