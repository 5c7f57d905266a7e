// What stands in the battle's lists, told by `kind`: so code can ask what a tile is without importing its class.
import type { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import type { ArmyUnit } from '../buildingDestructor/ArmyUnit';
import type { ObjectRow } from '../buildingDestructor/FragileBlockConfig';
import type { AmmoRow } from '../buildingDestructor/UnitConfig';
import type { CrackableBlock } from './CrackableBlock';
import type { CrackableBlockChunk } from './CrackableBlockChunk';
import type { FixedShapeTile } from './FixedShapeTile';
import type { Pin } from './Pin';

export type Tile = CrackableBlock | CrackableBlockChunk | FragileBlock | ArmyUnitInPlay | CannonBall | Pin;
export type TileKind = 'block' | 'chunk' | 'object' | 'unit' | 'ball' | 'pin';

// The shapes below stand for classes that are being written: each goes from here when its class is there, which the type `Tile`
// then names. A class says what it is by the default of `kind`.

/** Whatever stands in a level and is no block: enemies, people, barrels, props, gems. */
export interface FragileBlock extends FixedShapeTile {
  readonly kind: 'object';
  /** Its row of `FragileBlockConfig`. */
  blockDefArray: ObjectRow;
  /** 1: it looks to the right, -1: to the left. */
  blockDir: int;
  /** 0: it is dead. */
  blockHealth: number;
  /** It has woken. */
  activated: boolean;
  /** Rescued, or picked up. */
  collected: boolean;
  /** How many people it stands for. */
  civMult: int;
  /** Hits that did not count fully. */
  bossTipCount: int;
  stunTime: int;
  beingZapped: boolean;
  zapCountDown: int;
  /** Makes it from the row at this index; position in pixels. Its `container` is set before. */
  initBlock(index: int, x: number, y: number): void;
  isBaddie(): boolean;
  isPerson(): boolean;
  isCollectible(): boolean;
  /** Side 1: from its right, -1: from its left. */
  applyDamage(amount: number, side?: int): void;
  /** It has left the map, and counts as dead. */
  __lose(): void;
  setOnFire(): void;
}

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

/** A projectile of any side. */
export interface CannonBall extends FixedShapeTile {
  readonly kind: 'ball';
  power: number;
  /** It survives what it touches, and hurts only by its fuse. */
  canBounce: boolean;
  explosive: boolean;
  startsFire: boolean;
  /** In frames; infinite: none. */
  fuseTime: number;
  /** The frame takes it away. */
  markedForDestruction: boolean;
  /** Fired by one of the player's units. */
  friendly: boolean;
  /** A jump at somebody: people are spared. */
  melee: boolean;
  ammoDef: AmmoRow | null;
  beenOnScreen: boolean;
  /** Of the clip, before this frame's movement, in pixels. */
  posBefore: b2Vec2;
  warpDelay: int;
  lastWarpTile: CrackableBlock | null;
  createExplosionRadius(radius: number): void;
}

/** Burning debris: it has no body. */
export interface MovingFireBall {
  xPos: number;
  yPos: number;
  /** Pixels a frame. */
  vX: number;
  vY: number;
  /** In frames. */
  life: int;
  big: boolean;
  front: boolean;
  update(): void;
}
