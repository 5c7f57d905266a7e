// Describes the clips of level objects: those of their children that code moves or reads.
import { type DisplayObject, type MovieClip, Point, type Sprite } from '../../../playerglobal/flash';

/**
 * A weapon or another part of a unit or enemy. Shots start at its `shootPoint`. Hits on its `vulnerableArea` do damage.
 */
export interface Gun extends MovieClip {
  readonly shootPoint?: DisplayObject | null;
  readonly vulnerableArea?: DisplayObject | null;
}
/** Labels of a level object's state clip. */
export type State = 'idle' | 'normal' | 'attack' | 'zapping' | 'cower' | 'shock' | 'dead' | 'collected';
/** Shows a level object in one of its states. */
export interface StateClip extends MovieClip {
  readonly currentLabel: State;
  readonly badgun?: Gun | null;
  readonly badhead?: MovieClip | null;
  readonly bossAttack?: (Gun & { readonly attacking: boolean }) | null;
  /** The animation of an enemy that wakes up. Its last frame sets the enemy's state to "normal". */
  readonly popup?: MovieClip | null;
  readonly bugspawn?: MovieClip | null;
  readonly spawnerbit?: MovieClip | null;
  readonly collectHitArea?: DisplayObject | null;
}
/** A level object as drawn in battle. Its frame number is the index of its type in `ALLFRAGILEBLOCKS`, plus 1. */
export interface ObjectClip extends MovieClip {
  readonly unitstate: StateClip;
  readonly vulnerableArea?: DisplayObject | null;
  readonly aimPoint?: DisplayObject | null;
  readonly speech?: MovieClip | null;
  readonly healthbar?: (MovieClip & { readonly fill: DisplayObject }) | null;
  readonly exclaimMark?: MovieClip | null;
  readonly tip?: MovieClip | null;
}
const origin = new Point();

/** Returns the position of a part of a clip in the coordinates of `container`. */
export const placeOf = (part: DisplayObject, container: Sprite): Point =>
  container.globalToLocal(part.localToGlobal(origin));
/** Scales a clip without changing the direction in which it looks. */
export function scale(clip: DisplayObject, size: number): void {
  if (clip.scaleY === size) return;
  clip.scaleX = Math.sign(clip.scaleX) * size;
  clip.scaleY = size;
}
