// Decides whether an advertisement may show, which network shows it, and who comes next when that one has none.
import { isMobile } from '../core/browser';
import { request } from '../core/HttpLoader';
import { target } from '../core/page';
import { fire } from '../core/SdkEventBus';
import * as SdkLog from '../core/SdkLog';
import { openPage, toText } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { shared } from '../core/shared';
import { countdown, within } from '../core/within';
import * as SdkFiles from '../files/SdkFiles';
import * as AdStatsClient from '../reports/AdStatsClient';
import { StoreButtonsPanel } from '../ui/StoreButtonsPanel';
import { OfflineStatusWindow } from '../ui/windows';
import { type AdChannel, channels, type Done, type PlacementEntry } from './AdChannel';
import * as adContainer from './adContainer';
import { AdResult, PlacementType } from './codes';
import { getBundle, getDomain, getPhonePlatform, isOffline } from './identity';
import {
  type ChannelEntry,
  judge,
  normaliseWeights,
  type Placement,
  type Provider,
  pickChannel,
  readConfiguration,
} from './placements';
import { Waterfall } from './Waterfall';

/** The publisher's own: it comes last, and no ad blocker minds it. */
const OWN = 'Quillmarsh';
const LAST_RESORT = 'qlm_interstitial';
/** In seconds, from the placement's start: later failures are the last. */
const WATERFALL = 8;
const DAY = 86_400_000;
const COVERING: readonly PlacementType[] = [
  PlacementType.INTERSTITIAL,
  PlacementType.REWARDED,
  PlacementType.MORE_APPS,
];
const FAILURES: readonly AdResult[] = [AdResult.ERROR, AdResult.LOAD_FAILED, AdResult.SHOW_FAILED];
const ENDINGS: readonly AdResult[] = [AdResult.SHOWN, AdResult.CLOSED, AdResult.NOT_ELIGIBLE, AdResult.RESERVED];
/** They show advertisements of their own, or none. */
const UNCONFIGURED = ['msn', 'shockwave', 'gamedistribution'];
const seconds = (ms = Date.now()): number => Math.floor(ms / 1000);

export class AdsManager {
  private providers: readonly Provider[] = [];
  private placements: readonly Placement[] = [];
  private launches = 0;
  private isAdBlocked = false;
  /** The game waits, silent and covered; these wait with it. */
  private waiting: (() => void)[] | null = null;
  /** What the game waits for has to appear soon. */
  private isInTime = true;
  private giveUp = (): void => {};
  private isReported = false;
  private current: AdChannel | null = null;
  private channelStart = 0;
  private placementStart = 0;

  constructor() {
    this.probeAdBlock();
  }
  /** Blockers hide what has this name. */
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

  // the configuration

  /** Fetched, else kept from an earlier launch, else built in. */
  async initializeAsync(): Promise<void> {
    await within(limits.configuration, this.fetchConfig(), undefined);
    const name = shared.provider?.name;
    const texts = [
      Storage.getAdConfig(),
      SdkFiles.text(`ad/config/${name}.json`),
      SdkFiles.text('ad/config/default.json'),
    ];
    for (const text of texts) {
      const configuration = text && readConfiguration(text);
      if (!configuration) continue;
      Storage.setAdConfigType(configuration.type);
      this.providers = configuration.providers;
      this.placements = configuration.placements;
      break;
    }
    this.initAd();
  }
  /** An answer that comes late serves the next launch. */
  private async fetchConfig(): Promise<void> {
    const name = shared.provider?.name ?? 'other';
    if (UNCONFIGURED.includes(name)) return;
    const platform = getPhonePlatform();
    const { configuration } = settings.ads;
    const template = (platform ? configuration.phone : (configuration[name] ?? configuration.other)) ?? '';
    const [domain, bundle] = [getDomain(), getBundle()];
    AdStatsClient.init(domain, bundle, Storage.getLaunchCount()).catch(SdkLog.error);
    if (!template) return;
    const address = template.replace('[platform]', platform).replace('[appID]', bundle);
    try {
      const answer = await request({
        url: `${address}?r=${1000 * Math.random()}`,
        method: 'POST',
        contentType: 'application/json',
        data: { domain },
      });
      const text = toText(answer);
      if (readConfiguration(text)) Storage.setAdConfig(text);
    } catch {
      SdkLog.error("Bundle wasn't initialized by Velmora!");
    }
  }
  /** Networks that no placement names are never touched. */
  private initAd(): void {
    this.launches = Storage.getLaunchCount();
    for (const provider of this.providers) {
      const entries = this.placements.flatMap((placement) =>
        placement.channels.filter(({ name, prob }) => name === provider.name && prob > 0).map(({ entry }) => entry),
      );
      if (!entries.length || this.findProvider(provider.name) !== provider) continue;
      provider.channel = channels.get(provider.name)?.() ?? null;
      provider.channel?.setPlacementEntries(entries);
      provider.channel?.configure(provider.entry);
    }
  }
  private findProvider(name: string): Provider | undefined {
    return this.providers.find((provider) => provider.name === name);
  }
  private findPlacement(name: string): Placement | undefined {
    return this.placements.find((placement) => placement.name === name);
  }

  // rules and counters

  private isEligible(placement: Placement): boolean {
    if (placement.state === 'blocked') return false;
    const counter = (what: string): number => Storage.getInt(`ad_${placement.name}_${what}`);
    const isToday = counter('lastShowDay') === Math.round(Date.now() / DAY);
    const verdict = judge(placement.rules, {
      launches: this.launches,
      totalTime: Math.round(Storage.getTotalPlayTime() / 1000),
      sessionTime: Math.round(Storage.getSessionTime() / 1000),
      lastShowTime: counter('lastShowTime'),
      showsToday: isToday ? counter('showNumsPerDay') : 0,
      now: Date.now(),
    });
    if (verdict === 'blocked') placement.state = verdict;
    return verdict === 'eligible';
  }
  /** A show counts when it starts, not when it is seen. */
  private countShow({ name }: Placement): void {
    const day = Math.round(Date.now() / DAY);
    const isToday = Storage.getInt(`ad_${name}_lastShowDay`) === day;
    const shows = isToday ? Storage.getInt(`ad_${name}_showNumsPerDay`) : 0;
    Storage.setValue(`ad_${name}_lastShowDay`, day);
    Storage.setValue(`ad_${name}_showNumsPerDay`, shows + 1);
    Storage.setValue(`ad_${name}_lastShowTime`, Math.round(Storage.getSessionTime() / 1000));
  }

  // a placement's run

  /** `done` is called once, maybe at once. */
  private showPlacement(name: string, done: Done, isAwaited = false): void {
    if (isOffline()) {
      if (name === 'more_apps' && !OfflineStatusWindow.isShown) OfflineStatusWindow.show();
      done(AdResult.NOT_AVAILABLE);
      return;
    }
    for (const placement of this.placements)
      if (placement.state === 'waiting' && this.isEligible(placement)) placement.state = 'eligible';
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
    this.countShow(placement);
    if (COVERING.includes(placement.type)) adContainer.show();
    this.placementStart = seconds();
    const waterfall = new Waterfall(placement.channels, picked);
    this.play(picked, waterfall, isAwaited, done);
    fire('hide.preloader');
  }
  private play(entry: ChannelEntry, waterfall: Waterfall<ChannelEntry>, isAwaited: boolean, done: Done): void {
    const channel = this.findProvider(entry.name)?.channel;
    const end = (result: AdResult): void => {
      const next =
        isAwaited && FAILURES.includes(result) && waterfall.hasOthers && this.mayGoOn(channel) && waterfall.take();
      if (next) this.play(next, waterfall, isAwaited, done);
      else done(result);
    };
    if (!channel) {
      end(AdResult.ERROR);
      return;
    }
    this.current = channel;
    this.channelStart = seconds();
    AdStatsClient.setCallNumber(waterfall.calls);
    if (isAwaited) this.await(channel, entry.entry, end);
    else channel.show(entry.entry, end);
  }
  /** This one loads its player anew each time: its time isn't counted. */
  private mayGoOn(channel: AdChannel | null | undefined): boolean {
    return this.isInTime && (channel?.name === 'streamrail' || seconds() - this.placementStart <= WATERFALL);
  }
  /** The wait for an advertisement to appear has a limit. One that has appeared only gets a way out. */
  private await(channel: AdChannel, entry: PlacementEntry, done: Done): void {
    let isOver = false;
    const end = (result: AdResult): void => {
      if (isOver) return;
      isOver = true;
      stopWaiting();
      stopWatching();
      done(result);
    };
    this.giveUp = (): void => {
      if (isOver || channel.hasAppeared || adContainer.isCoveredByVendor()) return;
      channel.cancel();
      end(AdResult.SHOW_FAILED);
    };
    const stopWaiting = countdown(limits.adToAppear, this.giveUp);
    const stopWatching = countdown(limits.ad, () => adContainer.armCloseButton(0, true, channel.close));
    channel.show(entry, end);
  }

  // what the game waits for

  private hold(screen: 'preroll' | 'midroll' | 'moregames', done?: () => void): boolean {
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
  private handBack(): void {
    fire('show.preloader');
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
    if (!this.hold(screen, done)) return;
    this.isReported = false;
    AdStatsClient.setPlacement(screen);
    const end = (): void => {
      stop();
      Storage.setScreen('game');
      this.handBack();
    };
    this.isInTime = true;
    const stop =
      screen === 'preroll'
        ? countdown(limits.openingAd, () => {
            this.isInTime = false;
            this.giveUp();
          })
        : () => {};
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
    if (!this.hold('moregames')) return;
    this.showPlacement('more_apps', (result) => {
      if (!isOffline()) {
        const hasNone: readonly AdResult[] = [AdResult.ERROR, AdResult.NOT_AVAILABLE, AdResult.NOT_ELIGIBLE];
        if (settings.ads.makerPages && hasNone.includes(result)) openPage(`${settings.ads.makerPages}/redirmg`);
        Storage.setScreen('game');
      }
      this.handBack();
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

  // questions

  /** Something would open. */
  isPlacementReady(name: string): boolean {
    const provider = shared.provider?.name ?? '';
    if (name === 'logo_url' && !['dunmerry', 'quillmarsh', 'other', 'velmora'].includes(provider)) return false;
    const entries = this.findPlacement(name)?.channels.filter(({ prob }) => prob > 0) ?? [];
    if (name === 'more_apps' && settings.ads.makerPages) return entries.length > 0;
    return entries.some((channel) => this.findProvider(channel.name)?.channel?.leadsSomewhere(channel.entry));
  }
  isMidrollDue(): boolean {
    const placement = this.findPlacement('midroll');
    return placement !== undefined && this.isEligible(placement);
  }
  setPersonalizedAds(isAllowed: boolean): void {
    for (const { channel } of this.providers) channel?.setPersonalizedAds(isAllowed);
  }
  queryConsentStatus(onStatus: (status: string) => void, onError: (message: string) => void): void {
    const channel = this.findProvider('admob')?.channel;
    if (channel) channel.queryConsentStatus(onStatus, onError);
    else onError("admob not found, can't update consent");
  }
  /** Of the network that shows an advertisement, or did last. */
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
