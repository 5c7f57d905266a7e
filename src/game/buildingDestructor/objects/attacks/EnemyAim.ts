import type { int } from '../../../../kernel/asc';
import { positionIn } from '../../../../playerglobal/extensions';
import { battleChance } from '../../../battlefield/battleChance';
import { Trig } from '../../../general/Trig';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import type { FragileBlock } from '../../FragileBlock';
import type { ObjectClip } from '../clips';

// limits of a gun's angle in degrees: 0 is straight ahead, -90 is up
const HIGHEST = -65;
const LOWEST = 55;
/** The fixed angle of a flyer's gun, in degrees. */
const FLYER_ANGLE = 20;

/** Aims at units. The further away a unit is, the higher the enemy aims. */
export class EnemyAim {
  /** The aim sways up and down. This is its current deviation, in degrees. */
  private sway = 2 * battleChance.random() - 1;
  /** 1 while `sway` grows, -1 while it shrinks. */
  private swayDirection: int = battleChance.random() > 0.5 ? -1 : 1;
  constructor(private readonly object: FragileBlock) {}

  /** Returns the direction for shots at a unit, in radians. 0: straight ahead, positive: down. */
  directionTo(unit: ArmyUnitInPlay, { aimPoint }: ObjectClip): number {
    const { object } = this;
    const { container, blockDir } = object;
    this.sway += 0.3 * this.swayDirection;
    if (this.sway > 0.6) this.swayDirection = -1;
    else if (this.sway < -3.2) this.swayDirection = 1;
    const from = aimPoint && container ? positionIn(container, aimPoint) : object;
    const straight = Math.atan2(unit.y - from.y, (unit.x - from.x) * blockDir);
    return straight + (this.sway - Math.abs(unit.x - object.x) / 40) / Trig.RADCONVERT;
  }
  /** Like `directionTo`, but also turns the gun there. Returns null if the gun can't turn that far. */
  pointAt(unit: ArmyUnitInPlay, clip: ObjectClip): number | null {
    const { blockDir, rotation, type } = this.object;
    const { badgun, badhead } = clip.unitstate;
    const direction = this.directionTo(unit, clip);
    const angle = direction * Trig.RADCONVERT - rotation * blockDir;
    const [highest, lowest] = type.movement === 'fixed' ? [-180, 0] : [HIGHEST, LOWEST];
    const limited = Math.min(Math.max(angle, highest), lowest);
    const flies = type.movement === 'flies';
    const turned = flies ? FLYER_ANGLE : type.movement === 'drives' ? Math.min(limited, 0) : limited;
    if (badgun) badgun.rotation = turned;
    if (badhead) badhead.rotation = turned / 2;
    return flies || limited === angle ? direction : null;
  }
}
