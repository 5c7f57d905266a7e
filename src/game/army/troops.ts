// Shows the army in up to twelve slots, which are clips named "t1" to "t12": before a mission and on the panels in
// battle.
import type { Clips, Pages } from 'film-clips';
import { type int, int as toInt } from '../../kernel/asc';
import type { DisplayObject, MovieClip } from '../../playerglobal/flash';
import { queueAllUnits, toggleInQueue } from '../buildingDestructor/dropShip';
import type { SimpleButton } from '../buttons/SimpleButton';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import type { ScreenLabel } from '../general/labels';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';
import { SoundController } from '../sound/SoundController';
import { UnitConfig } from '../tables/UnitConfig';

/** The picture of a unit, in a slot or on the memorial. */
type UnitPicture = Pick<Clips['unitInfo_memorial_3106'], 'unitName' | 'unitHP' | 'icon' | 'rank'>;
/** A slot for a unit. It is on its frame "vacant" if it is empty, otherwise on "unitInfo". */
export type TroopSlot = Pages['unitInfo_new_2629']['unitInfo'];
/** Alpha of buttons that are disabled. */
export const FADED = 0.4;

/** The unit that is selected on the army's screen. */
export let selectedUnit: ArmyUnit | null = null;
/** Units that died in the last mission. */
let fallen: readonly ArmyUnit[] = [];

export const isOn = (label: ScreenLabel): boolean => screen.root?.currentLabel === label;
/** Returns the number that follows the first letter of the clip's name. */
export const numberOf = ({ name }: DisplayObject): int => toInt(name?.slice(1));
export const unitAt = (number: int): ArmyUnit | undefined => GameState.campaign.currentArmy[number - 1];
const slotAt = (holder: MovieClip | null, number: int): TroopSlot | null =>
  (holder?.getChildByName(`t${number}`) as TroopSlot | null | undefined) ?? null;
export function eachSlot(holder: MovieClip | null, count: int, act: (slot: TroopSlot, number: int) => void): void {
  for (let number = 1; number <= count; number++) {
    const slot = slotAt(holder, number);
    if (slot) act(slot, number);
  }
}

export const money = (sum: number): string => `$${sum}`;
export function drawUnit(picture: UnitPicture, unit: ArmyUnit): void {
  picture.unitName.text = unit.title;
  picture.icon.gotoAndStop(unit.type.icon);
  picture.unitHP.text = `${Math.round(10 * unit.currentHealth) / 10}/${unit.hp}`;
  picture.rank.gotoAndStop(unit.unitRank + 1);
}

function showUpgrade(slot: TroopSlot, unit: ArmyUnit): void {
  const { type, unitRank } = unit;
  const isOffered = unitRank < ArmyUnit.NUMRANKS;
  const hasRanks = isOn('levelSetUp') && type.hasRanks;
  const offer = !hasRanks ? 'none' : isOffered ? 'offered' : 'topRank';
  slot.upgradeButton.gotoAndStop(offer);
  slot.upgradeButton2.gotoAndStop(offer);
  const price = slot.upgradeButton.upgradeButton?.price;
  if (price && offer === 'offered') price.text = money(GameState.upgradeCost(unit));
}

function showGone({ gone }: TroopSlot, unit: ArmyUnit | undefined): void {
  gone.mouseEnabled = false; // clicks pass through to the slot
  gone.mouseChildren = false;
  gone.gotoAndStop(unit ? 'on' : 'off');
  if (unit && gone.unitName) gone.unitName.text = unit.title;
}

/**
 * Shows the unit of a slot: its picture, the price of its promotion and, in battle, whether it has died or is selected.
 * The slot calls this on its frame "unitInfo".
 */
export function showUnit(slot: TroopSlot): void {
  const number = numberOf(slot);
  const unit = unitAt(number);
  if (!unit) return;
  drawUnit(slot, unit);
  slot.rank.visible = unit.type.hasRanks;
  showUpgrade(slot, unit);
  if (!isOn('theGame')) return;
  if (!unit.isAlive) showGone(slot, unit);
  const isGrouping = (slot.parent as MovieClip | null)?.currentLabel === 'deploy';
  if (!unit.isAlive || (isGrouping && !unit.deployed)) slot.unavailableHilight.gotoAndStop('on');
  else if (isGrouping && unit.grouped) slot.selectedHilight.gotoAndStop('on');
}

// the army's screen before a mission

/** Shows the army as it is now. Called after every change of its units, of the cash or of the special weapons. */
export function showArmy(): void {
  if (!isOn('levelSetUp')) return;
  const { armyScreen } = screen;
  const { airstrike, nepalm, medic } = armyScreen;
  armyScreen.totalFunds.text = money(GameState.campaign.cash);
  for (const [{ numberAvailable }, { price }, count, { cost }] of [
    [airstrike, airstrike.airstrike, GameState.campaign.airStrikes, UnitConfig.AIRSTRIKE],
    [nepalm, nepalm.nepalm, GameState.campaign.nepalmStrikes, UnitConfig.NEPALMSTRIKE],
    [medic, medic.medic, GameState.campaign.medics, UnitConfig.MEDICTRUCK],
  ] as const) {
    numberAvailable.text = `X ${count}`;
    price.text = money(cost);
  }
  armyScreen.totalScore.text = String(GameState.getTotalScore());
  showStats(unitAt(1));
  const { length } = GameState.campaign.currentArmy;
  eachSlot(armyScreen, length, (slot) => {
    if (slot.currentLabel === 'unitInfo') showUnit(slot);
    else slot.gotoAndStop('unitInfo'); // this frame's script calls `showUnit`
  });
  eachSlot(armyScreen, GameState.MAXUNITS, (slot, number) => showGone(slot, fallen[number - length - 1]));
  if (GameState.campaign.deadUnits.length) armyScreen.memorialButton.gotoAndStop('on');
  updateStartButtons();
}
/**
 * Enables the buttons that start the mission, on the army's screen and on the briefing that opens over it, if the army
 * has any units.
 */
export function updateStartButtons(): void {
  const { startMissionButton, popup } = screen.armyScreen;
  for (const start of [startMissionButton, popup.startMissionButton] as readonly (SimpleButton | null)[]) {
    if (!start) continue;
    start.__setUnlocked(GameState.campaign.currentArmy.length > 0);
    start.alpha = start.unlocked ? 1 : FADED;
  }
}
/** Shows the statistics of a unit, or clears them if there is none. */
function showStats(unit: ArmyUnit | undefined): void {
  const { unitName, unitMissions, unitKills } = screen.armyScreen;
  unitName.text = unit?.title ?? '';
  unitMissions.text = String(unit?.missions ?? '');
  unitKills.text = String(unit?.kills ?? '');
}
export function showStatsOf(slot: TroopSlot): void {
  const unit = unitAt(numberOf(slot));
  if (unit && isOn('levelSetUp')) showStats(unit);
}
function select(unit: ArmyUnit | null): void {
  selectedUnit = unit;
  const { armyScreen } = screen;
  eachSlot(armyScreen, GameState.MAXUNITS, ({ selectedHilight }, number) =>
    selectedHilight.gotoAndStop(unit && unit === unitAt(number) ? 'on' : 'off'),
  );
  armyScreen.buyButton.gotoAndStop(unit ? 'off' : 'on');
  armyScreen.sellButton.gotoAndStop(unit && GameState.campaign.currentArmy.length > 1 ? 'on' : 'off');
}
/** Called when a slot is clicked. Selects its unit, or opens the shop if the slot is empty. */
export function selectSlot(slot: TroopSlot): void {
  const unit = unitAt(numberOf(slot)) ?? null;
  select(unit);
  if (unit) {
    showUpgrade(slot, unit);
    SoundController.playSound('select');
  } else screen.armyScreen.popup.gotoAndStop('buy');
}
/** Called after a unit was bought or sold, because units may then be in other slots. Deselects the selected unit. */
export function redrawArmy(): void {
  eachSlot(screen.armyScreen, GameState.MAXUNITS, (slot) => slot.gotoAndStop('vacant'));
  select(null);
  showArmy();
}
/**
 * Called when the army's screen opens, which happens before every mission. Removes the dead units from the army and
 * heals the others.
 */
export function prepareArmy(): void {
  selectedUnit = null;
  fallen = GameState.campaign.currentArmy.filter(({ isAlive }) => !isAlive);
  GameState.removeDeadUnits();
  GameState.restoreAllUnitsHealth();
}
/** Lets the selected unit begin the next mission outside of the ship, unless there are too many such units. */
export function markUnit(): void {
  const marked = GameState.campaign.currentArmy.filter(({ selectedForNextLevel }) => selectedForNextLevel);
  if (marked.length < GameState.MAXLEVELUNITS) selectedUnit?.selectForNextLevel(true);
}
export function unmarkUnit(): void {
  selectedUnit?.selectForNextLevel(false);
}

// the panels in battle, on which the player chooses the units of the group and those that leave the drop ship

export function showGroupPanel(content: MovieClip): void {
  if (isOn('theGame')) eachSlot(content, GameState.campaign.currentArmy.length, (slot) => slot.gotoAndStop('unitInfo'));
}
export function toggleGrouped(slot: TroopSlot): void {
  const unit = unitAt(numberOf(slot));
  if (!unit?.isAlive) return;
  unit.toggleGrouped();
  slot.selectedHilight.gotoAndStop(unit.grouped ? 'on' : 'off');
}
export function showShipPanel(content: MovieClip): void {
  if (!isOn('theGame')) return;
  eachSlot(content, GameState.campaign.currentArmy.length, (slot, number) => {
    const { deployed, isAlive, resurrecting } = unitAt(number)!;
    slot.gotoAndStop('unitInfo');
    if (deployed || !isAlive || resurrecting) slot.unavailableHilight.gotoAndStop('on');
  });
}
export function toggleQueued(slot: TroopSlot): void {
  const unit = unitAt(numberOf(slot));
  if (!unit) return;
  slot.selectedHilight.gotoAndStop(toggleInQueue(unit) ? 'on' : 'off');
  SoundController.playSound('select');
}
/** Makes all units leave the ship, one after the other. */
export function deployAllUnits(): void {
  queueAllUnits();
  GamePanel.current?.closePanel();
}
