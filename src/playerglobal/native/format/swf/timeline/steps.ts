import type { int } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import type { Timeline } from '../Timeline';
import { PlaceFlag } from '../tags/PlaceFlag';
import { TagDefineEditText } from '../tags/TagDefineEditText';
import type { TagPlaceObject } from '../tags/TagPlaceObject';
import type { FrameObject } from './FrameObject';

/** One object that a frame shows otherwise than the frame before. */
export interface Step {
  /** Among the objects by depth. */
  readonly index: int;
  readonly frameObject: FrameObject;
  /** It only moves, to here; null: ask its tags. */
  readonly matrix: Matrix | null;
}

/** Null: somebody comes or goes, gets another name or shares one, or masks others. */
export function findSteps(
  timeline: Timeline,
  before: readonly FrameObject[],
  after: readonly FrameObject[],
): readonly Step[] | null {
  if (before.length !== after.length) return null;
  const steps: Step[] = [];
  for (const [index, frameObject] of after.entries()) {
    const old = before[index] as FrameObject;
    const { depth, characterId, clipDepth, replaced, n } = frameObject;
    if (depth !== old.depth || characterId !== old.characterId || clipDepth || replaced || n !== old.n) return null;
    if (frameObject !== old) steps.push({ index, frameObject, matrix: findMove(timeline, old, frameObject) });
  }
  return steps.length && isNameShared(timeline, after) ? null : steps;
}
function isNameShared({ _tags }: Timeline, objects: readonly FrameObject[]): boolean {
  const names = objects.map(({ n, p }) => ((_tags[n] ?? _tags[p]) as TagPlaceObject).instanceName).filter(Boolean);
  return new Set(names).size < names.length;
}
/** Texts stand where their box does, and names are told to the parent: both take the long way. */
function findMove({ _tags, owner }: Timeline, old: FrameObject, { p, n, m, c, f, r, v, b, characterId }: FrameObject) {
  const isSame = p === old.p && c === old.c && f === old.f && r === old.r && v === old.v && b === old.b;
  const isNamed = n >= 0 || (_tags[p] as TagPlaceObject).flags1 & PlaceFlag.NAME;
  if (!isSame || isNamed || m < 0 || owner.getDefinitionTag(characterId) instanceof TagDefineEditText) return null;
  return (_tags[m] as TagPlaceObject).matrix;
}
