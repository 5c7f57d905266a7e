// Covers the game while an advertisement loads and is shown. All networks draw into the same layer.
import { hasGameStarted } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import { isPhoneApp } from '../core/SdkUtils';
import closeSvg from '../files/close.svg';
import loaderSvg from '../files/loader.svg';
import { svg } from '../files/markup';

/** The duration of a fade, in ms. */
const FADE = 300;
const FULL = 'position:absolute;left:0;top:0;width:100%;height:100%';
const CLOSE_ID = 'sdkHTML5AdsCloseButton';
/** The highest possible z-index, so that no vendor's element covers ours. */
const HIGHEST = 2 ** 31 - 1;

/** Our own elements. All other elements over the game belong to advertisements. */
const own = new WeakSet<Element>();
function make<K extends 'div' | 'video' | 'a'>(tag: K, style: string): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  element.style.cssText = `${FULL};${style}`;
  own.add(element);
  return element;
}
const UNSELECTABLE = 'user-select:none;-webkit-user-select:none';
const container = make('div', 'z-index:256;overflow:hidden;pointer-events:auto;display:none');
const backdrop = make('div', 'display:none');
const spinner = make('div', 'left:40%;top:40%;width:20%;height:20%;pointer-events:none;display:none');
/**
 * The video element that the players of some networks require. In the phone app it isn't added to the page, so it stays
 * invisible.
 */
export const video = make('video', UNSELECTABLE);
/** The element that networks draw into. */
export const layer = make('div', UNSELECTABLE);

/** The style of the services' screens. The game can change it by `setStyle`. */
export const style = { theme: 'dark', backgroundAlpha: 0.5, loaderColor: '#ffffff' };
const wheel = svg(loaderSvg);
export function setStyle(next: typeof style): void {
  Object.assign(style, next);
  paint();
}
function paint(): void {
  backdrop.style.background = style.theme === 'dark' ? '#000' : '#fff';
  wheel.querySelector('#VelmLoaderSVG')?.setAttribute('fill', style.loaderColor);
}

/** Adds the cover over the game to the page, hidden at first. Later calls have no effect. */
export function attach(): void {
  if (container.isConnected) return;
  wheel.style.cssText = 'width:100%;height:100%';
  wheel.pauseAnimations();
  spinner.append(wheel);
  video.setAttribute('playsinline', '');
  container.append(backdrop, spinner, ...(isPhoneApp() ? [] : [video]), layer);
  SdkRoot.root.append(container);
  paint();
}

const isShown = (): boolean => container.style.display !== 'none';
/** Shows the cover. Until the game has started, it is invisible and only blocks input. */
export function show(): void {
  if (isShown()) return;
  container.style.display = 'block';
  layer.style.visibility = 'visible';
  if (!hasGameStarted()) return;
  fadeIn(backdrop, style.backgroundAlpha, 0);
  fadeIn(spinner, 1, FADE);
  wheel.unpauseAnimations();
}
function fadeIn(element: HTMLElement, opacity: number, delay: number): void {
  Object.assign(element.style, { transition: 'none', opacity: '0', display: 'block' });
  element.getBoundingClientRect(); // makes the browser apply the 0, so that the transition starts from it
  Object.assign(element.style, { transition: `opacity ${FADE}ms linear ${delay}ms`, opacity: String(opacity) });
}
export function hide(): void {
  if (!isShown()) return;
  for (const element of [container, backdrop, spinner]) element.style.display = 'none';
  wheel.pauseAnimations();
}
export function showSpinner(isWanted: boolean): void {
  spinner.style.display = isWanted && hasGameStarted() ? 'block' : 'none';
}
/**
 * Prepares the cover for the next network. The previous one may have hidden the layer and the spinner, or left its
 * close button.
 */
export function reset(): void {
  layer.style.visibility = 'visible';
  showSpinner(true);
  removeCloseButton();
}

/** Returns the element with this id. If there is none, adds a hidden one that fills the layer. */
export function addBox(id: string): HTMLElement {
  const known = document.getElementById(id);
  if (known) return known;
  const box = make('div', 'display:none');
  box.id = id;
  layer.append(box);
  return box;
}
/** Iframes that have loaded. */
const loaded = new WeakSet<EventTarget>();
document.addEventListener('load', ({ target }) => target && loaded.add(target), true);
/** Returns true if the element has iframes but none has loaded, because their host doesn't answer. */
function isEmpty(element: Element): boolean {
  const frames = element.tagName === 'IFRAME' ? [element] : [...element.querySelectorAll('iframe')];
  return frames.length > 0 && !frames.some((frame) => loaded.has(frame));
}
/**
 * Returns true if a vendor's element covers the middle of the game. Some networks don't report that they show
 * something.
 */
export function isCoveredByVendor(): boolean {
  const elements = document.elementsFromPoint(innerWidth / 2, innerHeight / 2);
  const top = elements.find((element) => own.has(element) || !isEmpty(element));
  return isShown() && top !== undefined && !own.has(top);
}

let timer: ReturnType<typeof setTimeout> | undefined;
/** Hides the close button. If its delay hasn't ended yet, it still appears later. */
export const hideCloseButton = (): void => document.getElementById(CLOSE_ID)?.remove();
export function removeCloseButton(): void {
  clearTimeout(timer);
  hideCloseButton();
}
/**
 * Shows the close button after `delay` milliseconds; -1: never. If the game hasn't started by then, calls `close`
 * instead, unless `isForced` is set.
 */
export function armCloseButton(delay: number, isForced: boolean, close: () => void): void {
  removeCloseButton();
  if (!(delay >= 0)) return; // also if it is NaN, because the configuration is damaged
  const button = make(
    'a',
    `left:auto;display:none;z-index:${HIGHEST};cursor:pointer;visibility:visible;${placeOfButton()}`,
  );
  button.id = CLOSE_ID;
  const picture = svg(closeSvg);
  picture.style.cssText = 'width:100%;height:100%;display:block';
  button.append(picture);
  button.addEventListener('click', close);
  layer.append(button);
  timer = setTimeout(() => {
    if (!hasGameStarted() && !isForced) {
      close();
      return;
    }
    layer.append(button);
    button.style.display = 'block';
  }, delay);
}
function placeOfButton(): string {
  const width = layer.clientWidth || innerWidth;
  const height = layer.clientHeight || innerHeight;
  const m = Math.min(width, height);
  const percent = (part: number, of: number): string => `${(100 * part) / of}%`;
  const [inset, size] = [m / 50, (0.75 * m) / 10];
  return (
    `top:${percent(inset, height)};height:${percent(size, height)};` +
    `right:${percent(inset, width)};width:${percent(size, width)}`
  );
}
