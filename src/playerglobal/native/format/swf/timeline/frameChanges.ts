import type { int } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import type { SWFTimelineContainer } from '../SWFTimelineContainer';
import type { Timeline } from '../Timeline';
import { TagDefineEditText } from '../tags/TagDefineEditText';
import type { FrameObject } from './FrameObject';

/** A change of one object from the previous frame to this one. */
export interface ObjectChange {
  /** The index in the frame's list of objects. */
  readonly index: int;
  readonly frameObject: FrameObject;
  /** The new matrix if nothing else changed. null: the object's tags must be evaluated. */
  readonly matrix: Matrix | null;
}

/**
 * Returns the objects that differ between two frames. Returns null if updating these is not enough: an object is added,
 * removed, renamed or a mask, or two objects share a name.
 */
export function findChanges(
  timeline: Timeline,
  before: readonly FrameObject[],
  after: readonly FrameObject[],
): readonly ObjectChange[] | null {
  if (before.length !== after.length) return null;
  const changes: ObjectChange[] = [];
  for (const [index, frameObject] of after.entries()) {
    const old = before[index]!;
    const { depth, characterId, clipDepth, replaced, nameTag } = frameObject;
    if (depth !== old.depth || characterId !== old.characterId || nameTag !== old.nameTag) return null;
    if (clipDepth || replaced) return null;
    if (frameObject !== old) changes.push({ index, frameObject, matrix: findMove(timeline.owner, old, frameObject) });
  }
  return changes.length && isNameShared(after) ? null : changes;
}
function isNameShared(objects: readonly FrameObject[]): boolean {
  const names = objects.map(({ nameTag }) => nameTag?.instanceName).filter(Boolean);
  return new Set(names).size < names.length;
}
/**
 * Returns the new matrix if nothing else has changed. Returns null for objects that need more than the new matrix: the
 * position of text fields also depends on their bounds, and named objects are assigned to a property of their parent
 * again, because code may have changed it.
 */
function findMove(owner: SWFTimelineContainer, old: FrameObject, object: FrameObject): Matrix | null {
  const isSame =
    object.placingTag === old.placingTag &&
    object.colorTag === old.colorTag &&
    object.filterTag === old.filterTag &&
    object.ratioTag === old.ratioTag &&
    object.visibleTag === old.visibleTag &&
    object.blendTag === old.blendTag;
  if (!isSame || object.nameTag || owner.getDefinitionTag(object.characterId) instanceof TagDefineEditText) return null;
  return object.matrixTag?.matrix ?? null;
}
