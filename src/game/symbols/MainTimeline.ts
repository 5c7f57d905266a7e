import type { Clips } from 'film-clips';
import { define, trace } from '../../kernel/asc';
import { type DisplayObject, Event, Mouse, MovieClip, setTimeout, type TextField } from '../../playerglobal/flash';
import { Logo, MoreGames } from '../../velmora/cornerButtons';
import { Velmora } from '../../velmora/Velmora';
import { prepareArmy, showArmy } from '../army/troops';
import { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { VRXScoreSubmitter } from '../buildingDestructor/VRXScoreSubmitter';
import { GameState } from '../campaign/GameState';
import { Controller } from '../game/Controller';
import { Options } from '../game/Options';
import { ORDER_SIZE, ORDERS_ON_PHONES, STRIKE_STEP } from '../general/battleLayout';
import { Config } from '../general/Config';
import { Cor } from '../general/Cor';
import { chance } from '../general/chance';
import { fetchModule } from '../general/fetchModule';
import { GAME_HEIGHT, GAME_WIDTH } from '../general/fitGame';
import { ROOT_FRAMES, SCREENS } from '../general/labels';
import { Partner } from '../general/Partner';
import { report } from '../general/report';
import { type BattleScreen, type Root, screen } from '../general/screen';
import { settings } from '../general/settings';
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

/** Matches the host in an address. */
const HOST = /:\/\/([^/]*)/;

/** A module with the logo of the game's sponsor, for the loading screen. Only loaded on the sponsor's website. */
interface Branding extends DisplayObject {
  show(place: object): void;
  hide(): void;
}

/**
 * The root timeline of the game's film. Each screen is a labelled frame. Children that the current screen doesn't have
 * are null.
 */
export class MainTimeline extends MovieClip {
  declare loadBar: Clips['MainTimeline']['loadBar'];
  /** Shows the game's version in the menu. */
  declare VCClip: VersionControl | null;
  declare finalScore: TextField | null;
  declare submitScoreButton: Clips['MainTimeline']['submitScoreButton'];

  /** The buttons that open web pages, which only some screens show. Empty until the game services have started. */
  declare __views: readonly DisplayObject[];
  /** The logo of the game's sponsor on the loading screen. Null unless the game runs on the sponsor's website. */
  declare qlm: Branding | null;

  // frame scripts: `define` below lists the frame or label at which each one is called

  start(): void {
    this.stage!.showDefaultContextMenu = false;
    this.stage!.frameRate = 24;
    Options.setStageQuality(this.stage!, 'screen');
    // On phones, the player's first touch unlocks sound, but only if the sound system is already running. Playing a
    // silent sound starts it.
    setTimeout(() => new fix_sound_fix().play()?.stop(), SOUND_DELAY);
  }
  openLoader(): void {
    this.stop();
    Cor.initialize(this.stage!);
    this.__startServices();
    this.stage!.frameRate = 30;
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
    this.stage!.frameRate = 40;
  }
  openIntro(): void {
    this.stop();
    this.stage!.frameRate = 30;
  }
  openMenu(): void {
    this.stop();
    this.__addViews();
    Controller.init(this as unknown as Root, new BuildingDestructorMain());
    this.__openScreen(); // after `Controller.init`, which loads the music
    if (this.__isOn(settings.secondPortal)) VRXScoreSubmitter.kong_connect(this);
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
    prepareArmy();
    showArmy();
    this.__openScreen();
    prepareNextScreen(this);
    report(`Set up level ${Controller.main.level}`);
    GameState.resubAllGold();
  }
  openBattle(): void {
    this.stage!.frameRate = 24;
    Options.setStageQuality(this.stage!, 'screen'); // until the battle is loaded
    finishBattlePictures();
    this.play();
    SoundController.playMusic(chance.random() > 0.5 ? 'tune2' : 'tune3');
    const { battleScreen: battle } = screen;
    battle.gameContainer.mouseChildren = false;
    battle.sky.visible = false;
    prepareNextScreen(this);
    report(`Start playing level ${Controller.main.level}`);
    layOutForDevice(battle);
  }
  startBattle(): void {
    this.stop();
    Controller.main.initGame();
    Controller.main.startGame();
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

  /** Called when a screen other than the battle opens. Plays the menu's music and shows the pointer. */
  __openScreen(): void {
    this.stage!.frameRate = 24;
    Options.setStageQuality(this.stage!, 'screen');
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
    const { bytesLoaded, bytesTotal } = this.stage!.loaderInfo!;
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
    const { loaderURL } = this.stage!.loaderInfo!;
    return loaderURL.match(HOST)?.[1] ?? '';
  }

  // game services

  __startServices(): void {
    const showViews = (): void => {
      this.__views = [Logo, MoreGames].map((View) => new View(GAME_WIDTH, GAME_HEIGHT, Velmora));
      // the services may start late, when the player has already left the menu
      if (this.currentLabel === 'loader' || this.currentLabel === 'menu') this.__addViews();
    };
    const playWithout = (): void => trace('The game has no services');
    const start = (): void => void Velmora.startGameAsync().then(showViews, playWithout);
    // PAUSE is sent when something covers the battle, such as an advertisement
    Velmora.on(Velmora.Event.PAUSE, () => Controller.focusLost());
    Velmora.initializeAsync(Partner.bundleID).then(start, playWithout);
  }
  __addViews(): void {
    for (const view of this.__views) this.addChild(view);
  }
  __removeViews(): void {
    for (const view of this.__views) if (view.parent === this) this.removeChild(view);
  }

  /** Loads the sponsor's modules, which show its logo and handle high scores. */
  __fetchModules(): void {
    VRXScoreSubmitter.loadApi(this);
    const { brandingModule } = settings.sponsor;
    if (!this.__isOn(settings.sponsor)) report('page view');
    else if (brandingModule) fetchModule(brandingModule, this.showBranding);
  }
  showBranding(content: DisplayObject | null): void {
    this.qlm = content as Branding;
    this.addChild(this.qlm);
    this.qlm.show({ x: 170, y: 120, style: 'dark' });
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
      defaults: { __views: [], qlm: null },
    });
  }
}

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
