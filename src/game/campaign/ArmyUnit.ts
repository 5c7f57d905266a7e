import { define, type int, type uint } from '../../kernel/asc';
import { chance } from '../general/chance';
import { isFlag, isNumber, isRecord, isText, isWhole, soundPart } from '../general/checks';
import { UnitConfig, type UnitType } from '../tables/UnitConfig';

const HIGHEST_RANK = 6;

/** The saved members of a unit, in the order in which they are saved. */
const CHECKS = {
  hp: isNumber,
  currentHealth: isNumber,
  resurrecting: isFlag,
  unitType: isWhole(1, UnitConfig.ALLUNITS.length),
  unitRank: isWhole(0, HIGHEST_RANK),
  experience: isNumber,
  name: isText,
  selectedForNextLevel: isFlag,
  missions: isNumber,
  starsCollected: isNumber,
  kills: isNumber,
  bestCombo: isNumber,
  VIPsSaved: isNumber,
  CIVsSaved: isNumber,
};
export type UnitRecord = Readonly<Pick<ArmyUnit, keyof typeof CHECKS>>;

/** Copies only the saved members. */
function recordOf(unit: Partial<UnitRecord>): UnitRecord {
  const keys = Object.keys(CHECKS).filter((key) => key in unit);
  return Object.fromEntries(keys.map((key) => [key, Reflect.get(unit, key)])) as UnitRecord;
}
export const isUnitRecord = isRecord(CHECKS);
export const soundUnit = (record: UnitRecord): Partial<UnitRecord> => soundPart(record, CHECKS);

/** A soldier or vehicle of the army. In battle, `ArmyUnitInPlay` subtracts damage from its `currentHealth`. */
export class ArmyUnit {
  static readonly RANKS: readonly string[] = ['Pvt.', 'Cpl.', 'Sgt.', 'Brg.', 'Maj.', 'Lt.', 'Gen.'];
  /** The index of the highest rank. */
  static readonly NUMRANKS: int = HIGHEST_RANK;
  // for each rank: factor for the health, factor for the damage of shots, frame of the shots' picture
  static readonly HPMULT: readonly number[] = [1, 1.2, 1.4, 1.7, 2, 2.4, 3];
  static readonly SHOTPOWERMULT: readonly number[] = [1, 1, 1, 1.25, 1.25, 1.25, 1.5];
  static readonly SHOTAMMOFRAME: readonly uint[] = [1, 1, 1, 2, 2, 2, 3];

  selectedForNextLevel = false;
  readonly type: UnitType;
  currentHealth: number;
  /** The maximum of `currentHealth`. */
  hp: number;
  /** True if the unit is still coming back to life and can't be deployed. Only saved games can set this. */
  resurrecting = false;
  unitRank: int = 0;
  /** Not used at present, but kept in saved games. */
  experience = 0;
  name: string;
  missions: int = 0;
  starsCollected: int = 0;
  kills: int = 0;
  bestCombo: int = 0;
  VIPsSaved: int = 0;
  CIVsSaved: int = 0;
  /** True if the unit belongs to the group, which the player can let follow the selected unit. */
  grouped = true;
  /** True once the unit has left the drop ship in this battle. */
  deployed = false;

  /** `unitType`: the place of the unit's type in `ALLUNITS`, counted from 1. */
  constructor(readonly unitType: int) {
    this.type = UnitConfig.ALLUNITS[unitType - 1]!;
    this.hp = this.hpAt(0);
    this.currentHealth = this.hp;
    const { names } = this.type;
    this.name = names[chance.below(names.length - 1)]!;
  }
  /** Promotes the unit by one rank and restores its full health. */
  upgrade(): void {
    this.unitRank = Math.min(this.unitRank + 1, ArmyUnit.NUMRANKS);
    this.hp = this.hpAt(this.unitRank);
    this.currentHealth = this.hp;
  }
  generateSaveData(): UnitRecord {
    return recordOf(this);
  }
  /** Restores a unit from a saved game. Missing or damaged values are those of a new unit. */
  static regenerateFromSaveData(record: UnitRecord): ArmyUnit {
    const part = soundUnit(record);
    return Object.assign(new ArmyUnit(part.unitType ?? 1), recordOf(part));
  }
  /** The rank and the name, for example "Pvt. Carl". */
  get title(): string {
    return `${ArmyUnit.RANKS[this.unitRank]} ${this.name}`;
  }
  private hpAt(rank: int): number {
    return Math.ceil(this.type.health * ArmyUnit.HPMULT[rank]!);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyUnit', { plain: true });
  }
}
