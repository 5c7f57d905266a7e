// A scripted player for a new campaign. From the loading screen on, it only uses what players have: buttons, keys and
// the mouse.

import { Battle } from '../../src/game/battlefield/battleState';
import type { Tile } from '../../src/game/box2dTiles/Tile';
import { tiles } from '../../src/game/box2dTiles/tileLists';
import type { ArmyUnitInPlay } from '../../src/game/buildingDestructor/ArmyUnitInPlay';
import { grouping } from '../../src/game/buildingDestructor/command';
import { isStarted } from '../../src/game/buildingDestructor/phase';
import { results } from '../../src/game/buildingDestructor/scoring';
import { selection } from '../../src/game/buildingDestructor/selection';
import { ArmyUnit } from '../../src/game/campaign/ArmyUnit';
import { GameState } from '../../src/game/campaign/GameState';
import { Controller } from '../../src/game/game/Controller';
import { chance } from '../../src/game/general/chance';
import { Key } from '../../src/game/general/Key';
import { GamePanel } from '../../src/game/panels/GamePanel';
import { UnitConfig, type UnitType } from '../../src/game/tables/UnitConfig';
import type { DisplayObject, MovieClip, TextField } from '../../src/playerglobal/flash';
import { EXACT, luck, withAimError } from './aim';
import { FRAME_RATE, type Hands } from './hands';
import { Soldier } from './soldier';

export interface Attempt {
  level: number;
  end: 'won' | 'lost' | 'stuck';
  /** The duration of the battle, in seconds of game time. */
  seconds: number;
  /** The player's money before and after the battle. */
  cash: readonly [number, number];
  /** The medal that the player has won, from 0 (none) to 3 (gold). */
  medal: number;
  /** The number of the player's units that have died. */
  fallen: number;
  /** The army before the battle: the numbers of each unit's type and rank, such as "1.3 2.0" for two units. */
  army: string;
  /** The map of a battle that got stuck; otherwise empty. */
  map: string;
}
/** A battle that takes longer than this number of frames counts as stuck. */
const LONGEST = 10 * 60 * FRAME_RATE;
/** Frames between two clicks. */
const CLICK = 4;
/** The player waits at most this number of frames for a screen. */
const ENOUGH_TIME = 400;
/** One medic is bought for this number of units. */
const SQUAD = 2;
/** An army of this size is promoted to the highest rank before it grows further. */
export const FULL_ARMY = 8;
/** The rank up to which units are promoted while the army has fewer than `FULL_ARMY` units. */
const GOOD_RANK = 3;
const { ALLUNITS, RIFLEMEN, BAZOOKAMEN, MEDICTRUCK } = UnitConfig;
/** The types of units that a careless player buys: all that the shop offers, except for those that blow themselves up. */
const ON_SALE = ALLUNITS.filter(({ icon, ammo }) => typeof icon === 'string' && ammo.attack !== 'selfDestruct');
/**
 * How often the player teleports the other units to the selected one, in frames. He only does so if one of them is
 * `LEFT_BEHIND` pixels away and no danger is within `SAFE` pixels.
 */
const FETCH = 5 * FRAME_RATE;
const LEFT_BEHIND = 1000;
const SAFE = 500;
/** The damage of the enemies' hardest hits. */
const HIT = 3.5;
/** After this number of presses without effect, the player gives up on a button. */
const MOST_PRESSES = 12;
const SECOND = FRAME_RATE;
/** Seeds are below this number. */
const SEEDS = 2 ** 32;

/** Returns true if other units are far behind and there is no danger near this one. */
function isTimeToFetch({ x, y }: ArmyUnitInPlay): boolean {
  const isDangerous = (tile: Tile): boolean =>
    tile.kind === 'object' &&
    (tile.isBaddie() || tile.type.class === 'explosive') &&
    tile.isAlive &&
    Math.hypot(tile.x - x, tile.y - y) < SAFE;
  return (
    tiles.levelUnits.some((unit) => unit.armyUnitStat.currentHealth > 0 && Math.abs(unit.x - x) > LEFT_BEHIND) &&
    !tiles.dynamicObjects.some(isDangerous)
  );
}
/** Returns true if the battle has been won or lost. */
const isDecided = (): boolean =>
  GamePanel.current?.isOpen === true &&
  ['gameover', 'levelcomplete'].includes(GamePanel.current?.panelContent.currentLabel ?? '');
/** Returns true if one more hit may kill the unit. */
const isNearDeath = ({ armyUnitStat: { currentHealth, hp } }: ArmyUnitInPlay): boolean =>
  currentHealth <= Math.min(HIT, hp / 2);

export class Player {
  aim = EXACT;
  /** If true, the player buys at random, never withdraws injured units, and leaves gems. */
  isCareless = false;
  /** The codes of the keys that the player holds. */
  readonly #held = new Set<number>();
  constructor(readonly hands: Hands) {}

  /** Returns the descendant with this name or class. */
  #search(clip: MovieClip, name: string): MovieClip | undefined {
    const children = Array.from({ length: clip.numChildren ?? 0 }, (_, i) => clip.getChildAt(i) as MovieClip);
    const isMeant = (o: DisplayObject): boolean => o.name === name || String(o.constructor) === `[class ${name}]`;
    for (const child of children) if (isMeant(child)) return child;
    for (const child of children) {
      const found = this.#search(child, name);
      if (found) return found;
    }
    return undefined;
  }
  /** Finds a clip. `path`: names of clips from the outside in, separated by spaces. */
  find(path: string): MovieClip | undefined {
    let clip: MovieClip | undefined = this.hands.root();
    for (const name of path.split(' ')) clip = clip && this.#search(clip, name);
    return clip;
  }
  async press(path: string): Promise<void> {
    const button = this.find(path);
    if (!button) throw new Error(`There is no ${path} on the screen ${this.hands.root().currentLabel}`);
    await this.hands.press(button);
    await this.hands.frames(1);
  }
  /** Presses a button until `isSo` returns true. A press has no effect while the button moves or is covered. */
  async pressUntil(path: string, isSo: () => boolean): Promise<void> {
    for (let i = 0; i < MOST_PRESSES && !isSo(); i++) {
      if (this.find(path)) await this.press(path);
      for (let frame = 0; frame < SECOND && !isSo(); frame++) await this.hands.frames(1);
    }
  }
  async until(what: string, isSo: () => boolean): Promise<void> {
    for (let i = 0; i < ENOUGH_TIME; i++) {
      if (isSo()) return;
      await this.hands.frames(1);
    }
    throw new Error(`Nothing leads to this: ${what}`);
  }
  screen(label: string): Promise<void> {
    return this.until(label, () => this.hands.root().currentLabel === label);
  }

  /** Starts a new campaign and opens the set-up of the first level. */
  async begin(): Promise<void> {
    const { root } = this.hands;
    await this.screen('loader');
    await this.pressUntil('loader', () => root().currentLabel !== 'loader');
    await this.screen('menu');
    await this.pressUntil('playButton', () => root().popup?.currentLabel === 'chooseSlot');
    await this.press('popup selectSlotButton');
    await this.screen('levelSelect');
    await this.hands.frames(20);
    await this.press('l1');
    await this.screen('levelSetUp');
    await this.hands.frames(20);
  }

  /** Changes from the set-up screen of one level to that of another, which must be unlocked. */
  async goTo(level: number): Promise<void> {
    await this.#closeBriefing();
    await this.press('selectAnotherLevel_button');
    await this.screen('levelSelect');
    await this.hands.frames(SECOND);
    await this.press(`l${level}`);
    await this.screen('levelSetUp');
    await this.hands.frames(SECOND);
  }

  /** Closes the briefing, which covers the buttons of the set-up. */
  #closeBriefing(): Promise<void> {
    return this.pressUntil('popup ok_briefing_button', () => this.hands.root().popup?.currentLabel === 'off');
  }
  /** Buys until there is nothing more to buy. */
  async shop(): Promise<void> {
    await this.#closeBriefing();
    while (await this.#buy());
  }
  /** Buys the next thing that the player wants and can pay. Returns false if there is none. */
  async #buy(): Promise<boolean> {
    const { currentArmy: army, cash, medics } = GameState.campaign;
    const canPay = ({ cost }: UnitType): boolean => cost <= cash;
    const hire = async (type: UnitType): Promise<void> => {
      await this.press(`t${army.length + 1} unitSlot_button`);
      await this.press(`b${ALLUNITS.indexOf(type) + 1} buy_a_unit_button`);
    };
    const [lowest] = army
      .map(({ unitRank: rank }, i) => ({ rank, slot: `t${i + 1}` }))
      .filter(({ rank }) => rank < (army.length < FULL_ARMY ? GOOD_RANK : ArmyUnit.NUMRANKS))
      .sort((one, other) => one.rank - other.rank);
    const price = lowest && (this.find(`${lowest.slot} upgradeButton price`) as unknown as TextField | undefined);
    const promote = (): Promise<void> => this.press(`${lowest?.slot} upgradeButton addStarButton`);
    const callMedic = async (): Promise<void> => {
      await this.press('medic addStarButton');
      await this.press('popup medic');
    };
    if (this.isCareless) {
      const types = ON_SALE.filter(canPay);
      const wishes: (() => Promise<void>)[] = [];
      if (canPay(MEDICTRUCK)) wishes.push(callMedic);
      if (price && Number(price.text.slice(1)) <= cash) wishes.push(promote);
      if (types.length && army.length < GameState.MAXUNITS) wishes.push(() => hire(types[luck.below(types.length)]!));
      const wish = wishes[luck.below(wishes.length)];
      await wish?.();
      return wish !== undefined;
    }
    if (medics < Math.floor(army.length / SQUAD) && canPay(MEDICTRUCK)) await callMedic();
    else if (army.length >= 3 && canPay(BAZOOKAMEN) && !army.some(({ type }) => type === BAZOOKAMEN))
      await hire(BAZOOKAMEN);
    else if (price && 2 * Number(price.text.slice(1)) <= cash) await promote();
    else if (army.length < (lowest ? FULL_ARMY : GameState.MAXUNITS) && canPay(RIFLEMEN)) await hire(RIFLEMEN);
    else return false;
    return true;
  }

  /**
   * Plays a level from its set-up screen to the next one. The units move one after the other or, if `together`, as a
   * group.
   */
  async playLevel(together = false): Promise<Attempt> {
    const level = Controller.main.level;
    const cash = GameState.campaign.cash;
    const army = GameState.campaign.currentArmy.map(({ unitType, unitRank }) => `${unitType}.${unitRank}`).join(' ');
    chance.seed(luck.below(SEEDS)); // so that the battle doesn't depend on the effects of earlier ones
    await this.press('startnextmission_button');
    await this.screen('theGame');
    await this.pressUntil('start_real', isStarted);
    await this.until('the ship on the ground', () => {
      const ship = Battle.dropshipGraphic;
      return ship !== null && ship.currentFrame === ship.totalFrames;
    });
    const soldier = new Soldier(this.aim.reaction, !this.isCareless);
    const frames = await this.#fight(soldier, together);
    const isOver = isDecided();
    const isWon = results.levelCompleted;
    const unit = selection.unit;
    const map = !isOver && unit ? soldier.draw(unit) : '';
    if (isOver) await this.hands.frames(30);
    const fallen = tiles.levelUnits.filter(({ armyUnitStat }) => armyUnitStat.currentHealth <= 0).length;
    const medal = isWon ? (GameState.campaign.levelResults[level - 1] ?? 0) : 0;
    const after = GameState.campaign.cash;
    if (isWon) {
      await this.press('nextLevelButton'); // the first press only shows the whole text of the report
      await this.press('nextLevelButton');
    } else if (isOver) await this.press('retryLevelButton__r');
    else {
      await this.press('abort');
      await this.hands.frames(30);
      await this.press('confirmRetreat');
    }
    await this.until('the next set-up', () => this.hands.root().currentLabel !== 'theGame');
    await this.hands.frames(20);
    return {
      level,
      end: isWon ? 'won' : isOver ? 'lost' : 'stuck',
      seconds: Math.round(frames / FRAME_RATE),
      cash: [cash, after],
      medal,
      fallen,
      army,
      map,
    };
  }
  /** Plays until the battle is decided or stuck. Returns the number of frames. */
  async #fight(soldier: Soldier, together: boolean): Promise<number> {
    let frame = 0;
    for (; frame < LONGEST && !isDecided(); frame++) {
      if (GamePanel.current?.isOpen) {
        await this.press('deployingUnits'); // closes the panel that opens when a unit touches the ship
        await this.hands.frames(SECOND);
        continue;
      }
      const { unit } = selection;
      if (unit && unit.armyUnitStat.currentHealth > 0 && !unit.deploying) {
        this.#hold(Key.EQUAL, false);
        if (isNearDeath(unit) && (await this.#save(unit))) continue;
        this.#command(soldier, unit, frame, together);
      } else await this.#selectUnit(frame);
      await this.hands.frames(1);
    }
    this.#release();
    return frame;
  }
  #hold(code: number, isDown: boolean): void {
    if (this.#held.has(code) === isDown) return;
    this.hands.key(code, isDown);
    if (isDown) this.#held.add(code);
    else this.#held.delete(code);
  }
  #release(): void {
    for (const code of [...this.#held]) this.#hold(code, false);
    this.hands.button(false);
  }
  #command(soldier: Soldier, unit: ArmyUnitInPlay, frame: number, together: boolean): void {
    const { walk, jumps, fires, isDone, aim } = soldier.command(unit);
    if (isDone) this.#hold(Key.EQUAL, true);
    this.#hold(Key.G, together && frame % 4 === 0 && !grouping.forceFire && tiles.levelUnits.length > 1);
    this.#hold(Key.T, frame % FETCH === 0 && isTimeToFetch(unit));
    this.#hold(Key.A, walk < 0);
    this.#hold(Key.D, walk > 0);
    this.#hold(Key.W, jumps);
    if (!this.aim.error || frame % CLICK === 0) this.#pointTo(unit, withAimError(unit, aim, this.aim));
    if (frame % CLICK === 0 && fires) this.hands.button(true);
    else if (frame % CLICK === 1) this.hands.button(false);
  }
  /** Heals or withdraws a unit that may soon die. Returns false if neither is worth it. */
  async #save({ armyUnitStat: { hp } }: ArmyUnitInPlay): Promise<boolean> {
    const others = tiles.levelUnits.filter((other) => other.armyUnitStat.currentHealth > 0 && !isNearDeath(other));
    const isHealed = GameState.campaign.medics > 0 && others.every(({ armyUnitStat }) => armyUnitStat.hp < 2 * hp);
    if (!isHealed && (!others.length || this.isCareless)) return false;
    this.#release();
    if (isHealed) await this.press('medicButton');
    else await this.#retire();
    return true;
  }
  /** Selects a unit, or deploys all if none is on the map. */
  async #selectUnit(frame: number): Promise<void> {
    for (const code of [Key.A, Key.D, Key.W]) this.#hold(code, false);
    const isThere = tiles.levelUnits.some(
      ({ armyUnitStat, deploying }) => armyUnitStat.currentHealth > 0 && !deploying,
    );
    this.#hold(Key.EQUAL, isThere && frame % 2 === 0);
    if (!tiles.levelUnits.length && frame % 60 === 0 && !results.levelCompleted) await this.#deploy();
  }
  #pointTo({ x, y }: { x: number; y: number }, aim: { x: number; y: number }): void {
    const camera = Battle.mapContainer;
    const limit = (value: number, least: number, most: number): number => Math.min(Math.max(value, least), most);
    // the mouse points towards the target, but stays inside the screen
    const [dx, dy] = [aim.x - x, aim.y - y];
    const [sx, sy] = [x + camera.x, y + camera.y];
    const along = Math.min(
      1,
      dx ? (dx > 0 ? 605 - sx : sx - 35) / Math.abs(dx) : 1,
      dy ? (dy > 0 ? 415 - sy : sy - 35) / Math.abs(dy) : 1,
    );
    const part = limit(along, 0.05, 1);
    this.hands.point(limit(sx + dx * part, 31, 609), limit(sy + dy * part, 31, 419));
  }
  /** Withdraws the selected unit, so that it survives. */
  async #retire(): Promise<void> {
    for (const button of [this.find('grouping')?.visible ? 'grouping' : 'grouping_mob', 'retire_button']) {
      await this.press(button);
      await this.hands.frames(SECOND);
      if (isDecided()) return; // opening a panel ends a battle that is already won
    }
    await this.press('retireYes');
    await this.hands.frames(SECOND);
  }
  /** Deploys all units from the ship. */
  async #deploy(): Promise<void> {
    const { hands } = this;
    const area = Battle.dropshipGraphic?.clickArea;
    if (!area) return;
    const { x, y, width, height } = area.getBounds(hands.root());
    hands.point(x + width / 2, y + height / 2);
    await hands.frames(1);
    hands.button(true);
    await hands.frames(1);
    hands.button(false);
    await hands.frames(25);
    if (GamePanel.current?.isOpen) await this.press('deployAllButton');
    await hands.frames(60);
  }
}
