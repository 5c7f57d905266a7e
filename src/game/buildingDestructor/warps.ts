// Warps carry shots. A warp is a chain of neighbouring blocks, which `setWarp` marks. A shot that touches the block at one
// end comes out at the other end, with the same velocity.
import { b2CircleDef } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import type { Behaviour } from '../box2dTiles/basicTile';
import { blockGrid } from '../box2dTiles/blockGrid';
import type { ContactRecord } from '../box2dTiles/ContactDetector';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { Tile } from '../box2dTiles/Tile';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';
import type { CannonBall } from './CannonBall';

/** The distance from the centre of a warp's end at which it catches shots, in pixels. */
const RADIUS = 28;
/** Number of frames for which a shot can't go back into the end where it has come out. */
const DELAY = 30;

/** Remembers where a shot has come out of a warp. */
class Passage implements Behaviour {
  delay: int = DELAY;
  constructor(readonly exit: CrackableBlock) {}
  update(): void {
    this.delay--;
  }
}

const warps = perBattle(() => ({
  blocks: new Set<CrackableBlock>(),
  ends: new Set<CrackableBlock>(),
  /** The last passage of each shot. */
  passages: new Map<CannonBall, Passage>(),
}));

/** Makes a block part of a warp. An end should be a block that shots can pass through. */
export function setWarp(block: CrackableBlock, isEnd = false): void {
  warps.blocks.add(block);
  if (!isEnd) return;
  warps.ends.add(block);
  const ring = new b2CircleDef();
  ring.radius = RADIUS / Config.m_physScale;
  ring.density = 0.1;
  ring.isSensor = true;
  block.box2dBody?.CreateShape(ring);
}

/** Returns the other end of a warp, or null if a block between the ends is missing. */
export function followWarp(end: CrackableBlock): CrackableBlock | null {
  const visited = new Set([end]);
  // blocks that are found during the loop are visited as well
  for (const { blockLayer, column, row } of visited) {
    for (const [dx, dy] of [
      [0, -1],
      [-1, 0],
      [1, 0],
      [0, 1],
    ] as const) {
      const block = blockGrid.at(blockLayer, column + dx, row + dy);
      if (!block || !warps.blocks.has(block) || visited.has(block)) continue;
      if (warps.ends.has(block)) return block;
      visited.add(block);
    }
  }
  return null;
}

/**
 * Lets a shot enter a warp if it has touched one of its ends. Returns true if the contact must have no other effect.
 */
export function enterWarp(ball: CannonBall, other: Tile, record: ContactRecord): boolean {
  const last = warps.passages.get(ball);
  if (last?.delay === DELAY) return true; // the shot has left the place of this contact through a warp
  if (other.kind !== 'block' || !warps.ends.has(other)) return false;
  const exit = followWarp(other);
  if (ball.hasEnded || !exit?.box2dBody || (last?.exit === other && last.delay > 0)) return true;
  const body = ball.box2dBody!;
  ball.moveTo(exit.box2dBody.GetPosition());
  const [, velocity] = record.stateOf(body);
  body.SetLinearVelocity(velocity);
  ball.beenOnScreen = false;
  const passage = new Passage(exit);
  warps.passages.set(ball, passage);
  ball.addBehaviour(passage);
  return true;
}
