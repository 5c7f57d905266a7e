import {
  type b2Body,
  b2BodyDef,
  b2CircleDef,
  b2PolygonDef,
  type b2Shape,
  type b2ShapeDef,
  b2Vec2,
} from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import type { MovieClip, Sprite } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { Config } from '../general/Config';
import { ALL_EXCEPT_SHOTS, CollisionFilterDefs } from './CollisionFilterDefs';
import { triangles } from './polygons';

interface Material {
  /** 0: the body never moves. */
  readonly density: number;
  readonly friction: number;
  readonly restitution: number;
}

/** Something that only a few tiles do in each frame, such as fading out. */
export interface Behaviour {
  update(): void;
}

/** `leanTo` rotates a clip by at most this many degrees in each frame. */
const TURN = 7;
const place = new b2Vec2();

/** Converts an outline, x0, y0, x1, y1 … in pixels, to points in metres. */
export function cornersOf(numbers: readonly number[]): b2Vec2[] {
  const points: b2Vec2[] = [];
  for (let i = 0; i + 1 < numbers.length; i += 2)
    points.push(new b2Vec2(numbers[i]! / Config.m_physScale, numbers[i + 1]! / Config.m_physScale));
  return points;
}

/** Returns the circle of a tile with the given corners and `isCircle`. */
export function circleAround(corners: readonly b2Vec2[]): { centre: b2Vec2; radius: number } {
  const extent = (values: number[]) => Math.max(...values) - Math.min(...values);
  const centre = new b2Vec2();
  for (const corner of corners) centre.Add(corner);
  centre.Multiply(1 / corners.length);
  return { centre, radius: Math.max(extent(corners.map(({ x }) => x)), extent(corners.map(({ y }) => y))) / 2 };
}

/**
 * Base class of everything that has a body in the battle's physics world. To add a tile to the map, set the properties
 * of its body and call `create`, then `init`.
 */
export class basicTile implements Material {
  declare readonly kind: string;
  /** Position on the map, in pixels. */
  x = Number.NaN;
  y = Number.NaN;
  /** Rotation of the clip, from -180 to 180 degrees. */
  rotation = 0;
  clip: MovieClip | null = null;
  /** Parent of the clip. Must be set before `init`. */
  container: Sprite | null = null;
  /** True while the clip is on the display list: in view or close to it. Changed by `setOnScreen`. */
  onScreen = false;
  /**
   * A rule of the game, unlike `onScreen`. False for units and objects that are too far out of view: they don't attack,
   * collect or lose health to fire, and nobody can collect them or strike them with a mech's fists.
   */
  isActive = true;
  box2dBody: b2Body | null = null;
  /** Bodies that the tile has touched since its last update. */
  lastFrameContacts: b2Body[] = [];
  /** True before `init` and after `destroy`. */
  destroyed = true;
  /** The tile whose explosion last pushed this one. */
  lastExpHit: basicTile | null = null;
  /** What the tile does in each frame after its own update. Null for nearly all tiles. */
  behaviours: Behaviour[] | null = null;

  // properties of the body; they must be set before it is created
  /** The corners, clockwise on the screen, in metres relative to the tile's position. */
  pointList: b2Vec2[] = [];
  /** True if the body is a circle that covers the corners. */
  isCircle = false;
  density = 1;
  friction = 1;
  restitution = 1;
  isSensor = false;
  /**
   * True if other tiles touch this one as soon as they enter one of its sensors. False for shots, whose sensors only find
   * what an explosion reaches, and for units, whose bodies are sensors once they are dead.
   */
  sensorsTouch = true;
  preventSpin = false;
  treatAsBullet = false;
  shapeCollisionFilterCat: int = CollisionFilterDefs.ALLMASK;
  shapeCollisionFilterMask: int = CollisionFilterDefs.ALLCAT;
  shapeGroupIndex: int = 0;
  /** The shapes of the body that cover the tile. Sensors aren't among them. */
  solidShapes: b2Shape[] = [];

  /** Creates the body. */
  create(): void {
    const body = this.createBody();
    if (this.isCircle) this.solidShapes = [this.makeCircle()];
    else this.solidShapes = triangles(this.pointList).map((piece) => this.makePoly(piece));
    body.SetMassFromShapes();
  }
  /** Creates the body without shapes. */
  createBody(): b2Body {
    const def = new b2BodyDef();
    def.fixedRotation = this.preventSpin;
    def.isBullet = this.treatAsBullet;
    const body = Battle.world!.CreateBody(def);
    body.m_userData = { Block: this };
    this.box2dBody = body;
    return body;
  }
  private makeCircle(): b2Shape {
    const shape = new b2CircleDef();
    const { centre, radius } = circleAround(this.pointList);
    shape.localPosition.SetV(centre);
    shape.radius = radius;
    return this.addShape(shape);
  }
  /** Adds a polygon to the body. `material`: by default, that of the tile. */
  makePoly(corners: readonly b2Vec2[], material: Material = this): b2Shape {
    const shape = new b2PolygonDef();
    shape.vertexCount = corners.length;
    corners.forEach((corner, i) => {
      shape.vertices[i] = corner;
    });
    return this.addShape(shape, material);
  }
  /** Adds a shape with the tile's collision filter to the body. */
  addShape(shape: b2ShapeDef, { density, friction, restitution }: Material = this): b2Shape {
    shape.density = density;
    shape.friction = friction;
    shape.restitution = restitution;
    shape.isSensor = this.isSensor;
    shape.filter.categoryBits = this.shapeCollisionFilterCat;
    shape.filter.maskBits = this.shapeCollisionFilterMask;
    shape.filter.groupIndex = this.shapeGroupIndex;
    return this.box2dBody!.CreateShape(shape);
  }
  /**
   * Adds a round sensor with a radius in pixels. When this tile explodes, the explosion hits all tiles that touch the
   * sensor. Shots don't touch it. If `sensorsTouch`, a tile that enters the sensor also counts as touching this one, so a
   * falling block does damage before it arrives.
   */
  createExplosionRadius(radius: number): void {
    const ring = new b2CircleDef();
    ring.radius = radius / Config.m_physScale;
    ring.density = 0.1;
    ring.isSensor = true;
    ring.filter.maskBits = ALL_EXCEPT_SHOTS;
    this.box2dBody?.CreateShape(ring);
  }

  /** Adds the tile to the map, at a position in pixels. `angle` is the rotation of the body in radians. */
  init(x: number, y: number, clip: MovieClip, angle = 0): void {
    this.x = x;
    this.y = y;
    place.Set(x / Config.m_physScale, y / Config.m_physScale);
    this.box2dBody?.SetXForm(place, angle);
    this.enter(clip);
    this.update();
  }
  /** Adds the clip to the map. From now on, the tile is part of the battle. */
  enter(clip: MovieClip): void {
    this.clip = clip;
    this.setOnScreen(true);
    this.destroyed = false;
  }
  bringToFront(): void {
    if (this.clip && this.onScreen) this.container?.addChild(this.clip);
  }
  /** Sets `onScreen`. Adds the clip to the display list, above or below the others, or removes it. */
  protected setOnScreen(onScreen: boolean, isLowest = false): void {
    const { clip, container } = this;
    if (onScreen === this.onScreen) return;
    this.onScreen = onScreen;
    if (!clip || !container) return;
    if (!onScreen) container.removeChild(clip);
    else if (isLowest) container.addChildAt(clip, 0);
    else container.addChild(clip);
  }
  update(): void {}
  addBehaviour(behaviour: Behaviour): void {
    this.behaviours ??= [];
    this.behaviours.push(behaviour);
  }
  /** Removes the tile from the map. The battle then also removes it from its lists. */
  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    this.removeBody();
    this.setOnScreen(false);
    this.isActive = false;
    this.clip?.stopAllMovieClips(); // clips also play off the display list
  }

  removeBody(): void {
    if (this.box2dBody) Battle.world?.DestroyBody(this.box2dBody);
    this.box2dBody = null;
  }

  /** Returns true if the tile covers a point of the world, in metres. */
  testPoint(point: b2Vec2): boolean {
    const { box2dBody: body, solidShapes: shapes } = this;
    if (!body) return false;
    for (let i = 0; i < shapes.length; i++) if (shapes[i]?.TestPoint(body.m_xf, point)) return true;
    return false;
  }
  /** Returns true if the tile has already touched this body in the current frame. Records the contact. */
  checkAlreadyContacted(body: b2Body): boolean {
    if (this.lastFrameContacts.includes(body)) return true;
    this.lastFrameContacts.push(body);
    return false;
  }
  /** Moves the tile to the position of its body, and the clip to `lower` pixels below. Doesn't rotate the clip. */
  moveToBody(clip: MovieClip, body: b2Body, lower = 0): void {
    const { x, y } = body.GetPosition();
    this.x = x * Config.m_physScale;
    this.y = y * Config.m_physScale;
    clip.x = this.x;
    clip.y = this.y + lower;
  }
  /** Sets `rotation`, and rotates the clip. */
  turnTo(degrees: number): void {
    this.rotation = degrees - 360 * Math.round(degrees / 360);
    if (this.clip) this.clip.rotation = this.rotation;
  }
  /** Rotates the clip a little towards an angle, in degrees. */
  leanTo(angle: number): void {
    this.turnTo(this.rotation + Math.max(-TURN, Math.min(TURN, angle - this.rotation)));
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::basicTile', { plain: true });
  }
}
