// Where the blocks of each layer are drawn, and what they collide with.
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { BACK, FRONT, SOLID } from '../battlefield/layers';
import type { BlockType } from '../tables/BlockConfig';
import { ALL_EXCEPT_SHOTS, allExcept, CollisionFilterDefs as Filter } from './CollisionFilterDefs';

/** Returns the display layers for a block, for its pieces, and for the animation over it. */
export function containersOf(
  layer: int,
  { density, isSecondary, isFloor, isBehindUnits }: BlockType,
): [block: MovieClip | null, pieces: MovieClip | null, animation: MovieClip | null] {
  const { layers } = Battle;
  if (layer === BACK) return [density ? layers.backWalls : layers.scenery, layers.backWallPieces, layers.backWalls];
  if (layer === SOLID) {
    // `isFloor` counts only for secondary blocks and `density` only for the others, so a secondary
    // block without density still goes to `ground` or `earth`.
    const ground = isFloor ? layers.ground : layers.earth;
    const building = density ? layers.buildings : layers.bedrock;
    return [isSecondary ? ground : building, layers.buildingPieces, layers.animations];
  }
  const front = isBehindUnits ? layers.plantsBehindUnits : layers.front;
  return [isSecondary ? layers.foreground : front, layers.foreground, layers.animations];
}
/** Returns the collision filter of a block. */
export function filterOf(layer: int, type: BlockType): [category: int, mask: int, group: int] {
  const solidCategory = type.density ? Filter.SOLIDBLOCKCAT : Filter.STATICBLOCKSCAT;
  // Blocks of the back and front layers have their own category, whatever their density.
  const category = { [BACK]: Filter.BACKLAYERBLOCKSCAT, [FRONT]: Filter.FRONTLAYERBLOCKSCAT }[layer] ?? solidCategory;
  if (type.isSensor) {
    // A sensor ignores shots, pieces of blocks and friendly units, and in the front layer also the
    // blocks of that layer.
    const others = ALL_EXCEPT_SHOTS & allExcept(Filter.BLOCKCHUNKFILTERCAT, Filter.FRIENDLYUNITCAT);
    const mask = layer === FRONT ? others & allExcept(Filter.FRONTLAYERBLOCKSCAT) : others;
    return [category, mask, Filter.FRIENDLYUNITNOCOLGROUP];
  }
  // Only joined blocks without density in the solid layer get the full mask. Group 1 is positive:
  // by Box2D's default rule, two shapes that share it collide whatever their masks say, so the
  // mask matters only against shapes of other groups.
  const touchesAll = layer === SOLID && !type.density && type.isJoined;
  return [category, touchesAll ? Filter.ALLMASK : allExcept(Filter.FRONTLAYERBLOCKSCAT, Filter.BACKLAYERBLOCKSCAT), 1];
}
