import { define } from '../../kernel/asc';
import * as briefing from './army/briefing';
import * as memorial from './army/memorial';
import * as shop from './army/shop';
import * as troops from './army/troops';
import { deployQueue, releaseUnits } from './dropShip';

/**
 * The functions that the army's screens and buttons call. They are implemented in army/ and, for the battle, in
 * dropShip.ts.
 */
export class ArmyManager {
  // the screen before a mission, where the player chooses units for it
  static readonly updateTroopSelectScreen = troops.updateTroopSelectScreen;
  static readonly showUnitStats = troops.showUnitStats;
  static readonly displayUnitInfo_setup = troops.displayUnitInfo_setup;
  static readonly selectUnit_setup = troops.selectUnit_setup;
  static readonly resetSelectedTroops = troops.resetSelectedTroops;
  static readonly restoreAllUnitsHealth = troops.restoreAllUnitsHealth;
  static readonly selectUnitForNextMission = troops.selectUnitForNextMission;
  static readonly deselectUnitForNextMission = troops.deselectUnitForNextMission;

  // the shop, where the player buys, sells, promotes and renames units
  static readonly populateBuyScreen = shop.populateBuyScreen;
  static readonly buyUnit = shop.buyUnit;
  static readonly refuseFor = shop.refuseFor;
  static readonly sellUnit = shop.sellUnit;
  static readonly initSellPopup = shop.initSellPopup;
  static readonly confirmSellUnit = shop.confirmSellUnit;
  static readonly upgradeUnit = shop.upgradeUnit;
  static readonly calculateUpgradeCost = troops.calculateUpgradeCost;
  static readonly buyAirStrike = shop.buyAirStrike;
  static readonly buyNepalmStrike = shop.buyNepalmStrike;
  static readonly buyMedic = shop.buyMedic;
  static readonly buyMechanic = shop.buyMechanic;
  static readonly setupRenamerBox = shop.setupRenamerBox;
  static readonly updateNames = shop.updateNames;

  // briefings before and results after a mission
  static readonly showMissionInfo = briefing.showMissionInfo;
  static readonly typeOutMissionBriefing = briefing.typeOutMissionBriefing;
  static readonly showGeneratingBriefing = briefing.showGeneratingBriefing;
  static readonly missionComplete = briefing.missionComplete;
  static readonly typeOutBriefing = briefing.typeOutBriefing;
  static readonly showCompleteBriefing = briefing.showCompleteBriefing;
  static readonly gameOver = briefing.gameOver;

  // the memorial of fallen units
  static readonly showMemorialPage = memorial.showMemorialPage;
  static readonly displayUnitInfo_memorial = troops.drawUnit;
  static readonly nextMemPage = memorial.nextMemPage;
  static readonly prevMemPage = memorial.prevMemPage;

  // panels in battle, from which the player sends units out of the drop ship
  static readonly updateTroopDeployScreen = troops.updateTroopDeployScreen;
  static readonly selectUnit_deploy = troops.selectUnit_deploy;
  static readonly updateDeployNewUnitScreen = troops.updateDeployNewUnitScreen;
  static readonly addRemoveUnitFromDeployQueue = troops.addRemoveUnitFromDeployQueue;
  static readonly deployAllUnits = troops.deployAllUnits;

  /**
   * The units that will leave the drop ship, the last one first. Each number is an index of `GameState.currentArmy`
   * plus 1.
   */
  static readonly deployQueue = deployQueue;
  /** Sends the next unit out of the drop ship, unless the previous one is still on its way to its place. */
  static readonly deployUnitsFromQueue = releaseUnits;
  /** Does nothing. Units don't recover gradually: all of them are healed before each mission. */
  static allowRecovery(): void {}
  static {
    define(this, 'com.brindlewick.buildingDestructor::ArmyManager');
  }
}
