// Counts the points, kills, deaths and stars of a level, and decides when it is won.
import type { int } from '../../kernel/asc';
import { addPointsFloater } from '../battlefield/effects';
import { tiles } from '../box2dTiles/tileLists';
import { GameState } from '../campaign/GameState';
import { START } from '../general/labels';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { SoundController } from '../sound/SoundController';
import type { AmmoType } from '../tables/UnitConfig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { FragileBlock } from './FragileBlock';
import { announce, write } from './hud';
import type { Enemy } from './objects/Enemy';
import { selection } from './selection';

/** Number of frames between the end of the fight and the result screen. */
export const LAST_FRAMES = 120;

const state = perBattle(() => ({
  // what there is in the level
  /** Enemies that hatch during the battle don't count. */
  levelBaddies: 0,
  levelCivilians: 0,
  /** The number of hostages. */
  levelVIPs: 0,

  // what the player has done
  levelScore: 0,
  levelStars: 0,
  levelBaddiesKilled: 0,
  levelCivilianDeaths: 0,
  civsEvacuated: 0,
  levelVIPsKills: 0,
  /** What the ammunition of the player's shots has cost. */
  levelAmmoCost: 0,
  /** The number of enemies killed since the player last fired a weapon. */
  combo: 0,
  /** The latest combo of more than one kill. */
  lastCombo: 0,
  /** True once all enemies are dead and all people are rescued or dead. */
  levelCompleted: false,
  /** Number of frames until the result screen opens. */
  levelCompleteDelay: LAST_FRAMES,
}));
/** What the player has achieved in this battle. Only the functions of this file change it. */
export const results: Readonly<typeof state> = state;

/** Called for each object while the level is built. */
export function countObject(object: FragileBlock): void {
  if (object.isBaddie()) state.levelBaddies++;
  else if (object.type.class === 'hostage') state.levelVIPs++;
  else if (object.isPerson()) state.levelCivilians += object.type.people;
}
export function scorePoints(points: number): void {
  state.levelScore += points;
  counters.areOutdated = true;
}
/** Called when the player attacks. Ends the combo, and counts what the ammunition has cost. */
export function countAttack({ cost }: AmmoType): void {
  state.combo = 0;
  state.levelAmmoCost += cost;
}
type Cause = 'killed' | 'blewItselfUp' | 'leftMap';
/** Counts the death of an enemy or of people. Other objects don't count. */
export function countDeath(object: FragileBlock, cause: Cause): void {
  if (object.enemy) countKill(object, object.enemy, cause);
  else if (object.isPerson()) {
    if (object.type.class === 'hostage') state.levelVIPsKills++;
    else state.levelCivilianDeaths += object.type.people;
    counters.areOutdated = true;
  }
}
/**
 * The level can't be won before all enemies have been counted that were there at its beginning. Enemies from nests don't
 * count: instead, their nest can release another one, unless they have left the map.
 */
function countKill(object: FragileBlock, { spawnedFrom, killer }: Enemy, cause: Cause): void {
  if (spawnedFrom) {
    if (cause !== 'leftMap') spawnedFrom.noticeDeath();
    return;
  }
  state.levelBaddiesKilled++;
  counters.areOutdated = true;
  if (cause !== 'killed') return;
  baddieKilled(killer);
  const points = GameState.BADDIESCORE * object.type.health * state.combo;
  scorePoints(points);
  addPointsFloater(object.x, object.y, points);
  object.releaseGems();
}
/** Increases the combo, and credits the kill of an enemy to the unit `killer`. Null: to the selected unit. */
export function baddieKilled(killer: ArmyUnitInPlay | null = null): void {
  state.combo++;
  if (state.combo > 1) {
    state.lastCombo = state.combo;
    screen.battleScreen.comboMessage.gotoAndPlay(START);
    SoundController.playSound('award');
  }
  const isClear = state.levelBaddiesKilled === state.levelBaddies;
  if (isClear && state.levelCivilianDeaths + state.civsEvacuated < state.levelCivilians) announce('areaClear');
  (killer ?? selection.unit)?.armyUnitStat.creditKill(state.combo);
}
/** Counts rescued people, and credits them to the selected unit. */
export function countRescue(people: int): void {
  state.civsEvacuated += people;
  counters.areOutdated = true;
  selection.unit?.armyUnitStat.creditRescue(people);
}
export function starCollected(): void {
  state.levelStars++;
  scorePoints(GameState.STARSCORE);
  selection.unit?.armyUnitStat.creditGem();
}
/** Updates `levelCompleted`. Called once a frame until the level is won. */
export function checkVictory(): void {
  state.levelCompleted =
    state.levelBaddiesKilled === state.levelBaddies &&
    state.levelCivilianDeaths + state.civsEvacuated === state.levelCivilians &&
    !tiles.levelBadUnits.some(({ isAlive }) => isAlive);
}
/** Called once a frame after the end of the fight. Returns true when the result screen must open. */
export function countDownToReport(): boolean {
  state.levelCompleteDelay--;
  return state.levelCompleteDelay <= 0;
}

const counters = perBattle(() => ({ areOutdated: true }));
/** Shows the results at the edge of the screen if they have changed. Called once a frame. */
export function refreshCounters(): void {
  if (!counters.areOutdated) return;
  counters.areOutdated = false;
  const { battleScreen } = screen;
  const { civsEvacuated, levelCivilians, levelCivilianDeaths, levelBaddiesKilled, levelBaddies } = state;
  write(battleScreen.levelScore, state.levelScore);
  write(battleScreen.levelStars, state.levelStars);
  write(battleScreen.levelCivs, `${civsEvacuated}/${levelCivilians}`);
  write(battleScreen.levelBaddies, `${levelBaddiesKilled}/${levelBaddies}`);
  write(battleScreen.civIcon.deathCount, levelCivilianDeaths);
  if (civsEvacuated === levelCivilians) battleScreen.civIcon.gotoAndStop('freed');
  else if (levelCivilianDeaths > 0) battleScreen.civIcon.gotoAndStop('died');
}
