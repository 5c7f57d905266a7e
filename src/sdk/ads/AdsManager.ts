// Decides whether an advertisement may be shown, selects its network, and tries the next one if that shows nothing.
import { isMobile } from '../core/browser';
import { target } from '../core/page';
import { fire } from '../core/SdkEventBus';
import * as SdkLog from '../core/SdkLog';
import { openPage } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { shared } from '../core/shared';
import { countdown } from '../core/within';
import * as AdStatsClient from '../reports/AdStatsClient';
import { StoreButtonsPanel } from '../ui/StoreButtonsPanel';
import { OfflineStatusWindow } from '../ui/windows';
import { type AdChannel, channels, type Done, type PlacementEntry } from './AdChannel';
import * as adContainer from './adContainer';
import { AdResult, PlacementType } from './codes';
import { countShow, isEligible } from './eligibility';
import { getBundle, getDomain, getPhonePlatform, isOffline } from './identity';
import { type ChannelEntry, normaliseWeights, type Placement, type Provider, pickChannel } from './placements';
import { loadConfiguration } from './remoteConfig';
import { Waterfall } from './Waterfall';

/** The network with the publisher's own promotions. If the player has an ad blocker, no other network is used. */
const OWN = 'Quillmarsh';
/** The placement that is shown if all networks have failed. */
const LAST_RESORT = 'qlm_interstitial';
/** If a network fails later than this many seconds after the placement began, no other network is tried. */
const WATERFALL = 8;
const COVERING: readonly PlacementType[] = [
  PlacementType.INTERSTITIAL,
  PlacementType.REWARDED,
  PlacementType.MORE_APPS,
];
const FAILURES: readonly AdResult[] = [AdResult.ERROR, AdResult.LOAD_FAILED, AdResult.SHOW_FAILED];
const ENDINGS: readonly AdResult[] = [AdResult.SHOWN, AdResult.CLOSED, AdResult.NOT_ELIGIBLE, AdResult.RESERVED];
const seconds = (): number => Math.floor(Date.now() / 1000);

export class AdsManager {
  private providers: readonly Provider[] = [];
  private placements: readonly Placement[] = [];
  private isAdBlocked = false;
  /** Callbacks to call when the interruption of the game ends. Null while the game runs. */
  private waiting: (() => void)[] | null = null;
  /** False once the time limit for all networks together has passed. */
  private isInTime = true;
  /** Ends the current show if nothing has appeared yet. `watch` replaces this function for each show. */
  private giveUp = (): void => {};
  /** True if the statistics count the current interruption of the game. */
  private isReported = false;
  private current: AdChannel | null = null;
  /** When the current network's turn began, in seconds since 1970. */
  private channelStart = 0;
  /** When the current placement's first network was picked, in seconds since 1970. */
  private placementStart = 0;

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
    const { type, providers, placements } = await loadConfiguration();
    Storage.setAdConfigType(type);
    this.providers = providers;
    this.placements = placements;
    this.initAd();
  }
  /** Creates a channel for each network that at least one placement uses. */
  private initAd(): void {
    for (const provider of this.providers) {
      const entries = this.placements.flatMap((placement) =>
        placement.channels.filter(({ name, prob }) => name === provider.name && prob > 0).map(({ entry }) => entry),
      );
      if (!entries.length || this.findProvider(provider.name) !== provider) continue;
      try {
        const channel = channels.get(provider.name)?.() ?? null;
        channel?.setPlacementEntries(entries);
        channel?.configure(provider.entry);
        provider.channel = channel;
      } catch (e) {
        SdkLog.error(e); // the other networks may still work
      }
    }
  }
  private findProvider(name: string): Provider | undefined {
    return this.providers.find((provider) => provider.name === name);
  }
  private findPlacement(name: string): Placement | undefined {
    return this.placements.find((placement) => placement.name === name);
  }

  // showing an advertisement

  /**
   * Shows an advertisement of a placement, if its rules allow one now. Calls `done` once, possibly before this returns.
   * `isAwaited`: the player is waiting for a round to begin, so another network is tried if one shows nothing.
   */
  private showPlacement(name: string, done: Done, isAwaited = false): void {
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
    if (this.isAdBlocked) {
      this.isReported = true;
      for (const channel of placement.channels) if (channel.name !== OWN) channel.prob = 0;
    }
    normaliseWeights(placement.channels);
    const picked = pickChannel(placement.channels);
    if (!picked) {
      done(AdResult.NOT_AVAILABLE);
      return;
    }
    this.isReported = true;
    placement.state = 'waiting';
    countShow(placement);
    if (COVERING.includes(placement.type)) adContainer.show();
    this.placementStart = seconds();
    const waterfall = new Waterfall(placement.channels, picked);
    this.play(picked, waterfall, isAwaited, done);
  }
  private play(entry: ChannelEntry, waterfall: Waterfall<ChannelEntry>, isAwaited: boolean, done: Done): void {
    const channel = this.findProvider(entry.name)?.channel;
    const end = (result: AdResult): void => {
      const next =
        isAwaited && FAILURES.includes(result) && waterfall.hasOthers && this.canTryNext(channel) && waterfall.next();
      if (next) this.play(next, waterfall, isAwaited, done);
      else done(result);
    };
    if (!channel || (isAwaited && Date.now() < channel.skippedUntil)) {
      end(AdResult.ERROR);
      return;
    }
    this.current = channel;
    this.channelStart = seconds();
    AdStatsClient.setCallNumber(waterfall.calls);
    // The publisher's own pages and links need no time limit if no round is waiting for them: the player can close them
    // at any time.
    if (isAwaited || entry.name !== OWN) this.watch(channel, entry.entry, end);
    else channel.show(entry.entry, end);
  }
  /**
   * Returns true if there is time for another network. StreamRail may take longer than others, because it reloads its
   * player for each show.
   */
  private canTryNext(channel: AdChannel | null | undefined): boolean {
    return this.isInTime && (channel?.name === 'streamrail' || seconds() - this.placementStart <= WATERFALL);
  }
  /**
   * Shows an advertisement with a time limit for its appearance. If it is still shown after `limits.ad`, it gets a
   * close button.
   */
  private watch(channel: AdChannel, entry: PlacementEntry, done: Done): void {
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
    this.giveUp = giveUp;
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

  // interrupting the game for an advertisement or a page

  /**
   * Mutes the game and returns true. If the game is already interrupted, only returns false. In both cases, `done` is
   * called when the interruption ends.
   */
  private interruptGame(screen: 'preroll' | 'midroll' | 'moregames', done?: () => void): boolean {
    const isFirst = !this.waiting;
    this.waiting ??= [];
    if (done) this.waiting.push(done);
    if (!isFirst) return false;
    const stores = StoreButtonsPanel.getInstance();
    if (screen === 'moregames') stores.collapse();
    else stores.disable();
    fire('mute');
    target.isMuted = true;
    Storage.setScreen(screen);
    return true;
  }
  private resumeGame(): void {
    fire('unmute');
    target.isMuted = false;
    adContainer.removeCloseButton();
    adContainer.hide();
    StoreButtonsPanel.getInstance().enable();
    const waiting = this.waiting ?? [];
    this.waiting = null;
    for (const done of waiting) done();
  }
  private showBreak(screen: 'preroll' | 'midroll', placement: string, done?: () => void): void {
    if (!this.interruptGame(screen, done)) return;
    this.isReported = false;
    AdStatsClient.setPlacement(screen);
    const end = (): void => {
      stop();
      Storage.setScreen('game');
      this.resumeGame();
    };
    this.isInTime = true;
    const stop = countdown(screen === 'preroll' ? limits.openingAd : limits.laterAd, () => {
      this.isInTime = false;
      this.giveUp();
    });
    this.showPlacement(
      placement,
      (result) => {
        if (ENDINGS.includes(result) || !this.isInTime) end();
        else this.showPlacement(LAST_RESORT, end, true);
      },
      true,
    );
    if (this.isReported)
      AdStatsClient.post('set/', {
        domain: getDomain(),
        bundle: getBundle(),
        pl_type: screen,
        platform: isMobile ? 'mobile' : 'desktop',
        adblock: this.isAdBlocked ? 1 : 0,
      });
  }

  showPreroll(done?: () => void): void {
    this.showBreak('preroll', 'preroll', done);
  }
  showMidroll(done?: () => void): void {
    this.showBreak('midroll', getPhonePlatform() ? 'interstitial' : 'midroll', done);
  }
  showMoreGames(): void {
    if (!this.interruptGame('moregames')) return;
    this.showPlacement('more_apps', (result) => {
      if (!isOffline()) {
        const hasNone: readonly AdResult[] = [AdResult.ERROR, AdResult.NOT_AVAILABLE, AdResult.NOT_ELIGIBLE];
        if (settings.ads.makerPages && hasNone.includes(result)) openPage(`${settings.ads.makerPages}/redirmg`);
        Storage.setScreen('game');
      }
      this.resumeGame();
    });
  }
  openLogoLink(): void {
    this.showPlacement('logo_url', () => {});
  }

  showStoreButtons(): void {
    const name = ['store_buttons', 'store_buttons_preroll'].find((known) => this.findPlacement(known));
    this.showPlacement(name ?? 'store_buttons_midroll', () => {});
  }
  showStoreButtonsAfterPreroll(done = (): void => {}): void {
    this.showPlacement(this.findPlacement('store_buttons') ? 'store_buttons' : 'store_buttons_preroll', done);
  }
  showStoreButtonsAfterMidroll(): void {
    this.showPlacement(this.findPlacement('store_buttons') ? 'store_buttons' : 'store_buttons_midroll', () => {});
  }

  /** Returns true if this placement has an advertisement, page or link that could be opened now. */
  isPlacementReady(name: string): boolean {
    const provider = shared.provider?.name ?? '';
    if (name === 'logo_url' && !['dunmerry', 'quillmarsh', 'other', 'velmora'].includes(provider)) return false;
    const canShow = ({ name, prob }: ChannelEntry): boolean => prob > 0 && (!this.isAdBlocked || name === OWN);
    const entries = this.findPlacement(name)?.channels.filter(canShow) ?? [];
    if (name === 'more_apps' && settings.ads.makerPages) return entries.length > 0;
    return entries.some((channel) => this.findProvider(channel.name)?.channel?.hasTarget(channel.entry));
  }
  isMidrollDue(): boolean {
    const placement = this.findPlacement('midroll');
    return placement !== undefined && isEligible(placement);
  }
  setPersonalizedAds(isAllowed: boolean): void {
    for (const { channel } of this.providers) channel?.setPersonalizedAds(isAllowed);
  }
  queryConsentStatus(onStatus: (status: string) => void, onError: (message: string) => void): void {
    const channel = this.findProvider('admob')?.channel;
    if (channel) channel.queryConsentStatus(onStatus, onError);
    else onError("admob not found, can't update consent");
  }
  /** Returns the name of the network that shows an advertisement now, or of the last one that did. */
  getChannelName(): string {
    return this.current?.name ?? '';
  }
  getShowSeconds(): number {
    return this.current ? seconds() - this.channelStart : 0;
  }
  getWaterfallSeconds(): number {
    return this.current ? seconds() - this.placementStart : 0;
  }
}
