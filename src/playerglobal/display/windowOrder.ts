// The stacking order of windows. The windows that a window owns are always in front of it. Position 0 is the frontmost.
import type { NativeWindow } from './NativeWindow';

type Positions = ReadonlyMap<NativeWindow, number>;
const buildZOrderInfoDictionary = (window: NativeWindow): Positions =>
  new Map(window._listDisplayedWindowsInFrontToBackZOrder().map((other, i) => [other, i]));

export function getOwnedWindowsInFrontToBackZOrder(
  window: NativeWindow,
  positions = buildZOrderInfoDictionary(window),
): NativeWindow[] {
  const positionOf = (owned: NativeWindow): number => positions.get(owned) ?? 0;
  return [...window.listOwnedWindowsOnScreen()].sort((a, b) => positionOf(a) - positionOf(b));
}

/**
 * Returns a window and everything it owns, from back to front. Branches of `wanted` windows are moved to the front or
 * to the back.
 */
function buildWindowTree(
  window: NativeWindow,
  positions = buildZOrderInfoDictionary(window),
  wanted: ReadonlySet<NativeWindow> = new Set(),
  isWantedInFront = false,
): NativeWindow[] {
  const owned = getOwnedWindowsInFrontToBackZOrder(window, positions).reverse();
  const chosen = owned.filter((w) => wanted.has(w));
  const others = owned.filter((w) => !wanted.has(w));
  const branches = isWantedInFront ? [...others, ...chosen] : [...chosen, ...others];
  return [window, ...branches.flatMap((w) => buildWindowTree(w, positions, wanted, isWantedInFront))];
}
/**
 * Returns the whole tree that a window belongs to, with the window's branch moved to the front or to the back. Null if
 * the root is closed.
 */
export function arrange(window: NativeWindow, isInFront: boolean): NativeWindow[] | null {
  const chain = [window];
  let root = window;
  while (root._owner && !root.closed) {
    root = root._owner;
    chain.push(root);
  }
  return root.closed ? null : buildWindowTree(root, undefined, new Set(chain), isInFront);
}

/** Yields the window and then its owners, the nearest first. */
export function* ownersOf(window: NativeWindow): Generator<NativeWindow> {
  for (let w: NativeWindow | null | undefined = window; w; w = w._owner) yield w;
}
export function findCommonOwner(a: NativeWindow, b: NativeWindow): NativeWindow | null {
  if (a === b) return a._owner ?? null;
  const others = new Set(ownersOf(b));
  return [...ownersOf(a)].find((w) => others.has(w)) ?? null;
}
/**
 * Returns the window's owner directly below `top`. Owners are behind the windows they own, so it is the rearmost of its
 * branch.
 */
export function findWindowWithLowestZ(window: NativeWindow, top: NativeWindow | null): NativeWindow {
  const chain = [...ownersOf(window)];
  return chain.find((w) => w === top || (w._owner ?? null) === top) ?? window;
}
export const getSubtreeInFrontToBackZOrder = (window: NativeWindow, top: NativeWindow | null): NativeWindow[] =>
  buildWindowTree(findWindowWithLowestZ(window, top)).reverse();
