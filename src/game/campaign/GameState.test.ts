/*
 * Checks the rules of a campaign through `GameState` and `ArmyUnit`: prices, promotions, dead
 * units, saving and loading, repair of damaged records, and endings. The tests share the one
 * campaign that `GameState` holds, so it is reset before each of them. They force a situation by
 * writing to members that are read-only for other code, call the public methods, and compare the
 * resulting state or saved record.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { setFields } from '../../../tools/testing/setFields';
import { Config } from '../general/Config';
import { UnitConfig } from '../tables/UnitConfig';
import { defaultNames, girlNames } from '../tables/unitNames';
import { ArmyUnit } from './ArmyUnit';
import { GameState } from './GameState';
import { completeCampaign, type SlotRecord } from './slotRecord';
import { portal } from './statistics';

const { ALLUNITS } = UnitConfig;
/**
 * The changes are assigned after the constructor has run, so nothing is derived from them. A unit
 * made with `unitRank: 2` still has the `hp` of rank 0.
 */
const unitOf = (type: number, changes: Partial<ArmyUnit> = {}): ArmyUnit => Object.assign(new ArmyUnit(type), changes);
const names = (units: readonly ArmyUnit[]): string[] => units.map((unit) => unit.name);
beforeEach(() => GameState.resetGameState());

test('a type of unit is identified by its index, and a type of ammunition by its record', () => {
  assert.ok(ALLUNITS.length >= 26);
  assert.equal(ALLUNITS[13], UnitConfig.AIRSTRIKE);
  assert.equal(ALLUNITS[14], UnitConfig.AIRLIFT);
  // Ids count from 1, hence `id - 1`. Ids 7 and 25 have the same name but different prices and
  // health, so a name can't identify a type.
  assert.deepEqual(
    [1, 4, 7, 25, 26].map((id) => ALLUNITS[id - 1]).map((type) => [type?.name, type?.cost, type?.health]),
    [
      ['Lazer', 2500, 5],
      ['Tank', 15000, 15],
      ['Heli-R', 25000, 7],
      ['Heli-R', 1500, 5],
      ['Mech', 30000, 20],
    ],
  );
  assert.notEqual(UnitConfig.SMALLTANK.ammo, UnitConfig.SONICBOOMER.ammo);
  assert.notEqual(UnitConfig.NUKEAMMO, UnitConfig.AIRSTRIKEAMMO);
});

test('each promotion adds health and heals the unit, up to the highest rank', () => {
  const healthOf = (type: number): number[] => {
    const unit = unitOf(type);
    return Array.from({ length: 8 }, () => {
      const { hp } = unit;
      // Without this damage, the check after the promotion couldn't show that the unit was healed,
      // least of all at the highest rank, where `hp` stays the same.
      unit.takeDamage(1);
      unit.upgrade();
      assert.equal(unit.currentHealth, unit.hp);
      return hp;
    });
  };
  // Health is rounded up: 5 * 1.7 = 8.5 gives 9. `hp` is read before each promotion, so the eighth
  // value shows that the seventh promotion changed nothing.
  assert.deepEqual(healthOf(1), [5, 6, 7, 9, 10, 12, 15, 15]);
  assert.deepEqual(healthOf(6), [25, 30, 35, 43, 50, 60, 75, 75]);
});

test('the name of a new unit comes from the list for its type', () => {
  // Names are drawn at random, so one draw would prove little. The last entry of a list is never
  // expected.
  for (let i = 0; i < 200; i++) {
    assert.ok(girlNames.slice(0, -1).includes(unitOf(19).name));
    assert.ok(defaultNames.slice(0, -1).includes(unitOf(1).name));
  }
});

test('a unit can be bought if there is enough cash and space, and sold for half of its price', () => {
  // This is exactly the price of the first type, which must be enough. The second purchase then
  // fails for lack of cash.
  setFields(GameState.campaign, { cash: 2500 });
  assert.equal(GameState.buyUnit(0), true);
  assert.deepEqual([GameState.campaign.cash, GameState.campaign.currentArmy.length], [0, 2]);
  assert.equal(GameState.buyUnit(0), false);
  setFields(GameState.campaign, { currentArmy: Array.from({ length: 12 }, () => unitOf(25)) });
  // With this much cash, only the full army of 12 can be the reason for the refusal.
  setFields(GameState.campaign, { cash: 1e6 });
  assert.equal(GameState.buyUnit(0), false);
  setFields(GameState.campaign, { cash: 0 });
  GameState.sellUnit(11);
  Object.assign(GameState.campaign.currentArmy, { 0: unitOf(4, { unitRank: 2 }) });
  GameState.sellUnit(0);
  // The unit of type 25 brings 1500 / 2 = 750. The tank of rank 2 brings 15000 / 2 + 2 * 50 =
  // 7600.
  assert.deepEqual([GameState.campaign.cash, GameState.campaign.currentArmy.length], [750 + 7600, 10]);
});

test('dead units leave the army, and a player who can neither fight nor buy gets a free unit', () => {
  const dead = { currentHealth: 0 };
  setFields(GameState.campaign, {
    currentArmy: [unitOf(1, { name: 'A', ...dead }), unitOf(1, { name: 'B' }), unitOf(1, { name: 'C', ...dead })],
  });
  GameState.removeDeadUnits();
  assert.deepEqual([names(GameState.campaign.currentArmy), names(GameState.campaign.deadUnits)], [['B'], ['C', 'A']]);
  // With 2000, the player can't buy a fighter, so the cash is set to 1000 and a free unit joins.
  // 2600 is enough to buy one, so nothing is given.
  for (const [cash, left, units] of [
    [2000, 1000, 1],
    [2600, 2600, 0],
  ]) {
    setFields(GameState.campaign, { currentArmy: [unitOf(1, dead)] });
    setFields(GameState.campaign, { cash });
    GameState.removeDeadUnits();
    assert.deepEqual([GameState.campaign.cash, GameState.campaign.currentArmy.length], [left, units]);
  }
  // The army isn't empty here, so the cash stays at 650 although a free unit is added.
  setFields(GameState.campaign, { currentArmy: [unitOf(25)] }); // it blows itself up
  setFields(GameState.campaign, { cash: 650 });
  GameState.removeDeadUnits();
  assert.deepEqual(
    [GameState.campaign.cash, GameState.campaign.currentArmy.map(({ unitType }) => unitType)],
    [650, [25, 1]],
  );
});

test('a campaign is unchanged after it was saved and loaded', () => {
  GameState.keepBest(58, 5, 3);
  const stock = { cash: 4200, airStrikes: 1, nepalmStrikes: 2, medics: 3, mechanics: 4, stars: 5 };
  setFields(GameState.campaign, stock);
  // `grouped` isn't among the saved members, so it is true again after loading, as in a new unit.
  GameState.addUnit(unitOf(26, { name: 'Otto', unitRank: 2, currentHealth: 3.5, kills: 9, grouped: false }));
  setFields(GameState.campaign, { deadUnits: [unitOf(19, { name: 'Kate' })] });
  const record = GameState.generateSaveData();
  GameState.regenerateGameState(record);
  // The loaded campaign shares its score lists with the record. `keepBest` must therefore replace
  // the lists instead of writing to them, or the saved record would change too.
  GameState.keepBest(1, 7, 1);
  assert.equal(record.levelScores[0], 0, 'playing on leaves the record as it was saved');
  GameState.resetGameState();
  assert.deepEqual(
    [GameState.campaign.cash, GameState.campaign.currentArmy.length, GameState.campaign.medics],
    [1000, 1, 0],
  );
  GameState.regenerateGameState(record);
  assert.deepEqual(GameState.generateSaveData(), record);
  // Spreading `stock` over the record changes nothing only if the record already holds those
  // values.
  assert.deepEqual({ ...record, ...stock }, record);
  const otto = GameState.campaign.currentArmy[1]!;
  assert.deepEqual([otto.type, otto.grouped, otto.kills], [UnitConfig.MECHSUIT, true, 9]);
  assert.equal(record.totalScore, 5);
});

test('the valid values of a damaged record are kept, and the others replaced', () => {
  const good = { ...GameState.generateSaveData(), cash: 4200, medics: 2 };
  const otto = { ...good.currentArmy[0], name: 'Otto', kills: 9 };
  const read = (damage: object): SlotRecord => {
    GameState.regenerateGameState(completeCampaign({ ...good, currentArmy: [otto], ...damage } as SlotRecord));
    return GameState.generateSaveData();
  };
  const whole = read({});
  // Each pair holds the damage and the members that then differ from `whole`. An empty second
  // object means that the result equals the undamaged one: the medal 4, for example, is replaced
  // by 0.
  const tables: [damage: object, rest: object][] = [
    [{ cash: '1000' }, { cash: 1000 }],
    [
      { cash: -1, medics: Number.NaN },
      { cash: 1000, medics: 0 },
    ],
    [{ levelResults: [4] }, {}],
    [{ levelResults: [3, 2] }, { levelResults: [3, 2, ...Array(56).fill(0)] }],
    [{ levelScores: [7, null, 9] }, { levelScores: [7, 0, 9, ...Array(55).fill(0)], totalScore: 16 }],
    [{ currentArmy: [null, otto, 5] }, {}],
    [{ deadUnits: null }, {}],
    [{ currentArmy: [{ ...otto, unitType: ALLUNITS.length + 1, unitRank: 7, hp: null }] }, {}],
  ];
  for (const [damage, rest] of tables) assert.deepEqual(read(damage), { ...whole, ...rest }, JSON.stringify(damage));
  // A replacement unit gets a random name, so only the size of the army is compared.
  assert.equal(read({ currentArmy: null }).currentArmy.length, 1);
});

test('the ending depends on the medals, and the portal receives the achievements', () => {
  const submitted: string[] = [];
  portal.api = { stats: { submit: (name) => submitted.push(name) } };
  const endingWith = (results: number[]): [number, string[]] => {
    submitted.length = 0;
    const { levelResults } = GameState.campaign;
    // Only the first results are replaced. The others remain from the call before, so the order of
    // the three calls below matters.
    setFields(GameState.campaign, { levelResults: [...results, ...levelResults.slice(results.length)] });
    const ending = GameState.getEnding();
    GameState.generateSaveData();
    assert.deepEqual(submitted, [], 'reading the state submits nothing');
    GameState.submitEnding();
    return [ending, [...submitted]];
  };
  // One level without a medal gives ending 1. The next calls change just that level: silver makes
  // all levels won, and gold makes all of them gold.
  assert.deepEqual(endingWith([0, ...Array(Config.NUMBEROFLEVELS - 1).fill(3)]), [1, []]);
  assert.deepEqual(endingWith([2]), [2, ['completed']]);
  assert.deepEqual(endingWith([3]), [3, ['completed', 'allgold']]);
  // `portal` is shared by the whole module, so the substitute must not stay behind.
  portal.api = null;
});
