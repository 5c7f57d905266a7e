// The lightning with which units and enemies paralyse each other. `Zapper` releases the lightning of shots.
import type { int } from '../../kernel/asc';
import { GlowFilter } from '../../playerglobal/flash';
import { Lightning } from '../fx/Lightning';
import { UnitConfig } from '../tables/UnitConfig';
import { Battle } from './battleState';

/** Health that a paralysed unit loses in each frame, and the same for all other objects. */
export const SHOCK = { unit: UnitConfig.TESLA.power / 3, object: UnitConfig.TESLA.power / 2 } as const;
/** Number of frames for which a strike paralyses its target. */
const DURATION = 10;

interface Target {
  // the position on the map, in pixels
  readonly x: number;
  readonly y: number;
  readonly isAlive: boolean;
  paralyse(frames: int): void;
}

/** Creates a bolt with branches. The caller adds it to the display list and removes it again. */
export function makeBolt(thickness: number, branches: int, branchesEndInAir: boolean): Lightning {
  const bolt = new Lightning(0xffffff, thickness);
  bolt.childrenMaxCount = branches;
  bolt.smoothPercentage = 0;
  bolt.childrenDetachedEnd = branchesEndInAir;
  bolt.childrenProbability = 0.5;
  bolt.childrenProbabilityDecay = 0.2;
  bolt.filters = [
    new GlowFilter(0x3366cc, 1, 3, 3, 3, 1, true),
    new GlowFilter(0x702178, 1, 10, 10, 0.5),
    new GlowFilter(0x3366cc, 1, 5, 5, 1),
  ];
  return bolt;
}
/** Draws a bolt between two points of the map. */
export function drawBolt(bolt: Lightning, startX: number, startY: number, endX: number, endY: number): void {
  bolt.startX = startX;
  bolt.startY = startY;
  bolt.endX = endX;
  bolt.endY = endY;
  bolt.update();
}

/** Lightning as the weapon of a unit or an enemy. It paralyses one target at a time. */
export class LightningWeapon<T extends Target> {
  private target: T | null = null;
  /** Number of frames for which the current strike still paralyses the target. */
  private time: int = 0;
  private bolt: Lightning | null = null;

  get isStriking(): boolean {
    return this.time > 0;
  }
  strike(target: T): void {
    this.target = target;
    this.time = DURATION;
  }
  /**
   * Draws the bolt from a point of the map to the target, and keeps the target paralysed for another frame. If the
   * strike is over or the target has died, hides the bolt and returns false.
   */
  update(x: number, y: number): boolean {
    const { target } = this;
    if (!this.isStriking || !target?.isAlive) {
      this.stop();
      return false;
    }
    drawBolt(this.show(3, false), x, y, target.x, target.y);
    target.paralyse(1);
    this.time--;
    return true;
  }
  stop(): void {
    this.time = 0;
    this.hide();
  }
  /** Shows the bolt with at most `branches` branches. If `endInAir` is false, they rejoin the bolt. */
  show(branches: int, endInAir: boolean): Lightning {
    this.bolt ??= makeBolt(4, branches, endInAir);
    const { bolt } = this;
    bolt.childrenMaxCount = branches;
    bolt.childrenDetachedEnd = endInAir;
    if (!bolt.parent) Battle.layers.units.addChild(bolt);
    return bolt;
  }
  hide(): void {
    this.bolt?.parent?.removeChild(this.bolt);
  }
}
