// Popups and panels of the menu, and the help pages.
import type { Pages } from 'film-clips';
import { define } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { campaignIn } from '../campaign/campaigns';
import { START_CASH } from '../campaign/slotRecord';
import { Options } from '../game/Options';
import { SAVES_PAGES } from '../general/labels';
import { Partner } from '../general/Partner';
import { hide } from './scripts';
import { addScripts } from './symbols';

/** The popup in which the player chooses one of the three campaigns. */
export class saveSlotPopup_3051 extends MovieClip {
  declare s0: Pages['saveSlotPopup_3051']['chooseSlot']['s0'];
  declare s1: Pages['saveSlotPopup_3051']['chooseSlot']['s1'];
  declare s2: Pages['saveSlotPopup_3051']['chooseSlot']['s2'];
  /** Shows a summary of each campaign. */
  showCampaigns(): void {
    for (const [number, slot] of [this.s0, this.s1, this.s2].entries()) {
      const { totalScore, cash, currentArmy } = campaignIn(number);
      slot.slotID.text = `Slot ${'ABC'[number]}`;
      slot.cash.text = `$${cash}`;
      slot.units.text = String(currentArmy.length);
      slot.score.text = String(totalScore);
      const isNew = totalScore === 0 && currentArmy.length === 1;
      if (isNew) slot.emptyMessage.gotoAndStop(2);
      slot.reset.visible = !isNew || cash !== START_CASH;
    }
  }
  /** Called when the popup has shown that a campaign was reset. Opens the choice of campaigns again. */
  chooseAgain(): void {
    this.gotoAndStop('chooseSlot');
  }
  static {
    define(this, 'Skarnhold_comp_fla::saveSlotPopup_3051', {
      frames: { 1: 'stop', [SAVES_PAGES.chooseSlot]: 'showCampaigns', 70: 'chooseAgain' },
    });
  }
}

addScripts('Skarnhold_comp_fla', {
  optionsPanel_3054: {
    1: (panel) => Options.init(panel),
    5({ fpVersion }: Pages['optionsPanel_3054']['on']) {
      Options.updateOptionsDisplay();
      fpVersion.visible = false;
    },
  },
  helpScreenContent_2692: {
    2({ t1, t2, t1_mob }) {
      for (const text of [t1, t2]) if (text) text.visible = !Partner.isMobile;
      if (t1_mob) t1_mob.visible = Partner.isMobile;
    },
  },
  highscore_button_container_3019: { 1: hide },
});
