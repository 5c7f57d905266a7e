/*
 * Plays small films built from lists of frames and checks the playhead, the frame scripts and the
 * suspension of clips off the stage. `film` takes the symbols, the frames of the main timeline and
 * the class names by symbol id; `place` takes a depth and a symbol id. `runFrames` advances the
 * time, and `playingClips` tells which clips are still advanced. A suspended clip has to look as
 * if it had never paused, so the expected frames are computed from the total number of frames run.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { FakeStage } from '../../../../tools/testing/fakes/stage';
import {
  clip,
  film,
  label,
  place,
  playingClips,
  remove,
  runFrames,
  square,
  startFrames,
} from '../../../../tools/testing/fakes/timelines';
import { define } from '../../../kernel/asc';
import { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { MovieClip } from '../../display/MovieClip';
import { SimpleButton } from '../../display/SimpleButton';
import { MouseEvent } from '../../events/inputEvents';
import { Point } from '../../geom/Point';
import { drawObject } from '../display/painting';
import { FilmMovieClip } from './FilmMovieClip';
import './FilmShape';
import { FilmSprite } from './FilmSprite';

let stage: FakeStage;
beforeEach(() => {
  stage = startFrames();
});
/**
 * Creates a separate array for each frame.
 */
const empty = (count: number) => Array.from({ length: count }, () => []);
/** Returns a clip that plays a new film with these frames. */
const play = (...frames: Parameters<typeof film>[1][number][]): FilmMovieClip => {
  const root = new FilmMovieClip();
  root.constructFromTag(film([square(1)], frames));
  return root;
};

test('the playhead advances in a loop, and jumps to frame numbers and labels', () => {
  const c = play([label('start')], [label('a'), label('b')], [], []);
  stage.addChild(c);
  const heads: number[] = [];
  for (let i = 0; i < 5; i++) {
    heads.push(c.currentFrame);
    runFrames();
  }
  assert.deepEqual(heads, [1, 2, 3, 4, 1]);
  const at = (frame: unknown) => {
    c.gotoAndStop(frame);
    return [c.currentFrame, c.currentFrameLabel, c.currentLabel];
  };
  // Frame 2 has two labels: `currentFrameLabel` gives the first of them, `currentLabel` the last.
  assert.deepEqual(at('a'), [2, 'a', 'b']);
  // A text of digits counts as a frame number. Frame 3 has no label of its own, so `currentLabel`
  // still gives the one before it.
  assert.deepEqual(at('3'), [3, null, 'b']);
  assert.deepEqual(at(0), [1, 'start', 'start']);
  assert.deepEqual(at(99), [4, null, 'b']);
  assert.throws(() => c.gotoAndStop('none'), { errorID: 2109, message: 'Frame label none not found.' });
  // Labels must not be looked up in a way that finds inherited members of objects, such as
  // `constructor`.
  assert.throws(() => c.gotoAndStop('constructor'), { errorID: 2109 });
  c.nextFrame();
  assert.equal(c.currentFrame, 4);
  c.prevFrame();
  runFrames();
  assert.deepEqual([c.currentFrame, c.isPlaying, playingClips().length], [3, false, 0]);
  assert.deepEqual(
    c.currentLabels.map(({ name, frame }) => [name, frame]),
    [
      ['start', 1],
      ['a', 2],
      ['b', 2],
    ],
  );
});

test('a clip of one frame never plays, and runs its frame script once, but not if it is added after that frame', () => {
  const [c, late] = [play([]), play([])];
  let runs = 0;
  c.addFrameScript(0, () => runs++);
  c.play();
  runFrames();
  // The first frame of `late` has already passed, so this script has missed its only chance to
  // run.
  late.addFrameScript(0, () => runs++);
  runFrames(2);
  assert.ok(!c.isPlaying && runs === 1 && c.currentFrame === 1);
});

test('a clip that appears because of a frame script obeys the stop on its own first frame, also on a slow page', () => {
  class Page extends FilmMovieClip {
    static {
      // Names the inherited method `stop` as the script of frame 1. The clip has three frames, so
      // it would move on if that script came too late.
      define(this, 'test::Page', { frames: { 1: 'stop' } });
    }
  }
  const root = new FilmMovieClip();
  root.constructFromTag(film([square(1), clip(2, [place(1, 1)], [], [])], [[], [place(1, 2)]], { 2: 'test.Page' }));
  stage.addChild(root);
  root.addFrameScript(0, () => root.gotoAndStop(2));
  runFrames(2, 2);
  const page = root.getChildAt(0) as Page;
  assert.deepEqual([page instanceof Page, page.currentFrame, page.isPlaying], [true, 1, false]);
});

test('a clip that is placed at another depth starts at its first frame, whether it is created or reused', () => {
  const root = new FilmMovieClip();
  root.constructFromTag(
    film([clip(2, [], [], [], [])], [[place(1, 2)], [remove(1), place(2, 2)], [remove(2), place(1, 2)]]),
  );
  stage.addChild(root);
  const heads: (number | undefined)[] = [];
  for (let i = 0; i < 6; i++) {
    heads.push((root.getChildAt(0) as FilmMovieClip).currentFrame);
    runFrames();
  }
  // The single 2 comes from the loop: the third frame and the first one both have the clip at
  // depth 1, so it plays on there instead of starting again.
  assert.deepEqual(heads, [1, 1, 1, 2, 1, 1]);
});

test('frame scripts run when their frame is reached; those that jump elsewhere are completed first', () => {
  const c = play(...empty(5));
  stage.addChild(c);
  const log: string[] = [];
  const say = (text: string) => () => log.push(text);
  // The indexes count from 0. Frame 2 gets two scripts, and the second still runs after the first
  // has jumped to frame 4.
  c.addFrameScript(
    0,
    say('1'),
    1,
    () => c.gotoAndPlay(4),
    1,
    say('2 goes on'),
    3,
    say('4'),
    4,
    () => {
      log.push('5 fails');
      // The error skips the second script of frame 5, but the clip plays on to frame 1. Scripts at
      // the index -1 are ignored.
      throw new Error('a script of the game');
    },
    4,
    say('never'),
    -1,
    say('never'),
  );
  assert.deepEqual(log, []);
  runFrames();
  assert.deepEqual(
    log.splice(0),
    ['1', '2 goes on', '4'],
    'a clip that was created between two frames runs its first script before it advances',
  );
  runFrames(2);
  assert.deepEqual(log.splice(0), ['5 fails', '1']);
  c.gotoAndStop(99);
  c.gotoAndStop(1);
  assert.deepEqual(log.splice(0), ['1'], 'a frame number past the end skips the scripts of the last frame');
  // The playhead is already at frame 1, so nothing runs.
  c.gotoAndStop(1);
  assert.deepEqual(log, []);
});

test('a class shows the clip of the same name, and its frame scripts run at their frames', () => {
  class Base extends FilmMovieClip {
    log: string[] = [];
    first(): void {
      this.log.push(`base ${this.currentFrame}`);
    }
    static {
      define(this, 'symbols.test::Base', { frames: { 1: 'first', 3: 'first' } });
    }
  }
  class Lamp extends Base {
    third(): void {
      this.log.push(`lamp ${this.currentFrame}`);
    }
    static {
      define(this, 'symbols.test::Lamp', { frames: { 3: 'third', 4: 'stop' } });
    }
  }
  class Shade extends Lamp {
    static {
      define(this, 'symbols.test::Shade');
    }
  }
  // Called only for its effect: it links the clips to the classes, which has to happen before the
  // first instance is created.
  film([clip(5, ...empty(4)), clip(6, [])], [[]], { 5: 'symbols.test.Lamp', 6: 'symbols.test.Base' });
  const lamp = new Shade();
  // `Shade` has no link of its own and takes the one of its nearest linked ancestor, `Lamp`:
  // symbol 5 with four frames.
  assert.deepEqual([lamp.totalFrames, lamp.__internal.__swfTagUID], [4, 5]);
  stage.addChild(lamp);
  runFrames(9);
  // At frame 3 the script of the subclass runs before the one of the base class.
  assert.deepEqual(lamp.log, ['base 1', 'lamp 3', 'base 3']);
  assert.ok(lamp.currentFrame === 4 && !lamp.isPlaying);
  assert.equal(new Base().totalFrames, 1);
});

test('off the stage, a clip is suspended after as many frames as it and its parent have, and resumes when used', () => {
  const root = new FilmMovieClip() as FilmMovieClip & { inner: FilmMovieClip };
  const inner = clip(7, [place(1, 1, { instanceName: 'early' })], ...empty(18), [remove(1)]);
  root.constructFromTag(film([square(1), inner], [[place(1, 7, { instanceName: 'inner' })], ...empty(9)]));
  const c = root.inner as FilmMovieClip & { early?: object; mine?: number };
  root.stop();
  c.mine = 5;
  const log: number[] = [];
  for (const frame of [10, 19]) c.addFrameScript(frame, () => log.push(frame));
  runFrames(29);
  // The inner clip has 20 frames and its parent 10, so it still plays after 29 frames and is
  // suspended after the 30th.
  assert.deepEqual([playingClips().length, log], [1, [10, 19]]);
  runFrames();
  assert.equal(playingClips().length, 0);
  runFrames(103);
  // The order matters: reading `mine`, a property that the test itself has added, is what resumes
  // the clip.
  assert.ok(c.mine === 5 && playingClips()[0] === c);
  // The clip has caught up on the frames it missed: 30 + 103 = 133, and 133 % 20 = 13, which is
  // frame 14.
  assert.equal(c.currentFrame, 1 + (133 % 20));
  runFrames(30);
  assert.equal(playingClips().length, 0);
  stage.addChild(root);
  assert.equal(c.currentFrame, 1 + (163 % 20));
  runFrames(60);
  assert.equal(playingClips().length, 1, 'a clip on the stage is never suspended');
});

/** Public members that don't depend on the frame that a clip has reached, or only on what it shows at present. */
const INDEPENDENT = new Set(
  (
    'constructor toString presetTag constructFromTag addFrameScript framesLoaded totalFrames nextScene prevScene ' +
    'mouseChildren tabChildren textSnapshot getObjectsUnderPoint areInaccessibleObjectsUnderPoint ' +
    'enabled trackAsMenu'
  ).split(' '),
);
test('a suspended clip resumes as soon as game code uses a member that depends on its frame', () => {
  const timeline = film([square(1)], [[place(2, 1)], ...empty(5), [place(1, 1)], ...empty(5)]);
  const suspended = () => {
    const c = new FilmMovieClip();
    c.constructFromTag(timeline);
    const child = c.getChildAt(0)!;
    runFrames(12);
    assert.equal(playingClips().length, 0);
    runFrames(6); // the child at depth 1 is on the stage by now, but the clip hasn't placed it yet
    return { c, child };
  };
  const classes = [FilmMovieClip, MovieClip, DisplayObjectContainer];
  // Takes the members from the prototypes, so a new public member is tested, too. If it doesn't
  // depend on the frame, it belongs in `INDEPENDENT`.
  const members = new Set(classes.flatMap(({ prototype }) => Object.getOwnPropertyNames(prototype)));
  for (const name of members) {
    if (name.startsWith('_') || INDEPENDENT.has(name)) continue;
    const { c, child } = suspended();
    const values: Record<string, unknown[]> = {
      addChildAt: [new FilmSprite(), 0],
      getChildAt: [0],
      getChildByName: ['none'],
      gotoAndPlay: [1],
      gotoAndStop: [1],
      removeChildAt: [0],
      setChildIndex: [child, 0],
      swapChildren: [child, child],
      swapChildrenAt: [0, 1],
    };
    // For a getter, this read is already the use. A method is called without its object, so it has
    // to be bound to the clip when it is read.
    const member = Reflect.get(c, name);
    if (typeof member === 'function') member(...(values[name] ?? [child]));
    assert.equal(playingClips()[0], c, name);
    // A clip that went on playing would break the check for zero playing clips in the next call of
    // `suspended`.
    c.__internal.__halt(true);
  }
  const { c, child } = suspended();
  c.removeChild(child);
  // Catching up has added the child at depth 1, and that is the one left.
  assert.deepEqual([c.numChildren, c.contains(child)], [1, false]);
});

test('a suspended clip resumes before its content is measured, hit or drawn, also inside another object', () => {
  const timeline = film([square(1)], [[place(2, 1)], ...empty(5), [place(1, 1, { x: 50 })], ...empty(5)]);
  const reads: Record<string, (o: FilmSprite) => unknown> = {
    width: (o) => o.width,
    getBounds: (o) => o.getBounds(null).width,
    // The second square covers 50 to 60, so the point is hit only once frame 7 has been applied.
    // The factor 60 gives hits the same expected value as widths.
    hitTestPoint: (o) => 60 * Number(o.hitTestPoint(55, 5)),
    getObjectsUnderPoint: (o) => 60 * o.getObjectsUnderPoint(new Point(55, 5)).length,
    draw: (o) => {
      drawObject(stage.context, o, null);
      return o.width;
    },
  };
  for (const [name, read] of Object.entries(reads))
    for (const isInside of [false, true]) {
      const c = new FilmMovieClip();
      c.constructFromTag(timeline);
      const o = isInside ? new FilmSprite() : c;
      if (isInside) o.addChild(c);
      runFrames(18);
      assert.equal(playingClips().length, 0);
      assert.equal(read(o), 60, name);
      assert.equal(playingClips()[0], c, name);
      c.__internal.__halt(true);
    }
});

test('moving a suspended clip, also by its container, runs none of its frame scripts', () => {
  const c = play(...empty(12));
  let runs = 0;
  for (let frame = 0; frame < 13; frame++) c.addFrameScript(frame, () => runs++);
  const inner = stage.addChild(new FilmSprite()) as FilmSprite;
  inner.addChild(c);
  runFrames(1);
  stage.validate();
  stage.removeChild(inner);
  runFrames(30);
  // The scripts did run while the clip was playing, so the count is compared with this value, not
  // with 0.
  const before = runs;
  assert.equal(playingClips().length, 0);
  inner.x = c.x = c.rotation = 5;
  c.alpha = 0.5;
  c.visible = false;
  assert.deepEqual([playingClips().length, runs], [0, before]);
});

test('off the stage, a clip that game code restarts is only suspended after it has reached its stop', () => {
  const c = play(...empty(12));
  let sounds = 0;
  c.addFrameScript(
    0,
    () => c.stop(),
    1,
    () => sounds++,
  );
  runFrames();
  // The waits grow from 5 to 32 frames, so some restarts come before the clip is back at the stop
  // on frame 1, and others after it.
  for (let i = 0; i < 10; i++) {
    c.gotoAndPlay(2);
    runFrames(5 + 3 * i);
  }
  assert.equal(sounds, 10);
  runFrames(50);
  assert.ok(sounds === 10 && c.currentFrame === 1);
});

test('off the stage, a clip that its own frame script restarts is suspended, too', () => {
  const c = play(...empty(12));
  // The clip loops from frame 10 to frame 2. Such a jump must not count as a restart by game code,
  // or the clip would play forever.
  c.addFrameScript(9, () => c.gotoAndPlay(2));
  runFrames(50);
  assert.equal(playingClips().length, 0);
});

test('a suspended clip resumes when a button shows it, also inside a restarted clip', () => {
  const inner = clip(7, [place(1, 1)], ...empty(4));
  const state = new FilmMovieClip();
  state.constructFromTag(film([square(1), inner], [[place(1, 7)], ...empty(9)]));
  const shown = state.getChildAt(0) as FilmMovieClip;
  const button = new SimpleButton(new FilmSprite(), state);
  stage.addChild(button);
  runFrames(30);
  assert.equal(playingClips().length, 0);
  button.__dispatchMouse(new MouseEvent('mouseOver'));
  // Both the state and the clip inside it play again.
  assert.equal(playingClips().length, 2);
  const frame = shown.currentFrame;
  runFrames();
  // Frame 5 is followed by frame 1.
  assert.equal(shown.currentFrame, (frame % 5) + 1);
});

test('a sprite shows only the first frame of its timeline', () => {
  const s = new FilmSprite();
  // The square in the second frame must never appear.
  s.constructFromTag(film([square(1)], [[place(1, 1)], [place(2, 1)]]));
  stage.addChild(s);
  runFrames(3);
  assert.ok(s.numChildren === 1 && playingClips().length === 0);
});
