// Battles without a screen, but with the film's clips. With the same seed and the same actions, the result is always
// the same.
import { setFields } from './setFields';
import 'all-classes';
import films from 'made-films';
import documents from 'made-levels';
import { battleChance } from '../../src/game/battlefield/battleChance';
import { Battle } from '../../src/game/battlefield/battleState';
import { ClipPreRenderer } from '../../src/game/battlefield/ClipPreRenderer';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from '../../src/game/battlefield/view';
import { BuildingDestructorMain } from '../../src/game/buildingDestructor/BuildingDestructorMain';
import { mouseAim, pointer } from '../../src/game/buildingDestructor/input';
import { progress } from '../../src/game/buildingDestructor/phase';
import { results } from '../../src/game/buildingDestructor/scoring';
import { speedTest } from '../../src/game/buildingDestructor/speedTest';
import { Controller } from '../../src/game/game/Controller';
import { defineSymbols } from '../../src/game/symbols/symbols';
import { LevelData } from '../../src/game/tables/LevelData';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { SWF } from '../../src/playerglobal/native/format/swf/SWF';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { startPhysics } from '../../src/start/startPhysics';
import { hitInBounds } from './fakes/hits';
import { runFrames } from './fakes/timelines';

/** Prepares everything that battles need, and returns the app's films. */
export async function startBattles(): Promise<SWF[]> {
  await Promise.all([startCodec(), startPhysics()]);
  const opened = films.map(({ bytes, hash }) => SWF.createInstance(new ByteArray().__fromArrayBuffer(bytes), hash));
  for (const film of opened) film.register();
  defineSymbols();
  ClipPreRenderer.preRenderDone = true; // skips drawing the tiles in advance, as nothing is shown
  speedTest.isDone = true;
  hitInBounds();
  return opened;
}

/** Starts a battle in a level, which is given by its number or as a level document. */
export function openBattle(level: number | string, seed = 1): BuildingDestructorMain {
  const battle = new BuildingDestructorMain();
  battle.level = typeof level === 'number' ? level : 1;
  LevelData.ALLLEVELS = typeof level === 'number' ? documents : [level];
  Controller.main = battle;
  battle.initGame();
  battleChance.seed(seed);
  while (progress.generatingLevel) battle.update();
  setFields(progress, { framesToStart: 0 });
  // keeps the battle running after it has been won or lost
  setFields(results, { levelCompleteDelay: Number.POSITIVE_INFINITY });
  return battle;
}
/** Number of pixels at each edge of the view in which the pointer would scroll it. */
const EDGE = 30;
/** Moves the pointer back to the point of the map that the test aims at, because the camera may have moved. */
function holdAim(): void {
  const { x, y } = Battle.mapContainer;
  const within = (at: number, size: number): number => Math.min(Math.max(at, EDGE), size - EDGE);
  pointer.x = within(mouseAim.x + x, VIEWWINDOWWIDTH);
  pointer.y = within(mouseAim.y + y, VIEWWINDOWHEIGHT);
}
export function play(battle: BuildingDestructorMain, frames: number): void {
  for (let i = 0; i < frames; i++) {
    runFrames(); // enemies wake up, turn and die when their clips reach certain frames
    holdAim();
    battle.update();
  }
}

/** Returns the document of a small level. `ids` has the layer and tile id of each character in `rows`. */
export function draw(
  rows: readonly string[],
  ids: Readonly<Record<string, readonly [layer: number, id: number]>>,
): string {
  const columns = rows[0]?.length ?? 0;
  const column = (layer: number, x: number): string =>
    rows
      .map((row) => ids[row[x] ?? ''])
      .map((tile) => (tile?.[0] === layer ? tile[1] : 0))
      .join();
  const layers = [0, 1, 2, 6].flatMap((layer) =>
    Array.from({ length: columns }, (_, x) => `<layer_${layer}_${x} data="${column(layer, x)}" />`),
  );
  return `<level_data><level_size data="${columns},${rows.length}" />${layers.join('')}</level_data>`;
}
