// Buttons of the menu and the other screens outside of the battle.
import type { MovieClip } from '../../playerglobal/flash';
import { VRXScoreSubmitter } from '../buildingDestructor/VRXScoreSubmitter';
import { playSlot, resetSlot } from '../campaign/campaigns';
import { GameState } from '../campaign/GameState';
import { Controller } from '../game/Controller';
import type { SavesPage, ScreenLabel } from '../general/labels';
import { openPage } from '../general/openPage';
import { screen } from '../general/screen';
import { settings } from '../general/settings';
import { openScreen } from '../general/Transitioner';
import type { MainTimeline } from '../symbols/MainTimeline';
import { defineButtons } from './defineButtons';
import { exportSaveFile, importSaveFile } from './exportedSave';
import type { SimpleButton } from './SimpleButton';

const { pages } = settings;
const holderOf = ({ parent }: SimpleButton): MovieClip | null => parent as MovieClip | null;
const open = (label: ScreenLabel) => (): void => openScreen(label);
const showPopup = (page: SavesPage) => (): void => screen.root?.popup?.gotoAndStop(page);
/** Returns the number of the save slot that contains a button. Slots are named "s0" to "s2". */
const slotOf = (button: SimpleButton): number => Number(holderOf(button)?.name?.[1]);

/**
 * Number of the save slot that will be reset if the player confirms. It isn't selected yet, so that the player can
 * cancel and continue the current campaign.
 */
let slotToReset = 0;

defineButtons('com.brindlewick.buttons', {
  /** On the loading screen, opens the menu. In the menu, opens the choice of campaigns. */
  PlayButton(button) {
    if (button.name === 'loader') (holderOf(button)?.parent as MainTimeline | undefined)?.continueLoader();
    else showPopup('chooseSlot')();
  },
  CreditsButton: open('credits'),
  HelpButton: open('help'),
  MenuButton: open('menu'),
  ToLevelSelectButton: open('levelSelect'),
  NextPageButton: (button) => holderOf(button)?.nextFrame(),
  PrevPageButton: (button) => holderOf(button)?.prevFrame(),

  ChooseSaveSlotButton(button) {
    playSlot(slotOf(button));
    Controller.newGame();
  },
  ResetSaveSlotButton(button) {
    slotToReset = slotOf(button);
    showPopup('confirmReset')();
  },
  ConfirmResetYesButton() {
    resetSlot(slotToReset);
    screen.root?.popup?.gotoAndPlay('slotReset');
  },
  ConfirmResetNoButton: showPopup('chooseSlot'),
  ExportSODataButton: () => exportSaveFile(),
  ImportSODataButton: () => importSaveFile(),
  /** Closes the message that saving has failed. */
  SOErrorButton: (button) => (holderOf(button)?.parent as MovieClip | null)?.gotoAndStop('off'),

  HighScoresButton: () => VRXScoreSubmitter.showScoreTable(),
  SubmitButtonDisabled: () => VRXScoreSubmitter.showScoreTable(),
  SubmitButton(button) {
    VRXScoreSubmitter.submitScore(GameState.getTotalScore());
    holderOf(button)?.gotoAndStop('off');
  },

  VardelFBButton: () => openPage(pages.sponsorOnFacebook),
  VardelTwitterButton: () => openPage(pages.sponsorOnTwitter),
  WalkthroughLinkButton: () => openPage(pages.walkthrough),
  TamselLinkButton: () => openPage(pages.studio && `${pages.studio}?ref=skarnhold`),
});
