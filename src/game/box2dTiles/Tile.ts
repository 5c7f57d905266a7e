// What stands in the battle's lists, told by `kind`: so code can ask what a tile is without importing its class.
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import type { ArmyUnit } from '../buildingDestructor/ArmyUnit';
import type { CannonBall } from '../buildingDestructor/CannonBall';
import type { FragileBlock } from '../buildingDestructor/FragileBlock';
import type { CrackableBlock } from './CrackableBlock';
import type { CrackableBlockChunk } from './CrackableBlockChunk';
import type { FixedShapeTile } from './FixedShapeTile';
import type { Pin } from './Pin';

export type Tile = CrackableBlock | CrackableBlockChunk | FragileBlock | ArmyUnitInPlay | CannonBall | Pin;
export type TileKind = 'block' | 'chunk' | 'object' | 'unit' | 'ball' | 'pin';

// The shape below stands for a class that is being written: it goes from here when the class is there, which the type `Tile` then
// names. A class says what it is by the default of `kind`.

/** One of the player's units in the battle. */
export interface ArmyUnitInPlay extends FixedShapeTile {
  readonly kind: 'unit';
  /** Its record in the army, whose health it spends. */
  armyUnitStat: ArmyUnit;
  clip: (MovieClip & { readonly unitSelectArea: MovieClip; readonly clickArrow: MovieClip }) | null;
  selected: boolean;
  /** It walks after the selected unit. */
  following: boolean;
  /** It has fired for this press. */
  hasForceFired: boolean;
  /** It is on its way from the drop ship to its place. */
  deploying: boolean;
  deployDestX: number;
  deployDestY: number;
  /** Its place in `levelUnits`, from 1 on. */
  unitKey: int;
  /** 0: none, 1 to 7: rising, 8: ended. */
  jumpCount: int;
  autoJumpDelay: int;
  blockageJumpable: boolean;
  inSwamp: boolean;
  inWater: boolean;
  isMechSuit: boolean;
  isHidden: boolean;
  invincibility: number;
  reloadCount: number;
  hoverPositionChanged: boolean;
  inTransport: boolean;
  transporting: boolean;
  unitInTransport: ArmyUnitInPlay | null;
  beingZapped: boolean;
  zapCountDown: int;
  /** Its `container` is set before. */
  initUnit(record: ArmyUnit, x: number, y: number): void;
  applyDamage(amount: number): void;
  /** It has left the map, and counts as dead. */
  __lose(): void;
  bringToFront(): void;
  moveLeft(): void;
  moveRight(): void;
  /** Whether a jump began or went on. */
  moveUp(power?: number): boolean;
  moveDown(): void;
  /** 1: to the right, -1: to the left. */
  testForObstructionsAndHoles(direction: int, testForUnits?: boolean): boolean;
  updateAimArrow(force?: boolean): void;
  fire(): void;
  stopFire(): void;
  loadUnit(passenger: ArmyUnitInPlay): void;
  unloadUnit(): void;
  teleportTo(x: number, y: number): void;
  removeFromBattle(): void;
}
