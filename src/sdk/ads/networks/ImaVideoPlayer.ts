import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent, ContainerMode } from '../codes';
import { getGameSize, type Size } from '../gameSize';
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
import { getVolume } from './sound';
import { makeTags, type Tags } from './vastTags';

/** How a network differs from the others that this player shows. */
export interface VastOptions {
  /** Fetches when asked for an advertisement. The others do it all when it is to be shown. */
  readonly isEager?: boolean;
  /** The close button's delay holds from the first request on, not from the start. */
  readonly learnsDelay?: boolean;
  /** It has only advertisements that play, whatever they say. */
  readonly takesAnyAd?: boolean;
  /** Those are over when the player wants its content back. This goes to the statistics. */
  readonly resumeMessage?: string;
  /** After a click, in ms, the advertisement goes on. */
  readonly resumesAfter?: number;
  readonly isOnBlack?: boolean;
  /** Its programs begin only where they can be seen. */
  readonly isShownEarly?: boolean;
  /** Advertisements may bring programs of their own. */
  readonly needsPrograms?: boolean;
  readonly prepare?: () => void;
  /** One that was closed before it began had nothing to play, nor will it ever. */
  readonly endsWhenIdle?: boolean;
}

const LOADING = 10_000;
const SLOT = {
  linearAdSlotWidth: '640',
  linearAdSlotHeight: '400',
  nonLinearAdSlotWidth: '640',
  nonLinearAdSlotHeight: '150',
  vastLoadTimeout: '5000',
};
const SMALLEST = 100;
const fit = ({ width, height }: Size): [number, number] => [
  width >= SMALLEST ? width : 640,
  height >= SMALLEST ? height : 360,
];

/** Values that are new for each request, under all names that networks have for them. */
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

/** Plays the video advertisements of a network that has only their addresses. */
export class ImaVideoPlayer extends AdNetworkAdapter {
  private tags: Tags = { adTagUrl: '' };
  private config: NetworkConfig | null = null;
  private display: { initialize(): void } | null = null;
  private manager: ImaManager | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isLoaded = false;
  private hasPlayed = false;
  /** Of a window that changed before there was anything to show in it. */
  private pendingSize: Size | null = null;
  private isNudged = false;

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
    if (!this.options.learnsDelay) this.learnDelay();
    if (this.options.isEager || !this.options.learnsDelay) this.loadingDelay = this.closeDelay;
    if (this.name === 'cpmstar_ima' && config.get('VAST', '0') === '1') {
      this.isNudged = true;
      addEventListener('focus', () => this.resize(getGameSize()));
    }
    if (this.tags.adTagUrl) loadIma(() => this.ready(), this.fail);
    else this.fail();
  }
  private learnDelay(): void {
    this.closeDelay = this.config?.get('closeBtnTimeout', '-1') ?? '-1';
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
    this.learnDelay();
    this.hasPlayed = false;
    const ima = getIma();
    if (!ima || !this.makeDisplay(ima)) {
      this.end(AdapterEvent.NO_AD, 'ad is not available');
      return;
    }
    if (this.box) this.box.style.pointerEvents = 'none'; // until something plays, it doesn't count as an advertisement
    const loader = new ima.AdsLoader(this.display as object);
    loader.addEventListener(
      ima.AdsManagerLoadedEvent.Type.ADS_MANAGER_LOADED,
      this.during((event: ImaLoadedEvent) => this.take(ima, event)),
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
  /** The player draws into a box that it makes itself. */
  private makeDisplay(ima: Ima): boolean {
    if (this.display) return true;
    try {
      if (this.options.needsPrograms) ima.settings?.setVpaidMode(ima.ImaSdkSettings?.VpaidMode?.ENABLED);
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
  private take(ima: Ima, event: ImaLoadedEvent): void {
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
        this.report(AdapterEvent.AD_STARTED);
        if (this.isNudged) this.resize(getGameSize());
      },
      COMPLETE: () => this.end(AdapterEvent.AD_COMPLETED, 'ad shown succesfully', true),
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
        if (this.options.resumeMessage) this.end(AdapterEvent.AD_CLOSED, this.options.resumeMessage, true);
      },
    };
    for (const [name, step] of Object.entries(steps)) manager.addEventListener(Type[name] as string, this.during(step));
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
    this.reportMode(ContainerMode.AD_VISIBLE);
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
  private readonly onClosed = (): void => this.end(AdapterEvent.AD_CLOSED, 'User closed ad', true);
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
    // its player draws anew only when the size changes
    if (this.isNudged) this.manager.resize(width - 1, height, ima.ViewMode.NORMAL);
  }
}
