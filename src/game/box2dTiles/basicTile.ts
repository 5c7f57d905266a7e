import { type b2Body, b2MassData, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import type { MovieClip, Sprite } from '../../playerglobal/flash';
import { Battle } from '../buildingDestructor/battleState';
import { Config } from '../game/Config';
import type { MovementDef, PathStep } from './MovementDef';
import type { Pin } from './Pin';
import type { Tile, TileKind } from './Tile';

/** Path pixels per metre. Only paths use this unit; the map has `Config.m_physScale` pixels per metre. */
const PATH_SCALE = 30;
/**
 * More path pixels (1/30 metre) than lie between two consecutive points of a path. `swapDir` sets the distance moved to
 * this value, so that the tile counts as having reached the next point.
 */
const BEYOND_STEP = 1000;
const still = new b2Vec2();
const place = new b2Vec2();

/** Returns the tile of a body, or null for bodies without one: the drop ship and the walls around the map. */
export const tileOf = (body: b2Body): Tile | null => (body.m_userData as { Block?: Tile } | null)?.Block ?? null;

/**
 * Base class of everything that has a body in the battle's physics world. A tile can be placed, moved along a path, and
 * removed together with its clip.
 */
export class basicTile {
  /** The physics world that contains all tiles. */

  declare readonly kind: TileKind;
  /** Position on the map, in pixels. */
  x = Number.NaN;
  y = Number.NaN;
  clip: MovieClip | null = null;
  /** Parent of the clip. Must be set before `init`. */
  container: Sprite | null = null;
  box2dBody: b2Body | null = null;
  /** Bodies that the tile has touched since its last update. */
  lastFrameContacts: b2Body[] = [];
  visible = false;
  /** True before `init` and after `destroy`. */
  destroyed = true;
  /** The tile whose explosion last pushed this one. */
  lastExpHit: basicTile | null = null;

  // properties of the body; they must be set before it is created
  declare treatAsBullet: boolean;
  declare shapeCollisionFilterCat: int;
  declare shapeCollisionFilterMask: int;
  declare shapeGroupIndex: int;

  // movement along a path
  declare movementDef: MovementDef | null;
  /** Moves the tile along its path, or holds its position while it spins. */
  declare pathPin: Pin | null;
  /** Index of the current step of the path. */
  declare pointInPath: int;
  /** Direction along the path. 1: forwards, -1: backwards. */
  declare pathDir: int;
  // horizontal and vertical speed along the path, in path pixels (1/30 metre) a frame
  declare pathXImpulse: number;
  declare pathYImpulse: number;
  // positions in metres
  declare startPathPosition: b2Vec2 | null;
  declare nextAimPosition: b2Vec2 | null;
  declare currentPosition: b2Vec2 | null;
  // distance moved across (x) and down (y) since the last point of the path, in path pixels (1/30 metre)
  declare xDistanceMoved: number;
  declare yDistanceMoved: number;
  declare pathInited: boolean;
  /** True: at the end of the path, the tile returns the same way. False: it starts again from the first step. */
  declare bouncePath: boolean;
  declare locked: boolean;
  /** Name of the key that unlocks the tile. A tile with a key locks itself at the end of its path. */
  declare keyID: string;

  create(): void {}
  update(): void {}
  createPathPin(_isStatic = false): void {}

  /**
   * Connects the body with the clip and places both. The position is in pixels, the angle in radians. If `moves` is
   * false, the body keeps its position.
   */
  init(
    x: number,
    y: number,
    body: b2Body | null,
    moves = true,
    angle = 0,
    clip: MovieClip | null = null,
    movementDef: MovementDef | null = null,
  ): void {
    if (!this.destroyed) return;
    this.x = x;
    this.y = y;
    this.box2dBody = body;
    if (body) {
      body.m_userData = { Block: this };
      place.Set(x / Config.m_physScale, y / Config.m_physScale);
      if (moves) body.SetXForm(place, angle);
    }
    this.clip = clip;
    if (clip) this.container?.addChild(clip);
    this.movementDef = movementDef;
    const def = movementDef;
    if (body && def && this.kind !== 'pin') {
      if (def.staticObject && def.keepSpin && def.angularVelocity) this.createPathPin(true);
      else if (def.followPath && def.path.length) this.createPathPin();
    }
    this.destroyed = false;
    this.update();
    if (body && def && !def.followPath && def.linearVelocity) body.ApplyImpulse(new b2Vec2(def.linearVelocity), still);
  }
  destroy(): void {
    if (!this.destroyed) {
      if (this.box2dBody) Battle.world?.DestroyBody(this.box2dBody);
      this.clip?.parent?.removeChild(this.clip);
      this.clip?.stopAllMovieClips(); // otherwise the clip would continue to play off-screen
    }
    this.destroyed = true;
  }
  /** Returns true if the tile has already touched this body in the current frame. Records the contact. */
  checkAlreadyContacted(body: b2Body): boolean {
    if (this.lastFrameContacts.includes(body)) return true;
    this.lastFrameContacts.push(body);
    return false;
  }

  // movement along a path: the tile is attached to `pathPin`, which moves
  initPath(): void {
    const path = this.movementDef?.path;
    if (!path || !this.box2dBody) return;
    const start = this.box2dBody.GetPosition().Copy();
    const [first = { x: 0, y: 0 }] = path;
    this.startPathPosition = start;
    this.currentPosition = start.Copy();
    this.nextAimPosition = new b2Vec2(start.x + first.x / PATH_SCALE, start.y + first.y / PATH_SCALE);
    this.pathDir = 1;
    this.pointInPath = 0;
    this.setPathImpulse();
    this.pathInited = true;
    const isClosed = path.reduce((sum, { x }) => sum + x, 0) === 0 && path.reduce((sum, { y }) => sum + y, 0) === 0;
    if (isClosed) this.bouncePath = false;
  }
  setPathImpulse(): void {
    const { startPathPosition: from, nextAimPosition: to, movementDef } = this;
    if (!from || !to || !movementDef) return;
    const angle = Math.atan2(to.y - from.y, to.x - from.x);
    this.pathXImpulse = movementDef.linearVelocity * Math.cos(angle);
    this.pathYImpulse = movementDef.linearVelocity * Math.sin(angle);
  }
  updatePathPosition(): void {
    const body = this.box2dBody;
    if (!this.movementDef?.followPath || !body) return;
    body.SetLinearVelocity(still);
    if (!this.pathInited) this.initPath();
    else if (!this.keyID || (!this.locked && this.pathDir === 1)) this.moveAlongPath();
    else if (!this.locked) this.__lockAtEnd(body);
    if (this.locked && this.currentPosition) body.SetXForm(this.currentPosition, body.GetAngle());
  }
  /** Stops the tile at the end of its path. The subclass `Pin` also stops the tile that is attached to the pin. */
  __lockAtEnd(body: b2Body): void {
    this.locked = true;
    body.SetMass(new b2MassData());
  }
  moveAlongPath(): void {
    const { currentPosition: at, box2dBody: body, movementDef } = this;
    const step = movementDef?.path[this.pointInPath];
    if (!at || !body || !step) return;
    this.xDistanceMoved += this.pathXImpulse;
    this.yDistanceMoved += this.pathYImpulse;
    at.x += this.pathXImpulse / PATH_SCALE;
    at.y += this.pathYImpulse / PATH_SCALE;
    const isDone = (moved: number, way: number) => way === 0 || Math.abs(moved) > Math.abs(way);
    if (isDone(this.xDistanceMoved, step.x) && isDone(this.yDistanceMoved, step.y)) this.__takeNextStep();
    body.SetXForm(at, body.GetAngle());
    body.SetLinearVelocity(still);
  }
  __takeNextStep(): void {
    const { movementDef, nextAimPosition: aim, currentPosition: at } = this;
    if (!movementDef || !aim || !at) return;
    const { path, linearVelocity } = movementDef;
    this.xDistanceMoved = 0;
    this.yDistanceMoved = 0;
    at.SetV(aim);
    this.pointInPath += this.pathDir;
    if (this.pointInPath < 0) {
      this.pointInPath = 0;
      this.pathDir = 1;
    } else if (this.pointInPath >= path.length) {
      this.pointInPath = this.bouncePath ? path.length - 1 : 0;
      this.pathDir = this.bouncePath ? -1 : 1;
    }
    const { x, y } = path[this.pointInPath] as PathStep;
    const angle = Math.atan2(y * this.pathDir, x * this.pathDir);
    this.pathXImpulse = x === 0 ? 0 : linearVelocity * Math.cos(angle);
    this.pathYImpulse = y === 0 ? 0 : linearVelocity * Math.sin(angle);
    aim.Set(aim.x + (x * this.pathDir) / PATH_SCALE, aim.y + (y * this.pathDir) / PATH_SCALE);
  }
  /** Makes the tile turn back along its path. It first jumps to the point that it was moving to. */
  swapDir(): void {
    this.pathDir = -this.pathDir;
    this.xDistanceMoved = BEYOND_STEP;
    this.yDistanceMoved = BEYOND_STEP;
  }
  lock(key: string): void {
    for (const tile of [this, this.pathPin]) {
      if (!tile) continue;
      tile.locked = true;
      tile.keyID = key;
    }
    this.box2dBody?.SetMass(new b2MassData());
  }
  unlock(): void {
    this.locked = false;
    this.box2dBody?.SetMassFromShapes();
    this.box2dBody?.WakeUp();
    if (!this.pathPin) return;
    this.pathPin.locked = false;
    this.pathPin.box2dBody?.WakeUp();
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::basicTile', {
      plain: true,
      defaults: {
        treatAsBullet: false,
        shapeCollisionFilterCat: 0xffff,
        shapeCollisionFilterMask: 1,
        shapeGroupIndex: 0,
        movementDef: null,
        pathPin: null,
        pointInPath: 0,
        pathDir: 1,
        pathXImpulse: 0,
        pathYImpulse: 0,
        startPathPosition: null,
        nextAimPosition: null,
        currentPosition: null,
        xDistanceMoved: 0,
        yDistanceMoved: 0,
        pathInited: false,
        bouncePath: true,
        locked: false,
        keyID: '',
      },
    });
  }
}
