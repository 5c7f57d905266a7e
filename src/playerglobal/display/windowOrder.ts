// Computes the stacking order of windows that own others. Owned windows are always in front of their owner.
import type { NativeWindow } from './NativeWindow';

/** The position of each window in the stacking order. 0: the frontmost window. */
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
 * Returns a window and all windows that it owns, directly or indirectly, from back to front. Among the windows of the
 * same owner, those in `wanted` are moved to the front if `isWantedInFront` is true, and else to the back.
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
 * Computes the stacking order after a window and its owners were moved to the front or to the back. Returns the
 * outermost owner and all windows that it owns, from back to front. Returns null if the window or one of its owners is
 * closed.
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
 * Returns the rearmost window of the group to which `window` belongs: the one that `top` owns directly or, if `top` is
 * null, the outermost owner. Returns `window` itself if `top` doesn't own it.
 */
export function findWindowWithLowestZ(window: NativeWindow, top: NativeWindow | null): NativeWindow {
  const chain = [...ownersOf(window)];
  return chain.find((w) => w === top || (w._owner ?? null) === top) ?? window;
}
export const getSubtreeInFrontToBackZOrder = (window: NativeWindow, top: NativeWindow | null): NativeWindow[] =>
  buildWindowTree(findWindowWithLowestZ(window, top)).reverse();
