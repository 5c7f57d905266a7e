// Buttons of the army's screens, and those that close the battle's panel. Some actions depend on the name of the button
// or of its parent, such as "airstrike", "retireNo", or "upgradeButton" in the slot "t3".
import type { Clips } from 'film-clips';
import type { MovieClip } from '../../playerglobal/flash';
import { showCompleteBriefing } from '../army/briefing';
import { nextMemPage, prevMemPage } from '../army/memorial';
import { buyUnit, confirmSellUnit, refuseFor, sellUnit, updateNames, upgradeUnit } from '../army/shop';
import {
  deployAllUnits,
  deselectUnitForNextMission,
  numberOf,
  selectUnit_setup,
  selectUnitForNextMission,
  type TroopSlot,
  unitAt,
  updateTroopSelectScreen,
} from '../army/troops';
import { Battle } from '../battlefield/battleState';
import { removeSelectedUnitFromBattle } from '../buildingDestructor/dropShip';
import { startMission } from '../buildingDestructor/phase';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { saveCampaign } from '../campaign/campaigns';
import { GameState, type WareCounter } from '../campaign/GameState';
import { Controller } from '../game/Controller';
import type { ArmyPage, ScreenLabel } from '../general/labels';
import { screen } from '../general/screen';
import { openScreen } from '../general/Transitioner';
import { GamePanel } from '../panels/GamePanel';
import { SoundController } from '../sound/SoundController';
import { UnitConfig, type UnitType } from '../tables/UnitConfig';
import { defineButtons } from './defineButtons';
import type { SimpleButton } from './SimpleButton';

const holderOf = ({ parent }: { readonly parent: unknown }): MovieClip => parent as MovieClip;
const slotOf = (button: SimpleButton): TroopSlot => holderOf(holderOf(button)) as TroopSlot;
const popup = (page: ArmyPage) => (): void => screen.root?.popup?.gotoAndStop(page);
const memorial = (page: 'on' | 'off') => (): void => screen.root?.memorial?.gotoAndStop(page);

/** Air strikes and medics that can be bought, by the names of their buttons. */
const WARES = new Map<string, { type: UnitType; counter: WareCounter; page: ArmyPage }>([
  ['airstrike', { type: UnitConfig.AIRSTRIKE, counter: 'airStrikes', page: 'buyAirStrike' }],
  ['nepalm', { type: UnitConfig.NEPALMSTRIKE, counter: 'nepalmStrikes', page: 'buyNepalmStrike' }],
  ['medic', { type: UnitConfig.MEDICTRUCK, counter: 'medics', page: 'buyMedic' }],
  ['mechanic', { type: UnitConfig.MECHANIC, counter: 'mechanics', page: 'buyMechanic' }],
]);
/** Asks the player to confirm a purchase. If there isn't enough cash, shows how much is missing. */
function offer(name: string): void {
  const ware = WARES.get(name);
  if (!ware) return;
  const { cost } = ware.type;
  if (GameState.campaign.cash < cost) {
    refuseFor(cost);
    return;
  }
  popup(ware.page)();
  const price = screen.root?.popup?.cost;
  if (price) price.text = `$${cost}`;
}
function buy(button: SimpleButton): void {
  const ware = WARES.get(button.name ?? '');
  if (!ware) return;
  const isBought = GameState.buyWare(ware.type, ware.counter);
  updateTroopSelectScreen();
  if (isBought) (holderOf(button).getChildByName('specIncMess') as MovieClip | null)?.gotoAndPlay(2);
  popup(isBought || button.name === 'mechanic' ? 'off' : 'notEnoughCash')();
}
function upgrade(slot: TroopSlot): void {
  const unit = unitAt(numberOf(slot));
  if (!unit || unit.unitRank >= ArmyUnit.NUMRANKS) return;
  selectUnit_setup(slot);
  if (upgradeUnit()) SoundController.playSound('select');
  else refuseFor(GameState.upgradeCost(unit));
}

/** Returns an action that opens another screen after a mission. The battle is removed while the transition hides it. */
const leaveFor = (screen: ScreenLabel, end: 'nextLevel' | 'endLevel') => (): void =>
  openScreen(screen, () => Controller.main[end]());
function tryAgain(): void {
  saveCampaign();
  Controller.main.retryLevel();
}
/**
 * Returns an action that closes the report of a mission and then calls `next`. While the report is still being written,
 * a click only shows the rest of it.
 */
const closeReport = (next: () => void) => (): void => {
  if (showCompleteBriefing()) GamePanel.current?.closePanel(next);
};
const backToArmy = closeReport(leaveFor('levelSetUp', 'endLevel'));
/** Sends the chosen units out of the ship, or all units if the player has chosen none. */
function sendUnits({ currentLabel }: MovieClip): void {
  if (currentLabel === 'deployNewUnit' && !Battle.deployQueue.length) deployAllUnits();
  else GamePanel.current?.closePanel();
}
function closePanel({ currentLabel }: MovieClip): void {
  if (currentLabel === 'deployNewUnit') Battle.deployQueue.length = 0;
  GamePanel.current?.closePanel();
}
/** The names of the buttons and other parts of the battle's panel. */
type PanelPart = keyof Clips['ingamePanelContent_2613'];
/** What the buttons do that close the battle's panel, by their names. All others call `closePanel`. */
const CLOSING = new Map<PanelPart, (panel: MovieClip) => void>([
  ['tryAgainButton', closeReport(tryAgain)],
  ['nextLevelButton', closeReport(leaveFor('levelSetUp', 'nextLevel'))],
  ['missionCompleteButton', closeReport(leaveFor('levelSelect', 'endLevel'))],
  ['retryLevelButton__', backToArmy],
  ['retryLevelButton__r', backToArmy],
  ['deployingUnits', sendUnits],
]);

defineButtons('com.brindlewick.buttons', {
  UpgradeUnitButton(button) {
    if (button.name === 'upgradeButton') upgrade(slotOf(button));
    else offer(button.name ?? '');
  },
  BuySpecialUnitButton: ({ name }) => offer(name?.replace(/sButton$/, '').toLowerCase() ?? ''),
  ConfirmBuySpecialUnitButton(button) {
    if (button.name === 'retireYes') {
      removeSelectedUnitFromBattle();
      GamePanel.current?.closePanel();
    } else buy(button);
  },
  UpdateUnitNamesButton(button) {
    updateNames(holderOf(button));
    popup('off')();
  },
  StartMissionButton(button) {
    if (button.name === 'start_real') {
      startMission();
      holderOf(button).gotoAndStop(1);
    } else {
      saveCampaign();
      openScreen('theGame');
    }
  },
  ClosePanelButton: (button) => (CLOSING.get(button.name as PanelPart) ?? closePanel)(holderOf(button)),

  OpenBuyPanelButton: popup('buy'),
  BuyAUnitButton: (button) => buyUnit(holderOf(button)),
  CancelBuyButton({ name }) {
    if (name === 'retireNo') GamePanel.current?.closePanel();
    else popup('off')();
  },
  SellUnitButton: () => sellUnit(),
  ConfirmSellUnitButton: () => confirmSellUnit(),
  ConfirmDontSellUnitButton: popup('off'),
  SelectUnitForMissionButton: () => selectUnitForNextMission(),
  DeselectUnitForMissionButton: () => deselectUnitForNextMission(),
  RenameUnitsButton: popup('naming'),
  ShowBriefingButton: popup('briefing'),
  CloseBriefingButton: popup('off'),
  StartMissionAnywayButton() {
    popup('off')();
    openScreen('theGame');
  },
  openMemorialButton: memorial('on'),
  CloseMemorialButton: memorial('off'),
  NextMemorialPageButton: () => nextMemPage(),
  PrevMemorialPageButton: () => prevMemPage(),
});
