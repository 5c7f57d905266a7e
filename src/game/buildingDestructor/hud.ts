// The counters, messages and buttons around the battlefield.
import type { Pages } from 'film-clips';
import type { int } from '../../kernel/asc';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { tiles } from '../box2dTiles/tileLists';
import type { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { START } from '../general/labels';
import { perBattle } from '../general/perBattle';
import { type Stock, screen, type UnitInfo } from '../general/screen';
import { SoundController } from '../sound/SoundController';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { selection } from './selection';

/** Shows a message at the top of the battle. */
export function announce(message: keyof Pages['AREACLEARMESS_3142']): void {
  const banner = screen.battleScreen.areaClearMess;
  banner.gotoAndPlay(START);
  banner.mess.gotoAndStop(message);
}

export function write(field: TextField | null, value: string | number): void {
  if (field) field.text = String(value);
}
/** Shows a unit's name, rank and health above it. */
export function showUnitInfo(info: UnitInfo, { clip, armyUnitStat }: ArmyUnitInPlay): void {
  if (!clip) return;
  const { unitRank, currentHealth, hp } = armyUnitStat;
  info.visible = true;
  info.x = clip.x + Battle.mapContainer.x;
  info.y = clip.y + Battle.mapContainer.y - clip.unitSelectArea.height - 10;
  write(info.unitname, armyUnitStat.title);
  info.rank.gotoAndStop(unitRank + 1);
  info.healthbar.barfill.scaleX = currentHealth / hp;
}

/** An animation that shows the name of a fallen unit. It stays on its empty first frame while it isn't needed. */
type Farewell = MovieClip & { readonly who: { readonly icon: MovieClip; readonly unitName: TextField } };
/** Returns how long the animation has been playing, in frames. Infinite: it isn't playing, so it can be used. */
const currentAge = ({ currentFrame }: MovieClip): number =>
  currentFrame === 1 ? Number.POSITIVE_INFINITY : currentFrame;
/** Shows the name of a fallen unit for a while. If all animations are playing, the oldest one is reused. */
function sayFarewell(unit: ArmyUnit): void {
  SoundController.playSound('farewell');
  const places = screen.battleScreen.farewells;
  if (!places.numChildren) return; // the battle runs without a screen
  let farewell = places.getChildAt(0) as Farewell;
  for (let i = 1; i < places.numChildren; i++) {
    const other = places.getChildAt(i) as Farewell;
    if (currentAge(other) > currentAge(farewell)) farewell = other;
  }
  farewell.gotoAndPlay(START);
  farewell.who.icon.gotoAndStop(unit.type.icon);
  write(farewell.who.unitName, unit.title);
}

/** The dead units that the player has been told about. */
const fallen = perBattle(() => ({ units: new Set<ArmyUnitInPlay>() }));
function announceFallen(): void {
  for (const unit of tiles.levelUnits) {
    if (unit.isAlive || fallen.units.has(unit)) continue;
    fallen.units.add(unit);
    if (unit.type.ammo.attack !== 'selfDestruct') sayFarewell(unit.armyUnitStat);
  }
}

/** Called once a frame. */
export function refreshHUD(): void {
  if (selection.unit) showUnitInfo(screen.battleScreen.selectedUnitInfo, selection.unit);
  announceFallen();
}

/** The counters at the edge of the screen, in the order in which they hop when the player has won. */
const COUNTERS = ['civIcon', 'levelCivs', 'levelBaddies', 'levelStars', 'levelScore'] as const;
/**
 * Returns the vertical offset of a counter in a frame of the victory animation. Counters with a higher `number` start
 * to hop later.
 */
const hopHeight = (frame: int, number: int): number => -9 * Math.max(0, Math.sin((frame - 3 * number) / 4));
/** `frame`: the number of frames for which the victory animation has been running. */
const cheering = perBattle(() => ({ frame: 0 }));
/** Runs a frame of the victory animation, in which the counters hop one after the other. */
export function cheer(): void {
  const frame = ++cheering.frame;
  const { battleScreen } = screen;
  if (frame === 1) {
    battleScreen.areaClearMess.mess.gotoAndStop('off'); // hides the last message, which would overlap the animation
    battleScreen.cheer.gotoAndPlay(START);
  }
  for (const [number, name] of COUNTERS.entries())
    battleScreen[name].y += hopHeight(frame, number) - hopHeight(frame - 1, number);
}

// y of the buttons for special weapons
const SHOWN_Y = 2;
const HIDDEN_Y = -48;
/**
 * Updates the button of a special weapon: shows how many the player has, or moves the button off-screen if there are
 * none or if the weapon would be of no use.
 */
function showStock(button: Stock, count: number, isOfUse: boolean): void {
  write(button.numberAvailable, `x${count}`);
  button.y = count > 0 && isOfUse ? SHOWN_Y : HIDDEN_Y;
}
export function updateSpecialWeaponButtons(): void {
  const { battleScreen } = screen;
  const unit = selection.unit?.armyUnitStat;
  const isHurt = unit !== undefined && unit.currentHealth > 0 && unit.currentHealth < unit.hp;
  showStock(battleScreen.medicButton, GameState.campaign.medics, isHurt);
  showStock(battleScreen.airstrikeButton, GameState.campaign.airStrikes, true);
  showStock(battleScreen.nepalmstrikeButton, GameState.campaign.nepalmStrikes, true);
}
