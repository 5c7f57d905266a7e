import type { int } from '../../../../kernel/asc';
import { positionIn } from '../../../../playerglobal/extensions';
import { battleChance } from '../../../battlefield/battleChance';
import { drawBolt, LightningWeapon } from '../../../battlefield/lightning';
import { tiles } from '../../../box2dTiles/tileLists';
import { chance } from '../../../general/chance';
import { isNear } from '../../../general/place';
import { SoundController } from '../../../sound/SoundController';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import type { ObjectClip } from '../clips';
import { Attack } from './Attack';
import { Gun } from './Gun';
import { isBetterTarget } from './targets';

/** Paralyses units with lightning, which comes from the enemy's gun. Blocks don't stop it. */
export class LightningAttack extends Gun {
  private readonly weapon = new LightningWeapon<ArmyUnitInPlay>();

  protected override fire(unit: ArmyUnitInPlay): void {
    this.weapon.strike(unit);
    SoundController.playSound('teslaFire');
  }
  override proceed({ unitstate: { badgun } }: ObjectClip): void {
    const { weapon } = this;
    const { object } = this.enemy;
    if (!weapon.isStriking) {
      weapon.hide();
      object.show('normal');
      return;
    }
    const muzzle = badgun?.shootPoint;
    const start = muzzle && object.container ? positionIn(object.container, muzzle) : null;
    const isStriking = weapon.update(start?.x ?? object.x, start?.y ?? object.y - 20 * chance.random());
    object.show(isStriking ? 'zapping' : 'normal');
  }
  override hide(): void {
    this.weapon.hide();
  }
}

/** The sweeping bolt starts this many pixels above the enemy's centre. */
const TOP = 150;
/** After this many sweeps, the bolt disappears for `LONG_REST` frames. */
const CYCLES = 24;
// pauses without a bolt, in frames
const LONG_REST = 75;
const REST_AFTER_HIT = 40;
const FIRST_REST = 10;
/** The bolt strikes units within this distance of its free end, in pixels along each axis. */
const REACH = 100;
/** Within this distance of its goal, the bolt's free end turns to the next one. In pixels along each axis. */
const ARRIVED = 50;

/** Paralyses units with a bolt that sweeps through the air until it comes near one, even if the enemy isn't active. */
export class SweepingLightning extends Attack {
  private readonly weapon = new LightningWeapon<ArmyUnitInPlay>();
  // the position of the bolt's free end, and the point that this end moves to, in pixels
  x = 0;
  y = 0;
  private toX = 0;
  private toY = 0;
  /** Number of frames until the bolt appears again. */
  private pause: int = FIRST_REST;
  /** The bolt disappears for `LONG_REST` frames after this many more sweeps. */
  private cycles: int = CYCLES;

  override proceed(): void {
    const { weapon } = this;
    const { object, stunTime } = this.enemy;
    if (weapon.isStriking) {
      object.show(weapon.update(object.x, object.y - TOP) ? 'zapping' : 'normal');
      return;
    }
    object.show('normal');
    const x = object.initialClipX;
    const top = object.initialClipY - TOP;
    if (stunTime) this.hide();
    else if (this.pause > 0) this.wait(x, top);
    else if (this.swing(x, top)) this.strikeNearest();
  }
  override hide(): void {
    this.weapon.hide();
  }
  /** Hides the bolt during a pause. At the end of the pause, chooses the point that its free end moves to first. */
  private wait(x: number, top: number): void {
    this.hide();
    if (--this.pause > 0) return;
    this.x = x;
    this.y = top;
    this.toX = x + 600 * battleChance.random() - 300;
    this.toY = top + 400 * battleChance.random() - 200;
  }
  /** Moves the free end of the bolt. Returns false if a pause of `LONG_REST` frames begins instead. */
  private swing(x: number, top: number): boolean {
    this.x += (this.toX - this.x) / 3;
    this.y += (this.toY - this.y) / 3;
    if (Math.abs(this.toX - this.x) < ARRIVED && Math.abs(this.toY - this.y) < ARRIVED) {
      const isLeft = this.toX < x;
      if (Math.abs(this.toX - x) > 30 && Math.abs(this.toY - top) > 30) {
        this.toX = x + (isLeft ? -10 : 10);
        this.toY = top + 20 * battleChance.random() - 10;
      } else if (--this.cycles <= 0) {
        this.pause = LONG_REST;
        this.cycles = CYCLES;
        this.hide();
        return false;
      } else {
        this.toX = x + (isLeft ? 300 : -300) * battleChance.random();
        this.toY = top + 400 * battleChance.random() - 200;
      }
    }
    drawBolt(this.weapon.show(5, true), x, top, this.x + chance.below(30) - 15, this.y + chance.below(30) - 15);
    return true;
  }
  private strikeNearest(): void {
    let target: ArmyUnitInPlay | null = null;
    for (const unit of tiles.levelUnits) {
      if (!unit.isHidden && isNear(unit, this, REACH) && isBetterTarget(unit, target, this)) target = unit;
    }
    if (!target) return;
    this.weapon.strike(target);
    this.pause = REST_AFTER_HIT;
  }
}
