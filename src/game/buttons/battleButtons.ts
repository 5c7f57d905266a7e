// Buttons over the battlefield and on the battle's panel.
import { int as toInt } from '../../kernel/asc';
import { deployAllUnits } from '../army/troops';
import { forceFireOn, groupingOff, groupingOn, seekShip } from '../buildingDestructor/command';
import { requestTestUnit, teleportUnits } from '../buildingDestructor/dropShip';
import {
  cancelAirStrike,
  confirmAirStrike,
  useAirStrike,
  useMedic,
  useNepalmStrike,
} from '../buildingDestructor/strikes';
import { playSlot } from '../campaign/campaigns';
import { Controller } from '../game/Controller';
import type { PanelPage } from '../general/labels';
import { openScreen } from '../general/Transitioner';
import { GamePanel } from '../panels/GamePanel';
import { BattleButton, CornerButton } from './BattleButton';
import { defineButtons } from './defineButtons';

const PACKAGE = 'com.brindlewick.buttons';
/**
 * The returned action looks up `GamePanel.current` at the time of the click, so the buttons can be
 * defined before a panel exists. Without a panel, the click does nothing.
 */
const panel = (page: PanelPage) => (): void => GamePanel.current?.openPanel(page);

/** Ends the mission early. The campaign is loaded again from its last save, which was made before the mission. */
function retreat(): void {
  Controller.main.stopGame();
  GamePanel.current?.leave();
  openScreen('levelSetUp', () => {
    // `cleanUp` and `playSlot` are in the callback of `openScreen`, not beside it, and the reload
    // comes after the cleaning up.
    Controller.main.cleanUp();
    playSlot();
  });
}

defineButtons(
  PACKAGE,
  {
    // Two buttons share this class and differ only by name. Any name but "airstrikeButton", even a
    // missing one, leads to the other strike.
    UseAirStrikeButton({ name }) {
      if (name === 'airstrikeButton') useAirStrike();
      else useNepalmStrike();
    },
    UseMedicButton: () => useMedic(),
    DropOffButton: seekShip,
    forceFireArmyButton: () => forceFireOn(),
    groupArmyButton: () => groupingOn(),
    ungroupArmyButton: () => groupingOff(),
    teleportArmyButton: () => teleportUnits(),
    DeployUnitsButton: panel('deploy'),
    RetireUnitButton: panel('retire'),
    // The first click opens the page "abort". Only a button named "confirmRetreat" ends the
    // mission. `panel` merely returns an action, hence the second pair of parentheses.
    RetreatButton({ name }) {
      if (name === 'confirmRetreat') retreat();
      else panel('abort')();
    },
  },
  BattleButton,
);
defineButtons(PACKAGE, { InGameHelpButton: panel('help'), PauseButton: () => GamePanel.pauseGame() }, CornerButton);
defineButtons(PACKAGE, {
  // Quitting is passed to `leave` as a callback, so without a current panel the game isn't quit
  // either. The next button nests its steps in the same way.
  MenuButtonInGame: () => GamePanel.current?.leave(() => Controller.quitGame()),
  SubmitButtonInGame: () => GamePanel.current?.leave(() => openScreen('submitScore', () => Controller.main.endLevel())),
  CancelAirStrikeButton: () => cancelAirStrike(),
  ConfirmAirStrikeButton: ({ name }) => confirmAirStrike(name === 'nepalm'),
  DeployAllUnitsButton: () => deployAllUnits(),
  /** The name of the button is a letter followed by the id of a unit type. */
  TempSpawnUnitButton: ({ name }) => requestTestUnit(toInt(name?.slice(1))),
});
