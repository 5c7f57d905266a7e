// Finds blocks that have no connection to the ground.
import { BACK, FRONT, SOLID } from '../../src/game/battlefield/layers';
import { areJoined, BlockConfig, type BlockType } from '../../src/game/tables/BlockConfig';
import { layersOf } from './document';
import { type Level, SIDES } from './level';

interface Tile {
  /** The number of the layer. */
  layer: number;
  x: number;
  y: number;
  type: BlockType;
}
/**
 * Returns the blocks that would fall when the battle starts, because nothing connects them to the ground. If
 * `mayNotHang` is true, also returns blocks that only hang from a block above them. When that block is shot away, they
 * would stay in the air, because the game only lets blocks fall that are level with a broken block or higher.
 */
export function findUnsupported(level: Level, mayNotHang: boolean): Tile[] {
  const ids = layersOf(level);
  const tile = (layer: number, x: number, y: number): Tile | null => {
    const type = BlockConfig.ALLBLOCKLAYERS[layer]?.[(ids[layer]?.[x]?.[y] ?? 0) - 1];
    return type?.isJoined && !type.joinsOnlyBehind ? { layer, x, y, type } : null;
  };
  const layers = [BACK, SOLID, FRONT];
  const key = (t: Tile) => `${t.layer},${t.x},${t.y}`;
  const supported = new Set<string>();
  const ground: Tile[] = [];
  const others: Tile[] = [];
  for (const layer of layers)
    for (let y = 0; y < level.rows; y++)
      for (let x = 0; x < level.columns; x++) {
        const t = tile(layer, x, y);
        if (t) (t.type.density === 0 ? ground : others).push(t);
      }
  for (let t = ground.pop(); t; t = ground.pop()) {
    if (supported.has(key(t))) continue;
    supported.add(key(t));
    for (const [dx, dy] of [[0, 0], ...SIDES] as const)
      for (const layer of layers) {
        const other = tile(layer, t.x + dx, t.y + dy);
        if (!other || (layer === t.layer && !dx && !dy) || (layer !== t.layer && layer !== SOLID && t.layer !== SOLID))
          continue;
        // a wall of the back or front layer that shares its cell with a solid block is connected only to this block
        if (layer === t.layer && layer !== SOLID && tile(SOLID, other.x, other.y)) continue;
        if (areJoined(t.type, other.type, dx, dy) && !(mayNotHang && layer === SOLID && t.layer === SOLID && dy > 0))
          ground.push(other);
      }
  }
  return others.filter((t) => !supported.has(key(t)));
}
