// Describes the clips of the player's units: those of their children that code moves or reads.
import type { MovieClip } from '../../../playerglobal/flash';
import type { Gun } from '../objects/clips';

/** Labels of a unit's state clip. */
export type State = 'idle' | 'move' | 'aiming' | 'fire' | 'jump' | 'die' | 'shock' | 'teleport';
interface JetPack extends MovieClip {
  readonly smoke1: MovieClip;
  readonly smoke2: MovieClip;
}
interface Fists extends MovieClip {
  /** A punch hits everything that overlaps this area. */
  readonly hitzone?: MovieClip | null;
  readonly poundanim: MovieClip;
}
/** Shows a unit in one of its states. Parts that a unit type doesn't have are null. */
export interface StateClip extends MovieClip {
  /** A short animation that an idle unit plays at random. */
  readonly unit?: MovieClip | null;
  // weapons, which turn towards the aim
  readonly gun?: Gun | null;
  readonly bazooka?: Gun | null;
  readonly choppa?: Gun | null;
  // parts that turn with the weapon
  readonly gunarm?: MovieClip | null;
  readonly backarm?: MovieClip | null;
  readonly guntube?: MovieClip | null;
  readonly head?: MovieClip | null;
  readonly head2?: MovieClip | null;
  readonly sonicboomer?: MovieClip | null;
  readonly jetpack?: JetPack | null;
  readonly mechsuitjump?: MovieClip | null;
  readonly mechsuitfire?: Fists | null;
  readonly spottedBar?: MovieClip | null;
}
/** One of the player's units as drawn in battle. Its frame number is the unit type. */
export interface UnitClip extends MovieClip {
  readonly unitState: StateClip;
  readonly unitSelectArea: MovieClip;
  readonly clickArrow: MovieClip;
  readonly aimArrow?: (MovieClip & { readonly arrowPowerFill?: MovieClip | null }) | null;
  readonly aimPoint?: MovieClip | null;
  readonly fuelbar?: (MovieClip & { readonly fill: MovieClip }) | null;
}
