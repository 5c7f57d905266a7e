import { getGameSize, type Size } from '../../core/SdkRoot';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import {
  getIma,
  type Ima,
  type ImaAdEvent,
  type ImaErrorEvent,
  type ImaLoadedEvent,
  type ImaManager,
  loadIma,
} from './ima';
import type { Network } from './NetworkChannel';
import { getVolume } from './sound';
import { makeTags, type Tags } from './vastTags';

/** How a network differs from the others that use this player. */
export interface VastOptions extends Pick<Network, 'refusesWhenBusy'> {
  /** True: the advertisement is loaded when it is requested. False: when it is shown. */
  readonly isEager?: boolean;
  /** Reads the close button's delay at the first request, not at the start. Until then, there is no close button. */
  readonly readsDelayLate?: boolean;
  /** True: every advertisement is accepted. False: only linear videos are. */
  readonly takesAnyAd?: boolean;
  /**
   * If set, the show also ends when the video player reports that the game can resume. This text is then added to the
   * statistics.
   */
  readonly resumeMessage?: string;
  /** If set, a clicked advertisement is resumed after this time, in ms. */
  readonly resumesAfter?: number;
  readonly isOnBlack?: boolean;
  /**
   * Shows the layer before the advertisement has loaded, because scripts in this network's advertisements only start
   * while the layer is visible.
   */
  readonly isShownEarly?: boolean;
  /** Allows advertisements with scripts of their own (VPAID). */
  readonly allowsVpaid?: boolean;
  readonly prepare?: () => void;
  /** Returns true if the network's videos only redraw themselves when the player's size changes. */
  readonly needsForcedRedraw?: (config: NetworkConfig) => boolean;
  /** True: once an advertisement is closed before its video begins, the network isn't used until the next launch. */
  readonly endsWhenIdle?: boolean;
}

/** How long an advertisement may take to load, in ms. */
const LOADING = 10_000;
const SLOT = {
  linearAdSlotWidth: '640',
  linearAdSlotHeight: '400',
  nonLinearAdSlotWidth: '640',
  nonLinearAdSlotHeight: '150',
  vastLoadTimeout: '5000',
};
/** If the window's width or height is less than this many pixels, the video player gets a default value instead. */
const SMALLEST = 100;
const fit = ({ width, height }: Size): [number, number] => [
  width >= SMALLEST ? width : 640,
  height >= SMALLEST ? height : 360,
];

/** Replaces macros such as "[WIDTH]" in an address. Networks use different names for the same values. */
function fillMacros(tag: string, { width, height }: Size): string {
  return tag.replace(/\[(\w+)\]/g, (macro, name: string) => {
    if (/^width(_macro)?$/i.test(name)) return String(width);
    if (/^height(_macro)?$/i.test(name)) return String(height);
    if (/^(CB|CACHE_BUSTERS|CACHE_BREAKER)$/.test(name)) return String(1000 * Math.random());
    if (name === 'Cachebuster') return String(Math.floor(1000 * Math.random()));
    if (/^(CACHEBUSTER|timestamp)$/.test(name)) return String(Math.floor(Date.now() / 1000));
    return macro;
  });
}
const style = document.createElement('style');
style.textContent = '.velmoraVideoAd,.velmoraVideoAd>iframe{width:100%!important;height:100%!important}';

/** Plays the video advertisements of networks that only provide a VAST address. */
export class ImaVideoPlayer extends AdNetworkAdapter {
  private tags: Tags = { adTagUrl: '' };
  private config: NetworkConfig | null = null;
  private display: { initialize(): void } | null = null;
  private manager: ImaManager | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isLoaded = false;
  private hasPlayed = false;
  /** The window's new size, if that changed while no advertisement was loaded. */
  private pendingSize: Size | null = null;
  private needsForcedRedraw = false;

  constructor(
    name: string,
    private readonly options: VastOptions,
  ) {
    super(name);
  }
  configure(config: NetworkConfig): void {
    this.config = config;
    this.options.prepare?.();
    this.tags = makeTags(this.name, config);
    if (!this.options.readsDelayLate) this.updateDelays();
    if (this.options.isEager || !this.options.readsDelayLate) this.loadingDelay = this.closeDelay;
    this.needsForcedRedraw = this.options.needsForcedRedraw?.(config) ?? false;
    if (this.needsForcedRedraw) addEventListener('focus', () => this.resize(getGameSize()));
    if (this.tags.adTagUrl) loadIma(() => this.ready(), this.fail);
    else this.fail();
  }
  private updateDelays(): void {
    if (this.config) this.readDelay(this.config);
    if (this.loadingDelay !== null) this.loadingDelay = this.closeDelay;
  }

  override requestAd(entry: PlacementEntry): void {
    if (!this.options.isEager) {
      super.requestAd(entry);
      return;
    }
    this.log('request_ad');
    if (this.isLoaded) this.report(AdapterEvent.AD_READY);
    else this.fetch(entry);
  }
  showAd(entry: PlacementEntry): void {
    if (!this.options.isEager) this.fetch(entry);
    else if (this.isLoaded) this.attempt(() => this.start());
    else this.end(AdapterEvent.NO_AD, 'ad is not available');
  }
  private start(): void {
    this.isLoaded = false;
    this.manager?.setVolume(getVolume(!this.options.isEager));
    this.manager?.start();
  }

  private fetch({ gamePlacementName }: PlacementEntry): void {
    this.updateDelays();
    this.hasPlayed = false;
    const ima = getIma();
    if (!ima || !this.makeDisplay(ima)) {
      this.end(AdapterEvent.NO_AD, 'ad is not available');
      return;
    }
    // until something plays, `isCoveredByVendor` must not find this element
    if (this.box) this.box.style.pointerEvents = 'none';
    const loader = new ima.AdsLoader(this.display as object);
    loader.addEventListener(
      ima.AdsManagerLoadedEvent.Type.ADS_MANAGER_LOADED,
      this.during((event: ImaLoadedEvent) => this.onManagerLoaded(ima, event)),
    );
    loader.addEventListener(ima.AdErrorEvent.Type.AD_ERROR, this.during(this.onError));
    adContainer.video.onended = () => loader.contentComplete();
    const request = new ima.AdsRequest();
    for (const [key, initial] of Object.entries(SLOT)) request[key] = this.config?.get(key, initial);
    const tag = this.tags[gamePlacementName as keyof Tags] ?? this.tags.adTagUrl;
    request.adTagUrl = fillMacros(tag, this.pendingSize ?? { width: 800, height: 600 });
    this.pendingSize = null;
    if (this.options.isShownEarly) this.setVisible(true);
    loader.requestAds(request);
  }
  /** Creates the player, which adds its own element to the layer. Returns false if that fails. */
  private makeDisplay(ima: Ima): boolean {
    if (this.display) return true;
    try {
      if (this.options.allowsVpaid) ima.settings?.setVpaidMode(ima.ImaSdkSettings?.VpaidMode?.ENABLED);
      const known = new Set(adContainer.layer.children);
      this.display = new ima.AdDisplayContainer(adContainer.layer, adContainer.video);
      this.box = ([...adContainer.layer.children].find((child) => !known.has(child)) as HTMLElement) ?? null;
    } catch {
      return false;
    }
    if (this.box) {
      this.box.id = `${this.name}Div`;
      this.box.classList.add('velmoraVideoAd');
      if (this.options.isOnBlack) this.box.style.background = '#000';
      adContainer.layer.append(style);
    }
    return true;
  }
  private onManagerLoaded(ima: Ima, event: ImaLoadedEvent): void {
    const manager = event.getAdsManager(adContainer.video, new ima.AdsRenderingSettings());
    if (!manager) {
      this.end(AdapterEvent.AD_FAILED, 'AdError = NO ADS MANAGER');
      return;
    }
    this.manager = manager;
    const { Type } = ima.AdEvent;
    const steps: Readonly<Record<string, (event: ImaAdEvent) => void>> = {
      LOADED: this.onLoaded,
      STARTED: () => {
        clearTimeout(this.timer);
        this.hasPlayed = true;
        this.appear();
        this.reportVisible();
        if (this.needsForcedRedraw) this.resize(getGameSize());
      },
      COMPLETE: this.complete,
      CLICK: () => {
        const { resumesAfter } = this.options;
        if (resumesAfter !== undefined)
          setTimeout(
            this.during(() => manager.resume()),
            resumesAfter,
          );
        this.appear();
        this.report(AdapterEvent.AD_CLICKED);
      },
      SKIPPED: this.onClosed,
      USER_CLOSE: this.onClosed,
      CONTENT_RESUME_REQUESTED: () => {
        if (this.options.resumeMessage) this.end(AdapterEvent.AD_CLOSED, this.options.resumeMessage);
      },
    };
    for (const [name, step] of Object.entries(steps)) manager.addEventListener(Type[name]!, this.during(step));
    manager.addEventListener(ima.AdErrorEvent.Type.AD_ERROR, this.during(this.onError));

    const none = this.options.isEager ? AdapterEvent.NO_AD : AdapterEvent.AD_FAILED;
    this.timer = setTimeout(() => this.end(none, `timeout for loading ad(our) ${LOADING}`), LOADING);
    try {
      adContainer.video.load();
      this.display?.initialize();
      manager.init(...fit(getGameSize()), ima.ViewMode.NORMAL);
      if (!this.options.isEager) this.start();
    } catch (e) {
      this.end(none, e);
    }
  }
  private appear(): void {
    if (this.box) this.box.style.pointerEvents = '';
    this.setVisible(true);
  }
  private readonly onLoaded = (event: ImaAdEvent): void => {
    if (!this.options.takesAnyAd && !event.getAd()?.isLinear())
      this.end(AdapterEvent.NO_AD, 'ad loaded but the loaded ad type is not linear');
    else if (this.options.isEager) {
      clearTimeout(this.timer);
      this.isLoaded = true;
      this.report(AdapterEvent.AD_READY);
    }
  };
  private readonly onClosed = (): void => this.end(AdapterEvent.AD_CLOSED, 'User closed ad');
  private readonly onError = (event: ImaErrorEvent): void => this.end(AdapterEvent.AD_FAILED, event.getError());

  override closeAd(): void {
    const isIdle = this.options.endsWhenIdle && !this.hasPlayed && this.manager?.getRemainingTime() === -1;
    super.closeAd();
    if (isIdle) this.fail();
  }
  protected override stop(): void {
    clearTimeout(this.timer);
    this.manager?.destroy();
    this.manager = null;
    this.isLoaded = false;
  }
  override resize(size: Size): void {
    const ima = getIma();
    if (!ima || !this.manager) {
      this.pendingSize = size;
      return;
    }
    const [width, height] = fit(size);
    this.manager.resize(width, height, ima.ViewMode.NORMAL);
    if (this.needsForcedRedraw) this.manager.resize(width - 1, height, ima.ViewMode.NORMAL);
  }
}
