/** Resolves `url` against the page's address. */
export const getAbsoluteURL = (url: string): string => (url ? new URL(url, document.baseURI).href : url);

/** Removes the address of the page's folder from `url`. */
export const getRelativeURL = (url: string): string => url.replace(new URL('.', document.baseURI).href, '');

/** Returns the host name without a leading "www", or null. */
export function getHostName(url: unknown): string | null {
  if (typeof url !== 'string') return null;
  if (url.startsWith('file:')) return 'localhost';
  return url.match(/:\/\/(?:www\d?\.)?([^/:]{2,})/i)?.[1] ?? null;
}

/** Returns the last two labels of the host name, or the last three for ".co.uk". */
export function getDomain(url: unknown): string | null {
  const host = getHostName(url);
  if (!host) return host;
  return host
    .split('.')
    .slice(/\.co\.uk/i.test(host) ? -3 : -2)
    .join('.');
}
