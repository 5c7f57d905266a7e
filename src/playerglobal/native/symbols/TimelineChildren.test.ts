/*
 * Checks that the children of a clip follow its timeline while constructors, listeners and game
 * code interfere. `play` builds a small film in memory, gives it to a clip, stops the clip and
 * puts it on the fake stage, which is set up anew before each test. The tests then step through
 * the frames, change children in between as game code would, and compare identity, order, settings
 * and the properties named after instances. The direction of a step matters: going back resets
 * settings that going forwards keeps.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { FakeStage } from '../../../../tools/testing/fakes/stage';
import {
  clip,
  film,
  label,
  move,
  place,
  remove,
  runFrames,
  square,
  startFrames,
} from '../../../../tools/testing/fakes/timelines';
import { classInfo, define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { Shape } from '../../display/Shape';
import { BlurFilter } from '../../filters/BlurFilter';
import { FilterBlur } from '../format/swf/data/filters/filters';
import { SWFColorTransform } from '../format/swf/data/SWFColorTransform';
import { FilmMovieClip } from './FilmMovieClip';
import './FilmShape';

let stage: FakeStage;
beforeEach(() => {
  stage = startFrames();
});
type Film = Parameters<typeof film>;
/**
 * Lets a test read a placed child as a property under its instance name, such as `root.hero`.
 */
type Named = FilmMovieClip & Record<string, FilmMovieClip>;
/**
 * Returns a clip that plays a new film with these frames. In the film, the characters 1 and 2 are squares, and 3 is a
 * clip of one frame with a square.
 */
function play(frames: Film[1], definitions: Film[0] = [], classes?: Film[2]): Named {
  const root = new FilmMovieClip() as Named;
  const all = [square(1), square(2), clip(3, [place(1, 1, { instanceName: 'skin' })]), ...definitions];
  root.constructFromTag(film(all, frames, classes));
  // The clip stays on frame 1, so a test chooses each further frame itself, with `gotoAndStop` or
  // after `play`.
  root.stop();
  stage.addChild(root);
  return root;
}
const childrenOf = (c: FilmMovieClip): (DisplayObject | null)[] =>
  Array.from({ length: c.numChildren }, (_, i) => c.getChildAt(i));

test('a symbol has its position, name and parent before its constructor runs, and gets "added" afterwards', () => {
  const log: string[] = [];
  class Hero extends FilmMovieClip {
    declare gun: FilmMovieClip | null;
    constructor() {
      super();
      // The square at depth 4 has index 0, so the hero reports index 1 of 2: it is already in the
      // list of children. `gun` is set because `super()` has placed the hero's own children by
      // then.
      log.push(
        `${this.name} at ${this.x}, ${this.parent?.getChildIndex(this)} of ${this.parent?.numChildren}, ${!!this.gun}`,
      );
      assert.equal((this.parent as Named).hero, this);
      for (const type of ['added', 'addedToStage']) this.addEventListener(type, () => log.push(type));
      // Thrown after the listeners are registered. The log must still get both events, so an error
      // in a constructor must not stop the placing of the child.
      throw new Error('a constructor of the game');
    }
    static {
      define(this, 'symbols.frames::Hero', { defaults: { gun: null } });
    }
  }
  const root = play(
    [[place(4, 1)], [place(9, 5, { instanceName: 'hero', x: 30 })], [remove(9)]],
    [clip(5, [place(1, 3, { instanceName: 'gun' })])],
    { 5: 'symbols.frames.Hero' },
  );
  root.gotoAndStop(2);
  assert.deepEqual(log, ['hero at 30, 1 of 2, true', 'added', 'addedToStage']);
  assert.ok(root.hero instanceof Hero && root.getChildAt(1) === root.hero);
  // The listener compares with `root.hero`, so the property must still be set during "removed".
  // `remove` clears it with `forgetName` afterwards, which the second value of the last assertion
  // shows.
  root.addEventListener('removed', ({ target }) => log.push(`removed ${target === root.hero}`));
  root.gotoAndStop(3);
  assert.deepEqual([log.pop(), 'hero' in root], ['removed true', false]);
});

test('a child that the timeline removes and places again is the same object in its initial state', () => {
  let made = 0;
  let scriptRuns = 0;
  class Mine extends FilmMovieClip {
    declare skin: DisplayObject | null;
    life = 3;
    constructor() {
      super();
      // Counts runs of the constructor, not objects. Reuse runs it again on the same object, so
      // the count is 1 after the first use and 2 after the second.
      made++;
      this.addEventListener('enterFrame', () => {});
      this.addFrameScript(0, () => scriptRuns++);
    }
    static {
      define(this, 'symbols.frames::Mine', { defaults: { skin: null } });
    }
  }
  const root = play(
    [[place(1, 5, { instanceName: 'mine', x: 10 })], [remove(1)], [place(1, 5, { instanceName: 'again' })]],
    [clip(5, [place(1, 3, { instanceName: 'skin' })], [remove(1)])],
    { 5: 'symbols.frames.Mine' },
  );
  const mine = root.mine as Mine & { note?: string };
  const skin = mine.skin as FilmMovieClip;
  mine.life = 0;
  mine.note = 'mine';
  mine.x = 99;
  mine.alpha = 0;
  mine.visible = false;
  mine.buttonMode = true;
  mine.blendMode = 'add';
  mine.addChild(new Shape());
  mine.graphics.beginFill(0);
  mine.graphics.drawRect(0, 0, 99, 99);
  // Frame 2 of this clip removes its `skin`, so the reuse must also bring back a child that was
  // gone when the clip was removed.
  mine.gotoAndStop(2);
  assert.equal(mine.skin, null);
  root.gotoAndStop(2);
  assert.ok(!('mine' in root) && root.numChildren === 0 && !mine.hasEventListener('enterFrame') && made === 1);
  mine.gotoAndStop(1); // game code that still refers to the removed clip may go on changing it
  skin.alpha = 0;
  root.gotoAndStop(3);
  assert.equal(root.again, mine);
  // The tag in frame 3 gives no position, so `x` is 0, neither the 99 set here nor the 10 of the
  // first tag. `life` is 3 again because the field initializer runs again, while `note`, which no
  // constructor sets, must be deleted.
  assert.deepEqual(
    [made, mine.life, mine.note, mine.x, mine.alpha, mine.visible, mine.buttonMode, mine.blendMode, mine.currentFrame],
    [2, 3, undefined, 0, 1, true, false, 'normal', 1],
  );
  assert.ok(skin.alpha === 1 && mine.skin === skin && mine.numChildren === 1 && mine.isPlaying && !('note' in mine));
  // The rectangle of 99 pixels in the clip's own graphics and the added shape are gone, which
  // leaves the square of 10 pixels.
  assert.equal(mine.width, 10);
  assert.ok((skin as Named).skin instanceof Shape);
  scriptRuns = 0;
  runFrames();
  assert.equal(scriptRuns, 1, 'the frame script of the first use is gone');
});

test('filter objects are kept while the frames of the film repeat the same filters', () => {
  const blur = Object.assign(new FilterBlur(), { blurX: 4, blurY: 2, passes: 3 });
  // Both the placing tag and the move in frame 3 use this one list.
  const filtered = { filterList: [blur] };
  const root = play([
    [place(1, 3, { instanceName: 'box', ...filtered })],
    [move(1, { x: 5 })],
    [move(1, filtered)],
    [move(1, { filterList: [] })],
  ]);
  const box = root.box!;
  const [filter] = box.filters;
  assert.ok(filter instanceof BlurFilter);
  assert.equal(filter.__getHash(), '4,2,3');
  // Frame 2 gives no filter list and frame 3 repeats the same one. In both cases the `BlurFilter`
  // object must stay the same, not just an equal one.
  for (const frame of [2, 3]) {
    root.gotoAndStop(frame);
    assert.equal(box.filters[0], filter);
  }
  // An empty list removes the filters, unlike a missing list, which keeps them.
  root.gotoAndStop(4);
  assert.deepEqual(box.filters, []);
});

test('a clip whose data ends before its first frame is complete has this one frame', () => {
  const [drawing, nothing] = [clip(5), clip(6)];
  // These tags are pushed after `clip` has built the symbol, so no end of a frame follows them.
  // Clip 5 still has to show both children, and clip 6, which gets no tags, still counts one
  // frame.
  drawing._tags.push(place(1, 1), place(2, 2));
  const root = play([[place(1, 5), place(2, 6)]], [drawing, nothing]);
  const counts = (childrenOf(root) as FilmMovieClip[]).map((c) => [c.numChildren, c.totalFrames]);
  assert.deepEqual(counts, [
    [2, 1],
    [0, 1],
  ]);
});

test('a clip counts the frames of all clips around it, because it plays off the stage for that long', () => {
  const root = play([[place(1, 5)], [], [], []], [clip(5, [place(1, 3)], [remove(1)])]);
  const inner = root.getChildAt(0) as FilmMovieClip;
  const innermost = inner.getChildAt(0) as FilmMovieClip;
  const rounds = [root, inner, innermost].map((o) => o.__internal._concatenatedTotalFrames);
  // The root has 4 frames. The inner clip adds its own 2, which makes 6, and the innermost adds 1,
  // which makes 7.
  assert.deepEqual(rounds, [4, 2 + 4, 1 + 2 + 4]);
});

test('of several removed children, the one that the same tag has placed before is reused first', () => {
  const root = play([
    [place(1, 3, { instanceName: 'a' }), place(2, 3, { instanceName: 'b' })],
    [remove(1), remove(2)],
  ]);
  const { a, b } = root;
  // Both children have character 3, so they are stored in one list, as `a`, `b`. Without the
  // search for the same placing tag, `reuse` would take the last one, `b`, for depth 1, and the
  // two would swap.
  for (let i = 0; i < 3; i++) {
    root.gotoAndStop(2);
    root.gotoAndStop(1);
    assert.ok(root.a === a && root.b === b);
  }
});

test('a masking layer masks all children up to its clip depth, also those that game code has added', () => {
  const depths = [1, 2, 3, 5, 6];
  const inner = [place(3, 1, { clipDepth: 4 }), place(4, 1)];
  const root = play([
    depths.map((depth) => place(depth, 1, depth === 2 ? { clipDepth: 5 } : {})),
    [remove(2)],
    [remove(3), place(2, 1, { clipDepth: 5 }), ...inner],
  ]);
  // Gives the index of the mask of each child, or -1 for a child without a mask.
  const masks = () =>
    childrenOf(root).map((child) => childrenOf(root).indexOf(child?.__internal.__mask?.__external ?? null));
  assert.deepEqual(masks(), [-1, -1, 1, 1, -1]);
  // Index 4 lies between the children of depths 5 and 6. The mask at index 1 reaches up to depth
  // 5, so the new shape falls inside the masked range.
  const mine = root.addChildAt(new Shape(), 4);
  assert.deepEqual(masks(), [-1, -1, 1, 1, 1, -1]);
  root.gotoAndStop(2);
  assert.deepEqual(masks(), [-1, -1, -1, -1, -1]);
  assert.equal(mine.__internal.__mask, null, 'the child that game code has added is no longer masked, either');
  root.removeChild(mine);
  // The depths are now 1 to 6. The inner mask at depth 3 ends at depth 4, so for depth 5
  // `findMask` goes back past it to the outer mask at index 1.
  root.gotoAndStop(3);
  assert.deepEqual(masks(), [-1, -1, 1, 2, 1, -1], 'the inner mask ends before the outer one');
});

test('a new frame respects children that game code has added, and restores those that it has removed', () => {
  const root = play([
    [place(2, 1, { instanceName: 'a' }), place(4, 1, { instanceName: 'b' })],
    [place(1, 2, { instanceName: 'low' }), place(5, 2, { instanceName: 'high' })],
    [remove(1)],
    [remove(2), remove(4), remove(5)],
  ]);
  const mine = new Shape();
  // The children are now `a`, `mine`, `b`. Frame 2 puts `low` below them, and `mine` has to keep
  // index 1, so `a` moves above it.
  root.addChildAt(mine, 1);
  const order = () => childrenOf(root).map((child) => (child === mine ? 'mine' : child?.name));
  root.gotoAndStop(2);
  assert.deepEqual(order(), ['low', 'mine', 'a', 'b', 'high'], 'an added child keeps its index');
  const { a, b } = root;
  root.removeChild(a!);
  root.gotoAndStop(3);
  assert.ok(root.a === a && a?.parent === root, 'a removed child is added again');
  const other = new FilmMovieClip();
  // Unlike `a`, which had no parent after its removal, `b` now belongs to another clip. The
  // timeline must not take it back, so it makes a new one when it goes back.
  other.addChild(b!);
  root.gotoAndStop(2);
  assert.ok(
    b?.parent === other && root.b !== b && root.b?.parent === root,
    'when the clip goes back, a child that was moved to another parent is replaced',
  );
  // The old `b` stays in `other` although the film removes depth 4. In the clip, `mine` is the one
  // child left.
  root.gotoAndStop(4);
  assert.ok(root.numChildren === 1 && b.parent === other);
});

test('a child that game code moved to another parent is replaced when the clip restarts, even without changes', () => {
  const root = play([[place(1, 1, { instanceName: 'a' })], []]);
  const { a } = root;
  new FilmMovieClip().addChild(a!);
  // Frame 2 has no tags, so it shows the same objects as frame 1. Going forwards leaves the moved
  // child alone; when the clip goes back, `hasLostChild` forces a check although the film has
  // changed nothing.
  root.gotoAndStop(2);
  root.gotoAndStop(1);
  assert.ok(root.a && root.a !== a && root.numChildren === 1);
});

test("of two children with the same name, the clip's property holds the upper one until that is removed", () => {
  const root = play([
    [place(1, 1, { instanceName: 'a' }), place(2, 1, { instanceName: 'a' })],
    [move(1, { x: 5 })],
    [move(2, { instanceName: 'b' })],
    [move(2, { instanceName: 'a' })],
    [remove(2)],
  ]);
  const [lower, upper] = childrenOf(root);
  // Frame 2 changes the lower child, which must not take the property from the upper one. In frame
  // 3 the upper child becomes `b`, so `a` falls to the lower one, and frame 4 reverses this.
  for (const [frame, a, b] of [
    [2, upper, undefined],
    [3, lower, upper],
    [4, upper, undefined],
    [5, lower, undefined],
  ] as const) {
    root.gotoAndStop(frame);
    assert.ok(root.a === a && root.b === b, `frame ${frame}`);
  }
});

test('the film moves a child until game code does, and again once the child is renamed or the clip goes back', () => {
  const root = play([
    [place(1, 1, { instanceName: 'a' }), place(2, 1, { instanceName: 'b', x: 5 })],
    [move(1, { x: 20, scale: 2 }), move(2, { x: 20 })],
    [move(1, { x: 30 }), move(2, { x: 30 })],
    [move(2, { instanceName: 'c', x: 40 })],
  ]);
  const xs = () => childrenOf(root).map((child) => child?.x);
  const { a, b } = root as Required<Named>;
  root.gotoAndStop(2);
  assert.deepEqual([xs(), a?.scaleX], [[20, 20], 2]);
  // From here on game code controls the position of `b`, so the 30 of frame 3 is ignored and `x`
  // stays 7.
  b!.x = 7;
  root.gotoAndStop(3);
  assert.deepEqual(xs(), [30, 7]);
  root.gotoAndStop(4);
  // The new name in frame 4 gives the child back to the film, so its 40 applies. The property
  // under the old name must go.
  assert.ok(root.c === b && !('b' in root));
  assert.deepEqual(xs(), [30, 40]);
  root.gotoAndStop(1);
  assert.deepEqual([xs(), a?.scaleX], [[0, 5], 1], 'a child without a matrix is placed at the origin');
});

test('the film still moves a child after it has changed how the child looks', () => {
  const colorTransform = Object.assign(new SWFColorTransform(), { redMultiplier: 0.5 });
  const filterList = [new FilterBlur()];
  // The film sets a blend mode, a color transform and a filter on the first three children, and
  // none of these on the fourth. None of this may count as a change by game code, or the later
  // moves would be skipped.
  const root = play([
    [place(1, 1, { blendMode: 8 }), place(2, 1, { colorTransform }), place(3, 1, { filterList }), place(4, 1)],
    [1, 2, 3, 4].map((depth) => move(depth, { x: 30, blendMode: 3 })),
    [1, 2, 3, 4].map((depth) => move(depth, { x: 60 })),
  ]);
  for (const [frame, x] of [
    [2, 30],
    [3, 60],
  ] as const) {
    root.gotoAndStop(frame);
    // Frame 3 gives no blend mode, so the one from frame 2 stays.
    assert.deepEqual(
      childrenOf(root).map((child) => [child?.x, child?.blendMode]),
      Array(4).fill([x, 'multiply']),
    );
  }
});

test('the film no longer moves a child after the player has dragged it', () => {
  const root = play([[place(1, 3, { instanceName: 'handle' })], [move(1, { x: 30 })], [move(1, { x: 60 })]]);
  const handle = root.handle!;
  handle.startDrag();
  handle.stopDrag();
  root.gotoAndStop(2);
  assert.equal(handle.x, 30, 'a press without a movement does not count as dragging');
  // The handle starts at 30 and is dragged by 12, so it stays at 42 and ignores the 60 of frame 3.
  handle.startDrag();
  stage.__canvasMouse.__setTo(12, 0);
  FilmMovieClip.__updateDragObject(false);
  handle.stopDrag();
  root.gotoAndStop(3);
  assert.equal(handle.x, 42);
});

test('a child that was placed anew in a skipped frame loses its old settings', () => {
  const root = play([
    [place(1, 1, { instanceName: 'old', x: 5, blendMode: 8 })],
    [remove(1), place(1, 1)],
    [place(2, 1)],
  ]);
  const [child] = childrenOf(root);
  // Skips frame 2, where the same character is placed again at the same depth. The object
  // therefore stays, but its placing tag differs, so `change` resets what the new tag doesn't
  // give: `x` goes from 5 to 0, and the blend mode and the name are lost.
  root.gotoAndStop(3);
  assert.deepEqual(
    [childrenOf(root)[0] === child, child?.x, child?.blendMode, 'old' in root],
    [true, 0, 'normal', false],
  );
});

test('if the constructor of a child moves its parent clip to another frame, that frame is shown', () => {
  // biome-ignore lint/correctness/noUnusedVariables: the film names it
  class Gate extends FilmMovieClip {
    constructor() {
      super();
      // Runs while the update to frame 2 is still placing children. It starts a newer update, and
      // the older one must then stop without touching the children again.
      (this.parent as FilmMovieClip).gotoAndStop(3);
    }
    static {
      define(this, 'symbols.frames::Gate');
    }
  }
  const root = play(
    [[], [place(1, 1), place(2, 5), place(3, 1)], [remove(2), place(4, 2, { instanceName: 'end' })]],
    [clip(5, [])],
    { 5: 'symbols.frames.Gate' },
  );
  root.gotoAndStop(2);
  // Frame 3 contains depths 1, 3 and 4, so there are three children and `end` has index 2.
  assert.deepEqual([root.currentFrame, root.numChildren, root.getChildAt(2)], [3, 3, root.end]);
  // Frame 3 changes nothing here, and the gate interrupts the update before depth 2 is placed.
  // Because `isIncomplete` is still true, the newer update checks the children anyway; otherwise
  // the second one would stay missing.
  const same = play([[], [place(1, 5), place(2, 1)], []], [clip(5, [])], { 5: 'symbols.frames.Gate' });
  same.gotoAndStop(2);
  assert.deepEqual([same.currentFrame, same.numChildren], [3, 2], 'also if both frames show the same objects');
});

test('a child has the type that its parent declares for its name; names of engine members create no property', (t) => {
  const logged = t.mock.method(console, 'log', () => {}).mock;
  class Wheel extends FilmMovieClip {
    static {
      define(this, 'symbols.frames::Wheel');
    }
  }
  class Other extends FilmMovieClip {
    static {
      define(this, 'symbols.frames::Other');
    }
  }
  class Cart extends FilmMovieClip {
    declare wheel: Wheel | null;
    static {
      define(this, 'symbols.frames::Cart', { defaults: { wheel: null } });
    }
  }
  // Declares that `wheel` of `Cart` holds a `Wheel`. The film links character 6 to `Other`, so the
  // declared type has to win for this name, while `free` has no entry and becomes an `Other`.
  const member = { n: 'wheel', b: 'symbols.frames::Cart', t: 'symbols.frames::Wheel' };
  classInfo.set('symbols.frames::Cart', { fa: { tr: { v: [member] } } });
  const names = ['wheel', 'free', 'stage', 'constructor', '__proto__', '__internal'];
  const placed = names.map((instanceName, i) => place(i + 1, 6, { instanceName }));
  const root = play([[place(1, 5, { instanceName: 'cart' })]], [clip(5, placed), clip(6, [])], {
    5: 'symbols.frames.Cart',
    6: 'symbols.frames.Other',
  });
  const cart = root.cart as unknown as Cart & { free: FilmMovieClip };
  // Depths follow the order of `names`, so index 5 is the child called `__internal`. It is placed
  // and keeps its name, though the clip gets no property for it.
  assert.equal(cart.getChildAt(5)?.name, '__internal');
  assert.ok(cart.wheel instanceof Wheel && cart.free instanceof Other && cart.getChildByName('stage') instanceof Other);
  assert.ok(cart.stage === (stage as object) && cart.constructor === Cart);
  assert.ok(logged.calls.some(({ arguments: [text] }) => /Other doesn't extend .*frames::Wheel$/.test(text)));
});

test('frames that show the same cause no drawing', () => {
  const root = play([[place(1, 1), place(2, 3)], [], [label('x')], [move(1, { x: 5 })]]);
  root.play();
  stage.validate();
  stage.validate();
  // Reaches frame 3 by way of an empty frame and one with a label. Neither changes an object, so
  // `validate` has nothing to draw and returns null. The move in frame 4 then causes a drawing.
  runFrames(2);
  assert.equal(stage.validate(), null);
  runFrames();
  assert.ok(stage.validate());
});

test('a clip that game code puts back on the stage after its timeline removed it renews its children', () => {
  let made = 0;
  class Skin extends FilmMovieClip {
    constructor() {
      super();
      made++;
    }
  }
  define(Skin, 'symbols.frames::Skin');
  const root = play(
    [[place(1, 5, { instanceName: 'hero' })], [remove(1)]],
    [clip(5, [place(1, 6)], [move(1, { x: 5 })], [move(1, { x: 9 })]), clip(6, [place(1, 1)])],
    { 6: 'symbols.frames.Skin' },
  );
  const hero = root.hero!;
  root.gotoAndStop(2);
  // Adding the hero doesn't renew its child, so the count stays 1. The next change of frame does:
  // `change` finds the child unloaded and runs its constructor again. By frame 3 it is no longer
  // unloaded, so it is just moved.
  stage.addChild(hero);
  assert.equal(made, 1);
  hero.gotoAndStop(2);
  assert.deepEqual([made, hero.getChildAt(0)?.x], [2, 5]);
  hero.gotoAndStop(3);
  assert.deepEqual([made, hero.getChildAt(0)?.x], [2, 9]);
});

test('a reused clip has all its children in their initial state, also those that game code had removed', () => {
  const root = play(
    [[place(1, 5, { instanceName: 'hero' })], [remove(1)], [place(1, 5, { instanceName: 'hero' })]],
    [clip(5, [place(1, 3, { instanceName: 'arm' }), place(2, 3, { instanceName: 'gun' })])],
  );
  const { hero } = root;
  const { arm, gun } = hero as Named;
  const ground = new FilmMovieClip();
  ground.addChild(gun!);
  arm!.alpha = 0;
  // The arm has no parent when the hero is removed, so unloading the hero doesn't reach it.
  // `renew` unloads it later, which makes the next update restore its initial `alpha` of 1.
  hero?.removeChild(arm!);
  // Properties that game code has attached must not survive the reuse, whatever their names.
  Object.assign(hero!, { foe: ground, _foe: ground });
  root.gotoAndStop(2);
  root.gotoAndStop(3);
  assert.equal(root.hero, hero);
  assert.deepEqual([arm?.parent, arm?.alpha, gun?.parent], [hero, 1, ground]);
  assert.ok(!('foe' in hero!) && !('_foe' in hero!));
  // The first gun still belongs to `ground`, so the reused hero gets a new one.
  const { gun: another } = hero as Named;
  assert.ok(another !== gun && another?.parent === hero);
});
