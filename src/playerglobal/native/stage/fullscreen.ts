// Full screen and orientation lock, including the prefixed names of older browsers.
type Prefixed = Record<string, unknown>;

export function isFullscreen(): boolean {
  const { fullscreenElement, webkitFullscreenElement, mozFullScreenElement, msFullscreenElement } =
    document as unknown as Prefixed;
  return !!(fullscreenElement ?? webkitFullscreenElement ?? mozFullScreenElement ?? msFullscreenElement);
}

/**
 * Calls the first of the named methods that the browser supports. Rejects if it supports none, or if the call isn't the
 * result of a click, touch or key.
 */
async function call(owner: object, ...names: string[]): Promise<void> {
  const operation = names.map((name) => (owner as Prefixed)[name]).find((f) => typeof f === 'function');
  if (!operation) throw new Error(`No ${names[0]}`);
  await (operation as () => unknown).call(owner);
}
export const enterFullscreen = (element: HTMLElement): Promise<void> =>
  call(element, 'requestFullscreen', 'webkitRequestFullscreen', 'mozRequestFullScreen', 'msRequestFullscreen');
export const leaveFullscreen = (): Promise<void> =>
  call(document, 'exitFullscreen', 'webkitExitFullscreen', 'mozCancelFullScreen', 'msExitFullscreen');

/** Makes the page's body as large as the screen. Returns a function that restores its former size. */
export function fillScreen(): () => void {
  const { style } = document.body;
  const { width, height, position } = style;
  Object.assign(style, { width: '100%', height: '100%', position: 'absolute' });
  return () => void Object.assign(style, { width, height, position });
}

interface ScreenOrientation {
  lock?(orientation: string): Promise<void>;
}
/** Keeps the screen in an orientation, if the browser supports that. */
export function lockOrientation(wanted: string): void {
  const { orientation, msOrientation, mozOrientation } = screen as unknown as Record<string, ScreenOrientation | null>;
  (orientation ?? msOrientation ?? mozOrientation)?.lock?.(wanted).catch(() => {});
}
