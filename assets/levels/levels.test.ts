import assert from 'node:assert/strict';
import { test } from 'node:test';
import documents from 'made-levels';
import { check } from './check';
import { FIGURES } from './figures';
import { load } from './level';

test('all levels can be built, do not collapse, and can be won', () => {
  const levels = load();
  assert.deepEqual(
    levels.map(({ number }) => number),
    Array.from({ length: Math.max(levels.length, FIGURES.frontUntil.length) }, (_, i) => i + 1),
  );
  for (const level of levels) assert.deepEqual(check(level).errors, [], `${level.number} ${level.name}`);
});

test('the game gets one document for each level', () => {
  assert.equal(documents.length, load().length);
  const [first = ''] = documents;
  assert.equal(first.match(/<(?!\/)/g)?.length, 1 + 421);
  assert.match(first.slice(0, 100), /^<level_data><level_size data="59,12" \/><layer_0_0 data="0(,0){10},16" \/>/);
  assert.match(first, /mapname="EASY DOES IT" mapdescription="We've spotted 3 .* in this area. {2}Eliminate/);
  assert.match(
    documents[13] ?? '',
    /mapname="Quake" .*<ground_info groundtype="4" ground1y="573.1" ground2y="393.1" \/>/,
  );
});

test('the check reports each mistake in a map with its place', () => {
  const levels = load();
  /** Returns the faults of a level whose map has the character `c` at (x, y). */
  const errorsAfter = (number: number, x: number, y: number, c: string): string => {
    const level = levels[number - 1]!;
    const main = level.main.map((row) => [...row]);
    main[y]![x] = c;
    return check({ ...level, main }).errors.join('\n');
  };
  // the foot of the tower is missing
  assert.match(errorsAfter(1, 26, 9, '.'), /falls: W at 26 8/);
  assert.match(errorsAfter(1, 20, 5, 'B'), /falls: B at 20 5/);
  assert.match(errorsAfter(1, 30, 11, '.'), /open bottom at 30/);
  assert.match(errorsAfter(1, 30, 9, '/'), /slope ends in the air at 30 9/);
  assert.match(errorsAfter(1, 5, 9, 'b'), /landing zone not free at 5 9/);
  assert.match(errorsAfter(1, 41, 5, 'c'), /captive at 41 5 cannot be reached with a rifle/);
  assert.match(errorsAfter(1, 23, 9, 'b'), /barrel at 23 9 stands too near/);
  // the captive stands in front of a guard
  assert.match(errorsAfter(1, 45, 9, 'c'), /captive at 45 9 is hit by A at 46 9/);
  assert.match(errorsAfter(1, 55, 10, 'a'), /a at 55 10 is in nobody's line of fire/);
  assert.match(errorsAfter(1, 18, 8, '#'), /plant or sign b has no place at 18 8/);
  // steel closes the way below hanging rock
  assert.match(errorsAfter(4, 36, 13, 'T'), /captive at 46 14 cannot be reached with a rifle/);
  // a step out of a cave is made of wood instead of rock
  assert.match(errorsAfter(5, 54, 18, 'W'), /wood is gone, nobody gets from .* to .*c at 74 13/);
  // a leg of the vault is made of steel instead of wood
  assert.match(errorsAfter(6, 24, 16, 'T'), /captive at 77 13 is shut in by what rifles bring down/);
  assert.match(errorsAfter(6, 31, 19, '.'), /x at 32 19 drives into the lava at 30/);
  assert.match(errorsAfter(7, 51, 19, 'b'), /barrel at 51 19 bursts on the lava/);
  // steel stands below a wooden bridge
  assert.match(errorsAfter(7, 66, 17, 'T'), /captive at 96 14 .* with a rifle when the wood is gone/);
  // a prop stands on a wooden bridge
  assert.match(errorsAfter(9, 76, 15, 'D'), /D at 76 15 stays in the air when its floor breaks/);
  assert.match(errorsAfter(13, 42, 21, '>'), /roof hangs from another one at 42 21/);
  // a step up from the canyon is missing
  assert.match(errorsAfter(14, 37, 15, '.'), /P at 42 11 is out of reach when the wood is gone/);
  // a step out of the sewer is missing
  assert.match(errorsAfter(18, 30, 28, '.'), /no way back from 30,28/);
  // a wall of stone contains steel
  assert.match(errorsAfter(20, 34, 16, 'T'), /captive at 36 17 cannot be reached with a rifle/);
});
