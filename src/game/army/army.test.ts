/*
 * Runs the game's army code, from shop to memorial, on fake clips and compares the texts and
 * frames that it leaves on them. Each test fills `GameState.campaign`, calls the functions that
 * buttons and frames of the film would call, and reads the result with `at`. The functions find
 * their screen through `screen.root`, so `open` has to run before them. Campaign, root and level
 * are set afresh before each test, while `results`, `portal` and `stored` are shared by the whole
 * run and keep what a test puts there.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { setFields } from '../../../tools/testing/setFields';
import type { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { deployQueue } from '../buildingDestructor/dropShip';
import { results } from '../buildingDestructor/scoring';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { finishMission, loseMission } from '../campaign/missionEnd';
import { isLevelUnlocked, loadRecord } from '../campaign/savedRecord';
import { portal } from '../campaign/statistics';
import { Controller } from '../game/Controller';
import { type Root, screen } from '../general/screen';
import { finishReport, showReport } from './briefing';
import { nextMemPage, showMemorialPage } from './memorial';
import { buyUnit, offerSale, renameUnits, sellUnit, showNames, showSaleValue, upgradeUnit } from './shop';
import { deployAllUnits, prepareArmy, selectSlot, showArmy, showGroupPanel, showUnit, toggleQueued } from './troops';

/** A fake clip of a screen. `shown` is the label or frame that it was last sent to. */
interface FakeClip {
  /**
   * Children and other members come out as `unknown`, so a caller has to cast them, as `at` does.
   */
  [name: string]: unknown;
  shown: string | number;
  text: string;
}
/** Creates a fake clip. Its children are created when they are first read, so every name exists. */
function fakeClip(name = '', parent: object | null = null): FakeClip {
  // Holds the real members. The proxy below has no trap for writing, so a value set on the clip
  // lands here too and is found by the next read.
  const own: Record<string | symbol, unknown> = {
    name,
    parent,
    shown: '',
    text: '',
    scrollV: 1,
    maxScrollV: 9,
    // Goes through the proxy, not `own`, so that a child asked for by name is created as well.
    getChildByName: (child: string): unknown => clip[child],
    gotoAndStop(place: string | number) {
      // Going to the same place again does nothing. `showUnit` is therefore not run twice for a
      // clip that is already on "unitInfo".
      if (own.shown === place) return;
      own.shown = own.currentLabel = place;
      // Stands in for the script on that frame, since a fake clip has no frames of its own:
      // arriving there fills in the panel of the unit.
      if (place === 'unitInfo') showUnit(clip as never);
    },
    // Unlike `gotoAndStop`, leaves `currentLabel` as it was.
    gotoAndPlay: (place: string | number) => {
      own.shown = place;
    },
    // Until this is called, reading `unlocked` gives a new fake clip, which equals neither true
    // nor false in a strict comparison.
    __setUnlocked: (unlocked: boolean) => {
      own.unlocked = unlocked;
    },
    addEventListener() {},
    removeEventListener() {},
  };
  const clip: FakeClip = new Proxy(own, {
    get(_, key) {
      // A child is kept once made, so later reads give the same clip with its texts and frames.
      // `clip` is passed as the parent, so code can climb from a slot to its screen.
      if (!(key in own)) own[key] = fakeClip(String(key), clip);
      return own[key];
    },
  }) as unknown as FakeClip;
  return clip;
}
/**
 * Follows a path such as "t1.upgradeButton.price" from clip to clip. A misspelled name raises no
 * error: it creates an empty clip, whose `text` and `shown` are ''.
 */
const at = (clip: unknown, path: string): FakeClip =>
  path.split('.').reduce((holder, name) => holder[name] as FakeClip, clip as FakeClip);

let root: FakeClip;
/**
 * Sets the label directly, so `shown` of the new root stays '' and no frame code runs. Clips taken
 * from the former root no longer belong to the screen.
 */
const open = (label: string): void => {
  root = fakeClip();
  root.currentLabel = label;
  screen.root = root as unknown as Root;
};
const unitOf = (type: number, changes: Partial<ArmyUnit> = {}): ArmyUnit => Object.assign(new ArmyUnit(type), changes);
const stored = new Map<string, string>();
// Node may have no `localStorage`, so a map takes its place. `set` is bound because a map's method
// fails without its map. The map is not emptied between tests.
Object.assign(globalThis, {
  localStorage: { getItem: (key: string) => stored.get(key) ?? null, setItem: stored.set.bind(stored) },
});
beforeEach(() => {
  GameState.resetGameState();
  loadRecord();
  open('levelSetUp');
  Controller.main = { level: 3 } as BuildingDestructorMain;
});

test('the screen before a mission shows the army, the special weapons and the fallen units', () => {
  setFields(GameState.campaign, {
    currentArmy: [
      unitOf(4, { name: 'Barry', unitRank: 2, hp: 21 }),
      unitOf(1, { name: 'Carl', currentHealth: 0 }),
      unitOf(25),
      unitOf(1, { unitRank: 6 }),
    ],
    medics: 2,
  });
  prepareArmy();
  // Leaves 21 - 17.54 = 3.46 points, which the slot shows rounded as "3.5/21".
  GameState.campaign.currentArmy[0]!.takeDamage(17.54);
  showArmy();
  const texts = ['totalFunds', 'unitName', 't1.unitHP', 'medic.numberAvailable', 'medic.medic.price'];
  assert.deepEqual(
    texts.map((path) => at(root, path).text),
    ['$1000', 'Sgt. Barry', '3.5/21', 'X 2', '$1000'],
  );
  // Carl was put second but is expected in the fourth slot, behind the living. His upgrade button
  // is never sent to a frame, hence the ''.
  assert.deepEqual(
    ['t1', 't2', 't3', 't4'].map((slot) => at(root, `${slot}.upgradeButton`).shown),
    ['offered', 'none', 'topRank', ''],
  );
  assert.equal(at(root, 't1.upgradeButton.upgradeButton.price').text, '$1250');
  assert.deepEqual([at(root, 't1.icon').shown, at(root, 'memorialButton').shown], ['ScatterTank', 'on']);
  assert.deepEqual(
    ['t3', 't4', 't5'].map((slot) => at(root, `${slot}.gone`).shown),
    ['off', 'on', 'off'],
  );
  assert.equal(at(root, 't4.gone.unitName').text, 'Pvt. Carl');
  // A function, because the locks are read twice: with an army, and again after it has been
  // emptied.
  const starts = () => ['startMissionButton', 'popup.startMissionButton'].map((path) => at(root, path).unlocked);
  assert.deepEqual(starts(), [true, true]);
  setFields(GameState.campaign, { currentArmy: [] });
  showArmy();
  assert.deepEqual([at(root, 'unitName').text, ...starts()], ['', false, false]);
});

test('the price of a promotion depends on the health that it adds', () => {
  const costsFor = (type: number): number[] => {
    const unit = unitOf(type);
    setFields(GameState.campaign, { currentArmy: [unit] });
    // Promotes the same unit six times, up to the highest rank. Cash is set back to 5000 before
    // each step, so the difference is the price of that step alone, and even the dearest, 2250,
    // can be paid.
    return Array.from({ length: 6 }, () => {
      setFields(GameState.campaign, { cash: 5000 });
      upgradeUnit(at(root, 't1') as never);
      return 5000 - GameState.campaign.cash;
    });
  };
  assert.deepEqual(costsFor(1), [250, 250, 500, 500, 500, 750]);
  assert.deepEqual(costsFor(4), [750, 750, 1250, 1250, 1500, 2250]);
  // The unit of the last `costsFor` call is still in the army, at the top rank, so a seventh
  // promotion must cost nothing.
  const { cash } = GameState.campaign;
  upgradeUnit(at(root, 't1') as never);
  assert.equal(GameState.campaign.cash, cash, 'the unit has the highest rank already');
  assert.equal(at(root, 't1.unitHP').text, '45/45');
});

test('units are bought, named and sold', () => {
  const submitted: string[] = [];
  portal.api = { stats: { submit: (name) => submitted.push(name) } };
  setFields(GameState.campaign, { cash: 7600 });
  buyUnit(fakeClip('b2') as never);
  // The unit costs 5000, and 7600 - 5000 = 2600. That is too little for a second one, so the next
  // call opens the popup instead.
  assert.deepEqual([GameState.campaign.cash, at(root, 'popup').shown], [2600, 'off']);
  buyUnit(fakeClip('b2') as never);
  assert.equal(at(root, 'popup').shown, 'notEnoughCash');
  // With the unit owned from the start and the one bought, these nine make eleven. The purchase
  // that follows brings the twelfth, and the sale below leaves 11 again.
  for (const type of [3, 4, 7, 22, 23, 24, 25, 26, 26]) GameState.addUnit(unitOf(type));
  buyUnit(fakeClip('b1') as never);
  assert.deepEqual(submitted, ['maxtroops', 'ownallunittypes']);
  // `beforeEach` does not touch the portal, so it is taken away here, or later tests would go on
  // submitting to this list.
  portal.api = null;

  const box = fakeClip();
  showNames(box as never);
  at(box, 'n1').text = 'Ida';
  at(box, 'n2').text = '';
  renameUnits(box as never);
  assert.deepEqual([at(root, 't2.unitName').text, at(root, 'unitName').text], ['Pvt. ', 'Pvt. Ida']);
  selectSlot(at(root, 't2') as never);
  offerSale();
  const popup = fakeClip();
  // The fake popup runs no code when it is sent to a frame, so its text is filled in by hand on a
  // separate clip.
  showSaleValue(popup as never);
  sellUnit();
  // The second unit, bought for 5000, brings half of that. Cash ends at 2600 because the purchase
  // of "b1" had cost the same 2500.
  assert.deepEqual(
    [at(popup, 'sellValue').text, GameState.campaign.cash, GameState.campaign.currentArmy.length],
    ['$2500', 2600, 11],
  );
  offerSale();
  assert.equal(at(root, 'popup').shown, 'off', 'no unit is selected after a sale');
});

/** Finishes the third level with a victory, and returns the clip with the report. */
function win(units: readonly ArmyUnit[], values: object): FakeClip {
  // `results` outlives each call, so the four counts are cleared first and `values` then replaces
  // those that matter.
  setFields(results, { levelScore: 0, levelStars: 0, levelCivilians: 0, levelCivilianDeaths: 0, ...values });
  finishMission(3, results, units);
  const content = fakeClip('content', root);
  // Read after `finishMission`, which pays the earnings, and before the report is shown twice:
  // opening it again must not pay again.
  const { cash } = GameState.campaign;
  for (let visit = 0; visit < 2; visit++) showReport(content as never);
  assert.equal(GameState.campaign.cash, cash, 'the report itself pays nothing');
  assert.equal(finishReport(), true, 'the first press completes the text');
  assert.equal(finishReport(), false);
  return content;
}
test('the report of a won mission lists the results, and the player gets the earnings', () => {
  const line = '-'.repeat(43);
  const carl = unitOf(1, { name: 'Carl', currentHealth: 0 });
  const content = win([carl, unitOf(1), unitOf(25, { currentHealth: 0 })], {
    levelScore: 1520,
    levelStars: 3,
    levelCivilians: 4,
  });
  // The score is 1520 + 1000 + 1000 = 3520. The earnings are 3 x 100 for gems and 500 for the
  // medal, so the initial 1000 becomes 1800. The fallen unit of type 25 is neither listed nor
  // counted among the dead.
  assert.deepEqual(at(content, 'debriefing').text.split('\n'), [
    'Pvt. Carl (KIA)',
    'Mission 3 Clear',
    'Score: 1520',
    line,
    'Mission Successful (+1000 pts)',
    'No Civ deaths (+1000 pts)',
    'Lose no units for a Gold Medal!',
    line,
    '',
    '3 gems collected (+$300)',
    'Silver Medal Awarded (+$500)',
    'Mission Earnings: $800',
    'Total Funds: $1800',
    '',
    'Final Mission Score: 3520',
    'Total Score +3520',
  ]);
  assert.equal(at(content, 'medalInfo').text, 'All Hostiles Destroyed\nAll Civilians Rescued\n1 Troop Died');
  assert.equal(at(content, 'fallen').text, 'Pvt. Carl');
  assert.deepEqual([isLevelUnlocked(4), isLevelUnlocked(5)], [true, false]);

  // Only the 1000 points for success remain, which is less than 3520. Six dead also test the list
  // of the fallen, which names four and counts the rest.
  const worse = win(Array(6).fill(carl), { levelCivilians: 2, levelCivilianDeaths: 2 });
  assert.match(at(worse, 'debriefing').text, /Bronze.*\nMission Earnings: \$0\n.*\n\n.*: 1000\nTotal Score Unchanged$/);
  assert.match(at(worse, 'medalInfo').text, /2 Civilians Died\n6 Troops Died$/);
  assert.match(at(worse, 'fallen').text, /^(Pvt. Carl,? ){4}and 2 more$/);
  // Arrays start at 0, so the third level is at index 2.
  assert.deepEqual(
    [GameState.campaign.levelScores[2], GameState.campaign.levelResults[2], at(worse, 'medal').shown],
    [3520, 2, 3],
    'a worse result replaces neither the best score nor the medal',
  );
  assert.equal(at(worse, 'submitScoreButton').shown, 'off');
  const submitted: [string, number][] = [];
  portal.api = { stats: { submit: (...statistic) => submitted.push(statistic) } };
  const gold = win([], { levelStars: 4, levelBaddiesKilled: 5 });
  portal.api = null;
  // Each statistic arrives once although `win` shows the report twice.
  assert.deepEqual(submitted, [
    ['levelscompleted', 1],
    ['totalgems', 4],
    ['totalkills', 5],
  ]);
  // Cash grows from 1800 by 4 x 100 for the gems and 1000 for the gold medal.
  assert.deepEqual([GameState.campaign.cash, at(gold, 'medal').shown], [3200, 4]);
});

test('units that have died in a lost mission are healed and stay in the army', () => {
  GameState.campaign.currentArmy[0]!.die();
  loseMission(3);
  assert.deepEqual([GameState.campaign.currentArmy[0]?.currentHealth, GameState.campaign.deadUnits.length], [5, 0]);
});

test('the memorial shows four fallen units on a page, and credits them with all kills of their best combo', () => {
  // Nine units fill pages of four, four and one, so two steps forward reach the last page with a
  // single unit, number 8. It has 3 kills but a best combo of 8, and 8 is shown.
  setFields(GameState.campaign, {
    deadUnits: Array.from({ length: 9 }, (_, i) => unitOf(1, { name: `${i}`, kills: 3, bestCombo: i })),
  });
  prepareArmy();
  const memorial = fakeClip();
  showMemorialPage(memorial as never);
  nextMemPage();
  nextMemPage();
  assert.deepEqual(
    ['p1', 'p2', 's1', 's4'].map((name) => at(memorial, name).visible),
    [true, false, true, false],
  );
  assert.deepEqual(
    ['p1.unitName', 's1.killsCount'].map((path) => at(memorial, path).text),
    ['Pvt. 8', '8'],
  );
  assert.deepEqual([at(memorial, 'prevPage').shown, at(memorial, 'nextPage').shown], ['on', 'off']);
});

test('the panels in battle show which units can leave the ship, and put them into the queue', () => {
  open('theGame');
  setFields(GameState.campaign, {
    currentArmy: [unitOf(1, { deployed: true }), unitOf(1), unitOf(1, { currentHealth: 0 })],
  });
  const content = fakeClip();
  content.currentLabel = 'deploy';
  showGroupPanel(content as never);
  // A mark that was never sent to a frame reads as ''.
  const marks = (mark: string): unknown[] => ['t1', 't2', 't3'].map((slot) => at(content, `${slot}.${mark}`).shown);
  assert.deepEqual(
    [marks('selectedHilight'), marks('unavailableHilight')],
    [
      ['on', '', ''],
      ['', 'on', 'on'],
    ],
  );
  assert.deepEqual(marks('gone'), ['', '', 'on']);
  const slot = at(content, 't2') as never;
  toggleQueued(slot);
  assert.deepEqual(deployQueue(), [GameState.campaign.currentArmy[1]]);
  toggleQueued(slot);
  deployAllUnits();
  // The first unit is left out, being deployed already.
  assert.deepEqual(deployQueue(), GameState.campaign.currentArmy.slice(1));
});
