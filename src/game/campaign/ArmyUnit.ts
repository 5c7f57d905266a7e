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

/** The type of `this` in methods that change the unit. All other code can only read its members. */
type Changeable = { -readonly [K in keyof ArmyUnit]: ArmyUnit[K] };

/** A soldier or vehicle of the army. In battle, it is the record of an `ArmyUnitInPlay`. */
export class ArmyUnit {
  static readonly RANKS: readonly string[] = ['Pvt.', 'Cpl.', 'Sgt.', 'Brg.', 'Maj.', 'Lt.', 'Gen.'];
  /** The index of the highest rank. */
  static readonly NUMRANKS: int = HIGHEST_RANK;
  // for each rank: factor for the health, factor for the damage of shots, frame of the shots' picture
  static readonly HPMULT: readonly number[] = [1, 1.2, 1.4, 1.7, 2, 2.4, 3];
  static readonly SHOTPOWERMULT: readonly number[] = [1, 1, 1, 1.25, 1.25, 1.25, 1.5];
  static readonly SHOTAMMOFRAME: readonly uint[] = [1, 1, 1, 2, 2, 2, 3];

  /** True if the unit begins the next mission outside of the ship. No level does this yet. */
  readonly selectedForNextLevel: boolean = false;
  readonly type: UnitType;
  readonly currentHealth: number;
  /** The maximum of `currentHealth`. */
  readonly hp: number;
  /** True if the unit is still coming back to life and can't be deployed. Only saved games can set this. */
  readonly resurrecting: boolean = false;
  readonly unitRank: int = 0;
  /** Not used at present, but kept in saved games. */
  readonly experience: number = 0;
  readonly name: string;
  readonly missions: int = 0;
  readonly starsCollected: int = 0;
  readonly kills: int = 0;
  readonly bestCombo: int = 0;
  readonly VIPsSaved: int = 0;
  readonly CIVsSaved: int = 0;
  /** True if the unit belongs to the group, which the player can let follow the selected unit. */
  readonly grouped: boolean = true;
  /** True once the unit has left the drop ship in this battle. */
  readonly deployed: boolean = false;

  /** `unitType`: the place of the unit's type in `ALLUNITS`, counted from 1. */
  constructor(readonly unitType: int) {
    this.type = UnitConfig.ALLUNITS[unitType - 1]!;
    this.hp = healthAt(this.type, 0);
    this.currentHealth = this.hp;
    const { names } = this.type;
    this.name = names[chance.below(names.length - 1)]!;
  }
  get isAlive(): boolean {
    return this.currentHealth > 0;
  }
  /** The rank and the name, for example "Pvt. Carl". */
  get title(): string {
    return `${ArmyUnit.RANKS[this.unitRank]} ${this.name}`;
  }

  /** Promotes the unit by one rank and restores its full health. */
  upgrade(this: Changeable): void {
    this.unitRank = Math.min(this.unitRank + 1, ArmyUnit.NUMRANKS);
    this.hp = healthAt(this.type, this.unitRank);
    this.currentHealth = this.hp;
  }
  rename(this: Changeable, name: string): void {
    this.name = name;
  }
  selectForNextLevel(this: Changeable, isSelected: boolean): void {
    this.selectedForNextLevel = isSelected;
  }
  /** Restores the full health, even of a dead unit. */
  heal(this: Changeable): void {
    this.currentHealth = Math.max(this.currentHealth, this.hp);
  }

  // in battle

  /** Called when the drop ship of a new battle takes the unit on board. */
  board(this: Changeable): void {
    this.deployed = false;
    this.grouped = true;
  }
  /** Called when the unit enters the battle, from the ship or elsewhere. */
  deploy(this: Changeable): void {
    this.deployed = true;
    this.grouped = true;
    this.missions++;
  }
  toggleGrouped(this: Changeable): void {
    this.grouped = !this.grouped;
  }
  takeDamage(this: Changeable, amount: number): void {
    this.currentHealth -= amount;
  }
  die(this: Changeable): void {
    this.currentHealth = 0;
  }
  /** `combo`: the length of the combo that the kill belongs to. */
  creditKill(this: Changeable, combo: int): void {
    this.kills++;
    this.bestCombo = Math.max(this.bestCombo, combo);
  }
  creditRescue(this: Changeable, people: int): void {
    this.CIVsSaved += people;
  }
  creditGem(this: Changeable): void {
    this.starsCollected++;
  }
  /**
   * Called when the unit has fallen. A combo includes the kills of other units, so the best one can exceed the unit's
   * own kills. The memorial credits it with the whole combo.
   */
  creditCombo(this: Changeable): void {
    this.kills = Math.max(this.kills, this.bestCombo);
  }

  generateSaveData(): UnitRecord {
    return recordOf(this);
  }
  /** Restores a unit from a saved game. Missing or damaged values are those of a new unit. */
  static regenerateFromSaveData(record: UnitRecord): ArmyUnit {
    const part = soundUnit(record);
    return Object.assign(new ArmyUnit(part.unitType ?? 1), recordOf(part));
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyUnit', { plain: true });
  }
}

/** Returns the full health of units of this type and rank. */
const healthAt = ({ health }: UnitType, rank: int): number => Math.ceil(health * ArmyUnit.HPMULT[rank]!);
