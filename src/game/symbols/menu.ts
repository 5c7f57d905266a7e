// Popups and panels of the menu, and the help pages.
import type { Pages } from 'film-clips';
import { Velmora } from '../../velmora/Velmora';
import { campaignIn } from '../campaign/campaigns';
import { START_CASH } from '../campaign/slotRecord';
import { Options } from '../game/Options';
import { Partner } from '../general/Partner';
import { hide, type Script, type Scripts } from './scripts';

/** Shows a summary of each campaign. */
function showCampaigns({ s0, s1, s2 }: Pages['saveSlotPopup_3051']['chooseSlot']): void {
  for (const [number, slot] of [s0, s1, s2].entries()) {
    const { totalScore, cash, currentArmy } = campaignIn(number);
    slot.slotID.text = `Slot ${'ABC'[number]}`;
    slot.cash.text = `$${cash}`;
    slot.units.text = String(currentArmy.length);
    slot.score.text = String(totalScore);
    const isNew = totalScore === 0 && currentArmy.length === 1;
    if (isNew) slot.emptyMessage.gotoAndStop('on');
    slot.reset.visible = !isNew || cash !== START_CASH;
  }
}

/** Hides a button that opens more games if there are none. */
const needsMoreGames: Script = (clip) => {
  if (!Velmora.ui.isElementAvailable()) clip.visible = false;
};

export const menuScripts: Scripts = {
  /** The popup in which the player chooses one of the three campaigns. */
  saveSlotPopup_3051: {
    chooseSlot: showCampaigns,
    /** Called when the popup has shown that a campaign was reset. */
    end: (popup) => popup.gotoAndStop('chooseSlot'),
  },
  optionsPanel_3054: {
    off(panel) {
      Options.optionsPanel = panel;
    },
  },
  helpScreenContent_2692: {
    2({ t1, t2, t1_mob }) {
      for (const text of [t1, t2]) if (text) text.visible = !Partner.isMobile;
      if (t1_mob) t1_mob.visible = Partner.isMobile;
    },
  },
  Symbol10_3042: { 1: needsMoreGames },
  Symbol5_3043: { 1: needsMoreGames },
  Symbol6_3039: { 1: needsMoreGames },
  Symbol7_3040: { 1: needsMoreGames },
  Symbol8_3041: { 1: needsMoreGames },
  Symbol6443_3068: { 1: hide },
  Symbol6452_3070: { 1: hide },
  highscore_button_container_3019: { 1: hide },
};
