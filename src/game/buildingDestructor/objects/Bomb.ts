import type { int } from '../../../kernel/asc';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { queueExplosion } from '../explosionQueue';
import type { FragileBlock } from '../FragileBlock';
import { type ObjectClip, scale } from './clips';
import { turnToNearest } from './targets';

/** The countdown starts only if the unit's height differs from the enemy's by at most this many pixels. */
const LEVEL = 60;

/** Lets an enemy blow itself up near a unit. */
export class Bomb {
  /** Number of frames until the explosion. Null: the countdown hasn't started. */
  timeLeft: int | null = null;
  constructor(private readonly object: FragileBlock) {}

  noticeUnit({ y }: ArmyUnitInPlay): void {
    const { object } = this;
    if (this.timeLeft === null && Math.abs(y - object.y) <= LEVEL) this.timeLeft = object.type.reloadTime;
  }
  /** Called each frame while the enemy is alive and visible. It swells during the countdown, and turns to the units. */
  update(clip: ObjectClip, target: ArmyUnitInPlay | null): void {
    const { object } = this;
    if (!this.timeLeft) return;
    turnToNearest(object, target);
    const time = object.type.reloadTime;
    this.timeLeft--;
    if (this.timeLeft > 0) scale(clip.unitstate, 1 + (time - this.timeLeft) / time / 2);
    else {
      queueExplosion(object);
      object.blockHealth = 0;
    }
  }
}
