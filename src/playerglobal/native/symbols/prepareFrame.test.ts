/*
 * Checks that preparing a frame draws its shapes in advance and that showing the frame later uses
 * those drawings. The film's first frame is empty and its second, "next", holds shapes and nested
 * clips. `rasterised` collects what was drawn, so its size must stay at 3 however often the frame
 * is shown or idle caches are cleared.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { rasterised } from '../../../../tools/testing/fakes/bitmap';
import { RecordingContext2D } from '../../../../tools/testing/fakes/context2d';
import { straight } from '../../../../tools/testing/fakes/shapes';
import { clip, film, label, place, square, startFrames } from '../../../../tools/testing/fakes/timelines';
import type { int } from '../../../kernel/asc';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { getRaster } from '../display/graphicsRaster';
import { clearUnusedCaches } from '../display/idleCaches';
import { giveUpEarly } from '../display/RasterHolder';
import type { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { current } from '../now';
import { FilmMovieClip } from './FilmMovieClip';
import { prepareFrame } from './prepareFrame';

/** Returns a shape that must be rasterised, unlike a rectangle. */
function triangle(characterId: number): TagDefineShape {
  const tag = square(characterId);
  // Replaces three records of the square with two edges, the first of them diagonal.
  tag.shapes!.records.splice(2, 3, straight(-200, 200), straight(0, -200));
  return tag;
}

test('drawings of a prepared frame are rasterised once, and kept until the frame shows', () => {
  const stage = startFrames();
  current.ctx = new RecordingContext2D();
  const root = new FilmMovieClip();
  const next = [
    label('next'),
    place(1, 1, { scale: 3 }),
    place(2, 3, { x: 20 }),
    place(3, 2, { x: 9999 }),
    place(4, 2, { instanceName: 'hidden' }),
    place(5, 4, { instanceName: 'door' }),
  ];
  const definitions = [
    triangle(1),
    triangle(2),
    triangle(5),
    clip(3, [place(1, 2, { scale: 2 })]),
    clip(4, [], [label('open'), place(1, 5)]),
  ];
  root.constructFromTag(film(definitions, [[], next]));
  root.stop();
  stage.addChild(root);
  // "hidden" is skipped because of its 0. "door" is drawn at its second frame, since its first is
  // empty.
  const stops = new Map<string, string | int>([
    ['hidden', 0],
    ['door', 'open'],
  ]);
  // Four shapes are visited, including the one at x = 9999, and each gives one step after parsing
  // and one at the end. That makes 8; the other 3 come from the drawing itself.
  assert.equal([...prepareFrame(root, 'next', stops)].length, 11, 'the number of steps');
  assert.equal(rasterised.size, 3, 'shapes outside the canvas are not rasterised');
  // Moves far ahead, so that drawings kept only for recent use would be cleared.
  current.frame += 9999;
  clearUnusedCaches();

  const show = (): void => {
    root.gotoAndStop('next');
    (root.getChildByName('door') as FilmMovieClip).gotoAndStop('open');
    const draw = (o: DisplayObjectInternal): void => {
      if (o._graphics) getRaster(o._graphics, o, o.__getWorldTransform(), null);
      if ('_children' in o) for (const child of o._children as DisplayObjectInternal[]) draw(child);
    };
    // Leaves out index 2, which lies outside the canvas, and index 3, the hidden child.
    for (const i of [0, 1, 4]) draw(root.getChildAt(i)!.__internal);
  };
  show();
  assert.equal(rasterised.size, 3);

  // drawings that are on the stage while they are prepared are also kept after the clip leaves the frame
  giveUpEarly();
  assert.ok([...prepareFrame(root, 'next', stops)].length);
  // The first frame is empty, so the children leave the stage and `show` has to bring them back.
  root.gotoAndStop(1);
  current.frame += 9999;
  clearUnusedCaches();
  show();
  assert.equal(rasterised.size, 3);
});
