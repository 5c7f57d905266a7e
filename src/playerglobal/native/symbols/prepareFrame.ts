// Draws the content of a frame in advance, while the clip still shows another one.

import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { drawEarly } from '../display/graphicsRaster';
import { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { TagDefineSprite } from '../format/swf/tags/TagDefineSprite';
import { DynamicText } from './DynamicText';
import { drawingOf } from './FilmShape';
import { prepareClass } from './linkage';

/**
 * For each name of a clip, the label or number of the frame at which game code will stop it. 0: game code will hide the
 * clip.
 */
export type Stops = ReadonlyMap<string, string | int>;

/**
 * Draws the content of a frame in advance. Each step reads a drawing, draws a part of it, or draws the letters of a
 * text. `place` is the object at whose position the frame will show.
 */
export function* prepareFrame(
  symbol: object | null,
  stop: string | int,
  stops: Stops,
  place: DisplayObjectInternal,
): Generator<void> {
  const frame = symbol instanceof SWFTimelineContainer && frameOf(symbol, stop);
  if (frame) yield* drawObjects(symbol, frame, place.__getWorldTransform().clone(), stops);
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
      drawing.__consumePendingTag();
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
