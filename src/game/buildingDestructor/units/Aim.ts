import { positionIn } from '../../../playerglobal/extensions';
import { Trig } from '../../general/Trig';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { grouping } from '../command';
import { playerAim } from '../input';
import { aimParts } from './aimParts';
import type { StateClip, UnitClip } from './clips';
import { showFlight } from './flightPath';

const limit = (value: number, [least, most]: readonly [number, number]): number =>
  Math.min(Math.max(value, least), most);

/** The aim of a unit. It follows that of the player. */
export class Aim {
  /** Direction in radians. 0: straight ahead, positive: down. Mirrored while the unit faces left. */
  angle = 0;
  /** Power of the next shot, from 0 to 1. The higher it is, the faster a shot with a fuse flies. */
  power = 0;
  constructor(private readonly unit: ArmyUnitInPlay) {}

  /** True while the unit aims where the player aims, because it is selected or fires with the selected unit. */
  private get isActive(): boolean {
    const { selected, armyUnitStat, isAlive } = this.unit;
    return selected || (grouping.forceFire && armyUnitStat.grouped && isAlive);
  }
  /** Called once a frame. */
  update(clip: UnitClip): void {
    const { type, state } = this.unit;
    const label = this.isActive ? 'on' : 'off';
    if (clip.aimArrow && clip.aimArrow.currentLabel !== label) clip.aimArrow.gotoAndStop(label);
    if (!this.isActive) return;
    if (!type.facesAhead || state !== 'move') this.unit.face(playerAim().isLeftOf(this.unit.x) ? -1 : 1);
    this.follow(clip);
    this.show(clip);
  }
  /** Aims where the player aims. */
  private follow(clip: UnitClip): void {
    const { unit } = this;
    const from = clip.aimPoint && unit.container ? positionIn(unit.container, clip.aimPoint) : unit;
    this.turnTo(playerAim().angleFrom(from, unit.direction));
    this.power = playerAim().powerFrom(from);
  }
  /** Sets the angle, as far as the unit's type allows it. The limits turn with a unit that leans. */
  private turnTo(angle: number): void {
    const { lean } = this;
    const { aimRange } = this.unit.type;
    this.angle = aimRange ? (limit(angle * Trig.RADCONVERT - lean, aimRange) + lean) / Trig.RADCONVERT : angle;
  }
  /** How far the unit leans forward, in degrees. */
  private get lean(): number {
    return this.unit.rotation * this.unit.direction;
  }
  /** Turns the aim arrow and the weapon towards the aim. */
  private show(clip: UnitClip): void {
    const { unit } = this;
    const { type } = unit;
    const { aimArrow } = clip;
    if (aimArrow) {
      aimArrow.rotation = this.angle * Trig.RADCONVERT + 90; // the arrow is drawn upright
      if (aimArrow.arrowPowerFill) aimArrow.arrowPowerFill.scaleY = type.ammo.fuseTime > 0 ? this.power : 1;
    }
    if (unit.state === 'aiming' || type.firesOnTheMove) this.turnParts(clip.unitState);
    if (unit.selected) showFlight(unit, clip);
  }
  /** Turns the weapon, the arms and the head towards the aim. */
  private turnParts(clip: StateClip): void {
    const barrel = clip.bazooka ?? clip.choppa;
    if (barrel) barrel.rotation = this.angle * Trig.RADCONVERT - this.lean;
    aimParts(clip, this.angle, this.unit.type);
  }
  /** Points the weapon straight ahead. */
  pointAhead(): void {
    this.turnTo(0);
    if (this.unit.clip) this.show(this.unit.clip);
  }
}
