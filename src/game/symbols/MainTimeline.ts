import type { Clips } from 'film-clips';
import { define, registered, trace } from '../../kernel/asc';
import {
  type DisplayObject,
  Event,
  IOErrorEvent,
  Loader,
  type LoaderInfo,
  Mouse,
  MovieClip,
  type Stage,
  StageQuality,
  setTimeout,
  type TextField,
  URLRequest,
} from '../../playerglobal/flash';
import { Velmora } from '../../velmora/Velmora';
import { resetSelectedTroops, updateTroopSelectScreen } from '../buildingDestructor/army/troops';
import { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { VRXScoreSubmitter } from '../buildingDestructor/VRXScoreSubmitter';
import type { SimpleButton } from '../buttons/SimpleButton';
import { GameState } from '../campaign/GameState';
import { Controller } from '../game/Controller';
import { ORDER_SIZE, ORDERS_ON_PHONES, STRIKE_STEP } from '../general/battleLayout';
import { Config } from '../general/Config';
import { Cor } from '../general/Cor';
import { chance } from '../general/chance';
import { GAME_HEIGHT, GAME_WIDTH } from '../general/fitGame';
import { ROOT_FRAMES, SCREENS } from '../general/labels';
import { Partner } from '../general/Partner';
import { report } from '../general/report';
import type { BattleScreen } from '../general/screen';
import { settings } from '../general/settings';
import type { Transitioner } from '../general/Transitioner';
import { SoundController } from '../sound/SoundController';
import type { VersionControl } from '../versionControl/VersionControl';
import { finishBattlePictures, prepareBattlePictures } from './battlePictures';
import { fix_sound_fix } from './fix_sound_fix';
import { prepareNextScreen } from './nextScreen';

/**
 * Delay before the first sound is played, in milliseconds. Starting the sound system takes time and would delay the
 * first picture.
 */
const SOUND_DELAY = 500;

/**
 * Texts are declared as `Text & Clips[…]`. With `Clips[…]` alone, the class record that the build generates would list
 * them as clips.
 */
type Text = TextField | null;

/** A module with the logo of the game's sponsor, for the loading screen. Only loaded on the sponsor's website. */
interface Branding extends DisplayObject {
  show(place: object): void;
  hide(): void;
}
/** The sponsor's module for high scores. */
interface ScoreApi extends DisplayObject {
  init(developerKey: string, gameKey: string): void;
  setUpUI(place: object): void;
  showScoreboardSubmit(score: number, player: string | null, type: string, types: readonly object[]): void;
  showScoreboardList(types: readonly object[], type: string): void;
}

/**
 * The root timeline of the game's film. Each screen is a labelled frame. Children that the current screen doesn't have
 * are null.
 */
export class MainTimeline extends MovieClip {
  // children of several screens
  declare transition: Transitioner;
  declare popup: Clips['MainTimeline']['popup'];
  declare gameSavedMessage: Clips['MainTimeline']['gameSavedMessage'];
  // child of the loading screen
  declare loadBar: Clips['MainTimeline']['loadBar'];
  // child of the screen "menu": shows the game's version
  declare VCClip: VersionControl | null;
  // children of the screen "levelSetUp", on which the player prepares the army for a mission
  declare memorial: Clips['MainTimeline']['memorial'];
  declare memorialButton: Clips['MainTimeline']['memorialButton'];
  declare totalFunds: Text & Clips['MainTimeline']['totalFunds'];
  declare totalScore: Text & Clips['MainTimeline']['totalScore'];
  declare unitName: Text & Clips['MainTimeline']['unitName'];
  declare unitMissions: Text & Clips['MainTimeline']['unitMissions'];
  declare unitKills: Text & Clips['MainTimeline']['unitKills'];
  declare airstrike: Clips['MainTimeline']['airstrike'];
  declare nepalm: Clips['MainTimeline']['nepalm'];
  declare medic: Clips['MainTimeline']['medic'];
  declare buyButton: Clips['MainTimeline']['buyButton'];
  declare sellButton: Clips['MainTimeline']['sellButton'];
  declare startMissionButton: SimpleButton | null;
  // children of the screen after the last mission
  declare finalScore: Text & Clips['MainTimeline']['finalScore'];
  declare submitScoreButton: Clips['MainTimeline']['submitScoreButton'];

  declare LogoView: DisplayObject | null;
  declare MoreView: DisplayObject | null;
  /** True if the game runs on the sponsor's website. */
  declare onVardel: boolean;
  /** True if the game runs on the website of `settings.secondPortal`. */
  declare onKong: boolean;
  declare qlm: Branding | null;
  declare vrx: ScoreApi | null;
  declare vrxInited: boolean;

  // frame scripts: `define` below lists the frame or label at which each one is called

  start(): void {
    const stage = this.stage as Stage;
    stage.showDefaultContextMenu = false;
    stage.quality = StageQuality.HIGH;
    stage.frameRate = 24;
    // On phones, the player's first touch unlocks sound, but only if the sound system is already running. Playing a
    // silent sound starts it.
    setTimeout(() => new fix_sound_fix().play()?.stop(), SOUND_DELAY);
  }
  openLoader(): void {
    const stage = this.stage as Stage;
    this.stop();
    Cor.initialize(stage);
    this.__startServices();
    stage.showDefaultContextMenu = false;
    stage.quality = StageQuality.HIGH;
    stage.frameRate = 30;
    this.addEventListener(Event.ENTER_FRAME, this.updateLoader);
    this.updateLoader();
    prepareNextScreen(this);
    this.__fetchModules();
    Config.DOMAIN = this.getFullDomain();
    this.tabChildren = false;
    this.tabEnabled = false;
    this.focusRect = false;
  }
  leaveLoader(): void {
    this.gotoAndStop('menu');
  }
  openSplash(): void {
    this.stop();
    (this.stage as Stage).frameRate = 40;
  }
  openIntro(): void {
    this.stop();
    (this.stage as Stage).frameRate = 30;
  }
  openMenu(): void {
    const stage = this.stage as Stage;
    this.stop();
    stage.quality = StageQuality.HIGH;
    for (const view of this.__views()) this.addChild(view);
    stage.frameRate = 24;
    Mouse.show();
    Controller.init(this, new BuildingDestructorMain(), this.transition);
    this.onKong = this.__isOn(settings.secondPortal);
    if (this.onKong) VRXScoreSubmitter.kong_connect();
    SoundController.playMusic('tune1');
    prepareBattlePictures(this);
    prepareNextScreen(this);
    this.VCClip?.init(1, '1.0', new Date(2010, 0, 1), Config.GAMEID);
  }
  openHelp(): void {
    this.__openScreen();
    this.__removeViews();
  }
  openMissionChoice(): void {
    this.play();
    this.__removeViews();
  }
  showMissionChoice(): void {
    this.stop();
    this.__openScreen();
    prepareNextScreen(this);
  }
  openArmy(): void {
    resetSelectedTroops();
    updateTroopSelectScreen();
    this.__openScreen();
    prepareNextScreen(this);
    report(`Set up level ${Controller.getLevelNumber()}`);
    GameState.resubAllGold();
  }
  openBattle(): void {
    const stage = this.stage as Stage;
    stage.quality = StageQuality.HIGH;
    finishBattlePictures();
    this.play();
    SoundController.playMusic(chance.random() > 0.5 ? 'tune2' : 'tune3');
    const battle = this as unknown as BattleScreen;
    battle.gameContainer.mouseChildren = false;
    battle.sky.visible = false;
    prepareNextScreen(this);
    report(`Start playing level ${Controller.getLevelNumber()}`);
    stage.frameRate = 24;
    layOutForDevice(battle);
  }
  startBattle(): void {
    this.stop();
    Controller.startLevel();
  }
  openScore(): void {
    this.stop();
  }
  openEnding(): void {
    this.stop();
    if (this.finalScore) this.finalScore.text = `Final Score\n${GameState.getTotalScore()}`;
    this.__openScreen();
    if (!GameState.campaign.scoreChanged) this.submitScoreButton?.gotoAndStop('off');
    GameState.submitEnding();
    report(`Game complete: ending ${GameState.getEnding()}`);
  }
  openCredits(): void {
    this.__openScreen();
    this.__removeViews();
  }

  /** Called by most screens when they open. Sets the highest quality, plays the menu's music and shows the pointer. */
  __openScreen(): void {
    (this.stage as Stage).quality = StageQuality.HIGH;
    SoundController.playMusic('tune1');
    Mouse.show();
  }

  // loading screen

  /** Called when the player clicks the button of the loading screen. */
  continueLoader(): void {
    this.play();
    this.qlm?.hide();
  }
  updateLoader(): void {
    if (this.currentLabel !== 'loader' || !this.loadBar) return;
    const { bytesLoaded, bytesTotal } = (this.stage as Stage).loaderInfo as LoaderInfo;
    const isLoaded = bytesLoaded >= bytesTotal;
    this.loadBar.gotoAndStop(isLoaded ? 100 : Math.floor((bytesLoaded / bytesTotal) * 100));
    this.loadBar.percentage.text = `${this.loadBar.currentFrame}%`;
    if (isLoaded) this.removeEventListener(Event.ENTER_FRAME, this.updateLoader);
  }

  // the address from which the game was loaded

  /** Returns the last two parts of the page's host name, such as "example.com". */
  getDomain(): string {
    return this.getFullDomain().split('.').slice(-2).join('.');
  }
  __isOn({ domain }: { readonly domain: string }): boolean {
    return domain !== '' && domain === this.getDomain();
  }
  getFullDomain(): string {
    const { loaderURL } = (this.stage as Stage).loaderInfo as LoaderInfo;
    return loaderURL.match(HOST)?.[1] ?? '';
  }

  // game services

  __startServices(): void {
    const showViews = (): void => {
      this.LogoView = makeView('Logo');
      this.MoreView = makeView('MoreGames');
      for (const view of this.__views()) this.addChild(view);
    };
    const playWithout = (): void => trace('The game has no services');
    const start = (): void => void Velmora.startGameAsync().then(showViews, playWithout);
    // PAUSE is sent when something covers the battle, such as an advertisement
    Velmora.on(Velmora.Event.PAUSE, () => Controller.focusLost());
    Velmora.initializeAsync(Partner.bundleID).then(start, playWithout);
  }
  __views(): DisplayObject[] {
    return [this.LogoView, this.MoreView].filter((view) => view !== null);
  }
  __removeViews(): void {
    for (const view of this.__views()) if (view.parent === this) this.removeChild(view);
  }

  // the sponsor's modules, which show its logo and handle high scores

  __fetchModules(): void {
    const { brandingModule, apiModule } = settings.sponsor;
    this.onVardel = this.__isOn(settings.sponsor);
    if (this.onVardel) fetchModule(brandingModule, this.loadComplete2);
    else report('page view');
    fetchModule(apiModule, this.loadComplete);
  }
  loadComplete({ target }: Event): void {
    const api = (target as LoaderInfo).content as ScoreApi;
    this.vrx = api;
    this.addChild(api);
    api.init(settings.sponsor.developerKey, Config.GAMEID);
    api.setUpUI({ x: 70, y: 60 });
    VRXScoreSubmitter.initScoreTypes();
    this.vrxInited = true;
  }
  loadComplete2({ target }: Event): void {
    const branding = (target as LoaderInfo).content as Branding;
    this.qlm = branding;
    this.addChild(branding);
    branding.show({ x: 170, y: 120, style: 'dark' });
  }
  static {
    define(this, 'Skarnhold_comp_fla::MainTimeline', {
      frames: {
        1: 'start',
        [SCREENS.loader]: 'openLoader',
        [ROOT_FRAMES.loaded]: 'leaveLoader',
        [ROOT_FRAMES.splash]: 'openSplash',
        [ROOT_FRAMES.intro]: 'openIntro',
        [SCREENS.menu]: 'openMenu',
        [SCREENS.help]: 'openHelp',
        [SCREENS.levelSelect]: 'openMissionChoice',
        [ROOT_FRAMES.missionsReady]: 'showMissionChoice',
        [SCREENS.levelSetUp]: 'openArmy',
        [SCREENS.theGame]: 'openBattle',
        [ROOT_FRAMES.battleReady]: 'startBattle',
        [SCREENS.submitScore]: 'openScore',
        [SCREENS.complete]: 'openEnding',
        [SCREENS.credits]: 'openCredits',
      },
      defaults: {
        LogoView: null,
        MoreView: null,
        onVardel: false,
        onKong: false,
        qlm: null,
        vrx: null,
        vrxInited: false,
      },
    });
  }
}

const HOST = /:\/\/([^/]*)/;

/** Shows the buttons for this type of device. On phones, also moves and enlarges buttons that all devices have. */
function layOutForDevice(battle: BattleScreen): void {
  const { isMobile } = Partner;
  for (const button of [battle.abort_mob, battle.grouping_mob]) button.visible = isMobile;
  for (const button of [battle.abort, battle.grouping]) button.visible = !isMobile;
  if (!isMobile) return;
  placeOrder(battle.ungroupButtonStates, ORDERS_ON_PHONES.ungroup);
  placeOrder(battle.groupButtonStates, ORDERS_ON_PHONES.group);
  placeOrder(battle.forceFireButtonStates, ORDERS_ON_PHONES.fire);
  placeOrder(battle.teleport, ORDERS_ON_PHONES.teleport);
  placeOrder(battle.groupArmyMessage, ORDERS_ON_PHONES.message);
  for (const [i, help] of [battle.airstrikeButton, battle.nepalmstrikeButton, battle.medicButton].entries())
    help.x = 414 + STRIKE_STEP * i;
}
function placeOrder(order: MovieClip, [x, y]: readonly [x: number, y: number]): void {
  order.x = x;
  order.y = y;
  order.scaleX = order.scaleY = ORDER_SIZE;
}
/** Creates the button "Logo" or "MoreGames", which open web pages. Returns null if the button's class is missing. */
function makeView(name: string): DisplayObject | null {
  const View = registered(`com.velmorakit::${name}`) as unknown as
    | (new (
        ...options: unknown[]
      ) => DisplayObject)
    | null;
  return View && new View(GAME_WIDTH, GAME_HEIGHT, Velmora);
}
/** Loads a module of the sponsor. If that fails, the game continues without it. */
function fetchModule(address: string, onLoaded: (event: Event) => void): void {
  if (!address) return;
  const loader = new Loader();
  loader.contentLoaderInfo.addEventListener(Event.COMPLETE, onLoaded);
  loader.contentLoaderInfo.addEventListener(IOErrorEvent.IO_ERROR, ({ text }: IOErrorEvent) => trace(text));
  loader.load(new URLRequest(address));
}
