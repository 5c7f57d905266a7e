import { b2Vec2 } from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { TexturedShapeTile } from './TexturedShapeTile';

/** What all tiles of the battle are: a body by a few fields, under a picture that is handed in. */
export class FixedShapeTile extends TexturedShapeTile {
  // set before `create`
  createStatic = true;
  createSensor = false;
  createCircle = false;
  preventSpin = false;
  shapeDensity = 1;
  shapeFriction = 1;
  shapeRestitution = 1;

  /** From x0, y0, x1, y1 … in pixels. */
  createPointList(numbers: readonly number[]): void {
    const points: b2Vec2[] = [];
    for (let i = 0; i + 1 < numbers.length; i += 2)
      points.push(
        new b2Vec2((numbers[i] as number) / Config.m_physScale, (numbers[i + 1] as number) / Config.m_physScale),
      );
    this.pointList = points;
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
