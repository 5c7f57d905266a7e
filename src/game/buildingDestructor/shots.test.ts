/*
 * Tests shots, explosions, air strikes, grenades and the camera on small maps that are drawn as
 * text. The tests open a battle, often put shots into it with `launch`, then play frames or call a
 * single method directly, and look at the tiles, the recorded effects or the position of the
 * camera. A map square is 40 units wide, so a block in column 2, counted from 0, has its centre at
 * x = 100. Each test cleans up its battle, because the world and the tile lists are shared.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { b2Body, type b2Vec2 } from '../../../physics/box2d';
import { draw, openBattle, play, startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { updateView } from '../battlefield/view';
import { blockGrid } from '../box2dTiles/blockGrid';
import { CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import { addTile, tiles } from '../box2dTiles/tileLists';
import { GameState } from '../campaign/GameState';
import { SoundController } from '../sound/SoundController';
import { FragileBlockConfig as Kind } from '../tables/FragileBlockConfig';
import { UnitConfig } from '../tables/UnitConfig';
import { CannonBall } from './CannonBall';
import { focusOnClip, scrollH, scrollV } from './camera';
import { impacts } from './contacts';
import { addExplosiveForce } from './explosions';
import { addObject } from './FragileBlock';
import { pointer } from './input';
import { confirmAirStrike, useAirStrike } from './strikes';

before(startBattles);

const IDS = { '#': [1, 1], B: [1, 41] } as const;
function launch(x: number, y: number, speed: number, changes: Partial<CannonBall> = {}): CannonBall {
  // `changes` comes last, so that a test can replace any of the defaults. All fields are set
  // before `create` is called.
  const ball = Object.assign(new CannonBall(), {
    container: Battle.layers.units,
    treatAsBullet: true,
    shapeCollisionFilterCat: Filter.GOODBULLETSCAT,
    shapeCollisionFilterMask: Filter.GOODBULLETSMASK,
    ...changes,
  });
  ball.create();
  ball.init(x, y, new MovieClip());
  ball.box2dBody?.m_linearVelocity.Set(speed, 0);
  addTile(ball);
  return ball;
}

test('a shot damages the block that it hits and is removed; a bouncing shot does no damage', () => {
  const battle = openBattle(draw(['........', '......B.', '########'], IDS));
  const wall = blockGrid.at(1, 6, 1)!;
  // The bouncing shot has to go first: both shots fly at the same wall, and its cracks are only
  // known to be 0 until the plain shot has hit it.
  const [bouncing, plain] = [true, false].map((bounces) => {
    const ball = launch(150, 60, 30, { type: { ...UnitConfig.BULLETS, bounces }, power: 3 });
    let heard = 0;
    for (let i = 0; i < 6; i++) {
      play(battle, 1);
      heard += impacts.bulletContactPositions.length;
    }
    const isThere = tiles.dynamicObjects.includes(ball);
    // The bouncing shot is still in flight here. Without this it could disturb the run of the
    // plain shot.
    ball.destroy();
    return { isThere, cracks: wall.cracks, heard };
  });
  assert.equal(bouncing?.isThere && bouncing.cracks === 0, true);
  assert.deepEqual([plain?.isThere, plain?.heard], [false, 1]);
  assert.ok((plain?.cracks ?? 0) > 0);
  battle.cleanUp();
});

test('a shot is removed only when it is a little way outside of the view', () => {
  const battle = openBattle(draw([...Array(19).fill('.'.repeat(30)), '#'.repeat(30)], IDS));
  Object.assign(Battle.mapContainer, { x: 0, y: 0 });
  updateView();
  const isLostAt = (x: number, y: number): boolean => {
    const ball = launch(320, 200, 0);
    // The shot is moved and checked without playing a frame, so its position is exactly the one
    // that is tested.
    Object.assign(ball, { x, y }).checkOnScreen();
    const isLost = ball.destroyed;
    ball.destroy();
    return isLost;
  };
  // Points at a distance outside of the limits, one for each side. A negative distance lies
  // inside: -1 gives x = -19 and x = 659, where a shot stays, and 1 gives x = -21 and x = 661,
  // where it is removed.
  const edges = (distance: number) =>
    [
      [-20 - distance, 200],
      [660 + distance, 200],
      [320, -20 - distance],
      [320, 500 + distance],
    ] as const;
  for (const [x, y] of edges(-1)) assert.ok(!isLostAt(x, y), `${x}, ${y}`);
  for (const [x, y] of edges(1)) assert.ok(isLostAt(x, y), `${x}, ${y}`);
  battle.cleanUp();
});

test('an explosion pushes near blocks away, and pulls in blocks that are further away', (t) => {
  const battle = openBattle(draw(['........', '..B.....', '########'], IDS));
  const pushes: number[][] = [];
  // Records the impulses instead of applying them, so the first blast doesn't move the block
  // before the second one.
  t.mock.method(b2Body.prototype, 'ApplyImpulse', ({ x, y }: b2Vec2) => pushes.push([x, y].map(Math.round)));
  const blast = (x: number, radius: number): number[][] => {
    const ball = launch(x, 60, 0, { power: 10 });
    ball.createExplosionRadius(radius);
    // A step of almost no time lets Box2D update its contacts while the bodies stay practically
    // where they are.
    Battle.world?.Step(1e-6, 1);
    addExplosiveForce(ball, ball.power);
    addExplosiveForce(ball, ball.power); // has no effect, because an explosion moves each tile only once
    ball.destroy();
    return pushes.splice(0);
  };
  // The centre of the block is at x = 100. A blast at 130 pushes it to the left, away from itself.
  // The one at 220 is 120 away, beyond its radius of 110, but still reaches the edge of the block
  // at 120, and pulls it to the right.
  assert.deepEqual(blast(130, 60), [[-40, 60]]);
  assert.deepEqual(blast(220, 110), [[20, 60]]);
  battle.cleanUp();
});

test('an air strike can be used only once', () => {
  const battle = openBattle(draw(['........', '########'], IDS));
  setFields(GameState.campaign, { airStrikes: 1 });
  const fallen = [1, 2].map(() => {
    useAirStrike();
    confirmAirStrike();
    return tiles.dynamicObjects.filter((tile) => tile instanceof CannonBall).length;
  });
  // The second attempt adds no shots to the 7 that are already falling, and the number of strikes
  // stays at 0 instead of becoming negative.
  assert.deepEqual([fallen, GameState.campaign.airStrikes], [[7, 7], 0]);
  battle.cleanUp();
});

test('the camera stops at the edges of the map, and centres a clip on which it focuses', () => {
  const battle = openBattle(draw([...Array(19).fill('.'.repeat(30)), '#'.repeat(30)], IDS));
  const camera = Object.assign(Battle.mapContainer, { x: 0, y: 0 });
  const scroll = (times: number, across: number, down: number): number[] => {
    for (let i = 0; i < times; i++) {
      if (across) scrollH(across);
      if (down) scrollV(down);
    }
    return [camera.x, camera.y];
  };
  assert.deepEqual(scroll(3, -1, -1), [-30, -30]);
  // The map is 30 by 20 squares, which is 1200 by 800, and the view is 640 by 450. The camera
  // therefore stops at -560 and -350, however often it is scrolled.
  assert.deepEqual(scroll(100, -1, -1), [640 - 30 * 40, 450 - 20 * 40]);
  assert.deepEqual(scroll(100, 1, 1), [0, 0]);
  const goal = Object.assign(new MovieClip(), { x: 700, y: 400 });
  pointer.x = 320;
  // The camera needs several calls to get there. Its goal is 320 - 700 = -380 and 225 - 400 =
  // -175, which is within the edges of the map.
  for (let i = 0; i < 40; i++) focusOnClip(goal);
  assert.ok(Math.abs(camera.x + 700 - 320) < 5 && Math.abs(camera.y + 400 - 225) < 5, `${camera.x}, ${camera.y}`);
  battle.cleanUp();
});

test('a grenade releases lightning when it is destroyed, but not when the battle is left', () => {
  const battle = openBattle(draw(['........', '........', '########'], IDS));
  const enemy = addObject(Kind.ALLFRAGILEBLOCKS.indexOf(Kind.STANDARDALIENL), 160, 40);
  const heard: string[] = [];
  SoundController.soundsClip = { getChildByName: (name: string) => void heard.push(name) } as never;
  // Two grenades are launched, but only the first is destroyed by hand. The second is still there
  // when the battle is cleaned up, and must not make a sound then.
  const [thrown] = [120, 150].map((x) => launch(x, 40, 0, { type: UnitConfig.GRENADE }));
  thrown?.destroy();
  assert.deepEqual([heard.splice(0)[0], enemy.zapCountDown > 0], ['teslaFire', true]);
  battle.cleanUp();
  assert.deepEqual(heard, []);
  SoundController.soundsClip = null;
});
