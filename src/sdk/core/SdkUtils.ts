/** Returns a random UUID (version 4) without hyphens. */
export const randomId = (): string =>
  '10000000100040008000100000000000'.replace(/[018]/g, (digit) =>
    (digit === '8' ? 8 + Math.floor(Math.random() * 4) : Math.floor(Math.random() * 16)).toString(16),
  );

export const encodeQuery = (values: Readonly<Record<string, string>>): string =>
  Object.entries(values)
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join('&');
export const toText = (bytes: ArrayBuffer): string => new TextDecoder().decode(bytes);

/** Loads and runs a script. Rejects without a request if the address is empty. */
export function addScript(
  address: string,
  attributes: Readonly<Record<string, string>> = {},
): Promise<HTMLScriptElement> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    const fail = (): void => reject(new Error(`${address} can't be loaded`));
    if (!address) return fail();
    for (const [name, value] of Object.entries(attributes)) script.setAttribute(name, value);
    const end = (settle: () => void) => (): void => {
      script.remove();
      settle();
    };
    script.onload = end(() => resolve(script));
    script.onerror = end(fail);
    script.src = address;
    document.body.append(script);
  });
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
