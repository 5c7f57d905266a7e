// Draws the content of a frame in advance, while the clip still shows another one.

import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { Matrix } from '../../geom/Matrix';
import { drawEarly } from '../display/graphicsRaster';
import { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { TagDefineSprite } from '../format/swf/tags/TagDefineSprite';
import { DynamicText } from './DynamicText';
import type { FilmMovieClip } from './FilmMovieClip';
import { drawingOf } from './FilmShape';
import { findTag, prepareClass } from './linkage';

/**
 * For each name of a clip, the label or number of the frame at which game code will stop it. 0: game code will hide the
 * clip.
 */
type Stops = ReadonlyMap<string, string | int>;

/**
 * Draws the content of a frame in advance. Each step reads a drawing, draws a part of it, or draws the letters of a
 * text. `clip`: the clip, or its class if there is no instance yet, because creating one would run its constructor and
 * frame scripts. `stops`: the frames at which game code will stop clips inside this one. `place`: the object at whose
 * position the frame will show.
 */
export function* prepareFrame(
  clip: FilmMovieClip | typeof FilmMovieClip,
  stop: string | int,
  stops: Stops = new Map(),
  place: DisplayObject = clip as FilmMovieClip,
): Generator<void> {
  const timeline = typeof clip === 'function' ? findTag(clip) : clip.__data;
  const frame = timeline instanceof SWFTimelineContainer && frameOf(timeline, stop);
  if (frame) yield* drawObjects(timeline, frame, place.__internal.__getWorldTransform().clone(), stops);
}
const frameOf = (timeline: SWFTimelineContainer, stop: string | int): int | undefined =>
  typeof stop === 'string' ? timeline.frameIndexes.get(stop) : stop;
/** Draws the objects of a frame. Skips masks and 9-slice scaled objects, because these are drawn differently. */
function* drawObjects(timeline: SWFTimelineContainer, frame: int, world: Matrix, stops: Stops): Generator<void> {
  for (const object of timeline._frames[frame - 1]?.getObjectsSortedByDepth() ?? []) {
    const { characterId, clipDepth, nameTag, matrixTag } = object;
    const tag = timeline.getDefinitionTag(characterId);
    if (clipDepth || timeline.getScalingGrid(characterId)) continue;
    const stop = stops.get(nameTag?.instanceName ?? '') ?? 1;
    if (!stop) continue;
    prepareClass(timeline, characterId);
    const matrix = new Matrix();
    if (matrixTag?.matrix) matrix.__copyFrom(matrixTag.matrix);
    matrix.__concat(world);
    if (tag instanceof TagDefineSprite) {
      yield* drawObjects(tag, frameOf(tag, stop) ?? 1, matrix, stops);
    } else if (tag instanceof TagDefineShape) {
      const drawing = drawingOf(tag);
      drawing.parse();
      yield;
      yield* drawEarly(drawing, matrix);
      yield;
    } else if (tag instanceof TagDefineEditText) {
      drawLetters(tag, matrix);
      yield;
    }
  }
}
/**
 * Draws the letters of a text field in advance. If the text contains a digit, draws all ten, because game code will
 * change the number.
 */
function drawLetters(tag: TagDefineEditText, world: Matrix): void {
  const field = new DynamicText();
  field.constructFromTag(tag);
  if (/\d/.test(field.text)) field.appendText('0123456789');
  field.__internal.__drawGlyphsEarly(world);
}
