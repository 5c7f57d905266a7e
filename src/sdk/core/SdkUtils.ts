/** Returns a random UUID (version 4) without hyphens. */
export const randomId = (): string =>
  '10000000100040008000100000000000'.replace(/[018]/g, (digit) =>
    (digit === '8' ? 8 + Math.floor(Math.random() * 4) : Math.floor(Math.random() * 16)).toString(16),
  );

export const toText = (bytes: ArrayBuffer): string => new TextDecoder().decode(bytes);

/** Removes an element or script, and its load listeners. */
export function discard(element: HTMLElement | null | undefined): void {
  if (!element) return;
  element.onload = null;
  element.onerror = null;
  element.remove();
}

/**
 * Opens a web page outside of the game. The address may come from a server, so anything but http and https is ignored.
 */
export function openPage(address: string): void {
  if (!isWebAddress(address)) return;
  const { cordova } = globalThis as { cordova?: { InAppBrowser?: { open: typeof open } } };
  if (cordova?.InAppBrowser)
    cordova.InAppBrowser.open(address, '_system'); // the phone's own browser
  else open(address, '_blank', 'noopener');
}
export function isWebAddress(address: string): boolean {
  try {
    return /^https?:$/.test(new URL(address, location.href).protocol);
  } catch {
    return false;
  }
}
export const isPhoneApp = (): boolean => 'cordova' in globalThis;
