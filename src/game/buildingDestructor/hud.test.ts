/*
 * Checks what the player sees around the battle: farewells to fallen units, the panel above the
 * selected unit, messages and the mini map. Some tests open a small battle drawn as text and play
 * frames of it; some put a partial screen into `screen.root` and call the display functions
 * directly. The screen and the lists of units are shared, so a test that replaces them restores
 * them at its end.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { draw, openBattle, play, startBattles } from '../../../tools/testing/battle';
import { runFrames } from '../../../tools/testing/fakes/timelines';
import { setFields } from '../../../tools/testing/setFields';
import { type Bitmap, MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { make } from '../general/make';
import { screen } from '../general/screen';
import { selectUnit } from './command';
import { createUnit } from './dropShip';
import { announce, cheer, refreshHUD } from './hud';
import { initMiniMap, updateMiniMap } from './miniMap';
import '../symbols/messages';

before(startBattles);

test('the name of a fallen unit appears in a free place, or replaces the oldest name', () => {
  const places = Array.from({ length: 3 }, () => ({
    currentFrame: 1,
    gotoAndPlay(frame: number) {
      this.currentFrame = frame;
    },
    who: { icon: { gotoAndStop() {} }, unitName: { text: '' } },
  }));
  const farewells = { numChildren: places.length, getChildAt: (index: number) => places[index] };
  screen.root = { ...screen.battleScreen, farewells } as never;
  const fall = (name: string): string => {
    const armyUnitStat = Object.assign(new ArmyUnit(1), { name, unitRank: 2 });
    const dead = { armyUnitStat, type: armyUnitStat.type, isAlive: false } as never;
    // Units that fell earlier stay in the list. `refreshHUD` remembers whom it has announced, so
    // each call starts just one farewell.
    setFields(tiles, { levelUnits: [...tiles.levelUnits, dead] });
    refreshHUD();
    const shown = places.map(({ who }) => who.unitName.text.replace('Sgt. ', '')).join('');
    // Ages the playing animations by a frame after each death. When D falls, A's has run longest
    // and no place is free, so D replaces A and the places read DBC.
    for (const place of places) if (place.currentFrame > 1) place.currentFrame++;
    return shown;
  };
  assert.deepEqual([...'ABCD'].map(fall), ['A', 'AB', 'ABC', 'DBC']);
  setFields(tiles, { levelUnits: [] });
  screen.root = null;
});

test('the name and health of the selected unit stay above it until it dies', () => {
  const battle = openBattle(draw(['....', '....', '####'], { '#': [1, 1] }));
  const unit = createUnit(new ArmyUnit(1), 60, 40);
  const { selectedUnitInfo: info } = screen.battleScreen;
  selectUnit(unit);
  for (const damage of [0, 0.5]) {
    unit.applyDamage(damage);
    play(battle, 25);
    const { currentHealth, hp, title } = unit.armyUnitStat;
    assert.deepEqual([info.visible, info.unitname.text, info.x], [true, title, unit.x + Battle.mapContainer.x]);
    assert.ok(Math.abs(info.healthbar.barfill.scaleX - currentHealth / hp) < 0.01);
  }
  // Kills the unit. `showUnitInfo` only ever makes the panel visible, so hiding it takes a
  // separate step, which must have happened after a single frame.
  unit.applyDamage(99);
  play(battle, 1);
  assert.equal(info.visible, false);
  battle.cleanUp();
});

test('the victory animation hides the last message', () => {
  const areaClearMess = make('Skarnhold_comp_fla::areaClearAnim_3141');
  screen.root = { ...screen.battleScreen, areaClearMess } as never;
  // The order matters: a width of 300 proves that the message was there, so 0 means that `cheer`
  // removed it. It does so only on its first call in a battle.
  const widths = [() => announce('areaClear'), () => cheer()].map((act) => {
    act();
    runFrames(3);
    return Math.round(areaClearMess.width);
  });
  assert.deepEqual(widths, [300, 0]);
  screen.root = null;
});

test('the mini map leaves out blocks above its upper edge, but shows soldiers at any height', () => {
  const battle = openBattle(draw(['#...', ...Array(10).fill('....'), '####'], { '#': [1, 1] }));
  const dynamicObjects = new MovieClip();
  screen.root = { ...screen.battleScreen, miniMap: { displayArea: {}, dynamicObjects } } as never;
  const topLine = (): string => {
    initMiniMap();
    updateMiniMap();
    const { bitmapData } = dynamicObjects.getChildAt(dynamicObjects.numChildren - 1) as Bitmap;
    // Reads two pixels of the picture's top row. The soldier at x 100 shows up at 130, although
    // its y of -200 is above the map.
    return [40, 130].map((x) => (bitmapData?.getPixel32(x, 0) ? '#' : '.')).join('');
  };
  assert.equal(topLine(), '..');
  setFields(tiles, { levelUnits: [{ x: 100, y: -200, isAlive: true } as never] });
  assert.equal(topLine(), '.#');
  setFields(tiles, { levelUnits: [] });
  screen.root = null;
  battle.cleanUp();
});
