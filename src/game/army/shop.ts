// The shop: buys, sells, promotes and renames units, and buys strikes and medics.
import type { Pages } from 'film-clips';
import type { int } from '../../kernel/asc';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState, type WareCounter } from '../campaign/GameState';
import { submitAchievement } from '../campaign/statistics';
import { type ArmyPage, START } from '../general/labels';
import { screen } from '../general/screen';
import { UnitConfig, type UnitType } from '../tables/UnitConfig';
import {
  FADED,
  money,
  numberOf,
  redrawArmy,
  selectedUnit,
  selectSlot,
  showArmy,
  showStatsOf,
  type TroopSlot,
  unitAt,
} from './troops';

/** The number of unit types that the shop offers. Only these have an icon of their own. */
const TYPES_IN_SHOP = UnitConfig.ALLUNITS.filter(({ icon }) => typeof icon === 'string').length;

const textIn = (clip: MovieClip, name: string): TextField | null => clip.getChildByName(name) as TextField | null;
/** Opens a page of the popup on the army's screen. The menu's popup has the page "off", too. */
export const showPopup = (page: ArmyPage): void => screen.armyScreen.popup.gotoAndStop(page);
function refuse(why: string): void {
  showPopup('notEnoughCash');
  const { reason } = screen.armyScreen.popup;
  if (reason) reason.text = why;
}
/** Shows how much cash is missing for a purchase. */
function refuseFor(cost: number): void {
  refuse(`You need ${money(cost - GameState.campaign.cash)} more. Gems and medals bring cash.`);
}

/**
 * Shows the prices of all units. Buttons of units that can't be bought now are faded, but still react: a click shows
 * the reason.
 */
export function showPrices(popup: Pages['setup_popup_3109']['buy']): void {
  popup.totalFunds.text = money(GameState.campaign.cash);
  for (const [index, { cost }] of UnitConfig.ALLUNITS.entries()) {
    const price = textIn(popup, `p${index + 1}`);
    if (!price) continue;
    price.text = money(cost);
    const button = popup.getChildByName(`b${index + 1}`);
    if (button) button.alpha = cost > GameState.campaign.cash || GameState.isArmyFull ? FADED : 1;
  }
}
/** Buys a unit. `holder` is the parent of the clicked button. Its name contains the id of the unit's type. */
export function buyUnit(holder: MovieClip): void {
  const type = numberOf(holder) - 1;
  if (!GameState.buyUnit(type)) {
    if (GameState.isArmyFull) refuse(`Your army is full: ${GameState.MAXUNITS} units. Sell one to make room.`);
    else refuseFor(UnitConfig.ALLUNITS[type]?.cost ?? 0);
    return;
  }
  showPopup('off');
  redrawArmy();
  if (GameState.isArmyFull) submitAchievement('maxtroops');
  const types = new Set(GameState.campaign.currentArmy.map(({ unitType }) => unitType));
  if (types.size >= TYPES_IN_SHOP) submitAchievement('ownallunittypes');
}

/** Asks the player to confirm the sale of the selected unit. */
export function offerSale(): void {
  if (selectedUnit) showPopup('sell');
}
export function showSaleValue({ sellValue }: { readonly sellValue: TextField }): void {
  if (selectedUnit) sellValue.text = money(GameState.saleValue(selectedUnit));
}
export function sellUnit(): void {
  if (!selectedUnit) return;
  GameState.sellUnit(GameState.campaign.currentArmy.indexOf(selectedUnit));
  showPopup('off');
  redrawArmy();
}

/** Promotes the unit of a slot by one rank, or shows how much cash is missing. */
export function upgradeUnit(slot: TroopSlot): void {
  const unit = unitAt(numberOf(slot));
  if (!unit || unit.unitRank >= ArmyUnit.NUMRANKS) return;
  selectSlot(slot);
  if (!GameState.upgradeUnit(unit)) {
    refuseFor(GameState.upgradeCost(unit));
    return;
  }
  showArmy();
  showStatsOf(slot);
  slot.hp_inc_mess.gotoAndPlay(START);
}

/** Air strikes and medics that can be bought, by the names of their buttons. */
const WARES = new Map<string, { type: UnitType; counter: WareCounter; page: ArmyPage }>([
  ['airstrike', { type: UnitConfig.AIRSTRIKE, counter: 'airStrikes', page: 'buyAirStrike' }],
  ['nepalm', { type: UnitConfig.NEPALMSTRIKE, counter: 'nepalmStrikes', page: 'buyNepalmStrike' }],
  ['medic', { type: UnitConfig.MEDICTRUCK, counter: 'medics', page: 'buyMedic' }],
  ['mechanic', { type: UnitConfig.MECHANIC, counter: 'mechanics', page: 'buyMechanic' }],
]);
/** Asks the player to confirm a purchase. If there isn't enough cash, shows how much is missing. */
export function offerWare(name: string): void {
  const ware = WARES.get(name);
  if (!ware) return;
  const { cost } = ware.type;
  if (GameState.campaign.cash < cost) {
    refuseFor(cost);
    return;
  }
  showPopup(ware.page);
  const price = screen.armyScreen.popup.cost;
  if (price) price.text = money(cost);
}
/** Called when the player confirms the purchase. */
export function buyWare(name: string): void {
  const ware = WARES.get(name);
  if (!ware || !GameState.buyWare(ware.type, ware.counter)) return;
  showArmy();
  screen.armyScreen.popup.specIncMess?.gotoAndPlay(START);
  showPopup('off');
}

const eachName = (box: MovieClip, act: (field: TextField, number: int) => void): void => {
  for (let number = 1; number <= GameState.MAXUNITS; number++) {
    const field = textIn(box, `n${number}`);
    if (field) act(field, number);
  }
};
/** The largest number of letters in a unit's name. A longer name wouldn't fit into the unit's slot. */
const LONGEST_NAME = 10;
export function showNames(box: MovieClip): void {
  eachName(box, (field, number) => {
    field.maxChars = LONGEST_NAME;
    field.text = unitAt(number)?.name ?? '';
  });
}
/** Renames the units of the army as the player has typed in the text fields of `box`. */
export function renameUnits(box: MovieClip): void {
  eachName(box, (field, number) => unitAt(number)?.rename(field.text));
  showArmy();
}
