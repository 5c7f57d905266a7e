// The shop: buys, sells, promotes and renames units, and buys strikes and medics.
import type { Pages } from 'film-clips';
import type { int } from '../../kernel/asc';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { GameState } from '../campaign/GameState';
import { submitAchievement } from '../campaign/statistics';
import type { ArmyPage } from '../general/labels';
import { screen } from '../general/screen';
import { UnitConfig } from '../tables/UnitConfig';
import {
  displayUnitInfo_setup,
  FADED,
  money,
  numberOf,
  redrawArmy,
  selectedUnit,
  showUnitStats,
  slotAt,
  unitAt,
  updateTroopSelectScreen,
} from './troops';

/** The number of unit types that the shop offers. Only these have an icon of their own. */
const TYPES_IN_SHOP = UnitConfig.ALLUNITS.filter(({ icon }) => typeof icon === 'string').length;

const textIn = (clip: MovieClip, name: string): TextField | null =>
  clip.getChildByName(name) as unknown as TextField | null;
const showPopup = (page: ArmyPage): void => screen.armyScreen.popup.gotoAndStop(page);
const isArmyFull = (): boolean => GameState.campaign.currentArmy.length >= GameState.MAXUNITS;
function refuse(why: string): void {
  showPopup('notEnoughCash');
  const { reason } = screen.armyScreen.popup;
  if (reason) reason.text = why;
}
/** Shows how much cash is missing for a purchase. */
export function refuseFor(cost: number): void {
  refuse(`You need ${money(cost - GameState.campaign.cash)} more. Gems and medals bring cash.`);
}

/**
 * Shows the prices of all units. Buttons of units that can't be bought now are faded, but still react: a click shows
 * the reason.
 */
export function populateBuyScreen(popup: Pages['setup_popup_3109']['buy']): void {
  popup.totalFunds.text = money(GameState.campaign.cash);
  for (const [index, { cost }] of UnitConfig.ALLUNITS.entries()) {
    const price = textIn(popup, `p${index + 1}`);
    if (!price) continue;
    price.text = money(cost);
    const button = popup.getChildByName(`b${index + 1}`);
    if (button) button.alpha = cost > GameState.campaign.cash || isArmyFull() ? FADED : 1;
  }
}
/** Buys a unit. `holder` is the parent of the clicked button. Its name contains the id of the unit's type. */
export function buyUnit(holder: MovieClip): void {
  const type = numberOf(holder) - 1;
  if (!GameState.buyUnit(type)) {
    if (isArmyFull()) refuse(`Your army is full: ${GameState.MAXUNITS} units. Sell one to make room.`);
    else refuseFor(UnitConfig.ALLUNITS[type]?.cost ?? 0);
    return;
  }
  showPopup('off');
  redrawArmy();
  const army = GameState.campaign.currentArmy;
  if (army.length >= GameState.MAXUNITS) submitAchievement('maxtroops');
  if (new Set(army.map(({ unitType }) => unitType)).size >= TYPES_IN_SHOP) submitAchievement('ownallunittypes');
}
export function sellUnit(): void {
  if (selectedUnit > 0) showPopup('sell');
}
export function initSellPopup({ sellValue }: { readonly sellValue: TextField }): void {
  const unit = unitAt(selectedUnit);
  if (unit) sellValue.text = money(GameState.saleValue(unit));
}
export function confirmSellUnit(): void {
  if (!unitAt(selectedUnit)) return;
  GameState.sellUnit(selectedUnit - 1);
  showPopup('off');
  redrawArmy();
}

/** Promotes the selected unit by one rank. Returns false if it has the highest rank or there isn't enough cash. */
export function upgradeUnit(): boolean {
  const unit = unitAt(selectedUnit);
  if (!unit || !GameState.upgradeUnit(unit)) return false;
  updateTroopSelectScreen();
  const slot = slotAt(screen.armyScreen, selectedUnit);
  if (slot) {
    displayUnitInfo_setup(slot);
    showUnitStats(slot);
    slot.hp_inc_mess.gotoAndPlay(2);
  }
  return true;
}

const eachName = (box: MovieClip, act: (field: TextField, number: int) => void): void => {
  for (let number = 1; number <= GameState.MAXUNITS; number++) {
    const field = textIn(box, `n${number}`);
    if (field) act(field, number);
  }
};
/** The largest number of letters in a unit's name. A longer name wouldn't fit into the unit's slot. */
const LONGEST_NAME = 10;
export function setupRenamerBox(box: MovieClip): void {
  eachName(box, (field, number) => {
    field.maxChars = LONGEST_NAME;
    field.text = unitAt(number)?.name ?? '';
  });
}
/** Renames the units of the army as the player has typed in the text fields of `box`. */
export function updateNames(box: MovieClip): void {
  eachName(box, (field, number) => {
    const unit = unitAt(number);
    if (!unit) return;
    unit.name = field.text;
    const slot = slotAt(screen.armyScreen, number);
    if (slot) displayUnitInfo_setup(slot);
  });
  updateTroopSelectScreen();
}
