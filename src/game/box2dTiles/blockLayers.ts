// Where the blocks of each layer are drawn, and what they collide with.
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { BACK, FRONT, SOLID } from '../battlefield/layers';
import type { BlockType } from '../tables/BlockConfig';
import { CollisionFilterDefs as Filter } from './CollisionFilterDefs';

/** Returns the display layers for a block, for its pieces, and for the animation over it. */
export function containersOf(
  layer: int,
  { density, isSecondary, isFloor, isBehindUnits }: BlockType,
): [block: MovieClip | null, pieces: MovieClip | null, animation: MovieClip | null] {
  const { frontChunksContainer: front, frontAnimLayer } = Battle;
  if (layer === BACK) {
    const walls = density ? Battle.backAnimLayer : Battle.bgTilesContainer;
    return [walls, Battle.frontChunksContainer_bg, Battle.backAnimLayer];
  }
  if (layer === SOLID) {
    const ground = isFloor ? Battle.groundTilesContainer : Battle.backTilesContainerBehind2;
    const building = density ? Battle.backTilesContainer : Battle.backTilesContainerBehind;
    return [isSecondary ? ground : building, Battle.frontChunksContainer_back, frontAnimLayer];
  }
  if (isSecondary) return [front, front, frontAnimLayer];
  return [isBehindUnits ? Battle.front_frontTilesContainer : Battle.frontTilesContainer, front, frontAnimLayer];
}
/** Returns the collision filter of a block. */
export function filterOf(layer: int, type: BlockType): [category: int, mask: int, group: int] {
  const solidCategory = type.density ? Filter.SOLIDBLOCKCAT : Filter.STATICBLOCKSCAT;
  const category = { [BACK]: Filter.BACKLAYERBLOCKSCAT, [FRONT]: Filter.FRONTLAYERBLOCKSCAT }[layer] ?? solidCategory;
  if (type.isSensor) {
    const others =
      Filter.GOODBULLETSMASK & Filter.BADBULLETSMASK & Filter.BLOCKCHUNKFILTERMASK & Filter.FRIENDLYUNITMASK;
    return [category, layer === FRONT ? others & Filter.FRONTLAYERBLOCKSMASK : others, Filter.FRIENDLYUNITNOCOLGROUP];
  }
  const touchesAll = layer === SOLID && !type.density && type.isJoined;
  return [category, touchesAll ? Filter.ALLMASK : Filter.FRONTLAYERBLOCKSMASK & Filter.BACKLAYERBLOCKSMASK, 1];
}
