import { define, int, toNumber } from '../kernel/asc';
import type { Rectangle } from '../playerglobal/geom/Rectangle';
import { SoundMixer } from '../playerglobal/media/SoundMixer';
import { SoundTransform } from '../playerglobal/media/SoundTransform';
import { DevicePlatforms, Events, Providers, States, Themes, UIElementsEnum } from './enumerations';
import { type AppearStep, type Awaited, LibInit } from './LibInit';

/** Converts a result of the game services to a string. Undefined and null become null. */
const text = (answer: unknown): string | null => (answer === undefined || answer === null ? null : String(answer));

/** The player's account in the game services. */
export class User {
  getID(): string | null {
    return text(LibInit.__library.user.getID());
  }
  getName(): string | null {
    return text(LibInit.__library.user.getName());
  }
  getPhoto(): string | null {
    return text(LibInit.__library.user.getPhoto());
  }
  getData(): string | null {
    return text(LibInit.__library.user.getData());
  }
  setData(data: string): void {
    LibInit.__library.user.setData(data);
  }
  static {
    define(this, 'com.velmorakit.__.user::User');
  }
}

/** The screens and buttons of the game services. Their names are in `Velmora.UIElements`. */
export class UI {
  openElement(name = 'moregames'): void {
    LibInit.__library.ui.openElement(name);
  }
  isElementAvailable(name = 'moregames'): boolean {
    return Boolean(LibInit.__library.ui.isElementAvailable(name));
  }
  isElementInteractive(name = 'moregames'): boolean {
    return Boolean(LibInit.__library.ui.isElementInteractive(name));
  }
  setTheme(theme = 'dark', level = 0.5, colour = 'default'): void {
    LibInit.__library.ui.setTheme(theme, toNumber(level), colour);
  }
  getStyle(): object | null {
    return LibInit.__library.ui.getStyle();
  }
  animateTo(target: Rectangle, callback: AppearStep): void {
    LibInit.__library.ui.animateTo(target, callback);
  }
  updateAnimationRect(target: Rectangle): void {
    LibInit.__library.ui.updateAnimationRect(target);
  }
  static {
    define(this, 'com.velmorakit.__.ui::UI');
  }
}

/** Tells the game services when a round starts, pauses and ends. */
export class Game {
  get pauseIsExpected(): boolean {
    return Boolean(LibInit.__library.game.pauseIsExpected);
  }
  start(): void {
    LibInit.__library.game.start();
  }
  endAsync(reason: string, score = 0, level: int = -1): Awaited {
    return LibInit.__library.game.endAsync(reason, toNumber(score), int(level));
  }
  abandon(score = 0, level: int = -1): void {
    LibInit.__library.game.abandon(toNumber(score), int(level));
  }
  pause(): void {
    LibInit.__library.game.pause();
  }
  resume(): void {
    LibInit.__library.game.resume();
  }
  getState(): string | null {
    return text(LibInit.__library.game.getState());
  }
  static {
    define(this, 'com.velmorakit.__.game::Game');
  }
}

/** The game's interface to the game services. Works with defaults if the page has no services. */
export class Velmora {
  static readonly Event = new Events();
  static readonly GameState = new States();
  static readonly ServiceProvider = new Providers();
  static readonly DevicePlatform = new DevicePlatforms();
  static readonly UIElements = new UIElementsEnum();
  static readonly Theme = new Themes();
  static readonly user = new User();
  static readonly game = new Game();
  static readonly ui = new UI();
  /** True once the game listens to "mute" or "unmute" itself. From then on, this class doesn't mute. */
  private static gameHandlesMute = false;
  /** The sound settings from before the services muted the game. Null: not muted. */
  private static lastSoundTransform: SoundTransform | null = null;

  static initializeAsync(id: string): Awaited {
    const { lib, __library: library } = LibInit;
    library.on('mute', Velmora.muteGame);
    library.on('unmute', Velmora.unmuteGame);
    if (lib) LibInit.__showOverStage(lib);
    return library.initializeAsync(id);
  }
  static startGameAsync(): Awaited {
    return LibInit.__library.startGameAsync();
  }
  static downloadAsync(argument: unknown): Awaited {
    return LibInit.__library.downloadAsync(argument);
  }
  static setLoadingProgress(progress: int): void {
    LibInit.__library.setLoadingProgress(int(progress));
  }
  static getLocale(): string | null {
    return text(LibInit.__library.getLocale());
  }
  static getServiceProvider(): string | null {
    return text(LibInit.__library.getServiceProvider());
  }
  static getDevicePlatform(): string | null {
    return text(LibInit.__library.getDevicePlatform());
  }
  static getSDKVersion(): string | null {
    return text(LibInit.__library.getSDKVersion());
  }
  /** Adds a listener for an event of the services. The listener gets one argument: an array with the event's values. */
  static on(event: string, listener: (values: unknown[]) => void): void {
    if (LibInit.lib && (event === 'mute' || event === 'unmute')) Velmora.gameHandlesMute = true;
    LibInit.__library.on(event, listener);
  }
  static getLeaderboard(count: int): unknown[] {
    return LibInit.__library.getLeaderboard(int(count));
  }
  static disableLeaderboard(): boolean {
    return Boolean(LibInit.__library.disableLeaderboard());
  }
  static moreGames(): void {
    LibInit.__library.moreGames();
  }

  private static muteGame(): void {
    if (Velmora.gameHandlesMute) return;
    Velmora.lastSoundTransform ??= SoundMixer.soundTransform.__clone();
    SoundMixer.soundTransform = new SoundTransform(0);
  }
  private static unmuteGame(): void {
    if (!Velmora.lastSoundTransform) return;
    SoundMixer.soundTransform = Velmora.lastSoundTransform;
    Velmora.lastSoundTransform = null;
  }
  static {
    define(this, 'com.velmorakit::Velmora');
  }
}
