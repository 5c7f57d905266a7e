/*
 * Translates between the portal's wrapper object and the game's events. `connect` installs the
 * handlers that the portal calls for advertisements, pausing and quitting, and then reports that
 * it is ready. Each finished round stores its score, but only quitting submits it.
 */
import { fire } from '../core/SdkEventBus';
import * as Storage from '../core/Storage';
import { ConsoleProvider, portalPage } from './ConsoleProvider';

interface Wrapper {
  onReceivingPlayAd(): void;
  onAdPlaybackCompleted(): void;
  onQuitGame(): void;
  onReceivingMuteGame(): void;
  onReceivingPauseGame(): void;
  readyForComm(): void;
  startAdPlayback(): void;
  gamePaused(isPaused: 0 | 1): void;
  gameStarted(): void;
  gameEnded(): void;
  completedLevel(level: number): void;
  submitScore(score: number, more: string): void;
}

export class MsnProvider extends ConsoleProvider {
  override readonly hasRemoteAds = false;
  override readonly hasLoadingScreen = true;
  override readonly canPauseGame = true;
  private hasStarted = false;
  private hasEnded = false;
  private isPaused = false;
  private score = 0;

  /**
   * Undefined until the portal is ready, so calls through it then do nothing.
   */
  private get wrapper(): Wrapper | undefined {
    return this.isReady ? (portalPage.msnAdWrapper as Wrapper) : undefined;
  }
  protected connect(): boolean {
    if (typeof portalPage.ZoneAdWrapper !== 'function') return false;
    (portalPage.InitMsnAdWrapper as () => void)();
    // Read only after the initialising function above has run.
    const wrapper = portalPage.msnAdWrapper as Wrapper;
    Object.assign(wrapper, {
      onReceivingPlayAd: () => {
        this.pause(true);
        wrapper.startAdPlayback();
      },
      onAdPlaybackCompleted: () => this.pause(false),
      onQuitGame: () => this.quit(),
      onReceivingMuteGame: () => {},
      // The same request pauses and resumes: the first call reports 1, the next one 0.
      onReceivingPauseGame: () => {
        this.pause(!this.isPaused);
        wrapper.gamePaused(this.isPaused ? 1 : 0);
      },
    } satisfies Partial<Wrapper>);
    // The handlers must be installed before this, as the portal may call them from now on.
    wrapper.readyForComm();
    this.ready();
    return true;
  }
  private pause(isPaused: boolean): void {
    this.isPaused = isPaused;
    fire(isPaused ? 'pause' : 'resume');
  }
  /** Ends the game and submits the score. The portal may call this more than once. */
  private quit(): void {
    if (this.hasEnded) return;
    this.hasEnded = true;
    if (this.hasStarted) {
      this.wrapper?.gameEnded();
      this.wrapper?.submitScore(this.score, '');
    }
    fire('quit');
  }
  override async startGameAsync(): Promise<void> {
    this.wrapper?.gameStarted();
    // Stays false if the portal hasn't answered, and then neither rounds nor a final score are
    // reported.
    this.hasStarted = this.isReady;
  }
  override async endAsync(): Promise<void> {
    if (!this.hasStarted) return;
    const score = Storage.getScore();
    // A negative score keeps the earlier one: after rounds with 120 and -1, quitting submits 120.
    if (score >= 0) this.score = score;
    const level = Storage.getLevel();
    if (level >= 0) this.wrapper?.completedLevel(level);
  }
}
