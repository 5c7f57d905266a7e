import { b2Vec2 } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { Config } from '../game/Config';
import { Trig } from '../general/Trig';
import { basicTile } from './basicTile';
import { CollisionFilterDefs as Filter } from './CollisionFilterDefs';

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
export class CrackableBlockChunk extends basicTile {
  declare readonly kind: 'chunk';
  /** The picture is drawn this many pixels below the position of the body. */
  yOff: int = 0;

  /** Sets what the piece collides with. If `isLoose` is true, that is only the ground. */
  __setCollisions(isLoose: boolean): void {
    this.shapeGroupIndex = isLoose ? Filter.FALLENBLOCKSGROUP : 1;
    this.shapeCollisionFilterCat = isLoose ? Filter.FALLENBLOCKSCAT : Filter.BLOCKCHUNKFILTERCAT;
    this.shapeCollisionFilterMask = isLoose ? GROUND_ONLY : IN_SOLID_LAYER;
  }
  /**
   * Creates the body from convex shapes. An outline with five corners is split in two at its last corner, where the
   * cracks meet.
   */
  override create(): void {
    const body = this.__createBody();
    const corners = this.pointList;
    const [a, b, c, d, middle] = corners as [b2Vec2, b2Vec2, b2Vec2, b2Vec2, b2Vec2?];
    if (middle) {
      const foot = new b2Vec2(middle.x, b.y);
      this.solidShapes = [this.makePoly([a, b, foot, middle]), this.makePoly([foot, c, d, middle])];
    } else this.solidShapes = [this.makePoly(corners)];
    body.SetMassFromShapes();
  }
  override update(): void {
    const { clip, box2dBody: body } = this;
    if (!clip || !body) return;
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
