import { define, int, type uint } from '../../kernel/asc';
import { chance } from '../chance';
import { type Check, isFlag, isNumber, isRecord, isText, isWhole, soundPart } from '../checks';
import { UnitConfig, type UnitRow } from './UnitConfig';
import { defaultNames, girlNames } from './unitNames';

const SPY = 19;
const HIGHEST_RANK = 6;

/** What saved games hold of a unit, in this order, and what it is made when it is read. */
const SAVED = {
  hp: Number,
  currentHealth: Number,
  resurrecting: Boolean,
  unitType: int,
  unitRank: Number,
  experience: Number,
  name: String,
  selectedForNextLevel: Boolean,
  missions: int,
  starsCollected: int,
  kills: int,
  bestCombo: int,
  VIPsSaved: int,
  CIVsSaved: int,
};
export type UnitRecord = Readonly<Pick<ArmyUnit, keyof typeof SAVED>>;

function recordOf(unit: Partial<UnitRecord>): UnitRecord {
  const record: Record<string, unknown> = {};
  for (const [key, type] of Object.entries(SAVED)) if (key in unit) record[key] = type(unit[key as keyof UnitRecord]);
  return record as unknown as UnitRecord;
}
/** The one that the type's empty value passes. */
const checkOf = (type: () => unknown): Check => [isFlag, isText].find((check) => check(type())) ?? isNumber;
const CHECKS: Readonly<Record<string, Check>> = {
  ...Object.fromEntries(Object.entries(SAVED).map(([key, type]) => [key, checkOf(type)])),
  unitType: isWhole(1, UnitConfig.ALLUNITS.length),
  unitRank: isWhole(0, HIGHEST_RANK),
};
export const isUnitRecord = isRecord(CHECKS);
export const soundUnit = (record: UnitRecord): Partial<UnitRecord> => soundPart(record, CHECKS);

/** One soldier or vehicle of the army. Its body in a battle spends the health that stands here. */
export class ArmyUnit {
  static readonly RANKS: readonly string[] = ['Pvt.', 'Cpl.', 'Sgt.', 'Brg.', 'Maj.', 'Lt.', 'Gen.'];
  /** The highest rank. */
  static readonly NUMRANKS: int = HIGHEST_RANK;
  static readonly EXPERIENCEFORNEXTRANK: int = 5;
  // by rank
  static readonly HPMULT: readonly number[] = [1, 1.2, 1.4, 1.7, 2, 2.4, 3];
  static readonly SHOTPOWERMULT: readonly number[] = [1, 1, 1, 1.25, 1.25, 1.25, 1.5];
  static readonly SHOTAMMOFRAME: readonly uint[] = [1, 1, 1, 2, 2, 2, 3];
  static readonly GIRLNAMES = girlNames;
  static readonly DEFAULTNAMES = defaultNames;

  selectedForNextLevel = false;
  /** From 1 on; 0: it isn't a unit yet. */
  unitType: int = 0;
  /** The row of its type, which all units of the type share. */
  unitDefArray: UnitRow = UnitConfig.RIFLEMEN;
  currentHealth = 0;
  /** What its health can be at most. */
  hp = 0;
  /** While this is set, the unit can't be deployed. */
  resurrecting = false;
  unitRank: int = 0;
  experience = 0;
  name = '';
  missions: int = 0;
  starsCollected: int = 0;
  kills: int = 0;
  bestCombo: int = 0;
  VIPsSaved: int = 0;
  CIVsSaved: int = 0;
  /** In battle it follows the selected unit. */
  grouped = true;
  /** Its body is on the battlefield. */
  deployed = false;
  removedFromLastBattle = false;

  initArmyUnit(type: int): void {
    this.unitType = type;
    this.unitDefArray = UnitConfig.ALLUNITS[type - 1] as UnitRow;
    this.hp = this.__hpAt(0);
    this.currentHealth = this.hp;
    this.unitRank = 0;
    this.experience = 0;
    const names = type === SPY ? girlNames : defaultNames;
    this.name = names[chance.below(names.length - 1)] as string;
  }
  /** One rank more, and full health. */
  upgrade(): void {
    this.experience += ArmyUnit.EXPERIENCEFORNEXTRANK;
    if (this.experience < ArmyUnit.EXPERIENCEFORNEXTRANK) return;
    this.experience = 0;
    this.unitRank = Math.min(this.unitRank + 1, ArmyUnit.NUMRANKS);
    this.hp = this.__hpAt(this.unitRank);
    this.currentHealth = this.hp;
  }
  generateSaveData(): UnitRecord {
    return recordOf(this);
  }
  /** What the record lacks, or has damaged, is as in a new unit. */
  regenerateFromSaveData(record: UnitRecord): void {
    const part = soundUnit(record);
    this.initArmyUnit(part.unitType ?? 1);
    Object.assign(this, recordOf(part));
  }
  /** As players know it: "Pvt. Carl". */
  get __title(): string {
    return `${ArmyUnit.RANKS[this.unitRank]} ${this.name}`;
  }
  /** Where a clip that shows icons of units stops. */
  get __icon(): string | int {
    return UnitConfig.UNITLABELS[this.unitType - 1] || 1;
  }
  /** It is made for that: no loss, and alone no army. */
  get __blowsItselfUp(): boolean {
    return this.unitDefArray[UnitConfig.UNITAMMO] === UnitConfig.SONICBOOM;
  }
  __hpAt(rank: int): number {
    return Math.ceil(this.unitDefArray[UnitConfig.HEALTH] * (ArmyUnit.HPMULT[rank] as number));
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyUnit', { plain: true });
  }
}
