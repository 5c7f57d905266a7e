// The error page, which is shown instead of the app if it can't start.

import { e2e, settings } from '../kernel/asc';
import { MISSING_FILE } from '../kernel/files';
import { host } from '../kernel/host';
import { NO_WEBGL } from '../playerglobal/native/renderer3D/enumerations';

const DEFAULT_TEXT = 'Requires a modern browser to run the application.';
const MISSING_TEXT = 'A part of the game could not be loaded. Please check your connection.';

const isVerbose = (): boolean => !settings.release || settings.debug;

function describe(error: unknown): string {
  if (typeof error === 'string') return error;
  if (error === undefined || error === null) return DEFAULT_TEXT;
  const known = e2e(error);
  const stack = isVerbose() && known.getStackTrace?.();
  if (stack) return stack;
  if ((error as Error).name === MISSING_FILE) return MISSING_TEXT;
  const hasUsefulText = isVerbose() || known.errorID === NO_WEBGL; // players can solve a lack of WebGL themselves
  return (hasUsefulText && (known.message || (known as { text?: string }).text)) || DEFAULT_TEXT;
}
const escapeMarkup = (text: string): string => text.replace(/[&<>"]/g, (mark) => `&#${mark.charCodeAt(0)};`);

export function getErrorHTMLText(error?: unknown): string {
  const heading = isVerbose() ? 'h2' : 'h1';
  const page = // above the loading screen, which is still there
    'position:fixed;z-index:1025;left:0;top:0;width:100%;height:100%;display:flex;align-items:center;background:linear-gradient(135deg,white,Highlight)';
  const text = `width:80%;margin:0 10%;text-align:center;color:HighlightText;text-shadow:0 0 6px Highlight,0 0 2px Highlight;white-space:pre-wrap;font-family:${host.font}`;
  const button =
    'display:table;margin:1em auto;padding:.3em 1em;border:2px solid;border-radius:.3em;color:inherit;text-decoration:none';
  // the empty address of the link reloads the page
  const again = error === undefined ? '' : `<a href="" style="${button}">Try again</a>`;
  return `<div style="${page}"><${heading} style="${text}">${escapeMarkup(describe(error))}${again}</${heading}></div>`;
}
