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
  NO_FLOOR,
  REFILL_SPEED,
  tendJetPack,
  testForObstructionsAndHoles,
  walk,
} from './units/movement';
import { updateState } from './units/state';
import { beShocked, loadUnit, spotted, stunNearbyBaddies, teleport, teleportTo, unloadUnit } from './units/transit';
import { isInView } from './view';

const SCALE = Config.m_physScale;
/** The layer of the blocks that units stand on and run into. */
const SOLID = 1;
/** Clips of units are removed from the display list when they are this many pixels outside of the view. */
const VIEW_MARGIN = 100;
/** Units further right than this have left the drop ship. In pixels of the map. */
const OUTSIDE_SHIP = 40;
/** A unit on its way from the drop ship is considered stuck below this speed, in metres a second. */
const STUCK_SPEED = 0.1;
const HAZARD_DAMAGE = 4;
/** Number of frames after a light or hard hit in which the unit takes no damage. */
const IMMUNITY = { light: 20, hard: 65 } as const;
/** The smallest damage of a hard hit. */
const HARD_HIT = 1;
/** Strength of the jump that a hit causes; a normal jump has 1. */
const HOP = 0.3;
/** Only blocks closer than this affect a unit that has an explosion sensor, in pixels along each axis. */
const TOUCH_DISTANCE = 40;
// where `__probeGround` looks for blocks, in pixels from the feet
const BELOW = 3;
const BESIDE = 15;
/** Size of the bevels at the lower corners of the bumper, in pixels. */
const CORNER = { across: 2, up: 8 } as const;
/** `UNITFRAME` of the machines that can jump. All units that can't jump are machines, so they needn't be listed. */
const JUMPING_MACHINES = [4, 5, 11];

const probe = new b2Vec2();
const touching: b2Body[] = [];
const angleOf = ({ blockDefArray }: CrackableBlock): int => blockDefArray[BlockConfig.BLOCKANGLE];
const isSlope = (block: CrackableBlock | null): boolean =>
  block !== null && angleOf(block) !== 0 && angleOf(block) !== NO_FLOOR;

/**
 * One of the player's units in the battle. Its abilities depend on `__type`, a row of `UnitConfig`, and are implemented
 * in `units/`.
 */
export class ArmyUnitInPlay extends FixedShapeTile {
  declare readonly kind: 'unit';
  /** Vertical offsets of a hovering unit's picture in pixels, one for each frame. They make the unit bob. */
  static readonly hoverYs: readonly number[] = [0, 0, 0, 0.5, 1, 2, 3, 4, 4.5, 5, 5, 5, 4.5, 4, 3, 2, 1, 0.5];
  // a jet pack's full tank, the fuel that it burns in each frame of use, and the fuel that it regains in each other
  // frame
  static readonly FULLFUEL: int = FULL_FUEL;
  static readonly BURNSPEED: int = BURN_SPEED;
  static readonly REFILLSPEED = REFILL_SPEED;
  /** Enemies closer than this are stunned, in pixels along each axis. */
  static stunDistance: int = 160;

  /** The unit's record in the army. Damage in the battle lowers the health in this record. */
  declare armyUnitStat: ArmyUnit;
  declare clip: UnitClip | null;
  selected = false;
  /** True while the unit walks towards the selected unit. */
  following = false;
  /** True if the unit has fired since the mouse button was last pressed. */
  hasForceFired = false;
  /** The unit's index in `levelUnits` plus 1. */
  unitKey: int = 1;
  /** True while the unit moves from the drop ship to its first position. */
  deploying = true;
  deployDestX = 0;
  /** The height to which flying units rise when they leave the drop ship, as a y in pixels. */
  deployDestY = 0;

  /** Frames until the unit can fire again. */
  reloadCount = 0;
  /** Number of frames until the unit can take damage again. */
  invincibility = 0;
  /** True while a dead unit lies on the ground. Its body then doesn't move. */
  deadLanded = false;

  // the ground
  /** Pixels from the unit's middle down to its feet. */
  feetYPos = 0;
  /** Pixels from the middle of the feet to their edge. */
  feetRightEdge = 10;
  /** The point below the feet where the unit last searched for ground, in metres. */
  readonly bottomPoint = new b2Vec2();
  /** The block below the feet. */
  bodyUnderFoot: CrackableBlock | null = null;
  // the blocks at both sides of the feet; only for units that lean on slopes
  bodyUnderFootL: CrackableBlock | null = null;
  bodyUnderFootR: CrackableBlock | null = null;
  /** The slope of the ground in degrees, towards which the unit leans. */
  landAngle: int = 0;
  inSwamp = false;
  inWater = false;

  // moving
  /** Phase of the current jump. 0: no jump, 1 to 7: frames of rising, 8: the end. */
  jumpCount: int = 0;
  /** Countdown in frames after a jump, for units that follow the selected one. */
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
  /** Index into `hoverYs`. */
  hoverOffset: int = 0;

  // aiming; angles and vectors are mirrored while the unit faces left, as if it faced right
  /** Direction from the unit to the pointer. */
  readonly aimVector = new b2Vec2();
  /** In radians. */
  fireAngle = 0;
  firePower = 0;
  maxPower = 100;
  /** `firePower` divided by `maxPower`. */
  fireRatio = 0;
  // lightning that the unit uses as a weapon
  zapTime: int = 0;
  zappingUnit: FragileBlock | null = null;
  ourLightning: Lightning | null = null;

  // the mech
  isMechSuit = false;
  /** Number of frames until the mech obeys orders again. */
  mechPaused: int = 0;
  /** Index of the punch that the mech will use next, from 0 to 2. */
  mechAttack: int = 0;
  /** The vertical speed in the previous frame of a stomp, in metres a second. */
  __fallSpeed = Number.POSITIVE_INFINITY;

  // special states: hidden, carried, teleporting or paralysed by lightning
  /** True for a spy that no enemy has spotted: enemies don't shoot at it. */
  isHidden = false;
  inTransport = false;
  /** True while the unit carries `unitInTransport`. */
  transporting = false;
  unitInTransport: ArmyUnitInPlay | null = null;
  teleporting = false;
  teleportCountDown: int = 0;
  teleportDestX: int = 0;
  teleportDestY: int = 0;
  /** True while an enemy's lightning paralyses the unit. */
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
  /** Builds the unit at a position in pixels. Set `container` first. */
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
  /**
   * Adds a frictionless box that is a little wider than the body's round shape, so that the unit slides along walls.
   */
  __addBumper(width: number): void {
    const body = this.box2dBody as b2Body;
    const { x, y } = body.GetPosition();
    let half = width / 2 + 1;
    probe.Set(x + half / SCALE, y);
    while (this.testPoint(probe)) {
      half++;
      probe.x += 1 / SCALE;
    }
    const bumper = new b2PolygonDef();
    const height = width / 3 + (this.isMechSuit ? 20 : 0);
    const middle = this.isMechSuit ? -20 : -10;
    const [top, bottom] = [middle - height, middle + height];
    // without bevels, the box would catch on ledges that the round shape can pass
    const corners = [
      [-half, top],
      [half, top],
      [half, bottom - CORNER.up],
      [half - CORNER.across, bottom],
      [CORNER.across - half, bottom],
      [-half, bottom - CORNER.up],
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
  /** True for flying units that keep their height, unlike those with a jet pack. */
  get __hovers(): boolean {
    return this.__flies && !this.__type[UnitConfig.DOGRAVITY];
  }
  /** True while the unit aims at the player's pointer. */
  get __isAiming(): boolean {
    return this.selected || (Battle.forceFire !== Battle.FF_OFF && this.armyUnitStat.grouped && this.__isAlive);
  }
  get __state(): State {
    return this.clip?.unitState.currentLabel as State;
  }
  __show(state: State): void {
    if (this.__state !== state) this.clip?.unitState.gotoAndStop(state);
  }

  // updates in each frame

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
    this.__applyContacts(body);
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
  /** Moves the unit from the ship towards its place. A unit that gets stuck on the way stays there. */
  __deploy(clip: UnitClip, body: b2Body): void {
    const isStuck = this.x > OUTSIDE_SHIP && Math.abs(body.m_linearVelocity.x) < STUCK_SPEED;
    if (this.x < this.deployDestX && !isStuck) {
      this.mechPaused = 0;
      this.moveRight();
    } else {
      this.deploying = false;
      if (!Battle.selectedUnit?.__isAlive) clip.clickArrow.gotoAndStop(1);
    }
    if (this.__flies && this.y > this.deployDestY && this.x > OUTSIDE_SHIP) this.moveUp();
  }
  /** Finds the blocks under the feet. For vehicles, also finds the slope of the ground, towards which they lean. */
  __probeGround(body: b2Body): void {
    this.__setBelowFeet(this.bottomPoint, body, BELOW);
    this.bodyUnderFoot = Battle.testForBlock_layer_grid(this.bottomPoint, SOLID);
    if (this.__type[UnitConfig.LOCKROTATE]) return;
    this.bodyUnderFootL = this.__findBeside(-BESIDE);
    this.bodyUnderFootR = this.__findBeside(BESIDE);
    const { bodyUnderFootL: left, bodyUnderFootR: right } = this;
    const ground = isSlope(left) ? left : isSlope(right) ? right : this.bodyUnderFoot;
    if (ground && angleOf(ground) !== NO_FLOOR) this.landAngle = angleOf(ground);
  }
  /** Moves a point to `distance` pixels below the feet, or further down until it is outside of the unit's body. */
  __setBelowFeet(point: b2Vec2, body: b2Body, distance: number): void {
    const { x, y } = body.GetPosition();
    point.Set(x, y + (this.feetYPos + distance) / SCALE);
    while (this.testPoint(point)) point.y += 2 / SCALE;
  }
  /** Returns the block beside the unit's middle or, if there is none, beside its feet. */
  __findBeside(distance: number): CrackableBlock | null {
    const { x, y } = this.bottomPoint;
    probe.Set(x + distance / SCALE, y - (this.feetYPos + 6) / SCALE);
    const block = Battle.testForBlock_layer(probe, SOLID);
    if (block) return block;
    probe.y = y - 1 / SCALE;
    return Battle.testForBlock_layer(probe, SOLID);
  }
  /**
   * Applies the effects of the blocks that the unit touches: damage by fire and lava, and slower movement in swamps and
   * water.
   */
  __applyContacts(body: b2Body): void {
    this.inSwamp = false;
    this.inWater = false;
    for (let i = body.GetTouching(touching) - 1; i >= 0; i--) {
      const tile = tileOf(touching[i] as b2Body);
      if (tile?.kind !== 'block' || !this.__isTouchedBy(tile)) continue;
      const { blockDefArray: ground, blockLayer, burning } = tile;
      if (burning > 0 || ground[BlockConfig.DANGEROUS]) this.applyDamage(HAZARD_DAMAGE);
      if (blockLayer !== SOLID) continue;
      if (ground[BlockConfig.SWAMPTILE]) this.inSwamp = true;
      if (ground === BlockConfig.WATERBLOCK) this.inWater = true;
    }
  }
  /**
   * Returns true if a block in contact affects the unit. Units with a sonic boom are also in contact with distant
   * blocks through their explosion sensor, which don't.
   */
  __isTouchedBy({ x, y }: CrackableBlock): boolean {
    const hasRing = this.__ammo === UnitConfig.SONICBOOM;
    return !hasRing || (Math.abs(x - this.x) < TOUCH_DISTANCE && Math.abs(y - this.y) < TOUCH_DISTANCE);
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
  /** True if smoke rises from the unit, because it is a badly damaged machine. */
  get __smokes(): boolean {
    const { currentHealth, hp } = this.armyUnitStat;
    const isMachine = !this.__type[UnitConfig.CANJUMP] || JUMPING_MACHINES.includes(this.__type[UnitConfig.UNITFRAME]);
    return isMachine && currentHealth < hp / 3;
  }
  /** Moves the clip to the position of the body, and removes it from the display list while it is out of view. */
  __place(clip: UnitClip, body: b2Body): void {
    const { x, y } = body.GetPosition();
    this.x = x * SCALE;
    this.y = y * SCALE;
    clip.x = this.x;
    clip.y = this.y + (ArmyUnitInPlay.hoverYs[this.hoverOffset] as number);
    if (!this.__type[UnitConfig.LOCKROTATE]) this.__leanTo(this.landAngle);
    const isSeen = !this.inTransport && isInView(clip.x, clip.y, VIEW_MARGIN);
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
      this.invincibility = amount >= HARD_HIT ? IMMUNITY.hard : IMMUNITY.light;
      this.moveUp(HOP);
    } else {
      this.__die();
      SoundController.playSound('hurtsound');
    }
    SoundController.playSound('impact');
  }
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
    // A sensor keeps its existing contacts. So the body still rests on its ground, but falls through everything that it
    // meets later.
    for (let shape = this.box2dBody?.GetShapeList(); shape; shape = shape.GetNext()) shape.m_isSensor = true;
  }
  /** Called when the unit has left the map. It counts as dead. */
  __lose(): void {
    if (this.__isAlive) this.__die();
  }
  /**
   * Makes the body of a dead unit static once it lies on the ground. If the ground is destroyed, the body falls again.
   */
  checkDeadLanding(): void {
    const body = this.box2dBody;
    if (!body || this.__hasGroundBelow(body) === this.deadLanded) return;
    if (!this.deadLanded) {
      this.setDeadLanded();
      return;
    }
    this.deadLanded = false;
    body.SetMassFromShapes();
    body.WakeUp();
  }
  __hasGroundBelow(body: b2Body): boolean {
    this.__setBelowFeet(probe, body, 1);
    const { x } = probe;
    const edge = (this.feetRightEdge - 1) / SCALE;
    for (const at of [x, x - edge, x + edge]) {
      probe.x = at;
      if (Battle.testForBlock_layer(probe, SOLID)) return true;
    }
    return false;
  }
  setDeadLanded(): void {
    this.deadLanded = true;
    this.box2dBody?.SetMass(new b2MassData()); // without mass a body is static
  }
  /** Removes a living unit from the battle. */
  removeFromBattle(): void {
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
  /** Makes the unit jump, or rise if it can fly. Returns false for units that can't jump. */
  moveUp(strength = 1): boolean {
    return moveUp(this, strength);
  }
  moveDown(): void {
    if (this.isMechSuit) this.mechMelee();
    else moveDown(this);
  }
  /**
   * Returns true if an obstacle or a hole stops a unit that follows the selected one. `direction`: 1 right, -1 left.
   */
  testForObstructionsAndHoles(direction: int, testUnits = true): boolean {
    return testForObstructionsAndHoles(this, direction, testUnits);
  }
  updateAimArrow(keepAngle = false): void {
    updateAimArrow(this, keepAngle);
  }
  fire(): void {
    fire(this);
  }
  /** Part of the API. Does nothing, because rapid fire ends by itself when the mouse button is released. */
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
