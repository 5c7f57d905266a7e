// How the player's units are drawn: what code moves and reads of it.
import type { MovieClip } from '../../../playerglobal/flash';
import type { Gun } from '../objects/clips';

/** What a unit shows, by the labels of its state clip. */
export type State = 'idle' | 'move' | 'aiming' | 'fire' | 'jump' | 'die' | 'shock' | 'teleport';
interface JetPack extends MovieClip {
  readonly smoke1: MovieClip;
  readonly smoke2: MovieClip;
}
interface Fists extends MovieClip {
  /** What it overlaps is struck. */
  readonly hitzone?: MovieClip | null;
  readonly poundanim: MovieClip;
}
/** A type has those parts that it needs. */
export interface StateClip extends MovieClip {
  /** A little act, now and then, while it rests. */
  readonly unit?: MovieClip | null;
  // weapons, which turn to the aim
  readonly gun?: Gun | null;
  readonly bazooka?: Gun | null;
  readonly choppa?: Gun | null;
  // what turns with them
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
/** Shows the type of a unit, on the frame of its id. */
export interface UnitClip extends MovieClip {
  readonly unitState: StateClip;
  readonly unitSelectArea: MovieClip;
  readonly clickArrow: MovieClip;
  readonly aimArrow?: (MovieClip & { readonly arrowPowerFill?: MovieClip | null }) | null;
  readonly aimPoint?: MovieClip | null;
  readonly fuelbar?: (MovieClip & { readonly fill: MovieClip }) | null;
}
