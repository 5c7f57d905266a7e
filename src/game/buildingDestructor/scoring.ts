// Counts the points, kills, deaths and stars of a level.
import type { int } from '../../kernel/asc';
import { results } from '../battlefield/battleState';
import { addPointsFloater } from '../battlefield/effects';
import { GameState } from '../campaign/GameState';
import { START } from '../general/labels';
import { screen } from '../general/screen';
import { SoundController } from '../sound/SoundController';
import type { AmmoType } from '../tables/UnitConfig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { FragileBlock } from './FragileBlock';
import { announce, updateCounters } from './hud';
import type { Enemy } from './objects/Enemy';
import { selection } from './selection';

export function scorePoints(points: number): void {
  results.levelScore += points;
  updateCounters();
}
/** Called when the player attacks. Ends the combo, and counts what the ammunition has cost. */
export function countAttack({ cost }: AmmoType): void {
  results.combo = 0;
  results.levelAmmoCost += cost;
}
type Cause = 'killed' | 'blewItselfUp' | 'leftMap';
/** Counts the death of an enemy or of people. Other objects don't count. */
export function countDeath(object: FragileBlock, cause: Cause): void {
  if (object.enemy) countKill(object, object.enemy, cause);
  else if (object.isPerson()) {
    if (object.type.class === 'hostage') results.levelVIPsKills++;
    else results.levelCivilianDeaths += object.type.people;
    updateCounters();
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
  results.levelBaddiesKilled++;
  updateCounters();
  if (cause !== 'killed') return;
  baddieKilled(killer);
  const points = GameState.BADDIESCORE * object.type.health * results.combo;
  scorePoints(points);
  addPointsFloater(object.x, object.y, points);
  object.releaseGems();
}
/** Increases the combo, and credits the kill of an enemy to the unit `killer`. Null: to the selected unit. */
export function baddieKilled(killer: ArmyUnitInPlay | null = null): void {
  results.combo++;
  if (results.combo > 1) {
    results.lastCombo = results.combo;
    screen.battleScreen.comboMessage.gotoAndPlay(START);
    SoundController.playSound('award');
  }
  const isClear = results.levelBaddiesKilled === results.levelBaddies;
  if (isClear && results.levelCivilianDeaths + results.civsEvacuated < results.levelCivilians) announce('areaClear');
  (killer ?? selection.unit)?.armyUnitStat.creditKill(results.combo);
}
/** Counts rescued people, and credits them to the selected unit. */
export function countRescue(people: int): void {
  results.civsEvacuated += people;
  updateCounters();
  selection.unit?.armyUnitStat.creditRescue(people);
}
export function starCollected(): void {
  results.levelStars++;
  scorePoints(GameState.STARSCORE);
  selection.unit?.armyUnitStat.creditGem();
}
