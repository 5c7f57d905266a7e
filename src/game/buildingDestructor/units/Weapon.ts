import type { int } from '../../../kernel/asc';
import { positionIn } from '../../../playerglobal/extensions';
import { battleChance } from '../../battlefield/battleChance';
import { LightningWeapon } from '../../battlefield/lightning';
import { tiles } from '../../box2dTiles/tileLists';
import { ArmyUnit } from '../../campaign/ArmyUnit';
import { Config } from '../../general/Config';
import { START } from '../../general/labels';
import { isNear } from '../../general/place';
import { SoundController } from '../../sound/SoundController';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { CannonBall } from '../CannonBall';
import { explode } from '../explosions';
import type { FragileBlock } from '../FragileBlock';
import { countAttack } from '../scoring';
import type { UnitClip } from './clips';

/** Base speed of shots, in metres a second. */
const SPEED = 12;
// factors of the speed for shots with and without a fuse
const WITH_FUSE = 1.4;
const WITHOUT_FUSE = 1.2;
/** The angle between the shots of a volley, in radians. Also the largest random deviation of each shot. */
const SPREAD = 0.05;
/** The starting points of a volley's shots are spread at random over this many pixels. */
const JITTER = 10;
/** Range of a unit's lightning, in pixels. */
const ZAP_REACH = 250;
/** Lightning starts this many pixels above the unit's position, at the top of its weapon. */
const COIL = 40;
/** Damage that kills any unit. */
const DEADLY = 1000;

/** The weapon of a unit. The unit's ammunition decides what it does. */
export class Weapon {
  /** Number of frames until the unit can fire again. */
  private reloadTime: int = 0;
  readonly lightning = new LightningWeapon<FragileBlock>();
  constructor(private readonly unit: ArmyUnitInPlay) {}

  get isLoaded(): boolean {
    return this.reloadTime === 0;
  }
  /** True if the weapon was fired in this frame. */
  get hasFired(): boolean {
    return this.reloadTime > 0 && this.reloadTime === this.unit.type.reloadTime;
  }
  /** Attacks, unless something prevents it. Returns true if the unit has attacked. */
  fire(): boolean {
    const { clip, isActive, type, state, teleport } = this.unit;
    const { attack } = type.ammo;
    if (!this.isLoaded || !clip || !isActive || teleport.isRunning) return false;
    // a mech can't shoot while it strikes; paralysed tanks and aircraft can
    if ((type.isMech || attack === 'selfDestruct') && (state === 'fire' || state === 'shock')) return false;
    // most units must stand still to shoot; `nextState` of `ArmyUnitInPlay` decides this once a frame
    if (attack === 'shot' && !type.firesOnTheMove && state !== 'aiming') return false;
    if (attack === 'blow') this.hitNearby();
    else if (attack === 'lightning') this.strikeNearest();
    else if (attack === 'selfDestruct') this.blowUp(clip);
    else if (attack === 'shot') this.shootVolley(clip);
    return !this.isLoaded;
  }
  private reload(): void {
    const { reloadTime, ammo } = this.unit.type;
    this.reloadTime = reloadTime;
    countAttack(ammo);
  }
  /** Called once a frame. Continues a strike by lightning, reloads the weapon, and shows whether it is loaded. */
  update({ aimArrow, unitState: { sonicboomer } }: UnitClip): void {
    this.lightning.update(this.unit.x, this.unit.y - COIL);
    if (this.reloadTime > 0) this.reloadTime--;
    if (aimArrow) aimArrow.visible = this.isLoaded && this.unit.type.hasAimArrow;
    if (this.isLoaded && sonicboomer && sonicboomer.currentLabel !== 'open') sonicboomer.gotoAndStop('open');
  }

  // attacking with projectiles

  private shootVolley(clip: UnitClip): void {
    const { unit } = this;
    for (const spread of unit.type.isTripleShot ? [-SPREAD, 0, SPREAD] : [0]) this.shoot(clip, spread);
    this.reload();
    if (unit.type.isMech) return;
    unit.show('fire');
    const { choppa } = clip.unitState;
    if (choppa && choppa.currentLabel !== 'fire') choppa.gotoAndStop('fire');
  }
  private shoot(clip: UnitClip, spread: number): void {
    const { type, armyUnitStat, container, aim, direction } = this.unit;
    const { ammo, isTripleShot: isTriple } = type;
    const { unitRank: rank } = armyUnitStat;
    const ball = CannonBall.of(ammo, container);
    ball.power *= ArmyUnit.SHOTPOWERMULT[rank]!;
    ball.friendly = true;
    ball.spareFriends();
    if (ammo.bounces) {
      ball.friction = 5;
      ball.restitution = 0.2;
    }

    const jitter = (): number => (isTriple ? battleChance.below(JITTER) - JITTER / 2 : 0);
    const { x, y } = this.muzzle(clip);
    const angle = aim.angle + spread + (isTriple ? 2 * SPREAD * battleChance.random() - SPREAD : 0);
    const speed = this.shotSpeed * (isTriple ? 0.6 + 0.4 * battleChance.random() : 1);
    const ahead = Math.cos(angle) * direction;
    const picture = ball.launch(x + jitter(), y + jitter(), ahead * speed, Math.sin(angle) * speed);
    picture.ammo?.gotoAndStop(ArmyUnit.SHOTAMMOFRAME[rank]!);
    if (ammo.sound) SoundController.playSound(ammo.sound);
  }
  /** The initial speed of shots, in metres a second. */
  get shotSpeed(): number {
    const { type, aim } = this.unit;
    return SPEED * type.shotSpeed * (type.ammo.fuseTime > 0 ? WITH_FUSE * aim.power : WITHOUT_FUSE);
  }
  /** Returns the point of the map where shots start, in pixels. It turns with the drawn weapon. */
  muzzle(clip: UnitClip): { readonly x: number; readonly y: number } {
    const { gun, bazooka, choppa } = clip.unitState;
    const { container } = this.unit;
    const point = gun?.shootPoint ?? bazooka?.shootPoint ?? choppa?.shootPoint;
    return point && container ? positionIn(container, point) : this.unit;
  }

  // attacking with lightning

  /** Starts a lightning strike on the nearest enemy within reach. */
  private strikeNearest(): void {
    const { unit } = this;
    let nearest = ZAP_REACH;
    let target: FragileBlock | null = null;
    for (const enemy of tiles.levelBadUnits) {
      if (!enemy.isAlive) continue;
      const distance = Math.hypot(enemy.x - unit.x, enemy.y - unit.y);
      if (distance > nearest || (target && distance === nearest)) continue;
      nearest = distance;
      target = enemy;
    }
    if (!target) return;
    this.lightning.strike(target);
    this.reload();
    SoundController.playSound('teslaFire');
  }

  // attacking at close range

  /** Makes the unit explode. */
  private blowUp({ unitState: { sonicboomer } }: UnitClip): void {
    const { unit } = this;
    if (!unit.selected) return;
    sonicboomer?.gotoAndStop('fire');
    explode(unit, unit.type.ammo.power, 2);
    unit.invincibility = 0;
    unit.applyDamage(DEADLY);
    this.reload();
  }
  /** Hits the enemies just ahead. Enemies that can't move are damaged, others only turn towards the unit. */
  private hitNearby(): void {
    const { unit } = this;
    this.reload();
    unit.show('fire');
    for (const enemy of tiles.levelBadUnits) {
      const { movement } = enemy.type;
      const way = enemy.x - unit.x;
      if (!enemy.isAlive || way * unit.direction <= 0 || !isNear(enemy, unit, Config.GRIDSIZE)) continue;
      if (movement === 'stands') enemy.applyDamage(unit.type.ammo.power);
      else if (movement !== 'fixed') {
        enemy.face(way > 0 ? -1 : 1);
        enemy.clip?.exclaimMark?.gotoAndPlay(START);
      }
    }
  }
}
