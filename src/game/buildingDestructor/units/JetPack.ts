import type { b2Body } from '../../../../physics/box2d';
import { positionIn } from '../../../playerglobal/extensions';
import { addSmoke } from '../../battlefield/effects';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import type { UnitClip } from './clips';

const FULL = 40;
/** The fuel that the jet pack burns in a frame of use, and the fuel that it regains in any other frame. */
const BURN_SPEED = 1;
const REFILL_SPEED = 1.3;
/** The upward speed of a unit that uses its jet pack, in metres a second. */
const THRUST = -4;
/** The largest angle by which the jet pack tilts, in degrees. */
const LEAN = 10;

/** Lifts a unit as long as there is fuel. Drones have one as well, which isn't drawn. */
export class JetPack {
  private fuel = FULL;
  /** True if the jet pack was used since the last update. */
  private isUsed = false;
  constructor(private readonly unit: ArmyUnitInPlay) {}

  thrust(clip: UnitClip, body: b2Body): void {
    if (this.fuel > 0) body.m_linearVelocity.y = THRUST;
    this.setFuel(clip, Math.max(this.fuel - BURN_SPEED, 0));
    this.isUsed = true;
  }
  private setFuel({ fuelbar }: UnitClip, fuel: number): void {
    this.fuel = fuel;
    if (fuelbar) fuelbar.fill.scaleY = fuel / FULL;
  }
  /** Called once a frame. Shows flame and smoke while the jet pack is used, and refills its fuel while it isn't. */
  update(clip: UnitClip, body: b2Body): void {
    const { jetpack } = clip.unitState;
    const { container, direction } = this.unit;
    const burns = this.isUsed && this.fuel > 0;
    if (!this.isUsed && this.fuel < FULL) this.setFuel(clip, Math.min(this.fuel + REFILL_SPEED, FULL));
    this.isUsed = false;
    if (!jetpack) return;
    const lean = Math.max(-LEAN, Math.min(LEAN, 3 * body.m_linearVelocity.x * direction));
    jetpack.rotation += (lean - jetpack.rotation) / 2;
    const flame = burns ? 'on' : 'off';
    if (jetpack.currentLabel !== flame) jetpack.gotoAndStop(flame);
    if (!burns || !container) return;
    for (const vent of [jetpack.smoke1, jetpack.smoke2]) {
      const { x, y } = positionIn(container, vent);
      addSmoke(x, y);
    }
  }
}
