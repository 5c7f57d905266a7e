// The union of all tile classes. Check `kind` to find out the class of a tile without importing it.
import type { b2Body } from '../../../physics/box2d';
import type { ArmyUnitInPlay } from '../buildingDestructor/ArmyUnitInPlay';
import type { CannonBall } from '../buildingDestructor/CannonBall';
import type { FragileBlock } from '../buildingDestructor/FragileBlock';
import type { BlockPieces } from './BlockPieces';
import type { CrackableBlock } from './CrackableBlock';
import type { CrackableBlockChunk } from './CrackableBlockChunk';

export type Tile = CrackableBlock | BlockPieces | CrackableBlockChunk | FragileBlock | ArmyUnitInPlay | CannonBall;
/** Returns the tile of a body, or null for bodies without one: the drop ship and the walls around the map. */
export const tileOf = (body: b2Body): Tile | null => (body.m_userData as { Block?: Tile } | null)?.Block ?? null;
