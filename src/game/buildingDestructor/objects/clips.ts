// How level objects are drawn: what code moves and reads of it.
import { type DisplayObject, type MovieClip, Point, type Sprite } from '../../../playerglobal/flash';

/** What shoots, or where it hurts; most have but one of them. */
export interface Gun extends MovieClip {
  readonly shootPoint?: DisplayObject | null;
  readonly vulnerableArea?: DisplayObject | null;
}
/** Shows one state, by its label. */
export interface StateClip extends MovieClip {
  readonly badgun?: Gun | null;
  readonly badhead?: MovieClip | null;
  readonly bossAttack?: (Gun & { readonly attacking: boolean }) | null;
  /** Wakes it: its last frame moves on to "normal". */
  readonly popup?: MovieClip | null;
  readonly bugspawn?: MovieClip | null;
  readonly spawnerbit?: MovieClip | null;
  readonly collectHitArea?: DisplayObject | null;
}
/** Shows the object of a row, on the frame of its id. */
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

/** Where a part of a clip lies, as the container of the clip counts. */
export const placeOf = (part: DisplayObject, container: Sprite): Point =>
  container.globalToLocal(part.localToGlobal(origin));
