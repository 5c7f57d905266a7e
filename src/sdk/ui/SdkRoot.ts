// An element above the game that contains all screens of the services. Their z-indices are 0, 1, 2 and so on, without
// gaps.
import { isMobile } from '../core/browser';
import { fire } from '../core/SdkEventBus';

/** An element, or its id. Other values are ignored. */
type Child = HTMLElement | string | null | undefined;

export const root = document.createElement('div');
root.id = 'sdk_root_div';
root.style.cssText =
  'display:block;position:absolute;left:0;top:0;width:100%;height:100%;margin:0;z-index:1024;pointer-events:none';
// otherwise the game's stage would handle the event, and lists in the screens couldn't be scrolled
root.addEventListener('wheel', (event) => event.stopPropagation());
let parent: HTMLElement | null = null;

export const pixelRatio = (): number => (devicePixelRatio > 0 ? devicePixelRatio : 1);
export const getParent = (): HTMLElement | null => parent;
export function setParent(child: Child): void {
  const element = resolve(child);
  if (!element || element === parent) return;
  parent = element;
  parent.appendChild(root);
  addEventListener('resize', fireResize); // has no effect if it was added before
}
const fireResize = (): void => fire('window.resize');
export function ensureParent(): void {
  if (!parent) setParent(document.body);
}

/** Returns the size of the parent element in device pixels, or -1 for both sides if there is none. */
export function getParentSize(): { width: number; height: number } {
  const ratio = pixelRatio();
  return parent
    ? { width: parent.clientWidth * ratio, height: parent.clientHeight * ratio }
    : { width: -1, height: -1 };
}
/**
 * Returns the screen's size in device pixels, in its current orientation. Phones report it in CSS pixels, so it is
 * converted.
 */
export function getScreenSize(): { width: number; height: number } {
  const isTurned = screen.width > screen.height !== outerWidth > outerHeight;
  const [width, height] = isTurned ? [screen.height, screen.width] : [screen.width, screen.height];
  const ratio = isMobile ? pixelRatio() : 1;
  return { width: Math.max(width, outerWidth) * ratio, height: Math.max(height, outerHeight) * ratio };
}

/** Returns the element that a page has passed directly or by its id. Returns null for all other values. */
function resolve(child: Child): HTMLElement | null {
  const element = typeof child === 'string' ? document.getElementById(child) : child;
  return element?.nodeType === Node.ELEMENT_NODE ? element : null;
}
const children = (): HTMLElement[] => [...root.children] as HTMLElement[];
const layer = (element: HTMLElement): number => Number.parseInt(element.style.zIndex, 10);
function shift(from: number, by: number): void {
  for (const child of children()) if (layer(child) >= from) child.style.zIndex = String(layer(child) + by);
}

export const count = (): number => root.childElementCount;
export function contains(child: Child): boolean {
  const element = resolve(child);
  return element !== null && element !== root && root.contains(element);
}
export function layerOf(child: Child): number {
  const element = resolve(child);
  return element && contains(element) ? layer(element) || 0 : -1;
}
export const elementAt = (at: number): HTMLElement | null => children().find((child) => layer(child) === at) ?? null;
export function getById(id: string): HTMLElement | null {
  return contains(id) ? resolve(id) : null;
}
export const add = (child: Child): void => addAt(child, count());
export function addAt(child: Child, at: number): void {
  const element = resolve(child);
  if (!element || layerOf(element) === at) return;
  remove(element);
  const to = Math.min(Math.max(at, 0), count());
  shift(to, 1);
  element.style.zIndex = String(to);
  element.style.position = 'absolute';
  root.appendChild(element);
}
export function remove<T extends Child>(child: T): T {
  const element = resolve(child);
  if (element?.parentNode === root) removeAt(layer(element));
  return child;
}
export function removeAt(at: number): HTMLElement | null {
  const element = elementAt(at);
  if (!element) return null;
  element.remove();
  shift(at + 1, -1);
  return element;
}
export function moveTo(child: Child, at: number): void {
  remove(child);
  addAt(child, at);
}
export function swapLayers(a: number, b: number): void {
  const [first, second] = [elementAt(a), elementAt(b)];
  if (!first || !second) return;
  first.style.zIndex = String(b);
  second.style.zIndex = String(a);
}
export const swap = (a: Child, b: Child): void => swapLayers(layerOf(a), layerOf(b));
