import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import type { b2Vec2 } from '../../../physics/box2d';
import { draw, openBattle, play, startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import { clock } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { ClipPreRenderer } from '../battlefield/ClipPreRenderer';
import { blockQueues } from '../box2dTiles/blockQueues';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { Options } from '../game/Options';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';
import { BlockConfig, type BlockType } from '../tables/BlockConfig';
import type { BuildingDestructorMain } from './BuildingDestructorMain';
import { setConfirming } from './phase';
import { testForBlock } from './pointQueries';
import { results } from './scoring';
import { speedTest } from './speedTest';

before(startBattles);

const blocks = (): CrackableBlock[] => tiles.dynamicObjects.filter((tile) => tile.kind === 'block');
const blockAt = (column: number, row: number): CrackableBlock => {
  const isThere = ({ initialClipX, initialClipY }: CrackableBlock) =>
    initialClipX === 40 * column + 20 && initialClipY === 40 * row + 20;
  const block = blocks().find(isThere);
  assert.ok(block, `no block at ${column}, ${row}`);
  return block;
};
const LAVA = BlockConfig.ALLBLOCKS.indexOf(BlockConfig.LAVAMIDBLOCK) + 1;
/** The layer and the block id of each character in the small levels below: ground, stone, wood, lava and a back wall. */
const IDS = { '#': [1, 1], B: [1, 41], W: [1, 115], l: [1, LAVA], x: [0, 22] } as const;

test('a tower stands until its leg is shot, and with the same seed it always collapses in the same way', () => {
  const collapse = (seed: number): string => {
    const battle = openBattle(1, seed);
    const tower = blocks().filter(({ phase }) => phase !== 'fixed');
    play(battle, 100);
    assert.ok(tower.every((block) => block.phase === 'held' && block.x === block.initialClipX));
    blockAt(26, 8).applyShot(5);
    play(battle, 200);
    const fallen = tower.filter((block) => block.destroyed || Math.abs(block.y - block.initialClipY) > 40);
    assert.ok(fallen.length > 8, `only ${fallen.length} fell`);
    battle.cleanUp();
    assert.deepEqual([Battle.world, blocks(), blockQueues.toFree.blocks], [null, [], []]);
    battle.cleanUp(); // the game also calls this twice, after the last level
    return tower.map(({ x, y, weardown }) => [x, y, weardown].join()).join(' ');
  };
  const first = collapse(1);
  assert.notEqual(collapse(2), first);
  assert.equal(collapse(1), first);
});

test('a block falls if nothing holds it, but not from the ground or from planks that are joined to it', () => {
  const battle = openBattle(draw(['........', '.B..B...', '....WW..', '.B......', '########'], IDS));
  const [high, low, corner, plank] = [blockAt(1, 1), blockAt(1, 3), blockAt(4, 1), blockAt(5, 2)] as const;
  const ends = [high, low, corner, plank].map(({ y }) => y);
  play(battle, 2);
  assert.deepEqual(
    [high, low, corner, plank].map(({ phase }) => phase),
    ['free', 'held', 'held', 'held'], // the planks and the block on them are joined, so they stay in the air
  );
  play(battle, 60);
  assert.ok(high.y > ends[0]! + 30, 'a block without neighbours falls');
  assert.equal(low.y, ends[1]);
  low.applyShot(1);
  play(battle, 20);
  assert.ok(!low.destroyed && low.y === ends[1], 'a block on the ground stands there until it breaks');
  battle.cleanUp();
});

test('a block that touches the ground only at a corner falls when the block below it breaks', () => {
  const battle = openBattle(draw(['.....', '..B..', '.#B..', '#####'], IDS));
  const [corner, support] = [blockAt(2, 1), blockAt(2, 2)] as const;
  play(battle, 60);
  assert.equal(corner.y, 60);
  support.applyShot(5);
  play(battle, 90);
  assert.ok(support.destroyed && corner.y > 90, `the block is at ${corner.y}`);
  battle.cleanUp();
});

test('the block at a point is found in each layer', () => {
  const battle = openBattle(draw(['....', '.Bx.', '####'], IDS));
  const found = [1, 2, 3].map((column) => testForBlock({ x: (40 * column + 20) / 35, y: 60 / 35 } as b2Vec2));
  assert.deepEqual(
    found.map((block) => block && [block.initialClipX, block.blockLayer]),
    [[60, 1], [100, 0], null],
  );
  battle.cleanUp();
});

test('damage adds up until a block cracks, and after three cracks it breaks into pieces', () => {
  const battle = openBattle(draw(['....', '.B..', '####'], IDS));
  const block = blockAt(1, 1);
  block.crumbles = false;
  block.applyDamage(1);
  assert.equal(block.cracks, 0); // the damage must be larger than the block's strength
  play(battle, 1);
  block.applyDamage(2.5);
  const shown = [0, 0, 0, 0].map(() => {
    play(battle, 1);
    return block.cracks;
  });
  assert.deepEqual(shown, [1, 2, 3, 3]); // one more crack in each frame
  assert.equal(block.destroyed, false);
  block.applyDamage(1);
  play(battle, 1);
  assert.deepEqual([block.destroyed, blocks().includes(block)], [true, false]);
  const pieces = tiles.dynamicObjects.find((tile) => tile.kind === 'pieces');
  assert.equal(pieces?.chunks.length, 3);
  play(battle, 49);
  assert.equal(pieces?.destroyed, false);
  play(battle, 1);
  assert.equal(tiles.dynamicObjects.includes(pieces!), false);
  battle.cleanUp();
});

test('when many blocks lose their hold at once, only four of them are freed in each frame', () => {
  const battle = openBattle(draw(['............', '.BBBBBBBBBB.', '############'], IDS));
  const waiting = blocks().filter(({ phase }) => phase !== 'fixed');
  assert.equal(waiting.length, 10);
  const { toFree } = blockQueues;
  for (const block of waiting) toFree.add(block);
  const left = [4, 4, 2].map(() => {
    toFree.update((block) => block.free());
    return toFree.blocks.length;
  });
  assert.deepEqual(left, [6, 2, 0]);
  battle.cleanUp();
});

test("wood burns until it breaks, and stone doesn't burn", () => {
  const battle = openBattle(draw(['.....', '.W.B.', '.W.B.', '.W.B.', '#####'], IDS));
  const [wood, stone] = [blockAt(1, 3), blockAt(3, 3)] as const;
  wood.setOnFire();
  stone.setOnFire();
  play(battle, 1);
  const flames = [wood, stone].map(({ clip }) => clip?.getChildAt(clip.numChildren - 1) as MovieClip);
  const arePlaying = () => flames.map(({ isPlaying }) => isPlaying);
  play(battle, 11);
  assert.deepEqual([wood.isBurning, stone.isBurning], [true, false]);
  assert.deepEqual(arePlaying(), [true, false]);
  play(battle, 400);
  assert.ok(wood.destroyed);
  assert.deepEqual(arePlaying(), [false, false]);
  assert.equal(stone.destroyed, false);
  battle.cleanUp();
});

/** Opens a battle in which the blocks B have another type. */
function openWith(type: BlockType, rows: readonly string[]): BuildingDestructorMain {
  const types = BlockConfig.ALLBLOCKS as BlockType[];
  const [, id] = IDS.B;
  const usual = types[id - 1]!;
  types[id - 1] = type;
  const battle = openBattle(draw(rows, IDS));
  types[id - 1] = usual;
  return battle;
}
test('a bridge swings between its ends, and hangs down when it is broken', () => {
  const battle = openWith(BlockConfig.BRIDGE, ['......', '......', '#BBBB#', '#....#', '#....#', '######']);
  const bridge = [1, 2, 3, 4].map((column) => blockAt(column, 2));
  const [first, second, third] = bridge as [CrackableBlock, CrackableBlock, CrackableBlock];
  play(battle, 100);
  assert.ok(second.y > first.y + 2 && third.y > first.y + 2 && third.y < 110, `it is at ${bridge.map(({ y }) => y)}`);
  second.applyDamage(5);
  assert.equal(second.cracks, 0, 'damage has no effect until a shot hits the bridge');
  second.applyShot(5);
  play(battle, 100);
  assert.ok(second.destroyed && !third.destroyed && third.rotation < -30, `it is turned by ${third.rotation}`);
  battle.cleanUp();
});

test('the glass of a window shows each crack', () => {
  const battle = openWith({ ...BlockConfig.BLOCK1, isWindow: true }, ['...', '.B.', '###']);
  const pane = blockAt(1, 1);
  const frames = [0, 2, 2].map((damage) => {
    pane.applyDamage(damage, false);
    play(battle, 1);
    const glass = pane.clip?.getChildAt(0) as MovieClip;
    return glass.currentFrame - pane.cracks;
  });
  assert.deepEqual([...frames, pane.cracks > 1], [1, 1, 1, true]);
  battle.cleanUp();
});

test('fire spreads from a block with two cracks, or with a single one if its type spreads fire', () => {
  const spreads = (spreadsFire: boolean, cracks: number): boolean => {
    const battle = openWith({ ...BlockConfig.BLOCK1, spreadsFire }, ['...', '.B.', '.B.', '###']);
    const [above, below] = [blockAt(1, 1), blockAt(1, 2)];
    below.crumbles = false;
    below.free();
    below.cracks = cracks;
    below.setOnFire();
    play(battle, 4);
    battle.cleanUp();
    return above.isBurning;
  };
  assert.deepEqual(
    [spreads(false, 1), spreads(false, 2), spreads(true, 1), spreads(true, 0)],
    [false, true, true, false],
  );
});

test('wood that falls into lava burns', () => {
  const battle = openBattle(draw(['.......', '.....W.', '.......', '#####l#'], IDS));
  const wood = blockAt(5, 1);
  play(battle, 30);
  assert.ok(wood.isBurning, `the wood is at ${wood.y}`);
  battle.cleanUp();
});

test("a battle isn't won while a captive waits, and ends 120 frames after the victory", () => {
  const soldier = new ArmyUnit(1);
  setFields(GameState.campaign, { currentArmy: [soldier] }); // without an army, the battle would be lost
  const battle = openBattle(draw(['....', '####'], IDS));
  const told: unknown[] = [];
  battle.levelComplete = () => told.push('complete');
  setFields(results, { levelCompleteDelay: 120, levelCivilians: 1 });
  play(battle, 10);
  assert.equal(results.levelCompleted, false);
  setFields(results, { civsEvacuated: 1 });
  play(battle, 120);
  assert.deepEqual([results.levelCompleted, told], [true, []]);
  play(battle, 1);
  assert.deepEqual(told, ['complete']);
  battle.cleanUp();
});

test('a battle that is won ends at once when a panel or the dialog for an air strike pauses it', () => {
  const pauses = [() => setFields(GamePanel, { current: { isOpen: true } as GamePanel }), () => setConfirming(true)];
  for (const pause of pauses) {
    const battle = openBattle(draw(['....', '####'], IDS));
    let ends = 0;
    battle.levelComplete = () => void ends++;
    const endsAfter = [1, 0].map((waiting) => {
      setFields(results, { levelCivilians: 1, civsEvacuated: 1 - waiting });
      play(battle, 2);
      pause();
      play(battle, 1);
      GamePanel.current = null;
      setConfirming(false);
      return ends;
    });
    assert.deepEqual(endsAfter, [0, 1]);
    battle.cleanUp();
  }
});

test('a battle that is won after the last unit has fallen is a victory, with its animation', () => {
  setFields(GameState.campaign, { currentArmy: [] });
  const battle = openBattle(draw(['....', '####'], IDS));
  const told: string[] = [];
  for (const end of ['levelComplete', 'gameOver'] as const) battle[end] = () => told.push(end);
  setFields(results, { levelCompleteDelay: 3, levelCivilians: 1 });
  const { civIcon } = screen.battleScreen;
  const { y } = civIcon;
  play(battle, 2);
  setFields(results, { civsEvacuated: 1 });
  play(battle, 2);
  assert.deepEqual(told, ['levelComplete']);
  assert.ok(civIcon.y < y, 'the first counter hops');
  battle.cleanUp();
});

test('pictures of blocks are rendered in steps of three frames for each layer', () => {
  const clips = [5, 3, 7].map((totalFrames) => ({ totalFrames, gotoAndStop() {} }));
  const { preRenderAFrame, preRenderDone } = ClipPreRenderer;
  const taken: number[][] = [];
  const { now } = clock;
  clock.now = () => 0; // otherwise a busy machine would render fewer frames in a step
  ClipPreRenderer.preRenderDone = false;
  ClipPreRenderer.preRenderAFrame = () => ({ x: 0, y: 0, bitmapData: null!, scale: 1 });
  ClipPreRenderer.preRenderedClipsArray = [];
  ClipPreRenderer.originalClipsArray = [clips[0], clips[1], null, null, null, null, clips[2]] as never;
  while (!ClipPreRenderer.preRenderDone) {
    ClipPreRenderer.onePreRenderCycle();
    taken.push([0, 1, 6].map((layer) => ClipPreRenderer.preRenderedClipsArray[layer]?.length ?? 0));
  }
  assert.deepEqual(taken, [
    [3, 3, 3],
    [5, 3, 6],
    [5, 3, 7],
    [5, 3, 7],
  ]);
  clock.now = now;
  setFields(ClipPreRenderer, { preRenderAFrame, preRenderDone, preRenderedClipsArray: [], originalClipsArray: [] });
});

test('a slow machine gets medium instead of high quality, but keeps low quality', () => {
  ClipPreRenderer.preRenderEndTime = ClipPreRenderer.preRenderStartTime + 3000;
  for (const [chosen, found] of [
    [Options.HIGH, Options.MEDIUM],
    [Options.LOW, Options.LOW],
  ] as const) {
    speedTest.isDone = false;
    Options.qualitySetting = chosen;
    const battle = openBattle(1);
    for (let i = 0; i < 20; i++) battle.update();
    assert.deepEqual([speedTest.isDone, Options.qualitySetting], [true, found]);
    battle.cleanUp();
  }
  Options.qualitySetting = Options.HIGH;
});
