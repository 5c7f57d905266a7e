// An element above the game that contains all screens of the services.
import { isMobile } from './browser';

export const root = document.createElement('div');
root.id = 'sdk_root_div';
root.style.cssText =
  'display:block;position:absolute;left:0;top:0;width:100%;height:100%;margin:0;z-index:1024;pointer-events:none';
// otherwise the game's stage would handle the event, and lists in the screens couldn't be scrolled
root.addEventListener('wheel', (event) => event.stopPropagation());
let parent: HTMLElement | null = null;

export const pixelRatio = (): number => (devicePixelRatio > 0 ? devicePixelRatio : 1);
/** Moves the screens into an element, which the page passes directly or by its id. Ignores all other values. */
export function setParent(place: HTMLElement | string | null | undefined): void {
  const element = typeof place === 'string' ? document.getElementById(place) : place;
  if (element?.nodeType !== Node.ELEMENT_NODE || element === parent) return;
  parent = element;
  parent.appendChild(root);
}
export function ensureParent(): void {
  if (!parent) setParent(document.body);
}

export interface Size {
  readonly width: number;
  readonly height: number;
}
/** Returns the window's size, with width and height swapped if a landscape game is rotated to fit a portrait window. */
export function getGameSize(): Size {
  // Chrome on iOS updates `innerWidth` and `innerHeight` late
  const isLate = navigator.userAgent.includes('CriOS');
  const [width, height] = isLate ? [document.body.clientWidth, document.body.clientHeight] : [innerWidth, innerHeight];
  const isTurned = parent !== null && parent.clientWidth > parent.clientHeight && height > width;
  return isTurned ? { width: height, height: width } : { width, height };
}
/** Returns the size of the parent element in device pixels, or -1 for both sides if there is none. */
export function getParentSize(): Size {
  const ratio = pixelRatio();
  return parent
    ? { width: parent.clientWidth * ratio, height: parent.clientHeight * ratio }
    : { width: -1, height: -1 };
}
/**
 * Returns the screen's size in device pixels, in its current orientation. Phones report it in CSS pixels, so it is
 * converted.
 */
export function getScreenSize(): Size {
  const isTurned = screen.width > screen.height !== outerWidth > outerHeight;
  const [width, height] = isTurned ? [screen.height, screen.width] : [screen.width, screen.height];
  const ratio = isMobile ? pixelRatio() : 1;
  return { width: Math.max(width, outerWidth) * ratio, height: Math.max(height, outerHeight) * ratio };
}

/** Shows a screen above those that are already shown. */
export function add(screen: HTMLElement): void {
  screen.style.position = 'absolute';
  screen.style.zIndex = '0';
  root.append(screen);
}
