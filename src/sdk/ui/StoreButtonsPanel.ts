import { isMobile } from '../core/browser';
import * as SdkRoot from '../core/SdkRoot';
import { isWebAddress, openPage } from '../core/SdkUtils';
import { markup, svg } from '../files/markup';
import storeButtonSvg from '../files/storeButton.svg';
import storeButtonsHtml from '../files/storeButtons.html';
import * as AdStatsClient from '../reports/AdStatsClient';
import { animate } from './ease';

/** The game's name, icon and pages in the app stores, as the publisher's server sends them. */
export interface StoreLinks {
  readonly name?: string;
  readonly icon?: string;
  /** The page in Android's store, then the one in Apple's, if there is one. */
  readonly stores?: readonly { readonly image: string; readonly url: string }[];
}
/**
 * The part of the game's runtime that is used here. The page may have no runtime, and the runtime may have no panel.
 */
interface Runtime {
  readonly asc?: {
    readonly panel?: {
      readonly ASCPanel: { readonly instance: { on(event: 'open', listener: () => void): void } | null };
    };
  };
}
type Box = readonly [left: number, top: number, width: number, height: number];
/** Lengths in pixels for a screen of the size `frame`. They are scaled to the actual screen. */
interface Layout {
  readonly frame: readonly [width: number, height: number];
  readonly strip: readonly [width: number, height: number];
  readonly radius: number;
  readonly tab: readonly [width: number, height: number];
  /** How many pixels the tab overlaps the strip's lower edge while the strip is open. */
  readonly overlap: number;
  readonly icon: Box;
  readonly iconRadius: number;
  readonly ios: Box | null;
  readonly google: Box;
  readonly name: { readonly left: number; readonly top: number; readonly size: number; readonly align: string };
}
const WIDE: Layout = {
  frame: [1920, 1080],
  strip: [1054, 244],
  radius: 10,
  tab: [170.8, 63],
  overlap: 25 / 1.4,
  icon: [463, 29, 126, 126],
  iconRadius: 16,
  ios: [24, 29, 420, 126],
  google: [608, 29, 420, 126],
  name: { left: 0, top: 171, size: 26, align: 'center' },
};
const NARROW: Layout = {
  frame: [1080, 1920],
  strip: [797, 289],
  radius: 12,
  tab: [172.2, 70],
  overlap: 10 / 1.4,
  icon: [37, 48, 159, 159],
  iconRadius: 22,
  ios: null,
  google: [226, 48, 532, 159],
  name: { left: 35, top: 222, size: 31, align: 'left' },
};
/** How far above the screen's upper edge the closed strip is hidden, in pixels of `Layout`. */
const MARGIN = 10;
const SHADOW = 6;
/** How long the strip or the tab moves, in ms. */
const SLIDE = 250;

/**
 * A strip with links to the game's pages in the stores. It is hidden above the screen until a tab at the upper edge
 * opens it.
 */
export class StoreButtonsPanel {
  private static instance: StoreButtonsPanel | null = null;
  private readonly parent = document.createElement('div');
  private isReady = false;
  private isCollapsed = true;
  private isDisabled = false;
  private storeCount = 0;
  private layout = NARROW;
  private scale = 1;
  /** Stops the strip or the tab while one of them moves. Null: none does. */
  private stopSlide: (() => void) | null = null;

  static getInstance(): StoreButtonsPanel {
    StoreButtonsPanel.instance ??= new StoreButtonsPanel();
    return StoreButtonsPanel.instance;
  }
  private part(id: string): HTMLElement {
    return this.parent.querySelector(`#${id}`)!;
  }

  configure({ name, icon, stores = [] }: StoreLinks): void {
    if (this.isReady) return;
    this.parent.id = 'sdkStoreButtonsParentNode';
    this.parent.style.cssText = 'left:0;top:0;width:100%;height:100%;user-select:none;-webkit-user-select:none';
    const [android, ios] = stores;
    if (!name || !icon || !android) return;
    this.parent.append(markup(storeButtonsHtml));
    SdkRoot.add(this.parent);
    this.storeCount = stores.length;
    this.part('game_name').textContent = name;
    this.setPicture('game_img', icon);
    this.setStore('google', 'android', android);
    if (ios) this.setStore('ios', 'ios', ios);
    const tab = this.part('drop_btn');
    tab.append(svg(storeButtonSvg));
    tab.onclick = () => {
      if (this.isDisabled || this.stopSlide) return;
      if (this.isCollapsed) AdStatsClient.logEvent('store_button_show');
      this.toggle();
    };
    this.isReady = true;
    this.layOut();
    addEventListener('resize', () => this.layOut());
    // the runtime has a panel that also opens at the upper edge, so the strip makes room for it
    (globalThis as Runtime).asc?.panel?.ASCPanel.instance?.on('open', () => this.collapse());
  }
  private setPicture(id: string, address: string): void {
    if (isWebAddress(address)) (this.part(id) as HTMLImageElement).src = address;
  }
  private setStore(id: string, name: string, { image, url }: { image: string; url: string }): void {
    this.setPicture(`${id}_img`, image);
    const link = this.part(id);
    link.style.cursor = 'pointer';
    link.onclick = () => {
      AdStatsClient.logEvent('store_button_tap', name);
      openPage(url);
    };
  }

  show(): void {
    AdStatsClient.logEvent('store_button_show');
    if (this.isCollapsed) this.toggle();
  }
  collapse(): void {
    if (!this.isCollapsed) this.toggle();
  }
  enable(): void {
    this.isDisabled = false;
  }
  /** Closes the strip and keeps it closed. */
  disable(): void {
    this.isDisabled = true;
    this.collapse();
  }
  /** Opens or closes the strip. The tab moves up before the strip opens, and down again after the strip has closed. */
  toggle(): void {
    if (!this.isReady) return;
    this.stopSlide?.();
    const isOpening = this.isCollapsed;
    this.isCollapsed = !isOpening;
    const slide = (part: 'placeTab' | 'placeStrip', next: () => void): void => {
      this.stopSlide = animate(SLIDE, (v) => {
        this[part](isOpening ? v : 1 - v);
        if (v === 1) next();
      });
    };
    const end = (): void => {
      this.stopSlide = null;
      this.turnArrow();
    };
    if (isOpening) slide('placeTab', () => slide('placeStrip', end));
    else slide('placeStrip', () => slide('placeTab', end));
  }

  private px(length: number): string {
    return `${Math.round(length * this.scale)}px`;
  }
  /** Moves the strip. `v` is 0 if it is hidden and 1 if it is fully open. */
  private placeStrip(v: number): void {
    this.part('btn_panel').style.marginTop = this.px(-(this.layout.strip[1] + MARGIN) * (1 - v));
  }
  /**
   * Moves the tab. `v` is 0 while the strip is closed: all of the tab is visible at the screen's upper edge. `v` is 1
   * while the strip is open: the tab overlaps the strip's lower edge.
   */
  private placeTab(v: number): void {
    const { overlap } = this.layout;
    this.part('drop_btn').style.marginTop = this.px((overlap + MARGIN) * (1 - v) - overlap);
  }
  private turnArrow(): void {
    const arrow = this.parent.querySelector('#store_btn_arrow') as SVGElement | null;
    if (arrow) arrow.style.transform = this.isCollapsed ? 'rotate(180deg)' : '';
  }
  private layOut(): void {
    const [width, height] =
      isMobile && innerWidth > innerHeight ? [innerHeight, innerWidth] : [innerWidth, innerHeight];
    this.layout = this.storeCount > 1 && width >= height ? WIDE : NARROW;
    const { frame, strip, radius, tab, icon, iconRadius, ios, google, name } = this.layout;
    this.scale = Math.min(width / frame[0], height / frame[1]);
    const px = (length: number): string => this.px(length);
    const place = (id: string, box: Box | null): void => {
      const { style } = this.part(id);
      style.display = box ? 'block' : 'none';
      if (box) [style.left, style.top, style.width, style.height] = box.map(px) as [string, string, string, string];
    };
    Object.assign(this.part('btn_panel').style, {
      width: px(strip[0]),
      height: px(strip[1]),
      left: `calc(50% - ${px(strip[0] / 2)})`,
      borderRadius: `0 0 ${px(radius)} ${px(radius)}`,
      boxShadow: `0 ${px(SHADOW)} 0 rgba(0, 0, 0, 0.3)`,
    });
    place('image', icon);
    this.part('game_img').style.borderRadius = px(iconRadius);
    place('ios', ios);
    place('google', google);
    Object.assign(this.part('game_name').style, {
      top: px(name.top),
      fontSize: px(name.size),
      textIndent: px(name.left),
      textAlign: name.align,
    });
    Object.assign(this.part('drop_btn').style, { top: '100%', width: px(tab[0]), height: px(tab[1]) });
    if (this.stopSlide) return;
    this.placeStrip(this.isCollapsed ? 0 : 1);
    this.placeTab(this.isCollapsed ? 0 : 1);
    this.turnArrow();
  }
}
