// Applies the film's settings for a child: name, position and appearance. Settings that game code has changed are kept.

import type { int, uint } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { MorphShape } from '../../display/MorphShape';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Dirty } from '../display/changes';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { Edited } from '../display/Placement';
import type { IFilter } from '../format/swf/data/filters/Filter';
import type { SWFButtonRecord } from '../format/swf/data/SWFButtonRecord';
import type { TagVideoFrame } from '../format/swf/tags/media';
import { TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import { TagDefineVideoStream } from '../format/swf/tags/TagDefineVideoStream';
import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { BlendMode } from '../renderer/BlendMode';
import type { FilmVideo } from './FilmVideo';
import { forgetName, setName } from './names';
import type { TimelineInternal } from './TimelineInternal';

/** The stored ratio at which a morph has reached its second drawing. */
const RATIO_UNIT = 65536;
const NO_COLOR = new ColorTransform();
const NO_MATRIX = new Matrix();
const textMatrix = new Matrix();

/**
 * Applies the settings of a frame to a child. Settings that the film doesn't give keep their values, or are reset if
 * `isReset` is true.
 */
export function placeObject(
  clip: TimelineInternal,
  object: DisplayObject,
  frameObject: FrameObject,
  isReset: boolean,
): void {
  const data = clip.__data;
  if (!data) return;
  const { nameTag, matrixTag, colorTag, filterTag, ratioTag, visibleTag, blendTag } = frameObject;
  const o = object.__internal;
  const placement = o.__placement!;
  const character = data.getDefinitionTag(frameObject.characterId);

  const isRenamed = rename(clip, object, nameTag || isReset ? (nameTag?.instanceName ?? null) : object.__name);
  if (!placement.isEdited(Edited.LOOK)) {
    if (visibleTag) applyVisible(o, visibleTag.visible === 1, visibleTag);
    else if (isReset || isRenamed) applyVisible(o, true, placement.visibleTag);
    if (filterTag || isReset) applyFilters(o, filterTag?.filterList ?? null);
    if (blendTag || isReset) applyBlendMode(o, blendTag?.blendMode ?? 0);
    if (colorTag || isReset) applyColors(o, colorTag?.colorTransform ?? NO_COLOR);
    if (matrixTag || isReset) applyMatrix(o, matrixTag?.matrix ?? NO_MATRIX, character);
  }
  if (character instanceof TagDefineMorphShape || character instanceof TagDefineVideoStream) {
    const ratio = ratioTag?.ratio ?? 0;
    if (object instanceof MorphShape) applyRatio(object, ratio / RATIO_UNIT);
    else applyVideoFrame(object as FilmVideo, data.getVideoFrames(character.characterId), ratio);
  }
}
/** Does the same as `placeObject` for a frame that changes nothing but the child's matrix. */
export function moveObject(o: DisplayObjectInternal, matrix: Matrix): void {
  if (!o.__placement!.isEdited(Edited.LOOK)) applyMatrix(o, matrix, null);
}
/** Applies the settings of a button to a child of one of its states. */
export function placeButtonRecord(object: DisplayObject, record: SWFButtonRecord, character: object): void {
  const o = object.__internal;
  if (record.filterList) applyFilters(o, record.filterList);
  applyBlendMode(o, record.blendMode);
  if (record.colorTransform) applyColors(o, record.colorTransform);
  applyMatrix(o, record.placeMatrix, character);
}

/**
 * Sets the name of a child and returns whether it has changed. If so, the timeline controls all settings again, even
 * those that game code has changed.
 */
function rename(clip: TimelineInternal, object: DisplayObject, name: string | null): boolean {
  const isNew = name !== object.__name;
  if (isNew) {
    forgetName(clip.__external, object);
    object.__name = name;
    object.__internal.__placement!.forgetEdits();
  }
  if (name) setName(clip.__external, object, name);
  return isNew;
}
/**
 * Sets the visibility that a tag of the film gives. If game code has set the visibility, its value is kept until
 * another tag gives one.
 */
function applyVisible(o: DisplayObjectInternal, isVisible: boolean, tag: TagPlaceObject | null): void {
  if (!o.__placement!.maySetVisible(tag) || isVisible === o.__visible) return;
  o.__visible = isVisible;
  o.__setDirty(Dirty.COLOR);
}
function applyFilters(o: DisplayObjectInternal, records: readonly IFilter[] | null): void {
  o.__setFilters(records?.map(({ filter }) => filter).filter((filter) => filter !== null) ?? []);
}
function applyBlendMode(o: DisplayObjectInternal, stored: int): void {
  const mode = stored || BlendMode.NORMAL_1;
  if (mode !== o._blendMode) o.__setBlendMode(mode);
}
function applyColors(o: DisplayObjectInternal, color: ColorTransform): void {
  if ((o.__transform?._colorTransform ?? NO_COLOR).__equals(color)) return;
  o.transform._colorTransform.__copyFrom(color);
  o.__setDirty(Dirty.COLOR);
}
/**
 * Sets the matrix. A text field is also moved to the top left corner of its bounds in the film, because the film's
 * matrix doesn't include their position.
 */
function applyMatrix(o: DisplayObjectInternal, given: Matrix, character: object | null): void {
  let matrix = given;
  if (character instanceof TagDefineEditText) {
    const { x, y } = character.bounds;
    matrix = textMatrix.__copyFrom(given).__translateTransformed(x, y);
  }
  if (!(o.__transform?._matrix ?? NO_MATRIX).__equals(matrix)) o.transform.__place(matrix);
}
function applyRatio(object: MorphShape, ratio: number): void {
  if (ratio === object.__internal.__currentRatio) return;
  object.__setRatio(ratio);
  object.__setDirty(Dirty.CONTENT);
}
function applyVideoFrame(object: FilmVideo, frames: readonly TagVideoFrame[] | null, frame: uint): void {
  if (frames && object.__setFrameWithTag?.(frames, frame)) object.__setDirty(Dirty.CONTENT);
}
