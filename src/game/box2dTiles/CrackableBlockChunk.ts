import { type b2Body, b2BodyDef, b2Vec2, type b2World } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../buildingDestructor/battleState';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { CollisionFilterDefs as Filter } from './CollisionFilterDefs';
import { FixedShapeTile } from './FixedShapeTile';

const { ALLMASK } = Filter;
/** Collision mask of pieces that fall past everything except for the ground. */
const GROUND_ONLY =
  ALLMASK &
  Filter.FRAGILEBLOCKSMASK &
  Filter.BACKLAYERBLOCKSMASK &
  Filter.BADBULLETSMASK &
  Filter.BLOCKCHUNKFILTERMASK &
  Filter.FRIENDLYUNITMASK &
  Filter.FRONTLAYERBLOCKSMASK &
  Filter.GOODBULLETSMASK &
  Filter.SOLIDBLOCKMASK &
  Filter.STATICWALLSMASK;
/** Collision mask of pieces that stay in the solid layer. It excludes shots and the blocks of the other layers. */
const IN_SOLID_LAYER =
  ALLMASK & Filter.BACKLAYERBLOCKSMASK & Filter.BADBULLETSMASK & Filter.FRONTLAYERBLOCKSMASK & Filter.GOODBULLETSMASK;

/** A piece of a broken block. The broken block stays in the battle until it has removed its pieces. */
export class CrackableBlockChunk extends FixedShapeTile {
  static readonly bodyDef_chunk = new b2BodyDef();
  declare readonly kind: 'chunk';
  /** Initial position of the body, in metres. */
  initialPosition: b2Vec2 | null = null;
  /** Initial rotation of the clip, in degrees. */
  initialRotation = 0;
  /** The picture is drawn this many pixels below the position of the body. */
  yOff: int = 0;

  constructor() {
    super();
    this.createStatic = false;
  }
  /** Sets what the piece collides with. If `isLoose` is true, that is only the ground. */
  __setCollisions(isLoose: boolean): void {
    this.shapeGroupIndex = isLoose ? Filter.FALLENBLOCKSGROUP : 1;
    this.shapeCollisionFilterCat = isLoose ? Filter.FALLENBLOCKSCAT : Filter.BLOCKCHUNKFILTERCAT;
    this.shapeCollisionFilterMask = isLoose ? GROUND_ONLY : IN_SOLID_LAYER;
  }
  override create(): void {
    this.createBody();
  }
  /**
   * Creates the body from convex shapes. An outline with five corners is split in two at its last corner, where the
   * cracks meet.
   */
  override createBody(): b2Body {
    this.staticBody = false;
    this.density = this.shapeDensity;
    this.friction = this.shapeFriction;
    this.restitution = this.shapeRestitution;
    this.sensorBody = this.createSensor;
    const body = (Battle.world as b2World).CreateBody(CrackableBlockChunk.bodyDef_chunk);
    this.box2dBody = body;
    const corners = this.pointList ?? [];
    const [a, b, c, d, middle] = corners as [b2Vec2, b2Vec2, b2Vec2, b2Vec2, b2Vec2?];
    if (middle) {
      const foot = new b2Vec2(middle.x, b.y);
      this.solidShapes = [this.makePoly([a, b, foot, middle]), this.makePoly([foot, c, d, middle])];
    } else this.solidShapes = [this.makePoly(corners)];
    body.SetMassFromShapes();
    return body;
  }
  override init(x: number, y: number, body: b2Body, _moves = true, angle = 0, clip: MovieClip | null = null): void {
    this.clip = clip;
    if (!this.destroyed) return;
    this.x = x;
    this.y = y;
    body.m_userData = { Block: this };
    if (this.initialPosition) body.SetXForm(this.initialPosition, angle);
    if (clip) {
      clip.x = x;
      clip.y = y;
      clip.rotation = this.initialRotation;
      this.container?.addChild(clip);
    }
    this.destroyed = false;
  }
  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!this.__isShown || !clip || !body) return;
    const { x, y } = body.GetPosition();
    this.x = x * Config.m_physScale;
    this.y = y * Config.m_physScale;
    clip.x = this.x;
    clip.y = this.y + this.yOff;
    clip.rotation = body.GetAngle() * Trig.RADCONVERT;
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::CrackableBlockChunk', { plain: true, defaults: { kind: 'chunk' } });
  }
}
