import { define, type int, logFailure } from '../../kernel/asc';
import { Event, IOErrorEvent, Loader, type LoaderInfo, URLRequest } from '../../playerglobal/flash';
import { saveCampaign } from '../campaign/campaigns';
import { GameState } from '../campaign/GameState';
import { saved } from '../campaign/savedRecord';
import { type Portal, portal, submitAchievement } from '../campaign/statistics';
import { screen } from '../general/screen';
import { settings } from '../general/settings';

interface ScoreType {
  readonly type: string;
  /** True once the player has submitted this score. */
  subbed: boolean;
}

/** Submits scores to the games portals that can host the game. */
export class VRXScoreSubmitter {
  static scoreTypes: ScoreType[] = [];
  static finalScoreGameType: ScoreType | null = null;
  static initScoreTypes(): void {
    VRXScoreSubmitter.finalScoreGameType = { type: 'Final Score', subbed: false };
    VRXScoreSubmitter.scoreTypes = [VRXScoreSubmitter.finalScoreGameType];
  }
  /** Allows the player to submit the score again. */
  static resetSubState(): void {
    const type = VRXScoreSubmitter.finalScoreGameType;
    if (type) type.subbed = false;
  }
  static submitScore(score: number, typeIndex: int): void {
    const { root } = screen;
    const { scoreTypes } = VRXScoreSubmitter;
    const scoreType = scoreTypes[typeIndex];
    if (!root?.vrxInited || !root.vrx || !scoreType) return;
    if (scoreType.subbed) root.vrx.showScoreboardList(scoreTypes, scoreType.type);
    else if (portal.api) VRXScoreSubmitter.kong_submitScore(score);
    else {
      root.vrx.showScoreboardSubmit(score, null, scoreType.type, scoreTypes);
      VRXScoreSubmitter.resetSubState();
      GameState.campaign.scoreChanged = false;
      saveCampaign();
      root.popup?.submitScoreButton?.gotoAndStop('off');
    }
  }
  static showScoreTable(): void {
    const { root } = screen;
    const [scoreType] = VRXScoreSubmitter.scoreTypes;
    if (root?.vrxInited && scoreType) root.vrx?.showScoreboardList(VRXScoreSubmitter.scoreTypes, scoreType.type);
  }

  /**
   * Loads the API of the games portal that `settings.secondPortal` describes. The page around the game passes the API's
   * URL as a parameter. The URL must be on the portal's own host.
   */
  static kong_connect(): void {
    const { root } = screen;
    const { kongregate_api_path: path } = (root?.loaderInfo?.parameters ?? {}) as { kongregate_api_path?: string };
    if (portal.api || !root || !path || !isOfPortal(path)) return;
    const loader = new Loader();
    loader.contentLoaderInfo.addEventListener(Event.COMPLETE, VRXScoreSubmitter.loadComplete);
    loader.contentLoaderInfo.addEventListener(IOErrorEvent.IO_ERROR, ({ text }: IOErrorEvent) => logFailure(text));
    loader.load(new URLRequest(path));
    root.addChild(loader);
  }
  static loadComplete({ target }: Event): void {
    const api = (target as LoaderInfo).content as unknown as Portal & { readonly services: { connect(): void } };
    api.services.connect();
    portal.api = api;
    VRXScoreSubmitter.kong_resubmit();
  }
  static kong_submitScore(score: number): void {
    portal.api?.stats.submit('HighScore', score);
  }
  /** Submits the achievements of earlier sessions again. */
  static kong_resubmit(): void {
    for (const name of saved.record?.kongAchievements ?? []) submitAchievement(name);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::VRXScoreSubmitter');
  }
}

function isOfPortal(address: string): boolean {
  const { apiHost } = settings.secondPortal;
  try {
    return apiHost !== '' && new URL(address, location.href).host === apiHost;
  } catch {
    return false; // `address` isn't a valid URL
  }
}
