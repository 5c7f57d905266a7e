// Buttons of the army's screens, and those that close the battle's panel. Some actions depend on the name of the button
// or of its parent, such as "airstrike", "retireNo", or "upgradeButton" in the slot "t3".
import type { Clips } from 'film-clips';
import type { MovieClip } from '../../playerglobal/flash';
import { finishReport } from '../army/briefing';
import { nextMemPage, prevMemPage } from '../army/memorial';
import { buyUnit, buyWare, offerSale, offerWare, renameUnits, sellUnit, showPopup, upgradeUnit } from '../army/shop';
import { deployAllUnits, markUnit, type TroopSlot, unmarkUnit } from '../army/troops';
import { clearQueue, deployQueue, removeSelectedUnitFromBattle } from '../buildingDestructor/dropShip';
import { startMission } from '../buildingDestructor/phase';
import { saveCampaign } from '../campaign/campaigns';
import { Controller } from '../game/Controller';
import type { ArmyPage, ScreenLabel } from '../general/labels';
import { screen } from '../general/screen';
import { openScreen } from '../general/Transitioner';
import { GamePanel } from '../panels/GamePanel';
import { defineButtons } from './defineButtons';
import type { SimpleButton } from './SimpleButton';

const holderOf = ({ parent }: { readonly parent: unknown }): MovieClip => parent as MovieClip;
const slotOf = (button: SimpleButton): TroopSlot => holderOf(holderOf(button)) as TroopSlot;
const popup = (page: ArmyPage) => (): void => showPopup(page);
const memorial = (page: 'on' | 'off') => (): void => screen.root?.memorial?.gotoAndStop(page);

/** Returns an action that opens another screen after a mission. The battle is removed while the transition hides it. */
const leaveFor = (label: ScreenLabel, end: 'nextLevel' | 'endLevel') => (): void =>
  openScreen(label, () => Controller.main[end]());
function tryAgain(): void {
  saveCampaign();
  Controller.main.retryLevel();
}
/**
 * Returns an action that closes the report of a mission and then calls `next`. While the report is still being written,
 * a click only shows the rest of it.
 */
const closeReport = (next: () => void) => (): void => {
  if (!finishReport()) GamePanel.current?.leave(next);
};
const backToArmy = closeReport(leaveFor('levelSetUp', 'endLevel'));
/** Sends the chosen units out of the ship, or all units if the player has chosen none. */
function sendUnits({ currentLabel }: MovieClip): void {
  if (currentLabel === 'deployNewUnit' && !deployQueue().length) deployAllUnits();
  else GamePanel.current?.closePanel();
}
function closePanel({ currentLabel }: MovieClip): void {
  if (currentLabel === 'deployNewUnit') clearQueue();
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
    if (button.name === 'upgradeButton') upgradeUnit(slotOf(button));
    else offerWare(button.name ?? '');
  },
  BuySpecialUnitButton: ({ name }) => offerWare(name?.replace(/sButton$/, '').toLowerCase() ?? ''),
  ConfirmBuySpecialUnitButton(button) {
    if (button.name === 'retireYes') {
      removeSelectedUnitFromBattle();
      GamePanel.current?.closePanel();
    } else buyWare(button.name ?? '');
  },
  UpdateUnitNamesButton(button) {
    renameUnits(holderOf(button));
    showPopup('off');
  },
  StartMissionButton(button) {
    if (button.name === 'start_real') {
      startMission();
      holderOf(button).gotoAndStop('wait');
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
    else showPopup('off');
  },
  SellUnitButton: () => offerSale(),
  ConfirmSellUnitButton: () => sellUnit(),
  ConfirmDontSellUnitButton: popup('off'),
  SelectUnitForMissionButton: () => markUnit(),
  DeselectUnitForMissionButton: () => unmarkUnit(),
  RenameUnitsButton: popup('naming'),
  ShowBriefingButton: popup('briefing'),
  CloseBriefingButton: popup('off'),
  StartMissionAnywayButton() {
    showPopup('off');
    openScreen('theGame');
  },
  openMemorialButton: memorial('on'),
  CloseMemorialButton: memorial('off'),
  NextMemorialPageButton: () => nextMemPage(),
  PrevMemorialPageButton: () => prevMemPage(),
});
