import { type b2Body, b2MassData, b2PolygonDef, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { tileOf } from '../box2dTiles/basicTile';
import { CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { FixedShapeTile } from '../box2dTiles/FixedShapeTile';
import type { Lightning } from '../fx/Lightning';
import { Config } from '../game/Config';
import { Controller } from '../game/Controller';
import { SoundController } from '../sound/SoundController';
import { make } from '../symbols/make';
import type { ArmyUnit } from './ArmyUnit';
import { BlockConfig } from './BlockConfig';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { battleChance } from './battleChance';
import type { FragileBlock } from './FragileBlock';
import { sayFarewell, showUnitInfo } from './hud';
import { type AmmoRow, UnitConfig, type UnitRow } from './UnitConfig';
import { aimsLeft, updateAimArrow } from './units/aiming';
import type { State, UnitClip } from './units/clips';
import { fire, zap } from './units/firing';
import { mechMelee, strike } from './units/mech';
import {
  BURN_SPEED,
  FULL_FUEL,
  holdHeight,
  moveDown,
  moveUp,
  REFILL_SPEED,
  tendJetPack,
  testForObstructionsAndHoles,
  walk,
} from './units/movement';
import { updateState } from './units/state';
import { beShocked, loadUnit, spotted, stunNearbyBaddies, teleport, teleportTo, unloadUnit } from './units/transit';
import { isInView } from './view';

const SCALE = Config.m_physScale;
const SOLID = 1;
/** Pixels beyond the view in which it is still shown. */
const BORDER = 100;
/** From there on it has left the ship. */
const OUTSIDE = 40;
/** Metres a second. */
const STUCK = 0.1;
const HAZARD = 4;
/** In pixels along each axis: so near, a hazard touches a unit that has a ring around it. */
const TOUCHES = 40;
// immunity after a hit, in frames
const LONG = 65;
const SHORT = 20;
const HARD_HIT = 1;
const HOP = 0.3;
// around the feet, in pixels
const BELOW = 3;
const BESIDE = 15;
/** What the bumper's lower corners lack. */
const CUT = { across: 2, up: 8 } as const;
const beside = new b2Vec2();
const touching: b2Body[] = [];
/** Machines, by the kinds of their bodies. */
const SMOKERS = [4, 5, 11];
/** The angle of ground that is no floor. */
const FILL = -1;
const angleOf = ({ blockDefArray }: CrackableBlock): int => blockDefArray[BlockConfig.BLOCKANGLE];
const isSlope = (block: CrackableBlock | null): boolean =>
  block !== null && angleOf(block) !== 0 && angleOf(block) !== FILL;

/** One of the player's units in the battle. Its type, `__type`, says what it can do. */
export class ArmyUnitInPlay extends FixedShapeTile {
  declare readonly kind: 'unit';
  /** How hovering units bob, in pixels. */
  static readonly hoverYs: readonly number[] = [0, 0, 0, 0.5, 1, 2, 3, 4, 4.5, 5, 5, 5, 4.5, 4, 3, 2, 1, 0.5];
  // of a jet pack; what a frame burns, and what comes back in a frame without thrust
  static readonly FULLFUEL: int = FULL_FUEL;
  static readonly BURNSPEED: int = BURN_SPEED;
  static readonly REFILLSPEED = REFILL_SPEED;
  /** In pixels along each axis. */
  static stunDistance: int = 160;

  /** Its record in the army, whose health it spends. */
  declare armyUnitStat: ArmyUnit;
  declare clip: UnitClip | null;
  selected = false;
  /** It walks after the selected unit. */
  following = false;
  /** It has fired for this press. */
  hasForceFired = false;
  /** Its place in `levelUnits`, from 1 on. */
  unitKey: int = 1;
  /** It is on its way from the drop ship to its place. */
  deploying = true;
  deployDestX = 0;
  /** Flyers climb to there. */
  deployDestY = 0;

  // in frames
  reloadCount = 0;
  /** While frames are left here, nothing hurts the unit. */
  invincibility = 0;
  /** The dead body lies, and stays. */
  deadLanded = false;

  // the ground
  /** From its middle to its soles, in pixels. */
  feetYPos = 0;
  /** From the middle of its feet to their edge, in pixels. */
  feetRightEdge = 10;
  /** Where it was last looked for ground, in metres. */
  readonly bottomPoint = new b2Vec2();
  bodyUnderFoot: CrackableBlock | null = null;
  // looked for by units that lean
  bodyUnderFootL: CrackableBlock | null = null;
  bodyUnderFootR: CrackableBlock | null = null;
  /** In degrees: how far it leans in the end. */
  landAngle: int = 0;
  inSwamp = false;
  inWater = false;

  // moving
  /** 0: none, 1 to 7: rising, 8: ended. */
  jumpCount: int = 0;
  /** Frames before a follower jumps again. */
  autoJumpDelay: int = 0;
  /** What the last look ahead found can be jumped. */
  blockageJumpable = false;
  jetPackFuel: number = ArmyUnitInPlay.FULLFUEL;
  /** It had thrust since the last frame. */
  jetPacking = false;
  /** The height that a hovering unit keeps, in metres. */
  hoverY = 0;
  /** A flyer has a new place to hover at, and is on its way there. */
  hoverPositionChanged = true;
  /** Index into `hoverYs`. */
  hoverOffset: int = 0;

  // aiming
  /** From the unit to the pointer, as if it looked to the right. */
  readonly aimVector = new b2Vec2();
  /** In radians, as if it looked to the right. */
  fireAngle = 0;
  firePower = 0;
  maxPower = 100;
  /** The part of it that is used, from 0 to 1. */
  fireRatio = 0;
  // its own lightning
  zapTime: int = 0;
  zappingUnit: FragileBlock | null = null;
  ourLightning: Lightning | null = null;

  // the mech
  isMechSuit = false;
  /** Frames in which it takes no orders. */
  mechPaused: int = 0;
  /** Its next blow, from 0 to 2. */
  mechAttack: int = 0;
  /** How fast it fell in the last frame of a stomp. */
  __fallSpeed = Number.POSITIVE_INFINITY;

  // out of play for a while
  /** Enemies don't shoot at it. */
  isHidden = false;
  inTransport = false;
  transporting = false;
  unitInTransport: ArmyUnitInPlay | null = null;
  teleporting = false;
  teleportCountDown: int = 0;
  teleportDestX: int = 0;
  teleportDestY: int = 0;
  /** An enemy's lightning holds it. */
  beingZapped = false;
  zapCountDown: int = 0;

  constructor() {
    super();
    this.createStatic = false;
    this.createCircle = true;
    this.preventSpin = true;
    this.shapeDensity = 5;
    this.shapeFriction = 0.5;
    this.shapeRestitution = 0.1;
    this.shapeCollisionFilterCat = Filter.FRIENDLYUNITCAT;
    this.shapeCollisionFilterMask = Filter.GOODBULLETSMASK;
    this.shapeGroupIndex = Filter.FRIENDLYUNITNOCOLGROUP;
  }
  /** Its `container` is set before; position in pixels. */
  initUnit(record: ArmyUnit, x: number, y: number): void {
    this.armyUnitStat = record;
    record.missions++;
    this.isMechSuit = this.__type === UnitConfig.MECHSUIT;
    this.isHidden = this.__type === UnitConfig.SPYGIRL;
    const clip = make<UnitClip>('AllUnitsClip');
    clip.gotoAndStop(record.unitType);
    this.feetYPos = clip.getBounds(clip).bottom;
    const width = Config.ARMYUNITGRIDSIZE * this.__type[UnitConfig.PHYSOBJSCALE];
    const [right, top, bottom] = [width / 2, 30 - 1.5 * width, 2 + width / 2];
    this.createPointList([-right, top, right, top, right, bottom, -right, bottom]);
    this.create();
    this.__addBumper(width);
    if (this.__hovers) this.hoverOffset = battleChance.below(ArmyUnitInPlay.hoverYs.length);
    if (this.__ammo === UnitConfig.SONICBOOM) this.createExplosionRadius(100);
    this.init(x, y, this.box2dBody, true, 0, clip);
  }
  /** A smooth box, a little wider than the body: so it slides along walls. */
  __addBumper(width: number): void {
    const body = this.box2dBody as b2Body;
    const { x, y } = body.GetPosition();
    let half = width / 2 + 1;
    beside.Set(x + half / SCALE, y);
    while (this.testPoint(beside)) {
      half++;
      beside.x += 1 / SCALE;
    }
    const bumper = new b2PolygonDef();
    const height = width / 3 + (this.isMechSuit ? 20 : 0);
    const middle = this.isMechSuit ? -20 : -10;
    const [top, bottom] = [middle - height, middle + height];
    // below, the corners are cut: they would hang on a ledge that the body has missed
    const corners = [
      [-half, top],
      [half, top],
      [half, bottom - CUT.up],
      [half - CUT.across, bottom],
      [CUT.across - half, bottom],
      [-half, bottom - CUT.up],
    ] as const;
    bumper.vertexCount = corners.length;
    corners.forEach(([x, y], i) => void bumper.vertices[i]?.Set(x / SCALE, y / SCALE));
    bumper.density = 0.1;
    bumper.friction = 0;
    bumper.restitution = 0.3;
    bumper.filter.categoryBits = this.shapeCollisionFilterCat;
    bumper.filter.maskBits = this.shapeCollisionFilterMask;
    bumper.filter.groupIndex = this.shapeGroupIndex;
    body.CreateShape(bumper);
  }

  get __type(): UnitRow {
    return this.armyUnitStat.unitDefArray;
  }
  get __ammo(): AmmoRow {
    return this.__type[UnitConfig.UNITAMMO];
  }
  get __isAlive(): boolean {
    return this.armyUnitStat.currentHealth > 0;
  }
  get __flies(): boolean {
    return this.__type[UnitConfig.FULLMOVEMENT];
  }
  /** It flies, and keeps its height. */
  get __hovers(): boolean {
    return this.__flies && !this.__type[UnitConfig.DOGRAVITY];
  }
  /** It aims where the player does. */
  get __isAiming(): boolean {
    return this.selected || (Battle.forceFire !== Battle.FF_OFF && this.armyUnitStat.grouped && this.__isAlive);
  }
  get __state(): State {
    return this.clip?.unitState.currentLabel as State;
  }
  __show(state: State): void {
    if (this.__state !== state) this.clip?.unitState.gotoAndStop(state);
  }

  // the frame

  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    if (this.deploying) this.__deploy(clip, body);
    if (this.zappingUnit) zap(this, clip);
    if (this.teleporting || this.beingZapped) {
      if (this.teleporting) teleport(this, body);
      else beShocked(this);
      body.m_linearVelocity.SetZero();
      body.m_angularVelocity = 0;
      clip.alpha = 1;
      this.__place(clip, body);
      return;
    }
    if (this.isMechSuit) strike(this);
    tendJetPack(this, clip);
    this.__probeGround(body);
    this.__feelNeighbours(body);
    updateState(this, clip, body);
    this.__aim(clip);
    body.m_linearDamping = this.inSwamp ? 10 : 1;
    if (this.__hovers) holdHeight(this, body);
    if (this.reloadCount > 0) this.reloadCount--;
    if (this.reloadCount === 0) this.__showLoaded(clip);
    if (!this.__isAlive) this.checkDeadLanding();
    else if (this.__smokes) Battle.addSmokeUp(clip.x, clip.y);
    this.__place(clip, body);
  }
  /** Out of the ship, up to its place. One that can't go on stays where it is. */
  __deploy(clip: UnitClip, body: b2Body): void {
    const isStuck = this.x > OUTSIDE && Math.abs(body.m_linearVelocity.x) < STUCK;
    if (this.x < this.deployDestX && !isStuck) {
      this.mechPaused = 0;
      this.moveRight();
    } else {
      this.deploying = false;
      if (!Battle.selectedUnit?.__isAlive) clip.clickArrow.gotoAndStop(1);
    }
    if (this.__flies && this.y > this.deployDestY && this.x > OUTSIDE) this.moveUp();
  }
  /** What stands under its feet; vehicles lean as the ground does. */
  __probeGround(body: b2Body): void {
    const { x, y } = body.GetPosition();
    const point = this.bottomPoint;
    point.Set(x, y + (this.feetYPos + BELOW) / SCALE);
    while (this.testPoint(point)) point.y += 2 / SCALE;
    this.bodyUnderFoot = Battle.testForBlock_layer_grid(point, SOLID);
    if (this.__type[UnitConfig.LOCKROTATE]) return;
    this.bodyUnderFootL = this.__findBeside(-BESIDE);
    this.bodyUnderFootR = this.__findBeside(BESIDE);
    const { bodyUnderFootL: left, bodyUnderFootR: right } = this;
    const ground = isSlope(left) ? left : isSlope(right) ? right : this.bodyUnderFoot;
    if (ground && angleOf(ground) !== FILL) this.landAngle = angleOf(ground);
  }
  /** At the height of its middle, or just below its feet. */
  __findBeside(distance: number): CrackableBlock | null {
    const { x, y } = this.bottomPoint;
    beside.Set(x + distance / SCALE, y - (this.feetYPos + 6) / SCALE);
    const block = Battle.testForBlock_layer(beside, SOLID);
    if (block) return block;
    beside.y = y - 1 / SCALE;
    return Battle.testForBlock_layer(beside, SOLID);
  }
  /** Fire and lava hurt, swamps hold, and out of water it can jump. */
  __feelNeighbours(body: b2Body): void {
    this.inSwamp = false;
    this.inWater = false;
    for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
      const tile = tileOf(touching[i] as b2Body);
      if (tile?.kind !== 'block' || !this.__isTouchedBy(tile)) continue;
      const { blockDefArray: ground, blockLayer, burning } = tile;
      if (burning > 0 || ground[BlockConfig.DANGEROUS]) this.applyDamage(HAZARD);
      if (blockLayer !== SOLID) continue;
      if (ground[BlockConfig.SWAMPTILE]) this.inSwamp = true;
      if (ground === BlockConfig.WATERBLOCK) this.inWater = true;
    }
  }
  /** Not only by the ring that feels what a sonic boom will reach. */
  __isTouchedBy({ x, y }: CrackableBlock): boolean {
    return this.__ammo !== UnitConfig.SONICBOOM || (Math.abs(x - this.x) < TOUCHES && Math.abs(y - this.y) < TOUCHES);
  }
  __aim(clip: UnitClip): void {
    const arrow = clip.aimArrow;
    if (!this.__isAiming) {
      if (arrow?.currentFrame === 2) arrow.gotoAndStop(1);
      return;
    }
    if (!this.__type[UnitConfig.ALWAYSFACEFORWARD] || this.__state !== 'move') clip.scaleX = aimsLeft(clip.x) ? -1 : 1;
    if (arrow?.currentFrame === 1) arrow.gotoAndStop(2);
    this.updateAimArrow();
  }
  __showLoaded({ aimArrow, unitState: { sonicboomer } }: UnitClip): void {
    if (aimArrow && this.__type[UnitConfig.USEAIMARROW]) aimArrow.visible = true;
    if (sonicboomer && sonicboomer.currentLabel !== 'open') sonicboomer.gotoAndStop('open');
  }
  /** Machines show that they are badly damaged. */
  get __smokes(): boolean {
    const { currentHealth, hp } = this.armyUnitStat;
    const isMachine = !this.__type[UnitConfig.CANJUMP] || SMOKERS.includes(this.__type[UnitConfig.UNITFRAME]);
    return isMachine && currentHealth < hp / 3;
  }
  /** Puts the clip where the body is, while that is in view. */
  __place(clip: UnitClip, body: b2Body): void {
    const { x, y } = body.GetPosition();
    this.x = x * SCALE;
    this.y = y * SCALE;
    clip.x = this.x;
    clip.y = this.y + (ArmyUnitInPlay.hoverYs[this.hoverOffset] as number);
    if (!this.__type[UnitConfig.LOCKROTATE]) this.__leanTo(this.landAngle);
    const isSeen = !this.inTransport && isInView(clip.x, clip.y, BORDER);
    if (!isSeen) clip.parent?.removeChild(clip);
    else if (!clip.parent) this.container?.addChild(clip);
    if (this.selected) showUnitInfo(Controller.root?.selectedUnitInfo, this);
  }
  hover(): void {
    this.hoverOffset = (this.hoverOffset + 1) % ArmyUnitInPlay.hoverYs.length;
  }
  bringToFront(): void {
    if (this.clip && this.clip.parent === this.container) this.container?.addChild(this.clip);
  }

  // damage

  applyDamage(amount: number): void {
    if (this.invincibility > 0 || this.teleporting || this.inTransport || !this.__isAlive) return;
    this.armyUnitStat.currentHealth -= amount;
    if (this.__isAlive) {
      this.invincibility = amount >= HARD_HIT ? LONG : SHORT;
      this.moveUp(HOP);
    } else {
      this.__die();
      SoundController.playSound('hurtsound');
    }
    SoundController.playSound('impact');
  }
  /** What it touches still holds it; what it meets from now on doesn't. */
  __die(): void {
    const { clip, armyUnitStat, ourLightning: bolt } = this;
    armyUnitStat.currentHealth = 0;
    if (!armyUnitStat.__blowsItselfUp) sayFarewell(armyUnitStat);
    this.unloadUnit();
    this.__show('die');
    clip?.clickArrow.gotoAndStop(2);
    if (clip?.fuelbar) clip.fuelbar.visible = false;
    bolt?.parent?.removeChild(bolt);
    if (this.selected) {
      Battle.deselectAllUnits();
      Battle.gotoNextLiveMan();
    }
    for (let shape = this.box2dBody?.GetShapeList(); shape; shape = shape.GetNext()) shape.m_isSensor = true;
  }
  /** It has left the map, and counts as dead. */
  __lose(): void {
    if (this.__isAlive) this.__die();
  }
  /** The dead fall while there is no ground below their feet. */
  checkDeadLanding(): void {
    const body = this.box2dBody;
    if (!body || this.__hasGroundBelow(body) === this.deadLanded) return;
    if (!this.deadLanded) {
      this.setDeadLanded();
      return;
    }
    this.deadLanded = false; // it was shot away
    body.SetMassFromShapes();
    body.WakeUp();
  }
  __hasGroundBelow(body: b2Body): boolean {
    const { x, y } = body.GetPosition();
    const edge = (this.feetRightEdge - 1) / SCALE;
    beside.Set(x, y + (this.feetYPos + 1) / SCALE);
    while (this.testPoint(beside)) beside.y += 2 / SCALE;
    for (const at of [x, x - edge, x + edge]) {
      beside.x = at;
      if (Battle.testForBlock_layer(beside, SOLID)) return true;
    }
    return false;
  }
  setDeadLanded(): void {
    this.deadLanded = true;
    this.box2dBody?.SetMass(new b2MassData());
  }
  /** Lifts the unit out alive. It isn't chosen for the next mission then. */
  removeFromBattle(): void {
    this.destroy();
    this.armyUnitStat.removedFromLastBattle = true;
    this.armyUnitStat.selectedForNextLevel = false;
  }

  // orders: none of them does anything while something else holds the unit

  moveLeft(): void {
    walk(this, -1);
  }
  moveRight(): void {
    walk(this, 1);
  }
  /** Jumps or climbs. Whether it is one that jumps. */
  moveUp(strength = 1): boolean {
    return moveUp(this, strength);
  }
  moveDown(): void {
    if (this.isMechSuit) this.mechMelee();
    else moveDown(this);
  }
  /** Whether it should not go on to the right (1) or to the left (-1). */
  testForObstructionsAndHoles(direction: int, testUnits = true): boolean {
    return testForObstructionsAndHoles(this, direction, testUnits);
  }
  updateAimArrow(keepAngle = false): void {
    updateAimArrow(this, keepAngle);
  }
  fire(): void {
    fire(this);
  }
  /** Whoever fires as long as the button is held stops by itself. */
  stopFire(): void {}
  mechMelee(): void {
    mechMelee(this);
  }
  loadUnit(passenger: ArmyUnitInPlay): void {
    loadUnit(this, passenger);
  }
  unloadUnit(): void {
    unloadUnit(this);
  }
  teleportTo(x: number, y: number): boolean {
    return teleportTo(this, x, y);
  }
  stunNearbyBaddies(): void {
    stunNearbyBaddies(this, ArmyUnitInPlay.stunDistance);
  }
  spotted(): void {
    spotted(this);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyUnitInPlay', { plain: true, defaults: { kind: 'unit' } });
  }
}
