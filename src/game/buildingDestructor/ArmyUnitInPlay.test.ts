import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { draw, openBattle, play, startBattles } from '../../../tools/testing/battle';
import { playingClips, runFrames } from '../../../tools/testing/fakes/timelines';
import { setFields } from '../../../tools/testing/setFields';
import type { int } from '../../kernel/asc';
import { EventDispatcher } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { addTile, tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { Lightning } from '../fx/Lightning';
import { Cor } from '../general/Cor';
import { Partner } from '../general/Partner';
import { Trig } from '../general/Trig';
import { SoundController } from '../sound/SoundController';
import { BlockConfig } from '../tables/BlockConfig';
import { FragileBlockConfig as Kind } from '../tables/FragileBlockConfig';
import { UnitConfig } from '../tables/UnitConfig';
import { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { BuildingDestructorMain } from './BuildingDestructorMain';
import { CannonBall } from './CannonBall';
import { camera, stopSeeking } from './camera';
import { deselectAllUnits, forceFireOn, groupingOff } from './command';
import { impacts } from './contacts';
import { teleportUnits } from './dropShip';
import { addExplosiveForce } from './explosions';
import type { FragileBlock } from './FragileBlock';
import { mouseAim, pointer, stickAim } from './input';
import { countLiveUnits, spawnInitialUnits, stopForceFire } from './levelUnits';
import { testForUnit_mouse } from './pointQueries';
import { results } from './scoring';
import { selection } from './selection';
import { connectSticks, stickClips } from './sticks';
import { spotted, stunNearbyBaddies } from './units/abilities';

before(startBattles);

const blockId = (row: unknown): int => BlockConfig.ALLBLOCKS.indexOf(row as never) + 1;
const objectId = (row: unknown): int => Kind.ALLFRAGILEBLOCKS.indexOf(row as never) + 1;
/** The layer and the tile id of each character in the levels of these tests. */
const IDS = {
  '#': [1, 1],
  B: [1, 41],
  W: [1, 115],
  '/': [1, blockId(BlockConfig.BLTR45GROUNDBLOCK)],
  l: [1, blockId(BlockConfig.LAVAMIDBLOCK)],
  '|': [1, blockId(BlockConfig.TURNBLOCK)],
  a: [2, objectId(Kind.STANDARDALIENL)],
  c: [2, objectId(Kind.BIGCIVILIANS)],
} as const;
const GROUND = 280;
// ids of types of units
const [LASER, BAZOOKA, GRENADE, TANK, TESLA_TANK, ROCKETS] = [1, 2, 3, 4, 5, 7] as const;
const [TRANSPORT, SPY, BOMBER, JEEP, JET, FLAMER, SONIC, MECH] = [18, 19, 21, 22, 23, 24, 25, 26] as const;

/** Opens a battle on flat ground. `rows` are the lowest rows above it, from column 16 on, where the view shows them. */
function openField(...rows: string[]): BuildingDestructorMain {
  const air = Array.from({ length: 7 }, (_, i) =>
    `${'.'.repeat(16)}${rows[i + rows.length - 7] ?? ''}`.padEnd(40, '.'),
  );
  const battle = openBattle(draw([...air, '#'.repeat(40)], IDS));
  Battle.mapContainer.x = -450;
  return battle;
}
function recruit(type: int, x: number, y = GROUND - 20): ArmyUnitInPlay {
  const record = new ArmyUnit(type);
  const unit = new ArmyUnitInPlay(record);
  unit.initUnit(x, y);
  addTile(unit);
  return unit;
}
function select(unit: ArmyUnitInPlay, aimX = unit.x + 200, aimY = unit.y): ArmyUnitInPlay {
  deselectAllUnits();
  setFields(selection, { unit });
  mouseAim.x = aimX;
  mouseAim.y = aimY;
  return unit;
}
const balls = (): CannonBall[] => tiles.dynamicObjects.filter((tile) => tile.kind === 'ball');
const speedOf = (unit: ArmyUnitInPlay) => unit.box2dBody!.m_linearVelocity;
const healthOf = (unit: ArmyUnitInPlay): number => Math.round(100 * unit.armyUnitStat.currentHealth) / 100;

test('units of all types stand, move and shoot as the table says', () => {
  const battle = openField();
  UnitConfig.ALLUNITS.forEach((type, i) => {
    const { name, speed, ammo } = type;
    const unit = select(recruit(i + 1, 700, GROUND - 60));
    play(battle, 30);
    const stands = unit.type.hovers ? unit.y === GROUND - 60 : Math.abs(unit.y + unit.feet.y - GROUND) < 6;
    assert.ok(stands || !type.health, `${name} stands at ${unit.y}`);
    const { x } = unit;
    for (let frame = 0; frame < 10; frame++) {
      unit.movement.walk(1);
      play(battle, 1);
    }
    assert.ok(!speed || unit.x > x + 20, `${name} went from ${x} to ${unit.x}`);
    play(battle, 40);
    if (speed && type.firesOnTheMove && ammo !== UnitConfig.SONICBOOM) {
      unit.weapon.fire();
      const shots = balls().map(({ startPower }) => startPower.Length() / (14.4 * type.shotSpeed || 1));
      const count = [UnitConfig.TESLA, UnitConfig.MELEE].includes(ammo) ? 0 : type.isTripleShot ? 3 : 1;
      assert.equal(shots.length, count, name);
      const isFast = (part: number): boolean => (count === 3 ? part >= 0.6 && part < 1 : Math.abs(part - 1) < 1e-9);
      assert.ok(ammo.fuseTime || shots.every(isFast), `${name}: ${shots}`);
    }
    for (const tile of [unit, ...balls()]) tile.destroy();
    play(battle, 1);
  });
  battle.cleanUp();
});

test('a unit that falls past a ledge is not caught on it', () => {
  const battle = openField('#', '#', '#');
  const unit = recruit(LASER, 626, 100);
  play(battle, 30);
  assert.ok(Math.abs(unit.y + unit.feet.y - GROUND) < 6, `the unit is at ${unit.y}`);
  battle.cleanUp();
});

test('the pointer finds the unit below it, on a stage of any size', () => {
  const battle = openField();
  const units = [recruit(LASER, 600), recruit(LASER, 700)] as const;
  play(battle, 30);
  for (const scale of [1, 2]) {
    Cor.initialize(
      Object.assign(new EventDispatcher(), { stageWidth: 640 * scale, stageHeight: 480 * scale }) as never,
    );
    const { mapContainer: map } = Battle;
    if (map) map.scaleX = map.scaleY = scale;
    for (const x of [600, 650, 700]) {
      pointer.x = x + (map?.x ?? 0) / scale;
      pointer.y = units[0].y + (map?.y ?? 0) / scale;
      assert.equal(testForUnit_mouse(), units.find((unit) => Math.abs(unit.x - x) < 5) ?? null);
    }
  }
  battle.cleanUp();
});

test('a jump gets higher for up to eight frames while it is held, and none starts in the air', () => {
  const battle = openField();
  const unit = recruit(LASER, 700);
  const heightOf = (frames: int): number => {
    play(battle, 60);
    unit.movement.endJump();
    const from = unit.y;
    let top = from;
    for (let i = 0; i < 40; i++) {
      if (i < frames) unit.movement.rise();
      else unit.movement.endJump();
      play(battle, 1);
      top = Math.min(top, unit.y);
    }
    return Math.round(from - top);
  };
  const [tap, held, longer] = [1, 8, 30].map(heightOf) as [number, number, number];
  assert.ok(tap > 20 && tap < 60 && held > 120 && Math.abs(longer - held) < 2, `${tap} ${held} ${longer}`);
  unit.movement.rise();
  play(battle, 6);
  unit.movement.endJump();
  const { y } = speedOf(unit);
  unit.movement.rise();
  assert.equal(speedOf(unit).y, y);
  battle.cleanUp();
});

test('walls stop walking units, an empty jet pack ends a flight, and hovering units keep their height', () => {
  const battle = openField('.....##');
  const [walker, jet, plane] = [recruit(LASER, 780), recruit(JET, 600), recruit(ROCKETS, 600, 120)];
  for (let i = 0; i < 60; i++) {
    for (const unit of [walker, plane]) unit.movement.walk(1);
    jet.movement.rise();
    play(battle, 1);
  }
  assert.ok(walker.x < 840 && walker.x > 815, `${walker.x}`);
  assert.ok(plane.x > 840 && plane.y === 120);
  assert.equal(jet.clip?.fuelbar?.fill.scaleY, 0);
  play(battle, 80);
  assert.equal(jet.clip?.fuelbar?.fill.scaleY, 1);
  for (let i = 0; i < 4; i++) {
    plane.movement.sink();
    play(battle, 1);
  }
  play(battle, 20);
  const { y } = plane;
  assert.ok(y > 140);
  play(battle, 20);
  assert.equal(plane.y, y);
  battle.cleanUp();
});

test('units of all sizes can walk up slopes', () => {
  const battle = openField(`......./${'#'.repeat(16)}`, `....../${'#'.repeat(17)}`);
  const units = [LASER, BAZOOKA, TANK, JEEP, JET, MECH].map((type) => recruit(type, 800));
  for (let i = 0; i < 100; i++) {
    for (const unit of units) unit.movement.walk(1);
    play(battle, 1);
  }
  for (const { x, y, type } of units) assert.ok(x > 940 && y < GROUND - 80, `${type.name} is at ${x}, ${y}`);
  battle.cleanUp();
});

test('a follower finds walls, holes, lava and other units ahead', () => {
  const lookAhead = (floor: string, above = ''): [boolean, boolean] => {
    const air = '.'.repeat(30);
    const rows = [air, air, air, above.padEnd(30, '.'), floor.padEnd(30, '#')];
    const battle = openBattle(draw(rows, IDS));
    const unit = recruit(LASER, 300, 140);
    play(battle, 20);
    const { isBlocked, canJump } = unit.movement.lookAhead(1, true);
    battle.cleanUp();
    return [isBlocked, canJump];
  };
  assert.deepEqual(lookAhead(''), [false, false]);
  assert.deepEqual(lookAhead('', '.........##'), [true, true]);
  assert.deepEqual(lookAhead('#########....'), [true, false]);
  assert.deepEqual(lookAhead('#########llll'), [true, false]);
  const battle = openField();
  const [last, first] = [recruit(LASER, 600), recruit(LASER, 660)];
  play(battle, 20);
  assert.deepEqual(
    [true, false].map((avoidsUnits) => last.movement.lookAhead(1, avoidsUnits).isBlocked),
    [true, false],
  );
  first.armyUnitStat.toggleGrouped();
  assert.equal(last.movement.lookAhead(1, true).isBlocked, false);
  battle.cleanUp();
});

test('a hit protects a unit from damage for a while, and a unit without health dies', () => {
  const battle = openField();
  const unit = select(recruit(LASER, 700));
  play(battle, 20);
  unit.applyDamage(0.99);
  unit.applyDamage(3);
  assert.deepEqual([healthOf(unit), unit.invincibility], [4.01, 20]);
  play(battle, 20);
  unit.applyDamage(1);
  assert.deepEqual([unit.invincibility, speedOf(unit).y < 0], [65, true]);
  play(battle, 65);
  stopSeeking();
  unit.applyDamage(9);
  assert.deepEqual([healthOf(unit), unit.state, selection.unit], [0, 'die', null]);
  assert.ok(camera.search, 'the camera moves to the next unit');
  const { y } = unit;
  play(battle, 30);
  assert.deepEqual([unit.deadLanded, Math.abs(unit.y - y) < 2], [true, true]);

  const flyer = recruit(ROCKETS, 700, 80);
  flyer.applyDamage(99);
  play(battle, 60);
  assert.ok(flyer.deadLanded && flyer.y > GROUND - 40 && flyer.y < GROUND + 20, `${flyer.y}`);
  const lost = select(recruit(LASER, 700));
  lost.box2dBody?.SetXForm({ x: 20, y: 20 } as never, 0);
  play(battle, 1);
  assert.deepEqual([healthOf(lost), selection.unit, tiles.dynamicObjects.includes(lost)], [0, null, false]);
  battle.cleanUp();
});

test('a homing shot steers towards the selected unit', () => {
  const battle = openField();
  select(recruit(LASER, 800));
  const [plain, homing] = [false, true].map((homer) => {
    const shot = Object.assign(CannonBall.of(UnitConfig.ROCKET, Battle.layers.objects), { homer });
    shot.launch(700, 80, -3, 0);
    play(battle, 8);
    shot.destroy();
    return shot.x;
  }) as [number, number];
  assert.ok(homing > plain + 10, `${homing} ${plain}`);
  battle.cleanUp();
});

test('a block that falls on a unit hurts it', () => {
  const battle = openField('', '.....B', '', '', '');
  const unit = recruit(LASER, 860);
  play(battle, 60);
  assert.ok(healthOf(unit) < 5);
  battle.cleanUp();
});

test('lava damages a unit that stands in it', () => {
  const battle = openBattle(draw(['.'.repeat(20), '.'.repeat(20), '#'.repeat(9) + 'lll'.padEnd(11, '#')], IDS));
  const unit = recruit(LASER, 420, 40);
  play(battle, 20);
  assert.equal(healthOf(unit), 1);
  battle.cleanUp();
});

test('each weapon has its own effect on an alien, a plank and a stone', () => {
  /** Returns what happens to an alien, a plank and a stone when a unit fires at each of them once. */
  const resultsOf = (type: int, distance: number): string =>
    ['a', 'W', 'B']
      .map((target) => {
        const battle = openField(`..${target}`);
        const unit = recruit(type, 740 - distance);
        const [victim] = tiles.dynamicObjects.filter(({ x, y }) => x === 740 && y < GROUND) as [
          FragileBlock | CrackableBlock,
        ];
        if (victim.kind === 'object') {
          victim.enemy?.wake();
          Object.assign(victim.enemy ?? {}, { stunTime: 200 });
        }
        select(unit, victim.x, victim.y);
        play(battle, 20);
        unit.weapon.fire();
        if (type === TESLA_TANK)
          assert.equal(unit.state, 'aiming', 'a tesla tank does not change its state when it fires');
        play(battle, 15);
        if (type === BOMBER) play(battle, 95);
        const end =
          victim.kind === 'object'
            ? `lost ${5 - victim.blockHealth}`
            : victim.destroyed
              ? 'broken'
              : victim.isBurning
                ? 'burning'
                : `whole`;
        battle.cleanUp();
        return end;
      })
      .join(', ');
  const results: Readonly<Record<string, readonly (readonly [type: int, distance: int])[]>> = {
    'lost 5, broken, broken': [
      [LASER, 100],
      [BAZOOKA, 100],
      [GRENADE, 100],
      [TANK, 100],
      [ROCKETS, 100],
      [JEEP, 100],
      [MECH, 100],
      [BOMBER, 60],
      [SONIC, 60],
    ],
    'lost 2, broken, broken': [[JET, 100]],
    'lost 1, whole, whole': [[TRANSPORT, 100]],
    'lost 5, whole, whole': [
      [TESLA_TANK, 100],
      [SPY, 38],
    ],
    'lost 3.25, burning, whole': [[FLAMER, 100]],
  };
  for (const [result, units] of Object.entries(results))
    for (const [type, distance] of units) assert.equal(resultsOf(type, distance), result, `type ${type}`);
});

test('the shots of a promoted unit do more damage, and each shot ends the combo and is paid for', () => {
  const battle = openField();
  const powers = [0, 3, 6].map((unitRank) => {
    const unit = select(recruit(BAZOOKA, 700));
    setFields(unit.armyUnitStat, { unitRank });
    Object.defineProperty(unit, 'type', { value: { ...unit.type, ammo: { ...unit.type.ammo, cost: 7 } } });
    play(battle, 10);
    setFields(results, { combo: 2 });
    unit.weapon.fire();
    const [shot] = balls();
    for (const tile of [unit, shot]) tile?.destroy();
    play(battle, 1);
    return [shot?.power, results.combo];
  });
  const [power] = powers[0] as [number];
  assert.deepEqual(
    powers,
    [1, 1.25, 1.5].map((factor) => [factor * power, 0]),
  );
  assert.equal(results.levelAmmoCost, 21);
  battle.cleanUp();
});

test("an explosion of the player's shot spares their units, and people who aren't close to it", () => {
  const hurtBy = (friendly: boolean, distance: number): boolean[] => {
    const battle = openField('..c');
    const [captive] = tiles.civilianObjects as [FragileBlock];
    const unit = recruit(LASER, captive.x + distance);
    play(battle, 10);
    const health = captive.blockHealth;
    const shot = Object.assign(CannonBall.of(UnitConfig.ROCKET, Battle.layers.units), { friendly });
    shot.spareFriends();
    shot.launch(captive.x + distance, captive.y, 0, 0);
    Battle.world?.Step(1e-6, 1);
    addExplosiveForce(shot, shot.power);
    battle.cleanUp();
    return [healthOf(unit) < 5, captive.blockHealth < health];
  };
  assert.deepEqual(
    [hurtBy(true, 40), hurtBy(true, 55), hurtBy(false, 55)],
    [
      [false, true],
      [false, false],
      [true, true],
    ],
  );
});

test('a unit that touches captives rescues them, and they leave gems', () => {
  const battle = openField('..c');
  const unit = select(recruit(LASER, 740));
  play(battle, 10);
  const gems = tiles.dynamicObjects.filter((tile) => tile.kind === 'object' && tile.isCollectible());
  assert.deepEqual([results.civsEvacuated, unit.armyUnitStat.CIVsSaved, gems.length], [2, 2, 2]);
  battle.cleanUp();
});

test('a unit stuns the enemies around it, and a spy who is spotted is no longer safe', () => {
  const battle = openField('a......a');
  const spy = select(recruit(SPY, 740));
  play(battle, 5);
  stunNearbyBaddies(spy);
  assert.deepEqual(
    tiles.levelBadUnits.map(({ enemy }) => enemy?.stunTime),
    [120, 0],
  );
  assert.ok(spy.isHidden);
  spotted(spy);
  assert.deepEqual([spy.isHidden, spy.clip?.unitState.spottedBar?.currentFrame], [false, 2]);
  battle.cleanUp();
});

test('the enemies that a sonic boom kills count for the unit that has blown itself up', () => {
  const battle = openField('..a.a');
  for (const { enemy } of tiles.levelBadUnits) enemy?.wake();
  const unit = select(recruit(SONIC, 780));
  play(battle, 5);
  unit.weapon.fire();
  play(battle, 5);
  const { kills, bestCombo } = unit.armyUnitStat;
  assert.deepEqual([unit.isAlive, selection.unit, kills, bestCombo], [false, null, 2, 2]);
  battle.cleanUp();
});

test('the punches of a mech break the block ahead, and its stomp ends on any ground', () => {
  const battle = openField('..B');
  const unit = select(recruit(MECH, 695));
  play(battle, 20);
  const blows = Array.from({ length: 110 }, () => {
    unit.movement.sink();
    play(battle, 1);
    return unit.clip?.unitState.mechsuitfire?.currentLabel;
  });
  assert.deepEqual([...new Set(blows.filter(Boolean))], ['attack1', 'attack2', 'attack3']);
  assert.ok(!tiles.dynamicObjects.some((tile) => tile.kind === 'block' && tile.y < GROUND));

  const stomp = (x: number, ground: number): void => {
    unit.box2dBody?.SetXForm({ x: x / 35, y: (ground - 20) / 35 } as never, 0);
    play(battle, 40);
    for (let i = 0; i < 10; i++) {
      unit.movement.rise();
      play(battle, 1);
    }
    unit.movement.sink();
    assert.equal(unit.clip?.unitState.mechsuitfire?.currentLabel, 'stompattack');
    play(battle, 60);
    assert.deepEqual([unit.mech?.isBusy, unit.state], [false, 'aiming'], 'the mech obeys orders again');
  };
  stomp(700, GROUND);
  stomp(60, GROUND - 40); // the ship's deck
  unit.movement.sink();
  unit.paralyse(3);
  play(battle, 4);
  assert.equal(unit.mech?.isBusy, false, 'a punch that lightning has interrupted no longer keeps the mech busy');
  battle.cleanUp();
});

test('units cannot act while they teleport, are paralysed by lightning or ride in a transport', () => {
  const battle = openField();
  const [unit, transport] = [select(recruit(LASER, 700)), recruit(TRANSPORT, 800, 120)];
  play(battle, 20);
  unit.teleport.start(900, GROUND + 20);
  assert.equal(unit.teleport.isRunning, false, 'a unit cannot teleport into the ground');
  unit.teleport.start(900, GROUND - 20);
  const places = Array.from({ length: 50 }, () => {
    unit.applyDamage(1);
    unit.weapon.fire();
    play(battle, 1);
    return Math.round(unit.x / 100);
  });
  assert.deepEqual([places.indexOf(9), unit.teleport.isRunning, healthOf(unit), balls()], [24, false, 5, []]);

  unit.invincibility = 0;
  unit.paralyse(3);
  unit.movement.walk(-1);
  play(battle, 3);
  assert.deepEqual([unit.zapCountDown, healthOf(unit), speedOf(unit).x], [0, 4, 0]);

  transport.cabin?.load(unit);
  play(battle, 1);
  assert.ok(!unit.clip?.parent, 'the clip of a passenger is removed');
  unit.applyDamage(1);
  transport.applyDamage(99);
  assert.deepEqual([unit.inTransport, healthOf(unit)], [false, 4]);
  play(battle, 1);
  assert.ok(Math.abs(unit.x - transport.x + 30) < 3 && unit.clip?.parent);
  battle.cleanUp();
});

test('a unit that something else kills while lightning paralyses it dies only once', () => {
  const battle = openField();
  const unit = recruit(LASER, 700);
  play(battle, 10);
  const heard: string[] = [];
  SoundController.soundsClip = { getChildByName: (name: string) => void heard.push(name) } as never;
  unit.paralyse(2);
  unit.applyDamage(99);
  play(battle, 3);
  assert.deepEqual([heard.filter((name) => name === 'farewell').length, healthOf(unit), unit.zapCountDown], [1, 0, 0]);
  SoundController.soundsClip = null;
  battle.cleanUp();
});

test('the bolt of a unit disappears when the unit is withdrawn', () => {
  const battle = openField('..a');
  const unit = select(recruit(TESLA_TANK, 640));
  const countBolts = (): number => {
    play(battle, 1);
    const { units: layer } = Battle.layers;
    return Array.from({ length: layer?.numChildren ?? 0 }, (_, i) => layer?.getChildAt(i)).filter(
      (child) => child instanceof Lightning,
    ).length;
  };
  play(battle, 20);
  unit.weapon.fire();
  assert.equal(countBolts(), 1);
  unit.removeFromBattle();
  assert.equal(countBolts(), 0);
  battle.cleanUp();
});

test('a unit falls to the ground after a teleport, and when the aircraft that carries it is shot down', () => {
  const battle = openField();
  const [unit, passenger, transport] = [recruit(LASER, 600), recruit(LASER, 690), recruit(TRANSPORT, 700, 120)];
  play(battle, 30);
  const ground = unit.y;
  unit.teleport.start(900, ground - 20);
  transport.cabin?.load(passenger);
  play(battle, 60);
  transport.applyDamage(999);
  play(battle, 60);
  for (const { x, y } of [unit, passenger]) assert.ok(Math.abs(y - ground) < 3, `a unit hangs at ${x}, ${y}`);
  battle.cleanUp();
});

test('the whole group can teleport to a unit that stands between walls', () => {
  const battle = openField('#.#', '#.#', '#.#');
  select(recruit(LASER, 700));
  const others = [100, 150, 200, 250, 300, 350].map((x) => recruit(LASER, x));
  play(battle, 10);
  teleportUnits();
  play(battle, 60);
  const places = others.map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`);
  assert.ok(
    others.every(({ x, y, isAlive }) => isAlive && Math.abs(x - 700) < 100 && y < GROUND),
    places.join(),
  );
  battle.cleanUp();
});

test('a unit teleports only to places within the map that have enough space for it', () => {
  const battle = openField('########', '....####', ''); // a cave that begins at x = 640, with a tunnel from 800 to 960
  const calls: [type: number, x: number, y: number, arrival: [x: number, y: number] | null][] = [
    [LASER, 1620, 260, [1544, 260]],
    [LASER, -20, 200, [56, 200]],
    [ROCKETS, 1200, 200, [1200, 140]],
    [ROCKETS, 1200, 50, [1200, 50]],
    [JET, 700, 263, [700, 203]],
    [MECH, 700, 263, null],
    [JEEP, 700, 263, [700, 263]],
    [JEEP, 880, 263, null],
    [LASER, 880, 263, [880, 263]],
  ];
  for (const [type, x, y, arrival] of calls) {
    const unit = recruit(type, 1100, 100);
    const teleports = unit.teleport.start(x, y);
    play(battle, 30);
    assert.deepEqual(teleports ? [unit.x, unit.y].map(Math.round) : null, arrival, `type ${type} to ${x}, ${y}`);
  }
  battle.cleanUp();
});

test('units that fire with the selected one aim like it, until they stop that', () => {
  const battle = openField();
  const follower = recruit(LASER, 620);
  select(recruit(LASER, 700), 900, 0);
  forceFireOn();
  play(battle, 5);
  const gun = follower.clip?.unitState.gun;
  assert.ok(follower.aim.angle < -0.5 && (gun?.rotation ?? 0) < -30);
  groupingOff();
  stopForceFire();
  assert.deepEqual([follower.aim.angle, gun?.rotation, selection.unit?.aim.angle === 0], [0, 0, false]);
  battle.cleanUp();
});

test('a battle can begin with the selected units of the army beside the ship', () => {
  const battle = openField();
  const army = [LASER, TANK, LASER, ROCKETS].map((type) => new ArmyUnit(type));
  for (const [i, record] of army.entries()) record.selectForNextLevel(i !== 1);
  const { currentArmy } = GameState.campaign;
  setFields(GameState.campaign, { currentArmy: army });
  Battle.mapContainer.y = 5;
  spawnInitialUnits();
  assert.deepEqual(
    tiles.levelUnits.map(({ x, armyUnitStat }) => [Math.round(x), army.indexOf(armyUnitStat)]),
    [
      [50, 0],
      [110, 2],
      [170, 3],
    ],
  );
  assert.deepEqual([Battle.mapContainer.y, army.map(({ deployed }) => deployed)], [0, [true, false, true, true]]);
  tiles.levelUnits[0]?.applyDamage(99);
  assert.equal(countLiveUnits(), 2);
  setFields(GameState.campaign, { currentArmy });
  battle.cleanUp();
});

test('on phones, units aim in the direction of the stick and ignore the pointer', () => {
  const battle = openField();
  const unit = select(recruit(LASER, 700));
  Partner.isMobile = true;
  const aims = [90, 60, 270, 300].map((angle) => {
    stickAim.angle = angle;
    play(battle, 1);
    return [unit.clip?.scaleX, Math.round(unit.aim.angle * Trig.RADCONVERT)].join();
  });
  Partner.isMobile = false;
  assert.deepEqual(aims, ['1,0', '1,-30', '-1,0', '-1,-30']);
  battle.cleanUp();
});

test('units aim up and down only as far as their type allows, even while they walk', () => {
  const battle = openField();
  Partner.isMobile = true;
  const ranges = [LASER, BAZOOKA, TANK, ROCKETS].map((type) => {
    const unit = select(recruit(type, 700));
    const angles = [30, 150].map((angle) => {
      stickAim.angle = angle;
      for (let frame = 0; frame < 10; frame++) {
        unit.movement.walk(1);
        play(battle, 1);
      }
      assert.equal(unit.state, 'move');
      return Math.round(unit.aim.angle * Trig.RADCONVERT);
    });
    unit.destroy();
    return angles;
  });
  Partner.isMobile = false;
  assert.deepEqual(ranges, [
    [-60, 60],
    [-60, 30],
    [-60, 0],
    [-15, 20],
  ]);
  battle.cleanUp();
});

test('on phones, the line of dots ends where the next shot will hit, even at the edge of a block', () => {
  Partner.isMobile = true;
  for (const type of [LASER, BAZOOKA, GRENADE]) {
    const battle = openField('.......#', '.......#', '.......#', '.......#', '...#...#', '...#...#');
    const unit = select(recruit(type, 650));
    connectSticks();
    const { crosshair } = stickClips;
    assert.ok(crosshair);
    const { flight } = crosshair;
    const hit = flight.getChildAt(flight.numChildren - 1);
    // the first shots pass a corner as closely as possible
    for (let angle = 59.3; angle < 90; angle += angle < 60 ? 0.01 : 2) {
      stickAim.angle = angle;
      play(battle, 20);
      assert.ok(
        hit?.visible && flight.getChildAt(0)?.visible,
        `the dots or the crosshair are hidden at ${angle} degrees`,
      );
      const { x: left, y: top } = Battle.mapContainer;
      const seen = { x: crosshair.x + hit.x - left, y: crosshair.y + hit.y - top };
      unit.weapon.fire();
      do play(battle, 1);
      while (!impacts.bulletContactPositions.length);
      const [{ x, y } = seen] = impacts.bulletContactPositions;
      const error = Math.hypot(x * 35 - seen.x, y * 35 - seen.y);
      assert.ok(error < 5, `type ${type} at ${angle} degrees misses by ${error}`);
    }
    battle.cleanUp();
  }
  Partner.isMobile = false;
});

test('a laser brings the tower of the first level down, and the same seed gives the same collapse', () => {
  const collapse = (seed: number): string => {
    const battle = openBattle(1, seed);
    const unit = select(recruit(LASER, 850, Battle.groundLevelY - 20), 26.5 * 40, 8.4 * 40);
    const tower = tiles.dynamicObjects.filter(
      (tile) => tile.kind === 'block' && tile.phase !== 'fixed',
    ) as CrackableBlock[];
    for (let i = 0; i < 150; i++) {
      Battle.mapContainer.x = -700;
      if (i < 20) unit.weapon.fire();
      play(battle, 1);
    }
    const fallen = tower.filter((block) => block.destroyed || Math.abs(block.y - block.initialClipY) > 40);
    assert.ok(fallen.length > 8, `only ${fallen.length} fell`);
    battle.cleanUp();
    return tower.map(({ x, y }) => `${x} ${y}`).join();
  };
  const first = collapse(1);
  assert.notEqual(collapse(2), first);
  assert.equal(collapse(1), first);
});

test('a hovering unit falls to the ground when it dies, even after it has stayed at one height for long', () => {
  const battle = openField('.|'); // the invisible mark at which enemies turn round doesn't stop it
  for (const type of [SONIC, ROCKETS]) {
    const unit = recruit(type, 700, 100);
    play(battle, 120);
    unit.applyDamage(99);
    play(battle, 60);
    assert.ok(unit.deadLanded && unit.y > GROUND - 30, `type ${type} hangs at ${unit.y}`);
  }
  battle.cleanUp();
});

test('a dead unit falls when the floor that it lies on is destroyed', () => {
  const battle = openField('....B...', '....W...', '....W...', '....W...');
  const unit = recruit(LASER, 820, 100);
  play(battle, 30);
  unit.applyDamage(99);
  play(battle, 30);
  const { y } = unit;
  assert.ok(unit.deadLanded);
  for (const tile of tiles.dynamicObjects) if (tile.kind === 'block' && tile.phase !== 'fixed') tile.destroy();
  play(battle, 60);
  assert.ok(unit.deadLanded && unit.y > y + 100, `${y} ${unit.y}`);
  battle.cleanUp();
});

test('no clip of a unit keeps playing after the battle has ended', () => {
  const playing = [1, 2].map(() => {
    const battle = openField();
    for (const type of [LASER, JET, MECH]) recruit(type, 20 * type);
    play(battle, 5);
    battle.cleanUp();
    runFrames(2);
    return playingClips().length;
  });
  assert.equal(playing[0], playing[1]);
});
