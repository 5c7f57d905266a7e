import { b2CircleDef, b2Vec2 } from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { CollisionFilterDefs } from './CollisionFilterDefs';
import { TexturedShapeTile } from './TexturedShapeTile';

/** `__leanTo` rotates a clip by at most this many degrees in each frame. */
const TURN = 7;

/** Converts an outline, x0, y0, x1, y1 … in pixels, to points in metres. */
export function cornersOf(numbers: readonly number[]): b2Vec2[] {
  const points: b2Vec2[] = [];
  for (let i = 0; i + 1 < numbers.length; i += 2)
    points.push(
      new b2Vec2((numbers[i] as number) / Config.m_physScale, (numbers[i + 1] as number) / Config.m_physScale),
    );
  return points;
}

/** Base class of blocks, level objects, units and shots. `create` creates the body that its fields describe. */
export class FixedShapeTile extends TexturedShapeTile {
  // properties of the body; they must be set before `create` is called
  createStatic = true;
  createSensor = false;
  createCircle = false;
  preventSpin = false;
  shapeDensity = 1;
  shapeFriction = 1;
  shapeRestitution = 1;

  /** Sets the corners of the body. See `cornersOf`. */
  createPointList(numbers: readonly number[]): void {
    this.pointList = cornersOf(numbers);
  }
  override create(): void {
    if (!this.pointList) return;
    this.createBody({
      pointList: this.pointList,
      staticBody: this.createStatic,
      sensorBody: this.createSensor,
      isCircle: this.createCircle,
      density: this.shapeDensity,
      friction: this.shapeFriction,
      restitution: this.shapeRestitution,
      preventSpin: this.preventSpin,
    });
  }
  /**
   * Adds a round sensor with a radius in pixels. When this tile explodes, the explosion hits all tiles that touch the
   * sensor. Shots don't touch it.
   */
  createExplosionRadius(radius: number): void {
    const ring = new b2CircleDef();
    ring.radius = radius / Config.m_physScale;
    ring.density = 0.1;
    ring.isSensor = true;
    ring.filter.maskBits = CollisionFilterDefs.GOODBULLETSMASK & CollisionFilterDefs.BADBULLETSMASK;
    this.box2dBody?.CreateShape(ring);
  }
  /** Rotates the clip a little towards an angle, in degrees. */
  __leanTo(angle: number): void {
    const { clip } = this;
    if (clip) clip.rotation += Math.max(-TURN, Math.min(TURN, angle - clip.rotation));
  }
  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!this.__isShown || !clip || !body) return;
    this.updateMovements();
    const { x, y } = body.GetPosition();
    this.x = x * Config.m_physScale;
    this.y = y * Config.m_physScale;
    clip.x = this.x;
    clip.y = this.y;
    clip.rotation = body.GetAngle() * Trig.RADCONVERT;
    this.doFade();
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::FixedShapeTile', { plain: true });
  }
}
