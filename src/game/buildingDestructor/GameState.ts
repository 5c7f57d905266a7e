import { define, type int } from '../../kernel/asc';
import { Config } from '../game/Config';
import { ArmyUnit, type UnitRecord } from './ArmyUnit';
import { GOLD, LARGEST_ARMY, newCampaign, type SlotRecord, START_CASH } from './slotRecord';
import { submitAchievement } from './statistics';
import { UnitConfig } from './UnitConfig';

/** The amount that each rank adds to the price for which a unit can be sold. */
const SALE_VALUE_OF_RANK = 50;

/** The state of the campaign that is being played. */
export class GameState {
  static readonly MAXUNITS: int = LARGEST_ARMY;
  static readonly MAXLEVELUNITS: int = 5;
  static readonly STARTCASH = START_CASH;
  /** The price of a promotion is this amount for each point of health that it adds. */
  static readonly UPGRADECOST = 250;
  static readonly GEMCASHVALUE = 100;
  static readonly STARSCORE = 10; // points for a gem
  static readonly BADDIESCORE = 10; // points for a kill, multiplied by the enemy's initial health and the combo
  static readonly ALLVIPSSAVEDBONUS = 1000; // points for every victory
  static readonly NOCIVDEATHSBONUS = 1000; // points for a victory in which no civilian died
  static readonly ALLSTARSBONUS = 250; // points for a victory in which no unit died

  static cash = 0;
  static stars = 0;
  /** The best score of each level, indexed by level number - 1. */
  static levelScores: number[] = [];
  /** The medal of each level. 0: not won yet; 1 to 3: bronze, silver, gold. */
  static levelResults: int[] = [];
  /** The number of the first level that isn't won yet; 0: all are won. */
  static get __nextLevel(): int {
    return GameState.levelResults.indexOf(0) + 1;
  }
  static currentArmy: ArmyUnit[] = [];
  static deadUnits: ArmyUnit[] = [];
  static airStrikes = 0;
  static nepalmStrikes = 0;
  static medics = 0;
  static mechanics = 0;
  /** True if the total score has changed since it was last submitted. */
  static scoreChanged = false;

  /**
   * Buys a unit of the type at `index` of `ALLUNITS`. Returns false if there is too little cash or the army is full.
   * `selected`: the unit takes part in the next mission.
   */
  static buyUnit(index: int, selected = false): boolean {
    const cost = UnitConfig.ALLUNITS[index]?.cost ?? Number.POSITIVE_INFINITY;
    if (GameState.cash < cost || GameState.currentArmy.length >= GameState.MAXUNITS) return false;
    GameState.cash -= cost;
    GameState.recruit(index + 1).selectedForNextLevel = selected;
    return true;
  }
  static sellUnit(index: int): void {
    GameState.cash += GameState.__saleValue(GameState.currentArmy[index] as ArmyUnit);
    GameState.removeUnit(index);
  }
  static removeUnit(index: int): void {
    GameState.currentArmy.splice(index, 1);
  }
  /** Moves dead units from the army to `deadUnits`, in reverse order. */
  static removeDeadUnits(): void {
    const army = GameState.currentArmy;
    const isDead = (unit: ArmyUnit): boolean => unit.currentHealth <= 0;
    GameState.deadUnits.push(...army.filter(isDead).reverse());
    GameState.currentArmy = army.filter((unit) => !isDead(unit));
    GameState.validateArmy();
  }
  /**
   * Adds a free unit if the player can neither win a battle nor buy a unit that can. Units that blow themselves up
   * can't win alone, so they don't count.
   */
  static validateArmy(): void {
    const { currentArmy, cash, MAXUNITS } = GameState;
    const canFight =
      currentArmy.some(({ type }) => type.ammo.attack !== 'selfDestruct') || currentArmy.length === MAXUNITS;
    if (canFight || cash > UnitConfig.RIFLEMEN.cost) return;
    if (!currentArmy.length) GameState.cash = GameState.STARTCASH;
    GameState.recruit(1);
  }
  static resetGameState(): void {
    GameState.regenerateGameState(newCampaign());
  }
  static generateSaveData(): SlotRecord {
    return {
      cash: GameState.cash,
      levelScores: [...GameState.levelScores],
      levelResults: [...GameState.levelResults],
      totalScore: GameState.getTotalScore(),
      scoreChanged: GameState.scoreChanged,
      stars: GameState.stars,
      currentArmy: GameState.currentArmy.map((unit) => unit.generateSaveData()),
      deadUnits: GameState.deadUnits.map((unit) => unit.generateSaveData()),
      airStrikes: GameState.airStrikes,
      nepalmStrikes: GameState.nepalmStrikes,
      medics: GameState.medics,
      mechanics: GameState.mechanics,
    };
  }
  static regenerateGameState(record: SlotRecord): void {
    GameState.cash = record.cash;
    GameState.levelScores = [...record.levelScores];
    GameState.levelResults = [...record.levelResults];
    GameState.scoreChanged = record.scoreChanged;
    GameState.stars = record.stars;
    GameState.currentArmy = record.currentArmy.map(unitOf);
    GameState.deadUnits = record.deadUnits.map(unitOf);
    GameState.airStrikes = record.airStrikes;
    GameState.nepalmStrikes = record.nepalmStrikes;
    GameState.medics = record.medics;
    GameState.mechanics = record.mechanics;
  }
  static getTotalScore(): number {
    return GameState.levelScores.reduce((sum, score) => sum + score, 0);
  }
  static getLevelsCompletedCount(): int {
    return levelsWith(1);
  }
  /** Returns 1 if there are levels to win, 2 if all are won, and 3 if all are won with gold. */
  static getEnding(): int {
    if (levelsWith(1) < Config.NUMBEROFLEVELS) return 1;
    return levelsWith(GOLD) < Config.NUMBEROFLEVELS ? 2 : 3;
  }
  /** Called when the screen after the last mission opens. */
  static submitEnding(): void {
    if (GameState.getEnding() > 1) submitAchievement('completed');
    GameState.resubAllGold();
  }
  static resubAllGold(): void {
    if (GameState.getEnding() === 3) submitAchievement('allgold');
  }

  private static recruit(type: int): ArmyUnit {
    const unit = recruit(type);
    GameState.currentArmy.push(unit);
    return unit;
  }
  static __saleValue({ type, unitRank }: ArmyUnit): number {
    return Math.floor(type.cost / 2) + SALE_VALUE_OF_RANK * unitRank;
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::GameState');
  }
}

/** Returns the number of levels won with this medal or a better one. */
const levelsWith = (medal: int): int =>
  GameState.levelResults.slice(0, Config.NUMBEROFLEVELS).filter((result) => result >= medal).length;

function recruit(type: int): ArmyUnit {
  const unit = new ArmyUnit();
  unit.initArmyUnit(type);
  return unit;
}
function unitOf(record: UnitRecord): ArmyUnit {
  const unit = new ArmyUnit();
  unit.regenerateFromSaveData(record);
  return unit;
}
