import { type b2Body, b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { battleChance } from '../battlefield/battleChance';
import { SOLID } from '../battlefield/layers';
import { Trig } from '../general/Trig';
import { basicTile } from './basicTile';
import { ALL_EXCEPT_SHOTS, allExcept, CollisionFilterDefs as Filter } from './CollisionFilterDefs';
import type { CrackableBlock } from './CrackableBlock';

/**
 * Collision mask of pieces that fall out of the building. They only touch the ground, gems, and shapes without a
 * category of their own, such as the edges of the map.
 */
const FALLING = Filter.ALLCAT | Filter.STATICBLOCKSCAT | Filter.COLLECTABLEBLOCKCAT;
/** Collision mask of pieces that stay in the solid layer. */
const IN_SOLID_LAYER = ALL_EXCEPT_SHOTS & allExcept(Filter.BACKLAYERBLOCKSCAT, Filter.FRONTLAYERBLOCKSCAT);

const push = new b2Vec2(0, -5);

/** A piece of a broken block. */
export class CrackableBlockChunk extends basicTile {
  declare readonly kind: 'chunk';
  /** The picture is drawn this many pixels below the position of the body. */
  readonly yOff: int;

  /** Creates a piece at the place of the block, which must still have its body. `outline`: its corners in metres. */
  constructor(block: CrackableBlock, outline: b2Vec2[]) {
    super();
    this.yOff = block.yOff;
    this.pointList = outline;
    this.density = 0.8 * block.density;
    this.restitution = block.restitution;
    this.friction = 0.2;
    const isLoose = block.blockLayer !== SOLID || battleChance.random() > 0.75;
    this.shapeGroupIndex = isLoose ? Filter.FALLENBLOCKSGROUP : 1;
    this.shapeCollisionFilterCat = isLoose ? Filter.FALLENBLOCKSCAT : Filter.BLOCKCHUNKFILTERCAT;
    this.shapeCollisionFilterMask = isLoose ? FALLING : IN_SOLID_LAYER;
    this.container = isLoose ? block.piecesContainer : block.container;
    this.create();
    this.fallFrom(block, block.box2dBody!, this.box2dBody!);
  }
  private fallFrom(block: CrackableBlock, from: b2Body, body: b2Body): void {
    body.m_angularDamping = 2;
    body.SetXForm(from.GetPosition(), (block.rotation + block.crackRotation) / Trig.RADCONVERT);
    body.SetLinearVelocity(from.m_linearVelocity);
    body.SetAngularVelocity(from.m_angularVelocity);
    if (battleChance.random() > 0.5) body.ApplyImpulse(push, body.GetPosition());
    this.enter(new MovieClip());
    this.update();
  }
  /**
   * Creates the body from convex shapes. An outline with five corners is split in two at its last corner, where the
   * cracks meet.
   */
  override create(): void {
    const body = this.createBody();
    const [a, b, c, d, middle] = this.pointList as [b2Vec2, b2Vec2, b2Vec2, b2Vec2, b2Vec2?];
    if (middle) {
      const foot = new b2Vec2(middle.x, b.y);
      this.solidShapes = [this.makePoly([a, b, foot, middle]), this.makePoly([foot, c, d, middle])];
    } else this.solidShapes = [this.makePoly(this.pointList)];
    body.SetMassFromShapes();
  }
  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
    this.moveToBody(clip, body, this.yOff);
    this.turnTo(body.GetAngle() * Trig.RADCONVERT);
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::CrackableBlockChunk', { plain: true, defaults: { kind: 'chunk' } });
  }
}
