import type { Clips } from 'film-clips';
import { type b2Body, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import type { MovieClip, Sprite } from '../../playerglobal/flash';
import { battleChance } from '../battlefield/battleChance';
import { addFireBall2, addSmokeUp } from '../battlefield/effects';
import { isBoxInView } from '../battlefield/view';
import { basicTile, cornersOf } from '../box2dTiles/basicTile';
import { ALL_EXCEPT_SHOTS, CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import { addTile } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { make } from '../general/make';
import type { Box } from '../general/place';
import { Trig } from '../general/Trig';
import { type AmmoType, UnitConfig } from '../tables/UnitConfig';
import { addExplosiveForce, showExplosion } from './explosions';
import { selection } from './selection';
import { Zapper } from './Zapper';

/** A homing shot starts to steer when its `homeInTime` has counted down to this value. */
const HOMING_START = 49;
/** Homing shots don't steer towards units that are further to the right or further below than this. In pixels. */
const HOMING_DISTANCE = 200;
/** The box around a shot, in pixels from its centre. The shot is removed once this box has left the view. */
const BOUNDS: Box = { side: 20, above: 50, below: 20 };
const pull = new b2Vec2();

/** A shot. To fire one, create it with `of`, change its fields as needed, and call `launch`. */
export class CannonBall extends basicTile {
  declare readonly kind: 'ball';
  override sensorsTouch = false;
  type: AmmoType = UnitConfig.NONE;
  /** The damage of a hit. It also sets the radius of an explosion. */
  power = 1;
  /** The initial velocity in metres a second. `normalisedPower` is its direction. */
  startPower = new b2Vec2();
  normalisedPower = new b2Vec2();
  /** True if the shot keeps its initial velocity, unaffected by gravity. */
  constantSpeed = false;
  /** True if the shot homes in on the selected unit. */
  homer = false;
  /**
   * Countdown of a homing shot, in frames. Above 49 the shot doesn't steer yet, from 49 to 1 it steers, and at 0 it
   * flies on with a trail of smoke.
   */
  homeInTime: int = 50;
  maxHomingSpeed = 6;
  /** Number of frames until the fuse ends; infinite: no fuse. */
  fuseTime = Number.POSITIVE_INFINITY;
  /** True once the flight has ended, by a hit or by the fuse. The next update removes the shot. */
  hasEnded = false;
  /** True if one of the player's units fired the shot. */
  friendly = false;
  /** True for an enemy's jump attack, which hurts neither people nor blocks. */
  melee = false;
  diameter = 5;
  beenOnScreen = false;
  /** The position before the last move, in pixels. */
  posBefore = new b2Vec2();

  constructor() {
    super();
    this.isCircle = true;
    this.density = 5;
    this.friction = 0.75;
    this.restitution = 0.3;
    const size = this.diameter;
    this.pointList = cornersOf([-size, -size, size, -size, size, size, -size, size]);
  }

  static of(type: AmmoType, container: Sprite | null): CannonBall {
    const ball = new CannonBall();
    ball.container = container;
    ball.type = type;
    ball.power = type.power;
    ball.fuseTime = type.fuseTime || Number.POSITIVE_INFINITY;
    ball.isCircle = type.isRound;
    ball.treatAsBullet = true;
    return ball;
  }
  /** Lets the shot pass through the player's units and through other shots. */
  spareFriends(): void {
    this.shapeGroupIndex = Filter.FRIENDLYUNITNOCOLGROUP;
    this.shapeCollisionFilterCat = Filter.GOODBULLETSCAT;
    this.shapeCollisionFilterMask = ALL_EXCEPT_SHOTS;
  }
  /** Adds the shot and its clip to the battle. The position is in pixels, the velocity in metres a second. */
  launch(x: number, y: number, velocityX: number, velocityY: number): Clips['AllAmmo'] {
    const clip = make('AllAmmo');
    clip.gotoAndStop(this.type.frame);
    this.create();
    this.init(x, y, clip);
    this.turnTo(Math.atan2(velocityY, velocityX) * Trig.RADCONVERT);
    this.startPower.Set(velocityX, velocityY);
    this.normalisedPower.Set(velocityX, velocityY);
    this.normalisedPower.Normalize();
    this.constantSpeed = !this.type.hasGravity;
    this.box2dBody?.SetLinearVelocity(this.startPower);
    if (this.type.spins) this.box2dBody?.SetAngularVelocity(10 * battleChance.random() - 5);
    if (this.type.isExplosive) this.createExplosionRadius(10 + 5 * this.power);
    addTile(this);
    return clip;
  }

  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    if (!this.hasEnded && --this.fuseTime === 0) this.end();
    if (this.hasEnded) {
      const isLeap = this.melee && this.fuseTime === 0; // an enemy has leapt, and its attack hasn't hit anything
      if (this.type.isExplosive || isLeap) addExplosiveForce(this, this.power);
      this.destroy();
      return;
    }
    this.posBefore.Set(this.x, this.y);
    this.moveToBody(clip, body);
    this.turnTo(body.GetAngle() * Trig.RADCONVERT);
    if (this.constantSpeed) this.flyStraight(clip, body);
    if (this.type.pointsAhead)
      this.turnTo(Math.atan2(body.m_linearVelocity.y, body.m_linearVelocity.x) * Trig.RADCONVERT);
    if (this.homer) this.homeIn();
    if (this.fuseTime === Number.POSITIVE_INFINITY) this.checkOnScreen();
  }
  /** Moves the shot and its clip to a position in metres. */
  moveTo(position: b2Vec2): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    this.posBefore.Set(this.x, this.y);
    body.SetXForm(position, body.GetAngle());
    this.moveToBody(clip, body);
  }
  /** Ends the flight. An explosion is visible at once; its force follows in `update`, after all hits of this frame. */
  end(): void {
    this.hasEnded = true;
    if (this.type.isExplosive) showExplosion(this);
  }
  /** Moves the shot back to its straight path, from which gravity has pulled it in this frame. */
  private flyStraight(clip: MovieClip, body: b2Body): void {
    const { posBefore, normalisedPower } = this;
    body.SetLinearVelocity(this.startPower);
    const way = Math.hypot(this.x - posBefore.x, this.y - posBefore.y);
    body.m_xf.position.Set(
      (posBefore.x + way * normalisedPower.x) / Config.m_physScale,
      (posBefore.y + way * normalisedPower.y) / Config.m_physScale,
    );
    this.moveToBody(clip, body);
  }
  private homeIn(): void {
    const { posBefore } = this;
    if (this.homeInTime <= 0) {
      addSmokeUp(this.x, this.y);
      return;
    }
    if (this.homeInTime <= HOMING_START) this.turnToUnit();
    this.homeInTime--;
    addFireBall2(posBefore.x, posBefore.y);
  }
  private turnToUnit(): void {
    const { box2dBody: body } = this;
    const unit = selection.unit;
    if (!body || !unit?.canBeAttacked) return;
    pull.Set(Math.trunc(unit.x - this.x), unit.y - this.y);
    if (pull.x > HOMING_DISTANCE || pull.y > HOMING_DISTANCE) return;
    pull.Normalize();
    pull.x /= 2;
    body.ApplyImpulse(pull, body.GetPosition());
    const speed = body.m_linearVelocity.Length();
    if (speed > this.maxHomingSpeed) body.m_linearVelocity.Multiply(this.maxHomingSpeed / speed);
  }
  /** Destroys the shot once it has left the view. */
  checkOnScreen(): void {
    if (isBoxInView(this.x, this.y, BOUNDS)) this.beenOnScreen = true;
    else if (this.beenOnScreen) this.destroy();
  }
  override destroy(): void {
    if (this.type.isZapper && !this.destroyed) Zapper.doZapp(this.x, this.y);
    super.destroy();
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::CannonBall', { plain: true, defaults: { kind: 'ball' } });
  }
}
