// Which window stands in front of which. What a window owns stands in front of it, always; the first position is the frontmost.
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

/** From the back to the front: the window, then the branches that it owns. One branch may be wanted at either end. */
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
/** The whole tree around a window, with the window's own branch at one end; null: its root is closed. */
export function arrange(window: NativeWindow, isInFront: boolean): NativeWindow[] | null {
  const chain = [window];
  let root = window;
  while (root._owner && !root.closed) {
    root = root._owner;
    chain.push(root);
  }
  return root.closed ? null : buildWindowTree(root, undefined, new Set(chain), isInFront);
}

/** The window and all that own it, the nearest first. */
export function* ownersOf(window: NativeWindow): Generator<NativeWindow> {
  for (let w: NativeWindow | null | undefined = window; w; w = w._owner) yield w;
}
export function findCommonOwner(a: NativeWindow, b: NativeWindow): NativeWindow | null {
  if (a === b) return a._owner ?? null;
  const others = new Set(ownersOf(b));
  return [...ownersOf(a)].find((w) => others.has(w)) ?? null;
}
/** The ancestor right below `top`. As owners stand behind what they own, it is the rearmost of its branch. */
export function findWindowWithLowestZ(window: NativeWindow, top: NativeWindow | null): NativeWindow {
  const chain = [...ownersOf(window)];
  return chain.find((w) => w === top || (w._owner ?? null) === top) ?? window;
}
export const getSubtreeInFrontToBackZOrder = (window: NativeWindow, top: NativeWindow | null): NativeWindow[] =>
  buildWindowTree(findWindowWithLowestZ(window, top)).reverse();
