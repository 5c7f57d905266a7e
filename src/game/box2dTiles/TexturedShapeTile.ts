import {
  type b2Body,
  b2BodyDef,
  b2CircleDef,
  b2PolygonDef,
  type b2Shape,
  type b2ShapeDef,
  b2Vec2,
  type b2World,
} from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { Point } from '../../playerglobal/flash';
import { Battle } from '../buildingDestructor/battleState';
import { Config } from '../game/Config';
import { MovementDef } from './MovementDef';
import { Pin } from './Pin';
import { triangles } from './polygons';
import { visibleTile } from './visibleTile';

/** Properties of a body. By default it is static. */
export interface BodyOptions {
  pointList: b2Vec2[];
  density?: number;
  friction?: number;
  restitution?: number;
  staticBody?: boolean;
  sensorBody?: boolean;
  isCircle?: boolean;
  isBullet?: boolean;
  preventSpin?: boolean;
}

interface Material {
  readonly density: number;
  readonly friction: number;
  readonly restitution: number;
}

/** A tile whose body is a polygon or a circle. */
export class TexturedShapeTile extends visibleTile {
  /** Corners of the body, clockwise on the screen, in metres relative to its position. */
  pointList: b2Vec2[] | null = null;
  solidShapes: b2Shape[] = [];
  density = 1;
  friction = 1;
  restitution = 1;
  staticBody = true;
  sensorBody = false;
  isCircle = false;
  /** Centre of a circular body, in metres relative to its position. */
  declare circleCentre: Point | null;
  declare circleR: number;

  createBody(options: BodyOptions): b2Body {
    const { pointList, density = 1, friction = 1, restitution = 0.5, staticBody = true } = options;
    this.pointList = pointList;
    this.staticBody = staticBody;
    this.density = staticBody ? 0 : density;
    this.friction = friction;
    this.restitution = restitution;
    this.sensorBody = options.sensorBody ?? false;
    this.isCircle = options.isCircle ?? false;
    this.treatAsBullet = options.isBullet ?? this.treatAsBullet;

    const def = new b2BodyDef();
    def.fixedRotation = options.preventSpin ?? false;
    def.isBullet = this.treatAsBullet;
    const body = (Battle.world as b2World).CreateBody(def);
    this.box2dBody = body;
    this.solidShapes = this.isCircle
      ? [this.__makeCircle()]
      : triangles(pointList).map((piece) => this.makePoly(piece));
    body.SetMassFromShapes();
    return body;
  }
  __makeCircle(): b2Shape {
    const xs = (this.pointList as b2Vec2[]).map(({ x }) => x);
    const ys = (this.pointList as b2Vec2[]).map(({ y }) => y);
    const size = (values: number[]) => Math.max(...values) - Math.min(...values);
    const { x, y } = this.findCenter();
    this.circleCentre = new Point(x, y);
    this.circleR = Math.max(size(xs), size(ys)) / 2;
    const shape = new b2CircleDef();
    shape.radius = this.circleR;
    shape.localPosition.Set(x, y);
    return this.__addShape(shape);
  }
  /** Adds a polygon to the body. `material`: by default, that of the tile. */
  makePoly(corners: readonly b2Vec2[], material: Material = this): b2Shape {
    const shape = new b2PolygonDef();
    shape.vertexCount = corners.length;
    corners.forEach((corner, i) => {
      shape.vertices[i] = corner;
    });
    return this.__addShape(shape, material);
  }
  /**
   * Adds a shape to the body, with the tile's collision filter. If the tile's category or mask is 0, the shape keeps the
   * default of the physics engine.
   */
  __addShape(shape: b2ShapeDef, { density, friction, restitution }: Material = this): b2Shape {
    shape.density = density;
    shape.friction = friction;
    shape.restitution = restitution;
    shape.isSensor = this.sensorBody;
    shape.filter.categoryBits = this.shapeCollisionFilterCat || shape.filter.categoryBits;
    shape.filter.maskBits = this.shapeCollisionFilterMask || shape.filter.maskBits;
    shape.filter.groupIndex = this.shapeGroupIndex;
    return (this.box2dBody as b2Body).CreateShape(shape);
  }
  /** Returns the mean of the corners. */
  findCenter(): b2Vec2 {
    const center = new b2Vec2();
    const points = this.pointList ?? [];
    for (const point of points) center.Add(point);
    center.Multiply(1 / (points.length || 1));
    return center;
  }
  /** Returns true if the tile covers a point of the world, in metres. */
  testPoint(point: b2Vec2): boolean {
    const { box2dBody: body, solidShapes: shapes } = this;
    if (!body) return false;
    for (let i = 0; i < shapes.length; i++) if (shapes[i]?.TestPoint(body.m_xf, point)) return true;
    return false;
  }

  override createPathPin(isStatic = false): void {
    const { movementDef, box2dBody: body } = this;
    if (!movementDef || !body) return;
    const def = new MovementDef();
    def.followPath = movementDef.followPath;
    def.path = movementDef.path;
    def.linearVelocity = movementDef.linearVelocity;
    const pin = new Pin();
    this.pathPin = pin;
    const { x, y } = body.GetWorldPoint(this.findCenter());
    pin.init(x * Config.m_physScale, y * Config.m_physScale, pin.createPin(isStatic), true, 0, null, def);
    pin.pinBody(body);
    movementDef.followPath = false;
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::TexturedShapeTile', {
      plain: true,
      defaults: { circleCentre: null, circleR: 0 },
    });
  }
}
