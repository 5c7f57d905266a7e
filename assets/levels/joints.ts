// Finds blocks that have no connection to the ground.
import { BACK, FRONT, SOLID } from '../../src/game/battlefield/layers';
import { BlockConfig, type BlockType } from '../../src/game/tables/BlockConfig';
import { at, groundKinds, type Level, solidAt } from './level';
import { placeOf } from './walk';

export const SIDES = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;

interface Tile {
  /** The number of the layer. */
  layer: number;
  x: number;
  y: number;
  solid: BlockType;
  /** True if wood can be attached to the block. */
  flat: boolean;
}
/**
 * Returns the blocks that would fall when the battle starts, because nothing connects them to the ground. If
 * `mayNotHang` is true, also returns blocks that only hang from a block above them. When that block is shot away, they
 * would stay in the air, because the game only lets blocks fall that are level with a broken block or higher.
 */
export function findUnsupported(level: Level, mayNotHang: boolean): Tile[] {
  const kinds = groundKinds(level);
  const tile = (layer: number, x: number, y: number): Tile | null => {
    if (layer !== SOLID) {
      const c = at(layer === FRONT ? level.front : level.back, x, y);
      return c === 'x' || c === 'w' ? { layer, x, y, solid: BlockConfig.BACKWALL1, flat: true } : null;
    }
    const solid = solidAt(level, x, y);
    if (!solid || solid.isSensor) return null;
    const flat = solid.material === 'turf' ? kinds.get(placeOf(x, y)) === 'turf' : solid.isFloor && !solid.slope;
    return { layer, x, y, solid, flat };
  };
  const joins = (a: Tile, b: Tile) =>
    !((a.solid.isPlank || b.solid.isPlank) && a.y !== b.y) &&
    (!a.solid.isFlammable || b.flat) &&
    (!b.solid.isFlammable || a.flat);
  const layers = [BACK, SOLID, FRONT];
  const key = (t: Tile) => `${t.layer},${t.x},${t.y}`;
  const supported = new Set<string>();
  const ground: Tile[] = [];
  const others: Tile[] = [];
  for (const layer of layers)
    for (let y = 0; y < level.rows; y++)
      for (let x = 0; x < level.columns; x++) {
        const t = tile(layer, x, y);
        if (t) (t.solid.density === 0 ? ground : others).push(t);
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
        if (joins(t, other) && !(mayNotHang && layer === SOLID && t.layer === SOLID && dy > 0)) ground.push(other);
      }
  }
  return others.filter((t) => !supported.has(key(t)));
}
