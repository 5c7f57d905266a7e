// What a clip will show is drawn while it still shows another frame.

import { drawEarly } from '../../display/graphicsCache';
import { Matrix } from '../../geom/Matrix';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { TagDefineSprite } from '../format/swf/tags/TagDefineSprite';
import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import { drawingOf } from './Shape';
import type { TimelineInternal } from './TimelineInternal';

/** Each step reads a drawing, or draws a piece of it. */
export function* prepareFrame(
  clip: TimelineInternal,
  label: string,
  hidden: readonly string[],
  place: DisplayObjectInternal,
): Generator<void> {
  const frame = clip.__data?.frameIndexes.get(label);
  if (clip.__data && frame) yield* drawObjects(clip.__data, frame - 1, place.__getWorldTransform().clone(), hidden);
}
/** Clips inside begin at their first frame. Masks and what is cut in nine look different, and come when they show. */
function* drawObjects(
  timeline: SWFTimelineContainer,
  frame: number,
  world: Matrix,
  hidden: readonly string[],
): Generator<void> {
  for (const { characterId, clipDepth, m, n, p } of timeline._frames[frame]?.getObjectsSortedByDepth() ?? []) {
    const tag = timeline.getDefinitionTag(characterId);
    if (clipDepth || timeline.getScalingGrid(characterId)) continue;
    if (n >= 0 && hidden.includes((timeline._tags[n] as TagPlaceObject).instanceName ?? '')) continue;
    const matrix = new Matrix();
    const placed = (timeline._tags[m < 0 ? p : m] as TagPlaceObject).matrix;
    if (placed) matrix.__copyFrom(placed);
    matrix.__concat(world);
    if (tag instanceof TagDefineSprite) yield* drawObjects(tag, 0, matrix, hidden);
    else if (tag instanceof TagDefineShape) {
      const drawing = drawingOf(tag);
      drawing.__consumePendingTag();
      yield;
      yield* drawEarly(drawing, matrix);
      yield;
    }
  }
}
