/*
 * Tests how placements are read from the configuration, judged against their rules and matched
 * with a network. The inputs are mostly built by `read`, which sends them through the real parser,
 * so the tests also cover its defaults and conversions. Chance and the current time are passed in
 * as fixed values, which keeps the results repeatable.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { judge, pickChannel, readConfiguration } from './placements';
import { Waterfall } from './Waterfall';

/**
 * `placement` is spread last, so a test can replace the default name or channels.
 */
const read = (placement: object) => {
  const text = JSON.stringify({ providers: [], placements: [{ name: 'a', channels: [{ name: 'A' }], ...placement }] });
  const found = readConfiguration(text)?.placements[0];
  assert.ok(found);
  return found;
};
const now = Date.parse('2026-06-01T12:00:00Z');
/**
 * The last show was 50 - 40 = 10 seconds ago, so an interval of 10 has just passed and one of 11
 * hasn't.
 */
const moment = { launches: 2, totalTime: 100, sessionTime: 50, lastShowTime: 40, showsToday: 1, now };

test('the rules decide whether a placement is eligible, must wait or is blocked', () => {
  // The third element overrides parts of `moment`. With `lastShowTime` 500 the difference is
  // negative, so the interval is ignored. The date "soon" parses to NaN, with which every
  // comparison is false, so that placement waits.
  const cases: [expected: string, rules: object, moment?: object][] = [
    ['eligible', {}],
    ['blocked', { startSession: 3, startGameplayTime: 1000 }],
    ['eligible', { startSession: 2, startGameplayTime: 100, startGameplayTimeInSession: 50 }],
    ['waiting', { startGameplayTime: 101 }],
    ['waiting', { startGameplayTimeInSession: 51 }],
    ['waiting', { showInterval: 11 }],
    ['eligible', { showInterval: 10 }],
    ['eligible', { showInterval: 10 }, { lastShowTime: 500 }],
    ['eligible', { showInterval: 100 }, { lastShowTime: 0 }],
    ['waiting', { startTime: '2026-06-02' }],
    ['waiting', { startTime: 'soon' }],
    ['eligible', { startTime: '2026-05-01', endTime: '2026-07-01' }],
    ['waiting', { endTime: '2026-05-01' }],
    ['waiting', { showNumsPerDay: 0 }, { showsToday: 0 }],
    ['eligible', { showNumsPerDay: 2 }],
  ];
  for (const [expected, rules, change] of cases)
    assert.equal(judge(read(rules).rules, { ...moment, ...change }), expected, JSON.stringify(rules));
});

test('configured weights are read as whole numbers, and networks are picked by their share of them', () => {
  const channels = [
    { name: 'A', prob: '30' },
    { name: 'B', prob: 30.9 },
    { name: 'C', prob: 0.5 },
    { prob: 50 },
    { name: 'D', prob: 30 },
    { name: 'E', prob: 'much' },
  ];
  const list = read({ channels }).channels;
  assert.equal(list.map(({ prob }) => prob).join(), '30,30,0,30,0');
  // The weights add up to 90. Chance 0.33 gives 29.7, inside A's first 30, while 0.34 gives 30.6
  // and falls to B. The last chance is the largest number below 1 and must still find D. C and E
  // weigh 0 and are never picked.
  const picks = [0, 0.33, 0.34, 0.66, 0.67, 1 - Number.EPSILON / 2].map((chance) => pickChannel(list, chance)?.name);
  assert.equal(picks.join(''), 'AABBDD');
  assert.equal(pickChannel(read({}).channels, 0), undefined);
});

test('after the picked network, the others are tried by weight, then by their order in the configuration', () => {
  const weights = { A: 9, B: 3, C: 9, D: 9, E: 6 };
  const { channels } = read({ channels: Object.entries(weights).map(([name, prob]) => ({ name, prob })) });
  // 0.4 of the total 36 is 14.4. A and B take 12 of it, so C is picked. A and D follow with 9
  // each, then E and B, and the fifth `next` returns C again.
  const picked = pickChannel(channels, 0.4);
  assert.ok(picked);
  const waterfall = new Waterfall(channels, picked);
  assert.equal([picked, ...channels.map(() => waterfall.next())].map((channel) => channel?.name).join(''), 'CADEBC');
});

test('placements are read up to the first damaged one, and the promoted games behind it, too', () => {
  assert.equal(readConfiguration('{'), null);
  assert.deepEqual(readConfiguration('{}'), { type: '', providers: [], placements: [], games: [] });
  // "bare" has no channels and is skipped, but the null channel in "spoilt" ends the reading, so
  // "last" is missing too. Games are searched in the whole list, regardless of that.
  const text = JSON.stringify({
    providers: [{ name: 'A', active: '1' }, { name: 'B', active: 0 }, { active: 1 }],
    placements: [
      { name: 'first', type: 'more_apps', channels: [{ name: 'A', plname: 'x' }] },
      { name: 'bare' },
      { name: 'spoilt', channels: [null] },
      { name: 'last', channels: [] },
      { name: 'games', type: 'cross_promo', games: [null, { link: 'a', image: 'a.png', more: 1 }] },
    ],
  });
  const { providers, placements, games } = readConfiguration(text) ?? {};
  assert.deepEqual(games, [{ link: 'a', image: 'a.png' }]);
  assert.deepEqual(
    providers?.map(({ name }) => name),
    ['A'],
  );
  assert.deepEqual(
    placements?.map(({ name }) => name),
    ['first'],
  );
  assert.deepEqual(placements?.[0]?.channels[0]?.entry, {
    name: 'A',
    plname: 'x',
    gamePlacementChannelID: 1,
    gamePlacementName: 'first',
    gamePlacementType: 5,
  });
});
