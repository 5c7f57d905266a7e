import { type b2Body, b2BodyDef, b2CircleDef, b2MassData, b2RevoluteJointDef, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { Config } from '../general/Config';
import type { Behaviour, basicTile } from './basicTile';

/** Path pixels per metre. Only paths use this unit; the map has `Config.m_physScale` pixels per metre. */
const PATH_SCALE = 30;
const noMass = new b2MassData();
const place = new b2Vec2();

/** A step of a path: the distance to the next point, in path pixels. */
export interface PathStep {
  readonly x: number;
  readonly y: number;
}

/** Describes how a tile moves by itself. */
export class MovementDef {
  /** True if a tile that spins stays in its place. */
  staticObject = true;
  /** True if the spin is set again in each frame, so that it never slows down. */
  keepSpin = true;
  /**
   * Speed along the path, in path pixels a frame. For a tile without a path: the impulse that pushes it to the right at
   * the start, in kilogram metres per second.
   */
  linearVelocity = 0;
  /** Speed of the spin, in radians a second. */
  angularVelocity = 0;
  /** Direction of the spin. 1: clockwise, -1: anticlockwise, 0: no spin. */
  direction = 0;
  followPath = false;
  path: PathStep[] = [];
  static {
    define(this, 'com.brindlewick.box2dTiles::MovementDef');
  }
}

/** An invisible body that is joined to the centre of a tile. It carries the tile, or holds it while it spins. */
export class Pin {
  private readonly body: b2Body;
  /** The original position, in metres. */
  private readonly start: b2Vec2;

  constructor(pinned: b2Body) {
    const world = pinned.GetWorld();
    this.start = pinned.GetWorldCenter().Copy();
    const shape = new b2CircleDef();
    shape.radius = 2 / Config.m_physScale;
    shape.isSensor = true;
    this.body = world.CreateBody(new b2BodyDef());
    this.body.CreateShape(shape);
    this.body.SetXForm(this.start, 0);
    const joint = new b2RevoluteJointDef();
    joint.Initialize(this.body, pinned, this.start);
    world.CreateJoint(joint);
  }
  /** Moves the pin to a position relative to its original one, in path pixels. */
  moveTo(x: number, y: number): void {
    place.Set(this.start.x + x / PATH_SCALE, this.start.y + y / PATH_SCALE);
    this.body.SetXForm(place, 0);
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::Pin', { plain: true });
  }
}

/**
 * Moves a tile along a path, or lets it spin. To start, add it to a tile that is already on the map:
 * `tile.addBehaviour(new TileMovement(tile, def))`.
 */
export class TileMovement implements Behaviour {
  private readonly body: b2Body;
  private readonly pin: Pin | null;
  /** The points of the path, in path pixels relative to the first one. */
  private readonly points: readonly PathStep[];
  /** True if the path ends where it begins. The tile then goes round; otherwise, it goes back and forth. */
  private readonly isClosed: boolean;
  /** Index of the point that the tile is moving to. */
  private next: int = 1;
  /** Direction along the path. 1: forwards, -1: backwards. */
  private pathDir: int = 1;
  /** Distance from the last point, in path pixels. */
  private moved = 0;

  private locked = false;
  /** Name of the key that unlocks the tile. A tile with a key locks itself when it has reached the end of its path. */
  keyID = '';

  constructor(
    tile: basicTile,
    private readonly def: MovementDef,
  ) {
    this.body = tile.box2dBody!;
    const { followPath, path, staticObject, keepSpin, angularVelocity, linearVelocity } = def;
    let [x, y] = [0, 0];
    const points = [{ x, y }];
    for (const step of followPath ? path : []) {
      x += step.x;
      y += step.y;
      points.push({ x, y });
    }
    this.points = points;
    this.isClosed = x === 0 && y === 0;
    const spinsInPlace = staticObject && keepSpin && angularVelocity !== 0;
    this.pin = points.length > 1 || spinsInPlace ? new Pin(this.body) : null;
    if (!followPath) this.body.ApplyImpulse(new b2Vec2(linearVelocity), this.body.GetWorldCenter());
  }
  update(): void {
    const { body, def, pin } = this;
    if (this.locked) return;
    if (pin) {
      if (this.points.length > 1) this.follow(pin);
      body.m_linearVelocity.SetZero();
      body.WakeUp(); // the physics engine doesn't notice that the pin has moved
    }
    if (def.keepSpin && def.angularVelocity) body.SetAngularVelocity(def.angularVelocity * def.direction);
  }
  private follow(pin: Pin): void {
    if (this.keyID && this.pathDir < 0) {
      this.lock(this.keyID);
      return;
    }
    const from = this.points[this.next - this.pathDir]!;
    const to = this.points[this.next]!;
    const length = Math.hypot(to.x - from.x, to.y - from.y);
    this.moved += this.def.linearVelocity;
    const share = Math.min(this.moved / length || 0, 1);
    pin.moveTo(from.x + share * (to.x - from.x), from.y + share * (to.y - from.y));
    if (this.moved > length) this.startStep();
  }
  /** Chooses the next point of the path. */
  private startStep(): void {
    this.moved = 0;
    this.next += this.pathDir;
    if (this.next === this.points.length && this.isClosed) this.next = 1;
    else if (this.next < 0 || this.next === this.points.length) {
      this.pathDir = -this.pathDir;
      this.next += 2 * this.pathDir;
    }
  }
  /** Makes the tile turn back along its path. It first jumps to the point that it was moving to. */
  swapDir(): void {
    this.pathDir = -this.pathDir;
    this.startStep();
  }
  /** Stops the tile, and holds it in its place. */
  lock(key: string): void {
    this.locked = true;
    this.keyID = key;
    this.body.SetMass(noMass);
  }
  unlock(): void {
    this.locked = false;
    this.body.SetMassFromShapes();
    this.body.WakeUp();
  }
}
