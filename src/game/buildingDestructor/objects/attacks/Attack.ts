import type { int } from '../../../../kernel/asc';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import type { ObjectClip } from '../clips';
import type { Enemy } from '../Enemy';

/**
 * How an enemy attacks. This class does nothing; each way of attacking is a subclass, which overrides the methods that it
 * needs. `ATTACKS` in `Enemy.ts` lists them.
 */
export class Attack {
  /** Counts the frames up to `reloadTime`. Then the enemy can attack, and the count starts again. */
  protected reloadCount: int = 0;
  constructor(readonly enemy: Enemy) {}

  // `engage` and `update` are called each frame, in this order, while the enemy is awake and active, and neither stunned
  // nor paralysed

  /** Called if a unit is ahead and in range. */
  engage(_unit: ArmyUnitInPlay, _clip: ObjectClip): void {}
  /** `nearest` is the nearest unit ahead, even if it is out of range. */
  update(_clip: ObjectClip, _nearest: ArmyUnitInPlay | null): void {}

  /**
   * Continues an attack that lasts for several frames. Called each frame before the enemy moves, even if it is stunned or
   * not active.
   */
  proceed(_clip: ObjectClip): void {}
  /** Hides what the attack shows outside of the enemy's clip. Called while the enemy is stunned, and when it dies. */
  hide(): void {}
  /** Called once, when the enemy wakes. */
  wake(): void {}
  /** Called when a hit or an explosion reaches the enemy while it is awake. */
  noticeHit(): void {}

  /** Loads the weapon. Called once, when the enemy has been added to the map. */
  load(): void {
    this.reloadCount = this.enemy.object.type.reloadTime;
  }
  /** Called when the enemy has landed after a leap. It then needs some more time until the next attack. */
  rest(): void {
    this.reloadCount = -10;
  }
  protected get isLoaded(): boolean {
    return this.reloadCount === this.enemy.object.type.reloadTime;
  }
  protected reload(): void {
    this.reloadCount = this.isLoaded ? 0 : this.reloadCount + 1;
  }
}
