// Updates the battle once a frame. The rules of the game depend on the order of the steps.
import { Gamepad } from '../../controls/Gamepad';
import { Battle, moveBodies } from '../battlefield/battleState';
import { ClipPreRenderer } from '../battlefield/ClipPreRenderer';
import { SOLID } from '../battlefield/layers';
import { isBoxInView, updateView } from '../battlefield/view';
import { blockGrid } from '../box2dTiles/blockGrid';
import { blockQueues } from '../box2dTiles/blockQueues';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { Tile } from '../box2dTiles/Tile';
import { forgetDeadBaddies, removeTile, tiles } from '../box2dTiles/tileLists';
import { Options } from '../game/Options';
import { Config } from '../general/Config';
import { clock } from '../general/clock';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import type { Box } from '../general/place';
import { ScreenShaker } from '../general/ScreenShaker';
import { screen } from '../general/screen';
import { ParticleSystem } from '../particles/ParticleSystem';
import { scrollBackground, showBackground } from './background';
import { moveBoarding } from './boarding';
import { scrollByPointer } from './camera';
import { deselectAllUnits, gotoNextLiveMan, seekNextUnit } from './command';
import { processContacts } from './contacts';
import { isArmyLost } from './dropShip';
import { updateBaddiePointers } from './edgePointers';
import { updateExplosionQueue } from './explosionQueue';
import { createGems } from './FragileBlock';
import { updateHint } from './hints';
import { cheer, refreshHUD, updateSpecialWeaponButtons } from './hud';
import { generateLevel } from './levelBuilder';
import { updateFireballs } from './MovingFireBall';
import { updateMiniMap } from './miniMap';
import { countDownToStart, currentPhase, isPaused, progress } from './phase';
import { clickOrHover, showPointer, updateAim } from './pointer';
import { checkVictory, countDownToReport, refreshCounters, results } from './scoring';
import { selection } from './selection';
import { speedTest, startSpeedTest } from './speedTest';
import { commandArmy } from './steering';
import { moveCameraByStick, showCrosshair } from './sticks';
import { cancelAirStrike } from './strikes';
import { showWayBack } from './wayBack';
import { Zapper } from './Zapper';

/** Milliseconds per frame that are spent on building the level. */
const BUILD_TIME = 10;
/** A frame is slow if it takes longer than this, in milliseconds. */
const SLOW_FRAME = (1.2 * 1000) / 24;
/** Tiles are removed once they are further than this beyond the sides or the bottom of the map. In pixels. */
const MARGIN = 100;
/** Distances from the drop ship's position to the edges of its animation, in pixels. */
const SHIP_BOUNDS: Box = { side: 250, above: 800, below: 50 };

const timing = perBattle(() => ({
  /** When the last frame began, in milliseconds. */
  lastStart: 0,
  /** True if the last frame was slow. Old particles then disappear earlier. */
  isSlow: false,
}));

type End = 'won' | 'lost' | null;
/** Builds the next part of the level, or plays a frame of the battle. Returns how the battle has ended, or null. */
export function runFrame(): End {
  moveCameraByStick();
  const now = clock.now();
  timing.isSlow = now - timing.lastStart > SLOW_FRAME;
  timing.lastStart = now;
  speedTest.steps?.next();
  countDownToStart();
  const phase = currentPhase();
  let end: End = null;
  if (phase === 'building') build();
  else if (!isPaused()) {
    for (const step of frameSteps) step();
    end = checkEnd();
  } else if (results.levelCompleted) end = win();
  else if (phase === 'confirming') showPointer();
  if (Partner.isMobile) showControls();
  return end;
}

/**
 * Shows the on-screen controls while a unit is selected and no panel covers the battle. Otherwise they would only cover
 * what the player can tap. The button for the next unit also needs several units.
 */
function showControls(): void {
  const isUseful = selection.unit !== null && currentPhase() !== 'covered';
  for (const control of Gamepad.getControlList())
    control.visible = isUseful && (control.controlType !== Gamepad.CONTROL_TYPE_BUTTON || tiles.levelUnits.length > 1);
}

function build(): void {
  const start = clock.now();
  if (ClipPreRenderer.preRenderDone)
    do generateLevel();
    while (progress.generatingLevel && clock.now() - start < BUILD_TIME);
  else ClipPreRenderer.onePreRenderCycle(); // its timer alone would render too slowly while the player waits
  if (!progress.generatingLevel) {
    startSpeedTest();
    Battle.mapContainer.visible = true;
  }
  gotoNextLiveMan(0);
}

/**
 * The steps of a frame, in order. `rehearsal.ts` runs them one at a time. After the last one, the battle checks whether
 * it is won or lost.
 */
export const frameSteps: readonly (() => void)[] = [
  showPointer,
  setQuality,
  shakeScreen,
  showBackground,
  // physics
  moveBodies,
  processContacts,
  // the player's commands, and the camera
  updateAim,
  showCrosshair,
  moveBoarding,
  commandArmy,
  scrollByPointer,
  seekNextUnit,
  updateView,
  // units, enemies, blocks and shots
  updateTiles,
  // the player's click, and the shots that the player has requested
  clickOrHover,
  // the picture
  showWayBack,
  updateHint,
  scrollBackground,
  updateMiniMap,
  updateBaddiePointers,
  updateFireballs,
  refreshHUD,
  refreshCounters,
  updateParticles,
  updateSpecialWeaponButtons,
  Zapper.update,
  // preparing the next frame
  forgetDeadBaddies,
  cullDropShip,
  updateExplosionQueue,
];
function setQuality(): void {
  const { stage } = screen.battleScreen.gameContainer;
  if (stage) Options.setStageQuality(stage, 'battle');
}
/** Shakes the screen after explosions, unless the quality is low or the battle runs without a screen. */
function shakeScreen(): void {
  if (!screen.battleScreen.gameContainer.stage) return;
  ScreenShaker.screenShakeOn = Options.qualitySetting !== Options.LOW;
  ScreenShaker.update();
}
function updateTiles(): void {
  const { staticObjects, dynamicObjects } = tiles;
  for (let i = staticObjects.length - 1; i >= 0; i--) staticObjects[i]?.update();
  for (let i = dynamicObjects.length - 1; i >= 0; i--) updateTile(dynamicObjects[i]!, i);
  blockQueues.toFree.update(freeBlock);
  blockQueues.toBreak.update(breakBlock);
}
const freeBlock = (block: CrackableBlock): void => block.free();
function breakBlock(block: CrackableBlock): void {
  if (block.breakApart()) createGems(block.type.gems, block.x, block.y + block.yOff);
}
/** Updates or removes a tile of `dynamicObjects`. `index` is its place in this list. */
function updateTile(tile: Tile, index: number): void {
  if (tile.lastFrameContacts.length) tile.lastFrameContacts = [];
  if (!tile.destroyed) tile.update();
  if (tile.behaviours && !tile.destroyed) for (const behaviour of tile.behaviours) behaviour.update();
  if (tile.destroyed) removeTile(index);
  else if (isBeyondMap(tile) || isInsideGround(tile)) {
    if (tile.kind === 'unit' || tile.kind === 'object') tile.lose();
    removeTile(index);
  }
}
function isBeyondMap({ x, y }: Tile): boolean {
  return x < -MARGIN || x > Battle.MAPPIXELWIDTH + MARGIN || y > Battle.MAPPIXELHEIGHT + MARGIN;
}
/**
 * Returns true for an object that was pushed into solid ground. Inner blocks of the ground have no bodies, so nothing
 * would push the object out again.
 */
function isInsideGround({ kind, x, y }: Tile): boolean {
  if (kind !== 'object') return false;
  const ground = blockGrid.at(SOLID, Math.floor(x / Config.GRIDSIZE), Math.floor(y / Config.GRIDSIZE));
  return ground !== null && !ground.box2dBody;
}
function updateParticles(): void {
  if (!Options.particles) {
    ParticleSystem.hideLayers();
    return;
  }
  ParticleSystem.showLayers();
  ParticleSystem.updateParticles(Battle.mapContainer.x, Battle.mapContainer.y, timing.isSlow);
}
/** Removes the drop ship from the display list while it is out of view, because its animation is large. */
function cullDropShip(): void {
  const ship = Battle.dropshipGraphic;
  if (!ship) return;
  const isSeen = isBoxInView(ship.x, ship.y, SHIP_BOUNDS);
  if (isSeen && !ship.parent) Battle.layers.front.addChild(ship);
  else if (!isSeen) ship.parent?.removeChild(ship);
}

/**
 * Called when a battle that is won ends. Its rewards are only paid and saved then. So it ends at once if it is paused,
 * because the player may leave during a pause, or the system may close the app.
 */
function win(): End {
  deselectAllUnits();
  cancelAirStrike();
  return 'won';
}
/** Returns how the battle has ended. Null: it goes on, or the result screen must still wait. */
function checkEnd(): End {
  if (results.levelCompleted) {
    cheer();
    return countDownToReport() ? win() : null;
  }
  checkVictory();
  return !results.levelCompleted && isArmyLost() && countDownToReport() ? 'lost' : null;
}
