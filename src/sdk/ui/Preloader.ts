// The loading screen. It covers the game from the page's first frame until the game starts.
import { isIOS, isSafari } from '../core/browser';
import { isGlobalCopy } from '../core/page';
import * as SdkRoot from '../core/SdkRoot';
import { isPhoneApp } from '../core/SdkUtils';
import loaderSvg from '../files/loader.svg';
import { svg } from '../files/markup';
import preloaderSvg from '../files/preloader.svg';
import progressbarSvg from '../files/progressbar.svg';
import { animate } from './ease';

/** A rectangle. Its unit is the CSS pixel, unless a comment says otherwise. */
export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
const ACCENT = '#4DC5F2';
/** How much of the progress ring is filled before anything has loaded, in per cent. */
const RING_START = 10;

let loader: HTMLElement | null = null;
let spinner: HTMLElement | null = null;
let ring: HTMLElement | null = null;

/** Creates an element with a bundled picture. `place` is its position and size as CSS. */
function picture(text: string, place: string): HTMLElement {
  const box = document.createElement('div');
  box.style.cssText = `position:absolute;${place}`;
  const image = svg(text);
  image.style.cssText = 'width:100%;height:100%';
  box.append(image);
  return box;
}
function create(): void {
  loader = document.createElement('div');
  loader.id = 'sdk_loader_div';
  loader.style.cssText = 'width:100%;height:100%;background:#fff;pointer-events:auto';
  spinner = picture(loaderSvg, 'width:15%;height:15%;bottom:16.5%;left:42.5%');
  spinner.querySelector('#VelmLoaderSVG')?.setAttribute('fill', ACCENT);
  ring = picture(progressbarSvg, 'width:12.5%;height:12.5%;bottom:17.7%;left:43.8%;display:none');
  ring.querySelector('#bar')?.setAttribute('stroke', ACCENT);
  ring.querySelector('#progressText')?.setAttribute('fill', ACCENT);
  fillRing(RING_START);
  loader.append(picture(preloaderSvg, 'width:50%;height:50%;left:25%;top:25%'), spinner, ring);
  SdkRoot.add(loader);
}
/**
 * Shows a copy of the loading screen that is already on the page. Called if this isn't the first copy of the script
 * there.
 */
function copyLoader(): void {
  const copy = document.getElementById('sdk_loader_div')?.cloneNode(true) as HTMLElement | undefined;
  if (!copy) return;
  copy.id = 'sdk_loader_div_new';
  loader = copy;
  SdkRoot.add(copy);
}
/** Removes the loading screen. Also called after a failed start, so that it never covers a running game. */
export function remove(): void {
  loader?.remove();
  loader = null;
}

function fillRing(percent: number): void {
  const bar = ring?.querySelector('#bar');
  if (!bar || Number.isNaN(percent)) return;
  const length = 2 * Math.PI * Number(bar.getAttribute('r'));
  const open = 1 - Math.min(Math.max(percent, 0), 100) / 100;
  bar.setAttribute('stroke-dashoffset', String(open * length));
}
/** Shows in the progress ring how much of the game has been downloaded. */
export function showProgress(loaded: number, total: number): void {
  const text = ring?.querySelector('#progressText');
  if (!text) return;
  const percent = Math.trunc((loaded / total) * 100);
  const q = percent / 100;
  text.textContent = String(percent >= 95 ? 100 : Math.trunc(1 + 99 * q * (2 - q)));
  fillRing((loaded / total) * (100 - RING_START) + RING_START);
}
/** Shows either the progress ring or the spinner. */
export function showRing(isShown: boolean): void {
  if (ring) ring.style.display = isShown ? 'block' : 'none';
  if (spinner) spinner.style.display = isShown ? 'none' : 'block';
}

let hasShrunk = false;
/**
 * Called at the first step of the animation that shrinks the loading screen. Fades out the spinner. Safari draws this
 * step late, so the loading screen is hidden there until the next one.
 */
function beginToShrink(): void {
  hasShrunk = true;
  animate(1000, (p) => {
    if (spinner) spinner.style.opacity = String(1 - p);
  });
  if (!isSafari && !isIOS()) return;
  SdkRoot.root.style.display = 'none';
  if (isPhoneApp()) setTimeout(() => show());
}
const show = (): void => {
  SdkRoot.root.style.display = 'block';
};
/** Shrinks the loading screen to the game's area. `progress`: from 0, when it fills the page, to 1. */
export function shrink(progress: number, area: Area): void {
  if (!loader) return;
  show();
  if (!hasShrunk) beginToShrink();
  const { clientWidth: width, clientHeight: height } = SdkRoot.root;
  const scale = height / width <= area.width / area.height ? width / area.width : height / area.height;
  const k = 1 - (1 - 1 / scale) * progress;
  const { style } = loader;
  // fades out, because a game that fills the page would otherwise appear suddenly
  style.opacity = String(1 - progress);
  style.pointerEvents = 'none'; // from now on, touches pass through the loading screen to the game
  style.width = `${Math.trunc(width * k)}px`;
  style.height = `${Math.trunc(height * k)}px`;
  style.left = `${Math.trunc((width - loader.clientWidth) / 2)}px`;
  style.top = `${Math.trunc((height - loader.clientHeight) / 2)}px`;
}

/** Shows the loading screen from the page's first frame on. */
export function start(): void {
  if (!isGlobalCopy) {
    copyLoader();
    return;
  }
  create();
  requestAnimationFrame(() => {
    if (document.body) SdkRoot.ensureParent();
    else addEventListener('load', SdkRoot.ensureParent, { once: true });
  });
}
