import { define } from '../../kernel/asc';
import type { DisplayObject, MovieClip } from '../../playerglobal/flash';
import { saveCampaign } from '../campaign/campaigns';
import { GameState } from '../campaign/GameState';
import { currentRecord } from '../campaign/savedRecord';
import { type Portal, portal, submitAchievement } from '../campaign/statistics';
import { Config } from '../general/Config';
import { fetchModule } from '../general/fetchModule';
import { screen } from '../general/screen';
import { settings } from '../general/settings';

/** A scoreboard of the sponsor's module. */
interface ScoreType {
  readonly type: string;
  /** True once the player has submitted this score. Only the module sets it. */
  subbed: boolean;
}
/** The sponsor's module for high scores. */
interface ScoreApi extends DisplayObject {
  init(developerKey: string, gameKey: string): void;
  setUpUI(place: object): void;
  showScoreboardSubmit(score: number, player: string | null, type: string, types: readonly ScoreType[]): void;
  showScoreboardList(types: readonly ScoreType[], type: string): void;
}

const FINAL_SCORE: ScoreType = { type: 'Final Score', subbed: false };
const SCORES = [FINAL_SCORE];

/** Submits scores to the sponsor's module and to the games portals that can host the game. */
export class VRXScoreSubmitter {
  /** Null until the sponsor's module is ready. */
  static api: ScoreApi | null = null;

  /** Loads the sponsor's module and shows it on the root timeline. */
  static loadApi(root: MovieClip): void {
    const { apiModule, developerKey } = settings.sponsor;
    if (!apiModule) return;
    fetchModule(apiModule, (content) => {
      const api = content as ScoreApi;
      root.addChild(api);
      api.init(developerKey, Config.GAMEID);
      api.setUpUI({ x: 70, y: 60 });
      VRXScoreSubmitter.api = api;
    });
  }
  static submitScore(score: number): void {
    const { api } = VRXScoreSubmitter;
    if (!api) return;
    if (FINAL_SCORE.subbed) VRXScoreSubmitter.showScoreTable();
    else if (portal.api) portal.api.stats.submit('HighScore', score);
    else {
      api.showScoreboardSubmit(score, null, FINAL_SCORE.type, SCORES);
      FINAL_SCORE.subbed = false; // the player can submit the score again
      GameState.markScoreSubmitted();
      saveCampaign();
      screen.root?.popup?.submitScoreButton?.gotoAndStop('off');
    }
  }
  static showScoreTable(): void {
    VRXScoreSubmitter.api?.showScoreboardList(SCORES, FINAL_SCORE.type);
  }

  /**
   * Loads the API of the games portal that `settings.secondPortal` describes. The page around the game passes the API's
   * URL as a parameter. The URL must be on the portal's own host.
   */
  static kong_connect(root: MovieClip): void {
    const { kongregate_api_path: path } = (root.loaderInfo?.parameters ?? {}) as { kongregate_api_path?: string };
    if (portal.api || !path || !isOfPortal(path)) return;
    root.addChild(fetchModule(path, VRXScoreSubmitter.kong_start));
  }
  static kong_start(content: DisplayObject | null): void {
    const api = content as unknown as Portal & { readonly services: { connect(): void } };
    api.services.connect();
    portal.api = api;
    // submits the achievements of earlier sessions again
    for (const name of currentRecord?.kongAchievements ?? []) submitAchievement(name);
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
