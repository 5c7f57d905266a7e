import { define, type int } from '../../kernel/asc';
import { Config } from '../general/Config';
import { UnitConfig, type UnitType } from '../tables/UnitConfig';
import { ArmyUnit, type UnitRecord } from './ArmyUnit';
import { completeCampaign, GOLD, newCampaign, type SlotRecord, START_CASH } from './slotRecord';
import { submitAchievement } from './statistics';

/** The amount that each rank adds to the price for which a unit can be sold. */
const SALE_VALUE_OF_RANK = 50;

type Played<T> = T extends readonly UnitRecord[] ? readonly ArmyUnit[] : T;
/** A campaign while it is played: the members of its record, with the units as objects. */
type Campaign = { -readonly [K in keyof Omit<SlotRecord, 'totalScore'>]: Played<SlotRecord[K]> };
/** Until a saved campaign is loaded, this one has no units. */
let campaign: Campaign = played(completeCampaign({ currentArmy: [] }));

/** The counters in `GameState.campaign` of what players buy for use in battle. */
export type WareCounter = 'airStrikes' | 'nepalmStrikes' | 'medics' | 'mechanics';

/** The state of the campaign that is being played. */
export class GameState {
  static readonly MAXUNITS: int = 12;
  static readonly MAXLEVELUNITS: int = 5;
  /** The price of a promotion is this amount for each point of health that it adds. */
  static readonly UPGRADECOST = 250;
  static readonly GEMCASHVALUE = 100;
  static readonly STARSCORE = 10; // points for a gem
  static readonly BADDIESCORE = 10; // points for a kill, multiplied by the enemy's initial health and the combo
  static readonly ALLVIPSSAVEDBONUS = 1000; // points for every victory
  static readonly NOCIVDEATHSBONUS = 1000; // points for a victory in which no civilian died
  static readonly ALLSTARSBONUS = 250; // points for a victory in which no unit died

  /** Only methods of this class change the campaign, and only methods of `ArmyUnit` its units. */
  static get campaign(): Readonly<Campaign> {
    return campaign;
  }
  /** The number of the first level that isn't won yet. Greater than `NUMBEROFLEVELS` if all are won. */
  static get nextLevel(): int {
    return campaign.levelResults.indexOf(0) + 1;
  }

  static get isArmyFull(): boolean {
    return campaign.currentArmy.length >= GameState.MAXUNITS;
  }
  /** Buys a unit of the type at `index` of `ALLUNITS`. Returns false if there is too little cash or the army is full. */
  static buyUnit(index: int): boolean {
    const cost = UnitConfig.ALLUNITS[index]?.cost ?? Number.POSITIVE_INFINITY;
    if (GameState.isArmyFull || !GameState.pay(cost)) return false;
    GameState.addUnit(new ArmyUnit(index + 1));
    return true;
  }
  /** Adds a unit to the army, unless it is full. */
  static addUnit(unit: ArmyUnit): void {
    if (!GameState.isArmyFull) campaign.currentArmy = [...campaign.currentArmy, unit];
  }
  static sellUnit(index: int): void {
    GameState.earn(GameState.saleValue(campaign.currentArmy[index]!));
    campaign.currentArmy = campaign.currentArmy.filter((_, i) => i !== index);
  }
  /** The price of a unit's promotion to the next rank. */
  static upgradeCost({ type, unitRank }: ArmyUnit): number {
    const healthAt = (rank: int): number => type.health * ArmyUnit.HPMULT[rank]!;
    return GameState.UPGRADECOST * (Math.ceil(healthAt(unitRank + 1)) - Math.floor(healthAt(unitRank)));
  }
  /** Promotes a unit by one rank. Returns false if it has the highest rank or there is too little cash. */
  static upgradeUnit(unit: ArmyUnit): boolean {
    if (unit.unitRank >= ArmyUnit.NUMRANKS || !GameState.pay(GameState.upgradeCost(unit))) return false;
    unit.upgrade();
    return true;
  }
  /** Buys an air strike or a medic. Returns false if there is too little cash. */
  static buyWare({ cost }: UnitType, counter: WareCounter): boolean {
    if (!GameState.pay(cost)) return false;
    campaign[counter]++;
    return true;
  }
  /** Takes an air strike or a medic from the stock. Returns false if none is left. */
  static useWare(counter: WareCounter): boolean {
    if (campaign[counter] <= 0) return false;
    campaign[counter]--;
    return true;
  }
  static earn(amount: number): void {
    campaign.cash += amount;
  }
  /** Returns false if there is too little cash. */
  private static pay(cost: number): boolean {
    if (campaign.cash < cost) return false;
    campaign.cash -= cost;
    return true;
  }
  static saleValue({ type, unitRank }: ArmyUnit): number {
    return Math.floor(type.cost / 2) + SALE_VALUE_OF_RANK * unitRank;
  }

  /** Stores the score and the medal of a level, each only if it is better than the stored one. */
  static keepBest(level: int, score: number, medal: int): void {
    const withBest = (list: readonly number[], value: number): number[] =>
      list.map((best, i) => (i === level - 1 ? Math.max(best, value) : best));
    if (score > (campaign.levelScores[level - 1] ?? 0)) campaign.scoreChanged = true;
    campaign.levelScores = withBest(campaign.levelScores, score);
    campaign.levelResults = withBest(campaign.levelResults, medal);
  }
  /** Called when the player has submitted the total score. It can be submitted again once it has changed. */
  static markScoreSubmitted(): void {
    campaign.scoreChanged = false;
  }

  /** Restores the full health of all units of the army, even of dead ones. */
  static restoreAllUnitsHealth(): void {
    for (const unit of campaign.currentArmy) unit.heal();
  }
  /** Moves dead units from the army to `deadUnits`, in reverse order. */
  static removeDeadUnits(): void {
    const army = campaign.currentArmy;
    campaign.deadUnits = [...campaign.deadUnits, ...army.filter(({ isAlive }) => !isAlive).reverse()];
    campaign.currentArmy = army.filter(({ isAlive }) => isAlive);
    for (const unit of campaign.deadUnits) unit.creditCombo(); // older saved games may lack this
    GameState.validateArmy();
  }
  /**
   * Adds a free unit if the player can neither win a battle nor buy a unit that can. Units that blow themselves up
   * can't win alone, so they don't count.
   */
  static validateArmy(): void {
    const { currentArmy, cash } = campaign;
    const canFight = currentArmy.some(({ type }) => type.ammo.attack !== 'selfDestruct');
    if (canFight || GameState.isArmyFull || cash > UnitConfig.RIFLEMEN.cost) return;
    if (!currentArmy.length) campaign.cash = START_CASH;
    GameState.addUnit(new ArmyUnit(1));
  }
  static resetGameState(): void {
    GameState.regenerateGameState(newCampaign());
  }
  static generateSaveData(): SlotRecord {
    return {
      ...campaign,
      totalScore: GameState.getTotalScore(),
      currentArmy: campaign.currentArmy.map((unit) => unit.generateSaveData()),
      deadUnits: campaign.deadUnits.map((unit) => unit.generateSaveData()),
    };
  }
  static regenerateGameState(record: SlotRecord): void {
    campaign = played(record);
  }
  static getTotalScore(): number {
    return campaign.levelScores.reduce((sum, score) => sum + score, 0);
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
  static {
    define(this, 'com.brindlewick.buildingDestructor::GameState');
  }
}

/** Returns the number of levels won with this medal or a better one. */
const levelsWith = (medal: int): int =>
  campaign.levelResults.slice(0, Config.NUMBEROFLEVELS).filter((result) => result >= medal).length;

/** Returns a campaign that can be played. All members of the record are kept, also those of other versions. */
function played(record: SlotRecord): Campaign {
  return {
    ...record,
    currentArmy: record.currentArmy.map(ArmyUnit.regenerateFromSaveData),
    deadUnits: record.deadUnits.map(ArmyUnit.regenerateFromSaveData),
  };
}
