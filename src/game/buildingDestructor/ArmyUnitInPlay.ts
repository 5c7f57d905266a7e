import { type b2Body, b2MassData, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { addSmokeUp } from '../battlefield/effects';
import { SHOCK } from '../battlefield/lightning';
import { isInView } from '../battlefield/view';
import { basicTile, cornersOf } from '../box2dTiles/basicTile';
import { allExcept, CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import type { ArmyUnit } from '../campaign/ArmyUnit';
import { Config } from '../general/Config';
import { chance } from '../general/chance';
import { make } from '../general/make';
import { SoundController } from '../sound/SoundController';
import type { UnitType } from '../tables/UnitConfig';
import { deselectAllUnits, gotoNextLiveMan, grouping } from './command';
import { selection } from './selection';
import { Aim } from './units/Aim';
import { Cabin } from './units/Cabin';
import type { State, UnitClip } from './units/clips';
import { Feet } from './units/Feet';
import { MechSuit } from './units/MechSuit';
import { Movement } from './units/Movement';
import { Teleport } from './units/Teleport';
import { Weapon } from './units/Weapon';

const SCALE = Config.m_physScale;
/** Units are active up to this distance outside of the view, in pixels. */
const ACTIVE_MARGIN = 100;
/** The clips of units are shown up to this distance outside of the view, in pixels. At least `ACTIVE_MARGIN`. */
const PICTURE_MARGIN = 100;
/** Units right of this x of the map have left the drop ship, in pixels. */
const OUTSIDE_SHIP = 40;
/** A unit on its way from the drop ship is considered stuck below this speed, in metres a second. */
const STUCK_SPEED = 0.1;
/** A unit that is slower than this is considered to stand still, in metres a second. */
const WALKING = 0.5;
/** A spy with a higher vertical speed than this shows the animation of a jump. In metres a second. */
const JUMPING = 1;
/** The chance in each frame that an idle unit plays its idle animation. */
const FIDGET = 0.01;
/** Number of frames after a light or hard hit in which the unit takes no damage. */
const IMMUNITY = { light: 20, hard: 65 } as const;
/** Hits that do at least this much damage are hard: the unit is then immune for longer. */
const HARD_HIT = 1;
/** Strength of the jump that a hit causes; a normal jump has 1. */
const HOP = 0.3;
const beside = new b2Vec2();

/** One of the player's units in the battle. It consists of parts, whose classes are in `units/`. */
export class ArmyUnitInPlay extends basicTile {
  declare readonly kind: 'unit';
  declare clip: UnitClip | null;
  override sensorsTouch = false;
  /** What the unit is doing. */
  state: State = 'idle';
  /** 1: faces right, -1: faces left. */
  direction: int = 1;
  /** True while the unit walks towards the selected unit. */
  following = false;
  /** True if the unit has fired together with the selected unit and must not fire again until the next mouse press. */
  hasForceFired = false;
  /** The unit's number, counted from 1 in the order in which the units have left the drop ship. */
  unitKey: int = 1;
  /** True while the unit moves from the drop ship to its first position. */
  deploying = true;
  // the first position, in pixels; only flying units rise to its y
  private deployDestX = 0;
  private deployDestY = 0;
  /** Number of frames until the unit can take damage again. */
  invincibility = 0;
  /** True while a dead unit lies on the ground. Its body then doesn't move. */
  deadLanded = false;
  /** True for a spy that no enemy has spotted: enemies don't shoot at it. */
  isHidden = this.type.isSpy;
  /** True while the unit is in the cabin of another one. */
  inTransport = false;
  /** Number of frames for which an enemy's lightning still paralyses the unit. */
  zapCountDown: int = 0;

  readonly feet = new Feet(this);
  readonly movement = new Movement(this);
  readonly aim = new Aim(this);
  readonly weapon = new Weapon(this);
  readonly teleport = new Teleport(this);
  // only for some types
  readonly cabin = this.type.isTransport ? new Cabin(this) : null;
  readonly mech = this.type.isMech ? new MechSuit(this) : null;

  /** `armyUnitStat`: the unit's record in the army. Damage in the battle lowers the health in this record. */
  constructor(readonly armyUnitStat: ArmyUnit) {
    super();
    this.container = Battle.layers.units;
    this.isCircle = true;
    this.preventSpin = true;
    this.density = 5;
    this.friction = 0.5;
    this.restitution = 0.1;
    this.shapeCollisionFilterCat = Filter.FRIENDLYUNITCAT;
    this.shapeCollisionFilterMask = allExcept(Filter.GOODBULLETSCAT);
    this.shapeGroupIndex = Filter.FRIENDLYUNITNOCOLGROUP;
  }
  /** Builds the unit at a position in pixels. */
  initUnit(x: number, y: number): void {
    this.armyUnitStat.deploy();
    const clip = make('AllUnitsClip');
    clip.gotoAndStop(this.armyUnitStat.unitType);
    const width = Config.ARMYUNITGRIDSIZE * this.type.bodyScale;
    const [right, top, bottom] = [width / 2, 30 - 1.5 * width, 2 + width / 2];
    this.pointList = cornersOf([-right, top, right, top, right, bottom, -right, bottom]);
    this.create();
    this.addBumper(width);
    if (this.type.ammo.attack === 'selfDestruct') this.createExplosionRadius(100);
    this.init(x, y, clip);
  }
  /** Sends the unit from the drop ship to its first position, in pixels. */
  deployTo(x: number, y: number): void {
    this.deploying = true;
    this.deployDestX = x;
    this.deployDestY = y;
    this.clip?.clickArrow.gotoAndStop('off');
  }
  /** Adds a frictionless box that is a little wider than the round body, so that the unit slides along walls. */
  private addBumper(width: number): void {
    const { x, y } = this.box2dBody!.GetPosition();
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
  get isAlive(): boolean {
    return this.armyUnitStat.isAlive;
  }
  get canBeAttacked(): boolean {
    return this.x > Config.SAFE_X && !this.inTransport && this.isAlive;
  }
  /**
   * Returns the point at this distance from the unit's centre, in pixels. If it is inside the body, returns the next one
   * outside. The result is in metres, and the next call changes it.
   */
  pointBeside(right: number, below: number): b2Vec2 {
    const { x, y } = this.box2dBody!.GetPosition();
    beside.Set(x + right / SCALE, y + below / SCALE);
    while (this.testPoint(beside))
      beside.Set(beside.x + (5 * Math.sign(right)) / SCALE, beside.y + (2 * Math.sign(below)) / SCALE);
    return beside;
  }
  /** Turns the unit and its clip to the right (1) or to the left (-1). */
  face(direction: int): void {
    this.direction = direction;
    if (this.clip) this.clip.scaleX = direction;
  }
  /** Changes the unit's state, and shows it. */
  show(state: State): void {
    if (this.state === state) return;
    this.state = state;
    this.clip?.unitState.gotoAndStop(state);
  }

  // `update` and its steps, called in each frame

  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body || this.destroyed) return;
    if (this.deploying) this.deploy(clip, body);
    if (this.teleport.isRunning || this.zapCountDown) {
      this.weapon.lightning.stop();
      if (this.teleport.isRunning) this.teleport.update(body);
      else this.beShocked();
      body.m_linearVelocity.SetZero();
      body.m_angularVelocity = 0;
      clip.alpha = 1;
      this.place(clip, body);
      return;
    }
    this.movement.jetPack?.update(clip, body);
    this.feet.update(body);
    this.updateState(clip, body);
    this.aim.update(clip);
    this.movement.update(body);
    this.weapon.update(clip);
    if (!this.isAlive) this.checkDeadLanding(body);
    else if (this.type.smokes && this.isBadlyDamaged) addSmokeUp(this.x, this.y);
    this.place(clip, body);
  }
  /** Moves a unit that leaves the drop ship, until it reaches its first position or gets stuck. */
  private deploy(clip: UnitClip, body: b2Body): void {
    const isStuck = this.x > OUTSIDE_SHIP && Math.abs(body.m_linearVelocity.x) < STUCK_SPEED;
    if (this.x < this.deployDestX && !isStuck) {
      this.mech?.endPause();
      this.movement.walk(1);
    } else {
      this.deploying = false;
      if (!selection.unit?.isAlive) clip.clickArrow.gotoAndStop('on');
    }
    if (this.type.flies && this.y > this.deployDestY && this.x > OUTSIDE_SHIP) this.movement.rise();
  }
  /** Takes health from a unit that an enemy's lightning paralyses. */
  private beShocked(): void {
    const record = this.armyUnitStat;
    if (record.currentHealth > SHOCK.unit) record.takeDamage(SHOCK.unit);
    else if (this.isAlive) {
      record.takeDamage(record.currentHealth - 0.1); // a unit that is immune to `applyDamage` keeps this rest
      this.applyDamage(record.currentHealth);
    }
    this.zapCountDown--;
    if (this.isAlive) this.show('shock');
  }
  private updateState(clip: UnitClip, body: b2Body): void {
    if (this.invincibility > 0) this.invincibility--;
    clip.alpha = this.invincibility % 2 ? 0 : 1;
    if (!this.mech?.update(clip, body)) this.show(this.nextState(body));
    if (this.state === 'idle' && chance.random() < FIDGET) clip.unitState.unit?.play();
  }
  private nextState({ m_linearVelocity: { x, y } }: b2Body): State {
    if (!this.isAlive) return 'die';
    if (this.type.isSpy && Math.abs(y) >= JUMPING) return 'jump';
    const hasOrders = this.selected || grouping.forceFire || this.following || this.deploying;
    if (!hasOrders) return 'idle';
    if (Math.abs(x) >= WALKING) return 'move';
    return this.state === 'fire' && !this.weapon.isLoaded ? 'fire' : 'aiming';
  }
  private get isBadlyDamaged(): boolean {
    const { currentHealth, hp } = this.armyUnitStat;
    return currentHealth < hp / 3;
  }
  /** Moves the unit and its clip to the position of the body. */
  private place(clip: UnitClip, body: b2Body): void {
    this.moveToBody(clip, body, this.movement.hover?.bob);
    if (!this.type.staysUpright) this.leanTo(this.feet.slope);
    this.isActive = !this.inTransport && isInView(this.x, this.y, ACTIVE_MARGIN);
    this.setOnScreen(!this.inTransport && isInView(this.x, this.y, PICTURE_MARGIN));
  }
  get selected(): boolean {
    return selection.unit === this;
  }

  // damage and death

  paralyse(frames: int): void {
    this.zapCountDown = frames;
  }
  applyDamage(amount: number): void {
    if (this.invincibility > 0 || this.teleport.isRunning || this.inTransport || !this.isAlive) return;
    this.armyUnitStat.takeDamage(amount);
    if (this.isAlive) {
      this.invincibility = amount >= HARD_HIT ? IMMUNITY.hard : IMMUNITY.light;
      this.movement.rise(HOP);
    } else {
      this.die();
      SoundController.playSound('hurtsound');
    }
    SoundController.playSound('impact');
  }
  /** Called when the unit has left the map. It counts as dead. */
  lose(): void {
    if (this.isAlive) this.die();
  }
  private die(): void {
    const { clip } = this;
    this.armyUnitStat.die();
    this.cabin?.unload();
    this.show('die');
    clip?.clickArrow.gotoAndStop('off');
    if (clip?.fuelbar) clip.fuelbar.visible = false;
    this.weapon.lightning.stop();
    if (this.selected) {
      deselectAllUnits();
      gotoNextLiveMan();
    }
    // Turn the shapes into sensors, so that the dead unit doesn't block the way. Existing contacts stay solid, so the
    // unit still rests on its ground.
    for (let shape = this.box2dBody?.GetShapeList(); shape; shape = shape.GetNext()) shape.m_isSensor = true;
  }
  /** Makes the body of a dead unit static once it lies on the ground. If the ground breaks, the body falls again. */
  private checkDeadLanding(body: b2Body): void {
    if (this.feet.hasLanded === this.deadLanded) return;
    this.deadLanded = !this.deadLanded;
    if (this.deadLanded) {
      body.SetMass(new b2MassData()); // without mass a body is static
      return;
    }
    body.SetMassFromShapes();
    body.WakeUp();
  }
  /** Called when the player withdraws a living unit from the battle. It stays in the army. */
  removeFromBattle(): void {
    this.cabin?.unload();
    this.weapon.lightning.stop();
    this.destroy();
    this.armyUnitStat.selectForNextLevel(false);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyUnitInPlay', { plain: true, defaults: { kind: 'unit' } });
  }
}
