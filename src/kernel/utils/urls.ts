/** `url` resolved against the page's address. */
export const getAbsoluteURL = (url: string): string => (url ? new URL(url, document.baseURI).href : url);

/** `url` without the address of the page's folder. */
export const getRelativeURL = (url: string): string => url.replace(new URL('.', document.baseURI).href, '');

/** Without a leading "www". */
export function getHostName(url: unknown): string | null {
  if (typeof url !== 'string') return null;
  if (url.startsWith('file:')) return 'localhost';
  return url.match(/:\/\/(?:www\d?\.)?([^/:]{2,})/i)?.[1] ?? null;
}

/** The last two labels of the host name; three under ".co.uk". */
export function getDomain(url: unknown): string | null {
  const host = getHostName(url);
  if (!host) return host;
  return host
    .split('.')
    .slice(/\.co\.uk/i.test(host) ? -3 : -2)
    .join('.');
}
