import { define, type int } from '../../kernel/asc';

/**
 * Collision filters of the battle's shapes. Each shape belongs to one category (…CAT). Its mask says which categories
 * it collides with. Each …MASK constant contains all categories except the one in its name; `allExcept` excludes
 * several. Shapes with the same positive group always collide, shapes with the same negative group never do.
 */
export class CollisionFilterDefs {
  static readonly ALLCAT: int = 1;
  static readonly FRIENDLYUNITCAT: int = 2;
  static readonly BLOCKCHUNKFILTERCAT: int = 4;
  static readonly FRONTLAYERBLOCKSCAT: int = 8;
  static readonly BACKLAYERBLOCKSCAT: int = 16;
  static readonly GOODBULLETSCAT: int = 32;
  static readonly BADBULLETSCAT: int = 64;
  static readonly SOLIDBLOCKCAT: int = 128;
  static readonly STATICBLOCKSCAT: int = 256;
  static readonly FRAGILEBLOCKCAT: int = 512;
  static readonly STATICWALLSCAT: int = 1024;
  static readonly FALLENBLOCKSCAT: int = 2048;
  static readonly COLLECTABLEBLOCKCAT: int = 4096;

  static readonly ALLMASK: int = 0xffff;
  static readonly FRIENDLYUNITMASK: int = 0xffff - CollisionFilterDefs.FRIENDLYUNITCAT;
  static readonly BLOCKCHUNKFILTERMASK: int = 0xffff - CollisionFilterDefs.BLOCKCHUNKFILTERCAT;
  static readonly FRONTLAYERBLOCKSMASK: int = 0xffff - CollisionFilterDefs.FRONTLAYERBLOCKSCAT;
  static readonly BACKLAYERBLOCKSMASK: int = 0xffff - CollisionFilterDefs.BACKLAYERBLOCKSCAT;
  static readonly GOODBULLETSMASK: int = 0xffff - CollisionFilterDefs.GOODBULLETSCAT;
  static readonly BADBULLETSMASK: int = 0xffff - CollisionFilterDefs.BADBULLETSCAT;
  static readonly SOLIDBLOCKMASK: int = 0xffff - CollisionFilterDefs.SOLIDBLOCKCAT;
  static readonly STATICBLOCKSMASK: int = 0xffff - CollisionFilterDefs.STATICBLOCKSCAT;
  static readonly FRAGILEBLOCKSMASK: int = 0xffff - CollisionFilterDefs.FRAGILEBLOCKCAT;
  static readonly STATICWALLSMASK: int = 0xffff - CollisionFilterDefs.STATICWALLSCAT;
  static readonly FALLENBLOCKSMASK: int = 0xffff - CollisionFilterDefs.FALLENBLOCKSCAT;
  static readonly COLLECTABLEBLOCKSMASK: int = 0xffff - CollisionFilterDefs.COLLECTABLEBLOCKCAT;

  static readonly FRIENDLYUNITNOCOLGROUP = -1;
  static readonly SHAREDJOINTSNOCOLGROUP = -8;
  static readonly FALLENBLOCKSGROUP = -16;
  static {
    define(this, 'com.brindlewick.box2dTiles::CollisionFilterDefs');
  }
}

/** Returns the mask of a shape that collides with all categories except these. */
export const allExcept = (...categories: int[]): int =>
  categories.reduce((mask, category) => mask & ~category, CollisionFilterDefs.ALLMASK);
/** The mask of a shape that shots pass through. */
export const ALL_EXCEPT_SHOTS = allExcept(CollisionFilterDefs.GOODBULLETSCAT, CollisionFilterDefs.BADBULLETSCAT);
