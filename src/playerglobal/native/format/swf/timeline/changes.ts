import type { int } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import type { Timeline } from '../Timeline';
import { PlaceFlag } from '../tags/PlaceFlag';
import { TagDefineEditText } from '../tags/TagDefineEditText';
import type { TagPlaceObject } from '../tags/TagPlaceObject';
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
    const old = before[index] as FrameObject;
    const { depth, characterId, clipDepth, replaced, n } = frameObject;
    if (depth !== old.depth || characterId !== old.characterId || clipDepth || replaced || n !== old.n) return null;
    if (frameObject !== old) changes.push({ index, frameObject, matrix: findMove(timeline, old, frameObject) });
  }
  return changes.length && isNameShared(timeline, after) ? null : changes;
}
function isNameShared({ _tags }: Timeline, objects: readonly FrameObject[]): boolean {
  const names = objects.map(({ n, p }) => ((_tags[n] ?? _tags[p]) as TagPlaceObject).instanceName).filter(Boolean);
  return new Set(names).size < names.length;
}
/**
 * Returns the new matrix if nothing else has changed. Returns null for objects that need more than the new matrix: the
 * position of text fields also depends on their bounds, and named objects are assigned to a property of their parent
 * again, because code may have changed it.
 */
function findMove({ _tags, owner }: Timeline, old: FrameObject, { p, n, m, c, f, r, v, b, characterId }: FrameObject) {
  const isSame = p === old.p && c === old.c && f === old.f && r === old.r && v === old.v && b === old.b;
  const isNamed = n >= 0 || (_tags[p] as TagPlaceObject).flags1 & PlaceFlag.NAME;
  if (!isSame || isNamed || m < 0 || owner.getDefinitionTag(characterId) instanceof TagDefineEditText) return null;
  return (_tags[m] as TagPlaceObject).matrix;
}
