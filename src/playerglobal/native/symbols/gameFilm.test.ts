// Tests timelines with the game's own film, which has hundreds of them.
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import films from 'made-films';
import { startFrames } from '../../../../tools/testing/fakes/timelines';
import { ByteArray } from '../../utils/ByteArray';
import { startCodec } from '../codec/startCodec';
import { SWF } from '../format/swf/SWF';
import { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { FilmMovieClip } from './FilmMovieClip';
import './FilmShape';

before(startCodec);

/**
 * Stopping the clip keeps its own playhead where the test puts it. The clip isn't on a stage yet;
 * the caller decides that.
 */
function stopped(timeline: SWFTimelineContainer): FilmMovieClip {
  const clip = new FilmMovieClip();
  clip.constructFromTag(timeline);
  clip.stop();
  return clip;
}
/**
 * Describes each child as text, so that two separate clips can be compared. A mask is given by its
 * index among the children, because the mask objects of two clips are never identical; -1 means
 * that it isn't one of them.
 */
const childrenOf = ({ __internal: { _children } }: FilmMovieClip): string[] =>
  _children.map((o) => {
    const { _matrix, _colorTransform } = o.transform;
    const mask = o.__mask ? _children.indexOf(o.__mask) : 'none';
    const look = `${_colorTransform}, mode ${o._blendMode}, mask ${mask}, drawn ${o.__isDrawn()}`;
    return `${o.__swfTagUID} "${o.__external.__name}" ${_matrix} turned by ${o.__external.rotation}, ${look}`;
  });

test('a clip shows the same at a frame, whichever frames it has shown before', () => {
  const stage = startFrames();
  const film = new SWF(new ByteArray().__fromArrayBuffer(films[0]!.bytes.slice()));
  film.register();
  const sprites = film._tags.filter((tag) => tag instanceof SWFTimelineContainer && tag._frames.length > 1);
  assert.ok(sprites.length > 500);
  for (const timeline of [film, ...sprites.filter((_, i) => i % 7 === 0)] as SWFTimelineContainer[]) {
    const clip = stopped(timeline);
    stage.addChild(clip);
    for (let i = 1; i < 9; i++) {
      // Jumps forwards and backwards. With 10 frames, the order is 2, 5, 10, 7, 6, 7, 10, 5.
      const frame = 1 + ((i * i * 31) % clip.totalFrames);
      clip.gotoAndStop(frame);
      // The reference is a new clip that goes from its first frame straight to this one, so
      // nothing is left over from other frames.
      const straight = stopped(timeline);
      straight.gotoAndStop(frame);
      assert.deepEqual(childrenOf(clip), childrenOf(straight), `clip ${clip.__internal.__swfTagUID}, frame ${frame}`);
    }
    stage.removeChild(clip);
  }
});
