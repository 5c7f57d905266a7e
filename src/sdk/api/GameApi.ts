// `Velmora.game`: the game's state and results.
import { AdsManager } from '../ads/AdsManager';
import { fire, on } from '../core/SdkEventBus';
import * as Storage from '../core/Storage';
import { provider } from '../portals/ProviderSelector';
import { reported } from '../reports/CrashReporter';

export const GameState = { LOAD: 'load', IDLE: 'idle', PLAY: 'play', PAUSE: 'pause' } as const;
type State = (typeof GameState)[keyof typeof GameState];

let state: State | 'not_initialized' = 'not_initialized';
function setState(to: State): void {
  state = to;
  fire('game.state.changed');
}
on('sdk.inited', () => setState('load'));
on('sdk.game.started', () => setState('idle'));
on('pause', () => setState('pause'));
on('resume', () => setState('play'));

/**
 * Stores the score and the level of a round. If the game passes a level below 0, the services count the levels
 * themselves.
 */
function keepResult(score: number, level: number): void {
  if (score >= 0) Storage.setScore(score);
  if (level < 0) Storage.setLevelAutoIncrement();
  if (Storage.isLevelAutoIncrement()) Storage.raiseLevel();
  else Storage.setLevel(level);
}

export const game = {
  start(): void {
    provider.start();
    setState('play');
  },
  startAsync(): Promise<void> {
    return reported(provider.startAsync().then(() => setState('play')));
  },
  /**
   * Called at the end of a round. Resolves when the player may go on: after the portal's panel and the advertisement
   * between two rounds.
   */
  endAsync(reason = '', score = 0, level = -1): Promise<void> {
    keepResult(score, level);
    return reported(
      provider.endAsync(reason).then(async () => {
        setState('idle');
        const ads = AdsManager.instance;
        if (!ads) return;
        await new Promise<void>((resolve) => ads.showMidroll(resolve));
        ads.showStoreButtons(['midroll']);
      }),
    );
  },
  abandon(score = 0, level = -1): void {
    keepResult(score, level);
    reported(provider.endAsync('abandon')).catch(() => {});
    setState('idle');
  },
  pause: (): void => setState('pause'),
  resume: (): void => setState('play'),
  getState: (): string => state,
  get pauseIsExpected(): boolean {
    return provider.canPauseGame || provider.hasLeaderboards() || (AdsManager.instance?.isMidrollDue() ?? false);
  },
};
