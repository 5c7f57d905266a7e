// Decides whether an advertisement may be shown, selects its network, and tries the next one if that shows nothing.
import { isMobile } from '../core/browser';
import * as SdkLog from '../core/SdkLog';
import { openPage } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { countdown } from '../core/within';
import { provider as portal } from '../portals/ProviderSelector';
import * as AdStatsClient from '../reports/AdStatsClient';
import { OfflineStatusWindow } from '../ui/windows';
import { type AdChannel, channelFactories, type Done, type PlacementEntry } from './AdChannel';
import * as adContainer from './adContainer';
import { AdResult, PlacementType } from './codes';
import { countShow, isEligible } from './eligibility';
import { getBundle, getPhonePlatform, isOffline } from './identity';
import { interruptGame, resumeGame } from './interruption';
import { type NetworkChoice, type Placement, type Provider, pickChannel } from './placements';
import { loadConfiguration } from './remoteConfig';
import { Waterfall } from './Waterfall';

/** The network with the publisher's own promotions. If the player has an ad blocker, no other network is used. */
const OWN = 'Quillmarsh';
/** The placement that is shown if all networks have failed. */
const LAST_RESORT = 'qlm_interstitial';
const COVERING: readonly PlacementType[] = [
  PlacementType.INTERSTITIAL,
  PlacementType.REWARDED,
  PlacementType.MORE_APPS,
];
const FAILURES: readonly AdResult[] = [AdResult.ERROR, AdResult.LOAD_FAILED, AdResult.SHOW_FAILED];
const ENDINGS: readonly AdResult[] = [AdResult.SHOWN, AdResult.CLOSED, AdResult.NOT_ELIGIBLE, AdResult.RESERVED];

/** A pause of the game, at its start or after a round, in which the player waits for an advertisement. */
interface Pause {
  /** Aborted once the time limit for all networks together has passed. */
  readonly timeLimit: AbortSignal;
  /** True if the statistics count this pause. */
  isReported: boolean;
}

export class AdsManager {
  /** The page's manager. Null until the services begin to start. */
  static instance: AdsManager | null = null;
  private placements: readonly Placement[] = [];
  /** The channels that `initAd` has created, by the network's name. */
  private readonly channels = new Map<string, AdChannel>();
  private isAdBlocked = false;

  constructor() {
    this.probeAdBlock();
  }
  /** Detects ad blockers: adds an element with a class name that they hide. */
  private probeAdBlock(): void {
    if (!document.body) return;
    const bait = document.createElement('div');
    bait.className = 'adsbox';
    bait.textContent = '\u00a0';
    document.body.append(bait);
    setTimeout(() => {
      const { display, visibility } = getComputedStyle(bait);
      this.isAdBlocked = bait.offsetHeight === 0 || display === 'none' || visibility === 'hidden';
      bait.remove();
    }, 200);
  }

  async initializeAsync(): Promise<void> {
    const { type, providers, placements, games } = await loadConfiguration();
    Storage.setAdConfigType(type);
    this.placements = placements;
    portal.panel.games = games;
    this.initAd(providers);
  }
  /** Creates a channel for each network that at least one placement uses. */
  private initAd(providers: readonly Provider[]): void {
    const options = this.placements.flatMap(({ channels }) => channels).filter(({ prob }) => prob > 0);
    for (const { name, entry } of providers) {
      const entries = options.filter((option) => option.name === name).map((option) => option.entry);
      if (!entries.length || this.channels.has(name)) continue;
      try {
        const channel = channelFactories.get(name)?.();
        if (!channel) continue;
        channel.setPlacementEntries(entries);
        channel.configure(entry);
        this.channels.set(name, channel);
      } catch (e) {
        SdkLog.error(e); // the other networks may still work
      }
    }
  }
  private findPlacement(name: string): Placement | undefined {
    return this.placements.find((placement) => placement.name === name);
  }
  /** Returns the networks that can be used for a placement. If the player has an ad blocker, only `OWN` can. */
  private choicesOf(placement?: Placement): readonly NetworkChoice[] {
    return placement?.channels.filter(({ name, prob }) => prob > 0 && (!this.isAdBlocked || name === OWN)) ?? [];
  }

  // showing an advertisement

  /**
   * Shows an advertisement of a placement, if its rules allow one now. Calls `done` once, possibly before this returns.
   * In a pause, another network is tried if one shows nothing.
   */
  private showPlacement(name: string, done: Done, pause?: Pause): void {
    if (isOffline()) {
      if (name === 'more_apps' && !OfflineStatusWindow.isShown) OfflineStatusWindow.show();
      done(AdResult.NOT_AVAILABLE);
      return;
    }
    for (const placement of this.placements)
      if (placement.state === 'waiting' && isEligible(placement)) placement.state = 'eligible';
    const placement = this.findPlacement(name);
    if (placement?.state !== 'eligible') {
      done(placement ? AdResult.NOT_ELIGIBLE : AdResult.NOT_AVAILABLE);
      return;
    }
    const choices = this.choicesOf(placement);
    const picked = pickChannel(choices);
    if (pause && (picked || this.isAdBlocked)) pause.isReported = true;
    if (!picked) {
      done(AdResult.NOT_AVAILABLE);
      return;
    }
    placement.state = 'waiting';
    countShow(placement);
    if (COVERING.includes(placement.type)) adContainer.show();
    this.play(picked, new Waterfall(choices, picked), done, pause);
  }
  private play(choice: NetworkChoice, waterfall: Waterfall, done: Done, pause?: Pause): void {
    const channel = this.channels.get(choice.name);
    AdStatsClient.setNetwork(choice.name, waterfall.calls);
    const end = (result: AdResult): void => {
      const mayTryNext = pause && !pause.timeLimit.aborted && FAILURES.includes(result);
      const next = mayTryNext && waterfall.next();
      if (next) this.play(next, waterfall, done, pause);
      else done(result);
    };
    if (!channel || (pause && Date.now() < channel.skippedUntil)) {
      end(AdResult.ERROR);
      return;
    }
    // The publisher's own pages and links need no time limit if no round is waiting for them: the player can close them
    // at any time.
    if (pause || choice.name !== OWN) this.watch(channel, choice.entry, end, pause);
    else channel.show(choice.entry, end);
  }
  /**
   * Shows an advertisement with a time limit for its appearance. If it is still shown after `limits.ad`, it gets a
   * close button.
   */
  private watch(channel: AdChannel, entry: PlacementEntry, done: Done, pause?: Pause): void {
    let isOver = false;
    const end = (result: AdResult): void => {
      if (isOver) return;
      isOver = true;
      stopWaiting();
      stopWatching();
      done(result);
    };
    const hasShownNothing = (): boolean => !isOver && !channel.hasAppeared && !adContainer.isCoveredByVendor();
    const giveUp = (): void => {
      if (!hasShownNothing()) return;
      channel.cancel();
      end(AdResult.SHOW_FAILED);
    };
    pause?.timeLimit.addEventListener('abort', giveUp);
    const stopWaiting = countdown(limits.adToAppear, () => {
      if (hasShownNothing()) channel.skippedUntil = Date.now() + limits.skipTime;
      giveUp();
    });
    const stopWatching = countdown(limits.ad, () => adContainer.armCloseButton(0, true, channel.close));
    adContainer.reset();
    try {
      channel.show(entry, end);
    } catch (e) {
      SdkLog.error(e);
      end(AdResult.SHOW_FAILED);
    }
  }

  // what the game and its start ask for

  showPreroll(done?: () => void): void {
    this.showInPause('preroll', 'preroll', done);
  }
  showMidroll(done?: () => void): void {
    this.showInPause('midroll', getPhonePlatform() ? 'interstitial' : 'midroll', done);
  }
  private showInPause(screen: 'preroll' | 'midroll', placement: string, done?: () => void): void {
    if (!interruptGame(screen, done)) return;
    AdStatsClient.setPlacement(screen);
    const timer = new AbortController();
    const pause: Pause = { timeLimit: timer.signal, isReported: false };
    const stop = countdown(screen === 'preroll' ? limits.openingAd : limits.laterAd, () => timer.abort());
    const end = (): void => {
      stop();
      resumeGame();
    };
    const endOrPromote = (result: AdResult): void => {
      if (ENDINGS.includes(result) || timer.signal.aborted) end();
      else this.showPlacement(LAST_RESORT, end, pause);
    };
    this.showPlacement(placement, endOrPromote, pause);
    if (pause.isReported)
      AdStatsClient.post('set/', {
        domain: portal.host,
        bundle: getBundle(),
        pl_type: screen,
        platform: isMobile ? 'mobile' : 'desktop',
        adblock: this.isAdBlocked ? 1 : 0,
      });
  }
  showMoreGames(): void {
    if (!interruptGame('moregames')) return;
    this.showPlacement('more_apps', (result) => {
      const hasNone: readonly AdResult[] = [AdResult.ERROR, AdResult.NOT_AVAILABLE, AdResult.NOT_ELIGIBLE];
      const { makerPages } = settings.ads;
      if (makerPages && hasNone.includes(result) && !isOffline()) openPage(`${makerPages}/redirmg`);
      resumeGame();
    });
  }
  openLogoLink(): void {
    this.showPlacement('logo_url', () => {});
  }
  /** Opens the strip with links to the stores, if the configuration has a placement for one of these moments. */
  showStoreButtons(moments: readonly ('preroll' | 'midroll')[], done = (): void => {}): void {
    const names = ['store_buttons', ...moments.map((moment) => `store_buttons_${moment}`)];
    this.showPlacement(names.find((name) => this.findPlacement(name)) ?? '', done);
  }

  /**
   * Passes the consent status of AdMob's channel on to all networks. Has no effect in this version, because that channel
   * never has a status: nobody asks the player.
   */
  async updateConsent(): Promise<void> {
    const status = await this.channels.get('admob')?.queryConsentStatus();
    if (status) for (const channel of this.channels.values()) channel.setPersonalizedAds(status === 'PERSONALIZED');
  }

  /** Returns true if this placement has an advertisement, page or link that could be opened now. */
  isPlacementReady(name: string): boolean {
    if (name === 'logo_url' && portal.owner === 'partner') return false;
    const choices = this.choicesOf(this.findPlacement(name));
    if (name === 'more_apps' && settings.ads.makerPages) return choices.length > 0;
    return choices.some(({ name, entry }) => this.channels.get(name)?.hasTarget(entry));
  }
  isMidrollDue(): boolean {
    const placement = this.findPlacement('midroll');
    return placement !== undefined && isEligible(placement);
  }
}
