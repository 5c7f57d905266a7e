import type { int } from '../../../../kernel/asc';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import { type ObjectClip, scale } from '../clips';
import { Attack } from './Attack';

/** Number of enemies that leave a nest when it wakes. */
const HATCHED_AT_WAKING = 3;
/** A nest releases an enemy every `HATCHING` + `reloadTime` frames. */
const HATCHING = 25;
/** The nest's animation starts this many frames before an enemy leaves it. */
const HATCHING_SHOWN = 10;
/** Number of frames until the first enemy leaves a nest that has been disturbed. */
const DISTURBED = 11;
/** Number of enemies that leave a nest when it sees a unit or is hit. */
const GROUP = 2;
/** After releasing enemies, a nest is stunned for this many frames. */
const STUN = 20;
/** After releasing this many enemies, a nest makes a longer pause. */
const MANY = 12;

/** Releases the enemies of a nest, in groups. */
export class Nest extends Attack {
  /** Number of enemies that can still leave the nest. It grows again when one of them dies. */
  private left: int = 6;
  /** Number of enemies of the current group that are still in the nest. */
  private waiting: int = 0;
  /** Number of frames until the next enemy leaves the nest. */
  private delay: int = 0;
  /** Number of enemies that have left the nest since its last long pause. */
  private released: int = 0;

  override wake(): void {
    this.disturb(HATCHED_AT_WAKING);
  }
  /** Makes the nest release this many enemies. */
  disturb(count: int): void {
    this.delay = DISTURBED;
    this.waiting = count;
  }
  override noticeHit(): void {
    if (!this.waiting) this.disturb(GROUP);
  }
  override engage(unit: ArmyUnitInPlay, clip: ObjectClip): void {
    if (this.enemy.aim.pointAt(unit, clip) !== null && !this.waiting) this.waiting = GROUP;
  }
  /** Called when an enemy from this nest has died. */
  noticeDeath(): void {
    if (this.enemy.object.isAlive) this.left++;
  }
  /** Lets the nest tremble and releases the enemies one by one. */
  override update({ unitstate }: ObjectClip): void {
    const { object } = this.enemy;
    if (this.left <= 0 || !this.waiting) {
      scale(unitstate, 1);
      return;
    }
    const time = HATCHING + object.type.reloadTime;
    if (--this.delay > 0) {
      if (this.delay < HATCHING / 2) {
        const tremble = 0.05 * Math.sin((50 * this.delay) / time) * object.type.tremble;
        scale(unitstate.spawnerbit ?? unitstate, 1 + tremble);
      }
      if (this.delay === HATCHING_SHOWN) unitstate.bugspawn?.play();
      return;
    }
    this.delay = time;
    this.release();
    this.waiting--;
    this.left--;
    this.released++;
    scale(unitstate, 1);
    if (this.waiting) return;
    const isTired = this.released >= MANY;
    this.delay = (isTired ? 3 : 2) * HATCHING;
    if (isTired) this.released = 0;
    this.enemy.stunTime = STUN;
  }
  release(): void {
    const spawn = this.enemy.object.spawnBaddie();
    if (spawn.enemy) spawn.enemy.spawnedFrom = this;
    if (spawn.type.movement !== 'flies') return;
    this.left = Math.min(this.left, 3);
    spawn.initialClipY -= 40 * this.left;
  }
}
