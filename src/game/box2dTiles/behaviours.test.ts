// What tiles can do besides their usual update. No tile of the game does so yet.
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { draw, openBattle, play, startBattles } from '../../../tools/testing/battle';
import { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { CannonBall } from '../buildingDestructor/CannonBall';
import { setWarp } from '../buildingDestructor/warps';
import { Config } from '../general/Config';
import { BlockConfig } from '../tables/BlockConfig';
import { UnitConfig } from '../tables/UnitConfig';
import { blockGrid } from './blockGrid';
import type { CrackableBlock } from './CrackableBlock';
import { fadeAway } from './fadeAway';
import { MovementDef, TileMovement } from './TileMovement';
import { addTile, tiles } from './tileLists';

before(startBattles);

const IDS = {
  '#': [1, 1],
  /** Shots fly through this block. */
  s: [1, 1 + BlockConfig.ALLBLOCKS.indexOf(BlockConfig.TURNBLOCK)],
} as const;
const EMPTY = [...Array(9).fill('.'.repeat(16)), '#'.repeat(16)];
const solid = (column: number, row: number): CrackableBlock => blockGrid.at(1, column, row)!;
/** Adds a tile that doesn't move by itself, except that it falls. */
function placeTile(x: number, y: number): CannonBall {
  const tile = Object.assign(new CannonBall(), { container: Battle.layers.units });
  tile.create();
  tile.init(x, y, new MovieClip());
  tile.fuseTime = 1e6;
  addTile(tile);
  return tile;
}
const move = (tile: CannonBall, def: Partial<MovementDef>): TileMovement => {
  const movement = new TileMovement(tile, Object.assign(new MovementDef(), def));
  tile.addBehaviour(movement);
  return movement;
};

test('a tile follows its path back and forth, or round and round, and obeys its lock', () => {
  const battle = openBattle(draw(EMPTY, IDS));
  const metre = Config.m_physScale;
  const at = (tile: CannonBall, x: number, y: number, message: string): void =>
    assert.ok(Math.hypot(tile.x - x, tile.y - y) < 5, `${message}: ${tile.x}, ${tile.y} instead of ${x}, ${y}`);
  // Each entry is a step from the point before, not a position: after `{ x: 30, y: 0 }`, the tile
  // from 100, 100 is expected one metre further right at the same height.
  const sides = [
    { x: 30, y: 0 },
    { x: 0, y: 30 },
  ];
  // These steps undo those of `sides`. All four together end where they began, so that tile goes
  // round, while `sides` alone leaves the path open.
  const back = [
    { x: -30, y: 0 },
    { x: 0, y: -30 },
  ];
  const there = placeTile(100, 100);
  const round = placeTile(300, 100);
  const turned = placeTile(100, 250);
  const door = placeTile(500, 100);
  move(there, { followPath: true, linearVelocity: 3, path: sides });
  move(round, { followPath: true, linearVelocity: 3, path: [...sides, ...back] });
  const turn = move(turned, { followPath: true, linearVelocity: 3, path: sides });
  const lock = move(door, { followPath: true, linearVelocity: 3, path: sides });
  lock.lock('red');
  play(battle, 12); // a step takes 11 frames, and the clip follows a frame later
  at(there, 100 + metre, 100, 'after the first step');
  at(door, 500, 100, 'while it is locked');
  lock.unlock();
  // By now the first step is over and the second has begun. Two frames later the tile must already
  // be at the end of that second step, although a step normally takes 11 frames.
  turn.swapDir();
  play(battle, 2);
  at(turned, 100 + metre, 250 + metre, 'at the point to which it was moving');
  // 34 frames have passed, enough for three steps of 11. So `there` has gone right, down and up
  // again, `round` right, down and left, and `turned` has made both of its steps back.
  play(battle, 20);
  at(there, 100 + metre, 100, 'on the way back');
  at(turned, 100, 250, 'back at the start');
  at(round, 300, 100 + metre, 'on the way round');
  // The door was unlocked 62 frames before the next check and needs 22 for its two steps. If it
  // didn't lock itself at the end, it would be in its sixth step and away from this corner.
  play(battle, 40);
  at(door, 500 + metre, 100 + metre, 'locked again at the end');
  battle.cleanUp();
});

test('a spinning tile stays in its place', () => {
  const battle = openBattle(draw(EMPTY, IDS));
  const tile = placeTile(100, 100);
  move(tile, { angularVelocity: 2, direction: -1 });
  play(battle, 20);
  assert.ok(Math.hypot(tile.x - 100, tile.y - 100) < 2, `it is at ${tile.x}, ${tile.y}`);
  const angle = tile.box2dBody?.GetAngle() ?? 0;
  // With `direction` -1 the angle decreases, so adding the expected turn of 20 frames must give
  // about 0.
  assert.ok(Math.abs(angle + 2 * 20 * Config.TIME_STEP) < 0.2, `it is turned by ${angle}`);
  battle.cleanUp();
});

test('a tile fades out and is removed; a second call has no effect', () => {
  const battle = openBattle(draw(EMPTY, IDS));
  const tile = placeTile(100, 100);
  fadeAway(tile, 0.25);
  // If this call counted, the tile would be gone after one frame. At 0.25 a frame, 1 - 3 * 0.25 =
  // 0.25 is left after three frames, and the fourth removes the tile.
  fadeAway(tile, 1);
  play(battle, 3);
  assert.equal(tile.clip?.alpha, 0.25);
  play(battle, 1);
  assert.ok(tile.destroyed && !tiles.dynamicObjects.includes(tile));
  battle.cleanUp();
});

test('a shot that enters a warp leaves it at the other end, unless a block between the ends is missing', () => {
  const shoot = (isWhole: boolean): MovieClip => {
    // The blocks `s` form one chain from column 2 of row 1 to column 6 of row 3. The middle one is
    // the only link in row 2, so the ends aren't connected without it.
    const battle = openBattle(draw(['........', '..sss...', '....s...', '....sss.', '........', '########'], IDS));
    const [entrance, middle, exit] = [solid(2, 1), solid(4, 2), solid(6, 3)];
    for (const tile of tiles.dynamicObjects)
      if (tile.kind === 'block' && tile.type.isSensor && (isWhole || tile !== middle))
        setWarp(tile, tile === entrance || tile === exit);
    const ball = CannonBall.of({ ...UnitConfig.BULLETS, hasGravity: false }, Battle.layers.units);
    ball.spareFriends();
    const clip = ball.launch(20, 60, 10, 0);
    play(battle, 8);
    // The clip's position is read after this, so cleaning up must leave its x and y as they were.
    battle.cleanUp();
    return clip;
  };
  const [through, past] = [shoot(true), shoot(false)];
  // Without gravity the shot keeps its height, so only the warp can take it from 60, the middle of
  // row 1, to 140, the middle of row 3.
  assert.ok(through.x > 260 && Math.abs(through.y - 140) < 1, `it is at ${through.x}, ${through.y}`);
  assert.ok(past.x < 200 && Math.abs(past.y - 60) < 1, `it is at ${past.x}, ${past.y}`);
});
