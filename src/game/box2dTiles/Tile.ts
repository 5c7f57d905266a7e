// The union of all tile classes. Check `kind` to find out the class of a tile without importing it.
import type { ArmyUnitInPlay } from '../buildingDestructor/ArmyUnitInPlay';
import type { CannonBall } from '../buildingDestructor/CannonBall';
import type { FragileBlock } from '../buildingDestructor/FragileBlock';
import type { BlockPieces } from './BlockPieces';
import type { CrackableBlock } from './CrackableBlock';
import type { CrackableBlockChunk } from './CrackableBlockChunk';

export type Tile = CrackableBlock | BlockPieces | CrackableBlockChunk | FragileBlock | ArmyUnitInPlay | CannonBall;
export type TileKind = 'block' | 'pieces' | 'chunk' | 'object' | 'unit' | 'ball';
