import { type b2Body, b2MassData, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { basicTile, cornersOf } from '../box2dTiles/basicTile';
import { CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { ArmyUnit } from '../campaign/ArmyUnit';
import { Config } from '../general/Config';
import { make } from '../general/make';
import { screen } from '../general/screen';
import type { UnitType } from '../tables/UnitConfig';
import { battleChance } from './battleChance';
import { Battle } from './battleState';
import { addSmokeUp } from './effects';
import type { FragileBlock } from './FragileBlock';
import { showUnitInfo } from './hud';
import { LightningWeapon } from './lightning';
import { aimsLeft, updateAimArrow } from './units/aiming';
import type { State, UnitClip } from './units/clips';
import { checkDeadLanding, die, hurt } from './units/damage';
import { fireWeapon, zap } from './units/firing';
import { applyContacts, probeGround } from './units/ground';
import { type MechMove, mechMelee, strike } from './units/mech';
import { descend, FULL_FUEL, holdHeight, isWayBlocked, rise, tendJetPack, walk } from './units/movement';
import { updateState } from './units/state';
import { beShocked, startTeleport, teleport } from './units/transit';
import { isInView } from './view';

const SCALE = Config.m_physScale;
/** A unit's clip is removed from the display list while it is further than this outside of the view, in pixels. */
const VIEW_MARGIN = 100;
/** Units left of this x can't be attacked, because they are near the drop ship. In pixels of the map. */
const SAFE_X = 500;
/** Units right of this x of the map have left the drop ship, in pixels. */
const OUTSIDE_SHIP = 40;
/** A unit on its way from the drop ship is considered stuck below this speed, in metres a second. */
const STUCK_SPEED = 0.1;

/** One of the player's units in the battle. Its abilities depend on its type, and are implemented in `units/`. */
export class ArmyUnitInPlay extends basicTile {
  declare readonly kind: 'unit';
  /** Vertical offsets of a hovering unit's picture in pixels, one for each frame. They make the unit bob. */
  static readonly hoverYs: readonly number[] = [0, 0, 0, 0.5, 1, 2, 3, 4, 4.5, 5, 5, 5, 4.5, 4, 3, 2, 1, 0.5];
  /** The fuel of a full jet pack. */
  static readonly FULLFUEL: int = FULL_FUEL;
  /** The unit's record in the army. Damage in the battle lowers the health in this record. */
  declare armyUnitStat: ArmyUnit;
  declare clip: UnitClip | null;
  /** What the unit is doing. */
  __state: State = 'idle';
  selected = false;
  /** True while the unit walks towards the selected unit. */
  following = false;
  /** True if the unit has fired together with the selected unit and must not fire again until the next mouse press. */
  hasForceFired = false;
  /** The unit's number, counted from 1 in the order in which the units have left the drop ship. */
  unitKey: int = 1;
  /** True while the unit moves from the drop ship to its first position, which is at `deployDestX`. */
  deploying = true;
  deployDestX = 0;
  /** The height to which flying units rise when they leave the drop ship, as a y of the map in pixels. */
  deployDestY = 0;

  /** Frames until the unit can fire again. */
  reloadCount = 0;
  /** Number of frames until the unit can take damage again. */
  invincibility = 0;
  /** True while a dead unit lies on the ground. Its body then doesn't move. */
  deadLanded = false;

  // the feet and the ground below them
  /** Pixels from the unit's centre down to its feet. */
  feetYPos = 0;
  /** Pixels from the middle of the feet to their left or right edge. */
  feetRightEdge = 10;
  /** The point below the feet where the unit last searched for ground, in metres. */
  readonly bottomPoint = new b2Vec2();
  bodyUnderFoot: CrackableBlock | null = null;
  // the blocks to the left (L) and right (R) of the middle of the feet; only for units that lean on slopes
  bodyUnderFootL: CrackableBlock | null = null;
  bodyUnderFootR: CrackableBlock | null = null;
  /** The slope of the ground in degrees. Positive: it falls to the right. Vehicles lean by this angle. */
  landAngle: int = 0;
  inSwamp = false;
  inWater = false;

  // jumping and flying
  /** Phase of the current jump. 0: no jump, then the number of the current frame of rising, up to `JUMP_END`. */
  jumpCount: int = 0;
  /**
   * Countdown in frames that starts with each jump. A unit that follows the selected one can jump again once half of
   * the time has passed.
   */
  autoJumpDelay: int = 0;
  /** True if the unit can jump over the obstacle that `testForObstructionsAndHoles` has found. */
  blockageJumpable = false;
  jetPackFuel: number = ArmyUnitInPlay.FULLFUEL;
  /** True if the jet pack was used since the last update. */
  jetPacking = false;
  /** Height that a hovering unit keeps: the y of its body, in metres. */
  hoverY = 0;
  /** True while a hovering unit moves to a new height. */
  hoverPositionChanged = true;
  /** Index of the current offset in `hoverYs`. */
  hoverOffset: int = 0;

  // aiming; while the unit faces left, angles and vectors are mirrored, as if it faced right
  /** Direction from the unit to the point that it aims at, as a vector of length 1. */
  readonly aimVector = new b2Vec2();
  /** Direction of the aim in radians. 0: straight ahead, positive: down. */
  fireAngle = 0;
  /** Power of the next shot. It grows with the distance to the point that the unit aims at, up to `maxPower`. */
  firePower = 0;
  maxPower = 100;
  /** `firePower` divided by `maxPower`. */
  fireRatio = 0;

  /** The weapon of some units. */
  readonly lightning = new LightningWeapon<FragileBlock>();

  /** Number of frames until the mech obeys orders again. */
  mechPaused: int = 0;
  /** Index of the punch that the mech will use next, from 0 to 2. */
  mechAttack: int = 0;
  /** The mech's current move, if its state is "fire" or "jump". */
  __mechMove: MechMove = 'jump';
  /** Number of frames until the mech's current move ends. */
  __mechMoveTime: number = 0;
  /**
   * The mech's vertical speed in the previous frame of a stomp, in metres a second. If the speed is almost 0 in two
   * frames in a row, the stomp ends. The initial value is infinite, so that the first frame alone can't end it.
   */
  __fallSpeed = Number.POSITIVE_INFINITY;

  // states in which the unit can't be controlled or isn't seen by enemies
  /** True for a spy that no enemy has spotted: enemies don't shoot at it. */
  isHidden = false;
  /** True while another unit carries this one. */
  inTransport = false;
  /** True while the unit carries `unitInTransport`. */
  transporting = false;
  unitInTransport: ArmyUnitInPlay | null = null;
  teleporting = false;
  /** Number of frames until the teleport ends. */
  teleportCountDown: int = 0;
  // the destination of the teleport, in pixels of the map
  teleportDestX: int = 0;
  teleportDestY: int = 0;
  /** Number of frames for which an enemy's lightning still paralyses the unit. */
  zapCountDown: int = 0;

  constructor() {
    super();
    this.isCircle = true;
    this.preventSpin = true;
    this.density = 5;
    this.friction = 0.5;
    this.restitution = 0.1;
    this.shapeCollisionFilterCat = Filter.FRIENDLYUNITCAT;
    this.shapeCollisionFilterMask = Filter.GOODBULLETSMASK;
    this.shapeGroupIndex = Filter.FRIENDLYUNITNOCOLGROUP;
  }
  /** Builds the unit at a position in pixels. Set `container` first. */
  initUnit(record: ArmyUnit, x: number, y: number): void {
    this.armyUnitStat = record;
    record.missions++;
    this.isHidden = this.type.isSpy;
    const clip = make('AllUnitsClip');
    clip.gotoAndStop(record.unitType);
    this.feetYPos = clip.getBounds(clip).bottom;
    const width = Config.ARMYUNITGRIDSIZE * this.type.bodyScale;
    const [right, top, bottom] = [width / 2, 30 - 1.5 * width, 2 + width / 2];
    this.pointList = cornersOf([-right, top, right, top, right, bottom, -right, bottom]);
    this.create();
    this.addBumper(width);
    if (this.type.hovers) this.hoverOffset = battleChance.below(ArmyUnitInPlay.hoverYs.length);
    if (this.type.ammo.attack === 'selfDestruct') this.createExplosionRadius(100);
    this.init(x, y, clip);
  }
  /** Adds a frictionless box that is a little wider than the round body, so that the unit slides along walls. */
  private addBumper(width: number): void {
    const { x, y } = (this.box2dBody as b2Body).GetPosition();
    let half = width / 2 + 1;
    const side = new b2Vec2(x + half / SCALE, y);
    while (this.testPoint(side)) {
      half++;
      side.x += 1 / SCALE;
    }
    const height = width / 3 + (this.type.isMech ? 20 : 0);
    const middle = this.type.isMech ? -20 : -10;
    const [top, bottom] = [middle - height, middle + height];
    // The lower corners are cut off. Otherwise the box would catch on ledges that the round shape can pass.
    const [cut, cutTop] = [half - 2, bottom - 8];
    const outline = [-half, top, half, top, half, cutTop, cut, bottom, -cut, bottom, -half, cutTop];
    this.makePoly(cornersOf(outline), { density: 0.1, friction: 0, restitution: 0.3 });
  }

  get type(): UnitType {
    return this.armyUnitStat.type;
  }
  get __isAlive(): boolean {
    return this.armyUnitStat.currentHealth > 0;
  }
  get __canBeAttacked(): boolean {
    return this.clip !== null && this.clip.x > SAFE_X && !this.inTransport && this.__isAlive;
  }
  /** True while the unit aims where the player aims, because it is selected or fires with the selected unit. */
  private get isAiming(): boolean {
    return this.selected || (Battle.forceFire && this.armyUnitStat.grouped && this.__isAlive);
  }
  /** Changes the unit's state, and shows it. */
  __show(state: State): void {
    if (this.__state === state) return;
    this.__state = state;
    this.clip?.unitState.gotoAndStop(state);
  }

  // `update` and its steps, called in each frame

  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    if (this.deploying) this.deploy(clip, body);
    zap(this, clip);
    if (this.teleporting || this.zapCountDown) {
      if (this.teleporting) teleport(this, body);
      else beShocked(this);
      body.m_linearVelocity.SetZero();
      body.m_angularVelocity = 0;
      clip.alpha = 1;
      this.__place(clip, body);
      return;
    }
    if (this.type.isMech) strike(this);
    tendJetPack(this, clip);
    probeGround(this, body);
    applyContacts(this, body);
    updateState(this, clip, body);
    this.aim(clip);
    body.m_linearDamping = this.inSwamp ? 10 : 1;
    if (this.type.hovers) holdHeight(this, body);
    if (this.reloadCount > 0) this.reloadCount--;
    if (this.reloadCount === 0) this.showLoaded(clip);
    if (!this.__isAlive) checkDeadLanding(this);
    else if (this.type.smokes && this.isBadlyDamaged) addSmokeUp(clip.x, clip.y);
    this.__place(clip, body);
  }
  /**
   * Moves a unit that leaves the drop ship to the right until it reaches `deployDestX` or gets stuck. Flying units also
   * rise to `deployDestY`.
   */
  private deploy(clip: UnitClip, body: b2Body): void {
    const isStuck = this.x > OUTSIDE_SHIP && Math.abs(body.m_linearVelocity.x) < STUCK_SPEED;
    if (this.x < this.deployDestX && !isStuck) {
      this.mechPaused = 0;
      walk(this, 1);
    } else {
      this.deploying = false;
      if (!Battle.selectedUnit?.__isAlive) clip.clickArrow.gotoAndStop(1);
    }
    if (this.type.flies && this.y > this.deployDestY && this.x > OUTSIDE_SHIP) rise(this, 1);
  }
  private aim(clip: UnitClip): void {
    const arrow = clip.aimArrow;
    if (!this.isAiming) {
      if (arrow?.currentFrame === 2) arrow.gotoAndStop(1);
      return;
    }
    if (!this.type.facesAhead || this.__state !== 'move') clip.scaleX = aimsLeft(clip.x) ? -1 : 1;
    if (arrow?.currentFrame === 1) arrow.gotoAndStop(2);
    updateAimArrow(this);
  }
  private showLoaded({ aimArrow, unitState: { sonicboomer } }: UnitClip): void {
    if (aimArrow && this.type.hasAimArrow) aimArrow.visible = true;
    if (sonicboomer && sonicboomer.currentLabel !== 'open') sonicboomer.gotoAndStop('open');
  }
  private get isBadlyDamaged(): boolean {
    const { currentHealth, hp } = this.armyUnitStat;
    return currentHealth < hp / 3;
  }
  /** Moves the clip to the position of the body, and removes it from the display list while it is out of view. */
  __place(clip: UnitClip, body: b2Body): void {
    this.__moveToBody(clip, body, ArmyUnitInPlay.hoverYs[this.hoverOffset]);
    if (!this.type.staysUpright) this.__leanTo(this.landAngle);
    const isSeen = !this.inTransport && isInView(clip.x, clip.y, VIEW_MARGIN);
    if (!isSeen) clip.parent?.removeChild(clip);
    else if (!clip.parent) this.container?.addChild(clip);
    if (this.selected) showUnitInfo(screen.battleScreen.selectedUnitInfo, this);
  }
  hover(): void {
    this.hoverOffset = (this.hoverOffset + 1) % ArmyUnitInPlay.hoverYs.length;
  }
  bringToFront(): void {
    if (this.clip && this.clip.parent === this.container) this.container?.addChild(this.clip);
  }

  // damage and death

  applyDamage(amount: number): void {
    hurt(this, amount);
  }
  /** Called when the unit has left the map. It counts as dead. */
  __lose(): void {
    if (this.__isAlive) die(this);
  }
  setDeadLanded(): void {
    this.deadLanded = true;
    this.box2dBody?.SetMass(new b2MassData()); // without mass a body is static
  }
  /** Called when the player withdraws a living unit from the battle. It stays in the army. */
  removeFromBattle(): void {
    this.lightning.stop();
    this.destroy();
    this.armyUnitStat.removedFromLastBattle = true;
    this.armyUnitStat.selectedForNextLevel = false;
  }

  // Orders. Most have no effect while the unit is in a transport, teleporting, or paralysed by an enemy's lightning.

  moveLeft(): void {
    walk(this, -1);
  }
  moveRight(): void {
    walk(this, 1);
  }
  /**
   * Makes the unit jump, or rise if it can fly. `strength`: 1 for a normal jump. Returns false if the unit doesn't
   * jump, because it flies or something prevents the jump.
   */
  moveUp(strength = 1): boolean {
    return rise(this, strength);
  }
  moveDown(): void {
    if (this.type.isMech) mechMelee(this);
    else descend(this);
  }
  /**
   * Returns true if an obstacle or a hole is ahead. `direction`: 1 right, -1 left. Other units of the group count as
   * obstacles only if `testUnits` is true.
   */
  testForObstructionsAndHoles(direction: int, testUnits = true): boolean {
    return isWayBlocked(this, direction, testUnits);
  }
  fire(): void {
    fireWeapon(this);
  }
  teleportTo(x: number, y: number): boolean {
    return startTeleport(this, x, y);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyUnitInPlay', { plain: true, defaults: { kind: 'unit' } });
  }
}
