import { define, definition, type int, logFailure } from '../kernel/asc';
import { Stage } from '../playerglobal/display/Stage';
import type { Rectangle } from '../playerglobal/geom/Rectangle';
import { Capabilities } from '../playerglobal/system/Capabilities';
import { absentLibrary } from './absentLibrary';

/** The result of an asynchronous call: a promise, or a `Placeholder` if the page has no game services. */
export interface Awaited {
  then(callback: () => void, onFailure?: () => void): unknown;
}
/** Called for each step of the animation at the start of the game. `progress`: from 0 to 1. */
export type AppearStep = (progress: number, finished?: boolean) => void;
/** The game services, which a separate script defines on the page as `window.Velmora`. */
export interface Library {
  setDevelop(info: boolean, verbose: boolean): unknown;
  setRoot(element: HTMLElement): unknown;
  initializeAsync(id: string): Awaited;
  startGameAsync(): Awaited;
  downloadAsync(argument: unknown): Awaited;
  setLoadingProgress(progress: int): void;
  getLocale(): unknown;
  getServiceProvider(): unknown;
  getDevicePlatform(): unknown;
  getSDKVersion(): unknown;
  on(event: string, listener: (values: unknown[]) => void): void;
  getLeaderboard(count: int): unknown[];
  disableLeaderboard(): unknown;
  moreGames(): void;
  readonly user: {
    getID(): unknown;
    getName(): unknown;
    getPhoto(): unknown;
    getData(): unknown;
    setData(data: string): void;
  };
  readonly ui: {
    openElement(name: string): void;
    isElementAvailable(name: string): unknown;
    isElementInteractive(name: string): unknown;
    setTheme(theme: string, level: number, colour: string): void;
    getStyle(): object | null;
    animateTo(target: Rectangle, callback: AppearStep): void;
    updateAnimationRect(target: Rectangle): void;
  };
  readonly game: {
    start(): void;
    endAsync(reason: string, score: number, level: int): Awaited;
    abandon(score: number, level: int): void;
    pause(): void;
    resume(): void;
    getState(): unknown;
    readonly pauseIsExpected: unknown;
  };
}

/** Finds the game services on the page. Looks only once, so services that are loaded later are ignored. */
export class LibInit {
  /** The game services that were found on the page. Null: there are none. */
  declare static readonly lib: Library | null;
  static isSupported = false;

  /** The game services, or `absentLibrary` if the page has none. */
  static get __library(): Library {
    return LibInit.lib ?? absentLibrary;
  }
  /** Makes the game services show their screens above the stage. */
  static __showOverStage(library: Library): void {
    const stage = Stage.sCurrent;
    if (stage) library.setRoot(stage.__page.__bodyInternal);
  }
  static {
    define(this, 'com.velmorakit.__.utils::LibInit', { statics: { lib: find } });
  }
}

function find(): Library | null {
  const library = definition('window.Velmora') as Library | null;
  if (!library) return null;
  try {
    library.setDevelop(Capabilities.isDebugger, Capabilities.isDebugger);
    LibInit.__showOverStage(library);
    LibInit.isSupported = true;
    return library;
  } catch (e) {
    logFailure(e);
    return null; // the game services have failed at their first calls, so the game runs without them
  }
}
