// Frame scripts of the army's screens and of the panel in battle. Most of them call a function that fills their clip
// with data.
import type { Pages } from 'film-clips';
import { int as toInt } from '../../kernel/asc';
import { showBriefing, showLoadingText, showReport } from '../army/briefing';
import { showMemorialPage } from '../army/memorial';
import { showNames, showPrices, showSaleValue } from '../army/shop';
import { showGroupPanel, showShipPanel, showUnit } from '../army/troops';
import { VRXScoreSubmitter } from '../buildingDestructor/VRXScoreSubmitter';
import { GameState } from '../campaign/GameState';
import { Controller } from '../game/Controller';
import type { SoundId } from '../general/labels';
import { Partner } from '../general/Partner';
import { SoundController } from '../sound/SoundController';
import { type Scripts, sound } from './scripts';

type ScorePage = Pages['setup_popup_3109']['briefing'] | Pages['ingamePanelContent_2613']['gameover'];
const offerScore = ({ submitScoreButton }: ScorePage): void => {
  if (!GameState.campaign.scoreChanged) submitScoreButton.gotoAndStop('off');
};
/** Called when the report of a mission opens. */
function playJingle(id: SoundId): void {
  SoundController.stopMusic();
  SoundController.playSound(id);
}

export const armyScripts: Scripts = {
  unitInfo_new_2629: { unitInfo: showUnit },
  setup_popup_3109: {
    briefing(popup) {
      showBriefing(popup);
      popup.missionPic.gotoAndStop(Controller.main.level);
      offerScore(popup);
    },
    buy: showPrices,
    notEnoughCash: sound('notify'),
  },
  sellPopup_3113: { 1: showSaleValue },
  renamer_box_3111: { 1: showNames },
  /** The button is visible only if the sponsor's module for high scores is ready. */
  submitscore_button_2627: {
    1(clip) {
      clip.visible = VRXScoreSubmitter.api !== null;
    },
  },
  memorial_3096: { on: showMemorialPage },
  pleasewait_mess_3190: {
    1({ genScreen }) {
      if (!genScreen) return;
      showLoadingText(genScreen);
      genScreen.forThumbs.visible = Partner.isMobile;
      genScreen.forKeys.visible = !Partner.isMobile;
    },
  },
  ingamePanelContent_2613: {
    gameover(page) {
      page.totalScore.text = String(GameState.getTotalScore());
      offerScore(page);
      playJingle('gameover');
    },
    levelcomplete(page) {
      showReport(page);
      playJingle('levelcomplete');
    },
    deploy(page) {
      showGroupPanel(page);
      page.gr.visible = !Partner.isMobile;
    },
    deployNewUnit: showShipPanel,
  },
  /** Shows a picture of the unit that the button creates. */
  temp_spawnUnitButton: {
    1: ({ name, unit_icon }) => unit_icon.gotoAndStop(toInt(name?.slice(1)) || 1),
  },
};
