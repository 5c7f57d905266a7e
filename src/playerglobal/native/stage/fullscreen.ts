// Full screen and the lock of the orientation, under the names that browsers give them.
type Named = Record<string, unknown>;

/** The first member that is there. */
function find(owner: object, names: readonly string[]): unknown {
  for (const name of names) if ((owner as Named)[name]) return (owner as Named)[name];
  return null;
}
const call = (owner: object, names: readonly string[]): boolean => {
  const operation = find(owner, names);
  if (typeof operation !== 'function') return false;
  // refused without a gesture of the player: nothing changes then
  Promise.resolve(operation.call(owner)).catch(() => {});
  return true;
};

const ELEMENT = ['fullscreenElement', 'webkitFullscreenElement', 'mozFullScreenElement', 'msFullscreenElement'];
const REQUEST = ['requestFullscreen', 'webkitRequestFullscreen', 'mozRequestFullScreen', 'msRequestFullscreen'];
const EXIT = ['exitFullscreen', 'webkitExitFullscreen', 'mozCancelFullScreen', 'msExitFullscreen'];

export const isFullscreen = (): boolean => find(document, ELEMENT) !== null;
/** False: the host has no full screen. */
export const enterFullscreen = (element: HTMLElement): boolean => call(element, REQUEST);
export const leaveFullscreen = (): boolean => call(document, EXIT);

interface OrientationLock {
  lock(orientation: string): unknown;
}
export function getOrientationLock(): OrientationLock | null {
  const orientation = find(screen, ['orientation', 'msOrientation', 'mozOrientation']) as OrientationLock | null;
  return typeof orientation?.lock === 'function' ? orientation : null;
}
