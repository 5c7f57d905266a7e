// Tests objects that are created from a film: drawings, morph shapes, text fields and buttons.

import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { change, line, straight } from '../../../../tools/testing/fakes/shapes';
import type { FakeStage } from '../../../../tools/testing/fakes/stage';
import { clip, film, place, remove, runFrames, square, startFrames } from '../../../../tools/testing/fakes/timelines';
import { MouseEvent } from '../../events/inputEvents';
import { sSWFUidUsage } from '../display/filmUse';
import { ButtonFlag, SWFButtonRecord } from '../format/swf/data/SWFButtonRecord';
import { SWFMorphFillStyle } from '../format/swf/data/SWFMorphFillStyle';
import { SWFShape } from '../format/swf/data/SWFShape';
import { SWFShapeWithStyle } from '../format/swf/data/SWFShapeWithStyle';
import { SWFSoundInfo } from '../format/swf/data/SWFSoundInfo';
import { TagDefineButton2 } from '../format/swf/tags/TagDefineButton2';
import { TagDefineButtonSound } from '../format/swf/tags/TagDefineButtonSound';
import { TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { playFilmSound, SWFSoundEngine } from '../sound/SWFSoundEngine';
import './DynamicText';
import { FilmMorphShape } from './FilmMorphShape';
import { FilmMovieClip } from './FilmMovieClip';
import { FilmShape } from './FilmShape';
import { FilmSimpleButton } from './FilmSimpleButton';

let stage: FakeStage;
beforeEach(() => {
  stage = startFrames();
});
/**
 * Builds a film from the definitions and root frames and puts its root clip on the stage. The root
 * is stopped, so tests move it with `gotoAndStop`, while clips inside it keep playing.
 */
function play(definitions: Parameters<typeof film>[0], ...frames: Parameters<typeof film>[1][number][]): FilmMovieClip {
  const root = new FilmMovieClip();
  root.constructFromTag(film(definitions, frames));
  root.stop();
  stage.addChild(root);
  return root;
}

test('all objects of a shape share one drawing, until game code draws into one of them', (t) => {
  const root = play([square(1)], [place(1, 1), place(2, 1, { x: 50 }), place(3, 1, { x: 90 })]);
  const [a, b, c] = [0, 1, 2].map((i) => root.getChildAt(i)) as [FilmShape, FilmShape, FilmShape];
  assert.ok(b instanceof FilmShape);
  const tag = a.__tag!;
  // The mock still calls the real method and just counts, so the shape is drawn as usual.
  const exports = t.mock.method(tag, 'exportShape');
  // The widths are known before the shape has been exported: the count is still 0.
  assert.deepEqual([a.width, b.width, exports.mock.callCount()], [10, 10, 0]);
  stage.validate();
  b.graphics.beginFill(0);
  b.graphics.drawRect(0, 0, 30, 30);
  stage.validate();
  // Drawing into `b` must give it a drawing of its own. If it wrote into the shared one, `a` and
  // `c` would become 30 wide, too. The single export served all three objects.
  assert.deepEqual([a.width, b.width, c.width, exports.mock.callCount()], [10, 30, 10, 1]);
});

test('a single thin line is drawn, although its bounds in the film have no height', () => {
  const rule = square(1);
  rule.shapes = Object.assign(new SWFShapeWithStyle(), {
    lineStyles: [line({ width: 1, color: 0xff000000 })],
    records: [change({ lineStyle: 1 }), straight(200, 0)],
  });
  // The line runs from 0 to 200 twips, which is 10 pixels, and its bounds have a height of 0. Code
  // that skips objects with empty bounds would lose it.
  rule.shapeBounds.__setTwips(0, 200, 0, 0);
  play([rule], [place(1, 1)]);
  assert.equal(stage.validate()?.filter((call) => call.startsWith('draw')).length, 1);
});

test('a damaged shape draws nothing, but the other shapes are drawn', (t) => {
  const root = play([square(1), square(2)], [place(1, 1), place(2, 2, { x: 50 })]);
  const [damaged, other] = [root.getChildAt(0), root.getChildAt(1)] as [FilmShape, FilmShape];
  // Each definition has its own tag, so this breaks the first shape and leaves the second intact.
  const read = t.mock.method(damaged.__tag!, 'exportShape', () => {
    throw new Error('Unknown fill style type: 0x77');
  });
  const drawn = stage.validate()?.filter((line) => line.startsWith('drawImage'));
  // The failing export is tried once, although both drawing and `width` need the shape. The
  // damaged shape then counts as empty, with a width of 0.
  assert.deepEqual([drawn?.length, damaged.width, other.width, read.mock.callCount()], [1, 0, 10, 1]);
});

test('a text field is placed at the top left corner of its bounds in the film', () => {
  const text = Object.assign(new TagDefineEditText(), { characterId: 1, initialText: 'score' });
  // The arguments are left, right, top and bottom in twips, 20 to a pixel, so the top left corner
  // is at (-2, -1).
  text.bounds.__setTwips(-40, 400, -20, 200);
  const root = play([text], [place(1, 1, { instanceName: 'score', x: 100, y: 50, scale: 2 }), place(2, 1)]);
  const { score } = root as FilmMovieClip & { score?: FilmMovieClip };
  // The corner is scaled before it is added to the position: 100 + 2 * -2 = 96 and 50 + 2 * -1 =
  // 48.
  assert.deepEqual([score?.x, score?.y, score?.scaleX, score?.parent], [96, 48, 2, root]);
  assert.deepEqual([root.getChildAt(1)?.x, root.getChildAt(1)?.y], [-2, -1], 'also if the film gives no position');
});

test('a morph shape shows the drawing for its ratio, which all its objects share', () => {
  const edges = (size: number) =>
    Object.assign(new SWFShape(), {
      records: [
        change({ fillStyle1: 1 }),
        straight(size, 0),
        straight(0, size),
        straight(-size, 0),
        straight(0, -size),
      ],
    });
  const tag = Object.assign(new TagDefineMorphShape(), {
    characterId: 1,
    startEdges: edges(200),
    endEdges: edges(600),
  });
  tag.startBounds.__setTwips(0, 200, 0, 200);
  tag.endBounds.__setTwips(0, 600, 0, 600);
  tag._morphFillStyles = [Object.assign(new SWFMorphFillStyle(), { startColor: 0xffff0000, endColor: 0xff0000ff })];
  // Character 0 with this flag changes the object that is already at depth 1, so the same morph
  // shape lives through all three frames.
  const ratio = (value: number) => place(1, 0, { flags1: 1, ratio: value });
  const root = play(
    [tag],
    [place(1, 1, { ratio: 16384 }), place(2, 1), place(3, 1, { ratio: 16384 })],
    [ratio(32768)],
    [ratio(16384)],
  );
  const [morph, plain, twin] = [0, 1, 2].map((i) => root.getChildAt(i)) as [
    FilmMorphShape,
    FilmMorphShape,
    FilmMorphShape,
  ];
  assert.ok(morph instanceof FilmMorphShape);
  const widths = [];
  for (const frame of [1, 2, 3]) {
    root.gotoAndStop(frame);
    widths.push(morph.width, plain.width);
  }
  // The width goes from 200 to 600 twips as the ratio goes from 0 to 65536. Ratio 16384 is a
  // quarter of the way: 300 twips, or 15 pixels. Ratio 32768 is half: 400 twips, or 20 pixels. The
  // object without a ratio stays at 10.
  assert.deepEqual(widths, [15, 10, 20, 10, 15, 10]);
  const drawings = ({ __internal: o }: FilmMorphShape) =>
    [...(o.__shapeStates?.values() ?? [])].map((state) => (state as FilmShape).graphics.__drawing);
  // Three frames leave two states, because frame 3 has the ratio of frame 1 and reuses its state.
  assert.equal(drawings(morph).length, 2);
  assert.equal(drawings(morph)[0], drawings(twin)[0], 'instances share the drawing of a ratio');
});

test('a button creates its states once, and plays sounds when the state changes', (t) => {
  const log: unknown[] = [];
  // Replaces playback by a log of the sounds' character ids.
  t.mock.method(SWFSoundEngine.prototype, 'process', ({ characterId }: TagDefineSound) => log.push(characterId));
  const record = (flags: number, characterId: number, placeDepth: number, x = 0) => {
    const r = Object.assign(new SWFButtonRecord(), { flags, characterId, placeDepth });
    r.placeMatrix.__setTo(1, 0, 0, 1, x, 0);
    return r;
  };
  const { UP, OVER, HIT } = ButtonFlag;
  // The records aren't sorted by depth, and character 99 isn't defined. The over state therefore
  // gets two children: the square at depth 2 and, above it, clip 3 at depth 9. No record has the
  // down flag, so that state is empty.
  const characters = [record(OVER, 3, 9), record(UP | OVER, 1, 2, 5), record(OVER, 99, 1), record(HIT, 1, 1)];
  const info = new SWFSoundInfo();
  const sounds = { buttonSoundChar0: 20, buttonSoundChar1: 21, buttonSoundChar2: 22, buttonSoundChar3: 23 };
  const infos = { buttonSoundInfo0: info, buttonSoundInfo1: info, buttonSoundInfo2: info, buttonSoundInfo3: info };
  const root = play(
    [
      square(1),
      clip(3, [], [], []),
      ...[20, 21, 22, 23].map((characterId) => Object.assign(new TagDefineSound(), { characterId })),
      Object.assign(new TagDefineButton2(), { characterId: 4, characters }),
      Object.assign(new TagDefineButton2(), { characterId: 5, characters: [record(UP, 1, 1)] }),
      Object.assign(new TagDefineButtonSound(), { buttonId: 4 }, sounds, infos),
    ],
    [place(1, 4, { instanceName: 'button' }), place(2, 5, { x: 100 })],
  );
  const button = root.getChildAt(0) as FilmSimpleButton;
  const over = button.overState as FilmMovieClip;
  assert.ok(
    button instanceof FilmSimpleButton &&
      over.numChildren === 2 &&
      (button.downState as FilmMovieClip).numChildren === 0,
  );
  const inner = over.getChildAt(1) as FilmMovieClip;
  const shown = [];
  const { upState, overState, downState } = button;
  for (const type of ['mouseOver', 'mouseDown', 'mouseUp', 'mouseDown', 'mouseOut', 'mouseOut', 'mouseOver']) {
    button.__dispatchMouse(new MouseEvent(type));
    shown.push([upState, overState, downState].indexOf(button.__internal.__currentState));
    // The clip in the over state starts again at frame 1 whenever the mouse enters, and then plays
    // on.
    if (type === 'mouseOver') assert.equal(inner.currentFrame, 1);
    runFrames();
    if (type === 'mouseOver') assert.equal(inner.currentFrame, 2);
  }
  assert.deepEqual(shown, [1, 2, 1, 2, 0, 0, 1]);
  // Seven events give six sounds, because the second `mouseOut` finds the button in its up state
  // already and changes nothing.
  assert.deepEqual(log, [21, 22, 23, 22, 20, 21]);
  const stops = t.mock.method(SWFSoundEngine.prototype, 'stopAll', () => {});
  // Gives the root a sound of its own, so that unloading has two objects with sounds to stop: the
  // root and the button.
  playFilmSound(root, new TagDefineSound(), info);
  root.__internal.__stopAllMovieClips(false, -1);
  assert.equal(stops.mock.callCount(), 0);
  root.__internal.__stopAllMovieClips(true, -1);
  assert.equal(stops.mock.callCount(), 2, 'the sounds of a clip and of a button end when they are unloaded');
  stage.validate();
  const isHit = (x: number) => stage.__internal.__findTarget(x, 5) !== null;
  // At 2, the point is in the hit square, which covers 0 to 10. At 12, it is just in the visible
  // square, which is shifted by 5. At 102, it is on the second button, which has no hit state.
  assert.deepEqual(
    [isHit(2), isHit(12), isHit(102)],
    [true, false, false],
    'only the hit state of a button receives the mouse',
  );
});

test('a symbol is never placed inside itself, and a tag that changes an empty depth places nothing', () => {
  const record = (characterId: number) =>
    Object.assign(new SWFButtonRecord(), { characterId, placeDepth: characterId, flags: ButtonFlag.UP });
  const button = (characterId: number, ...shown: number[]) =>
    Object.assign(new TagDefineButton2(), { characterId, characters: shown.map(record) });
  // Three kinds of loop: clip 2 contains itself in both of its frames, clip 3 contains button 4
  // that shows clip 3, and buttons 5 and 6 show each other. Without the check in `isInside`,
  // creating them would never end.
  const endless = [
    clip(2, [place(1, 1), place(2, 2)], [place(3, 2)]),
    clip(3, [place(1, 4)]),
    button(4, 1, 3),
    button(5, 1, 6),
    button(6, 5),
  ];
  const root = play(
    [square(1), ...endless],
    [place(1, 2), place(2, 3), place(3, 5), place(9, 0, { flags1: 1, ratio: 7 })],
  );
  // Lets clip 2 reach its second frame, which tries to place the clip in itself again.
  runFrames(5);
  const [itself, byButton] = [0, 1].map((i) => root.getChildAt(i)) as [FilmMovieClip, FilmMovieClip];
  // The root has three children, because the change at the empty depth 9 adds none. Clip 2 keeps
  // just its square.
  assert.deepEqual([root.numChildren, itself.numChildren], [3, 1]);
  const state = (byButton.getChildAt(0) as FilmSimpleButton).upState as FilmMovieClip;
  assert.equal(state.numChildren, 1);
});

test('a button that is removed and shown again with its clip counts as one use of its film', () => {
  const record = Object.assign(new SWFButtonRecord(), { characterId: 1, placeDepth: 1, flags: ButtonFlag.HIT });
  const button = Object.assign(new TagDefineButton2(), { characterId: 2, characters: [record] });
  const root = play([square(1), button, clip(3, [place(1, 2)])], [place(1, 3)], [remove(1)]);
  const uses = () => sSWFUidUsage.get(root.__internal.__swfUID);
  const before = uses();
  // Frame 2 removes the clip with the button and frame 1 shows it again. The loop ends on frame 1,
  // so the same objects are shown as when `before` was read, and a use that was counted twice
  // would show up as a difference.
  for (const frame of [2, 1, 2, 1]) root.gotoAndStop(frame);
  assert.equal(uses(), before);
  stage.removeChild(root);
  // Once the root has left the stage, no use of the film may remain, or the film would stay
  // loaded.
  assert.equal(uses(), 0);
});
