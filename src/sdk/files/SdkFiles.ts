// Pictures, panels and documents that are part of the script, so they need no network.
import { adDocuments } from './adDocuments';
import buttonNo from './buttonNo.svg';
import buttonYes from './buttonYes.svg';
import card from './card.svg';
import cardClose from './cardClose.svg';
import cardPlay from './cardPlay.svg';
import close from './close.svg';
import leaderboard from './leaderboard.html';
import loader from './loader.svg';
import panelHor from './panelHor.svg';
import panelVert from './panelVert.svg';
import preloader from './preloader.svg';
import progressbar from './progressbar.svg';
import storeButton from './storeButton.svg';
import storeButtons from './storeButtons.html';

/**
 * Keys are paths with forward slashes and without a leading "./", the form that `lookup` produces.
 * A key written otherwise would not be found.
 */
const files = new Map<string, string>([
  ...Object.entries(adDocuments).map(([name, value]): [string, string] => [
    `ad/config/${name}.json`,
    JSON.stringify(value),
  ]),
  ['config.json', '{"version":"1.2"}'],
  ['ad/loader.svg', loader],
  ['ad/close.svg', close],
  ['ad/card/background.svg', card],
  ['ad/card/play.svg', cardPlay],
  ['ad/card/close.svg', cardClose],
  ['logo/preloader.svg', preloader],
  ['logo/progressbar.svg', progressbar],
  ['ExitWnd/panel_vert.svg', panelVert],
  ['ExitWnd/panel_hor.svg', panelHor],
  ['ExitWnd/btn_yes.svg', buttonYes],
  ['ExitWnd/btn_no.svg', buttonNo],
  ['leaderboard/sdkFBInstantPanel.html', leaderboard],
  ['ui/sdkStoreButtonsPanel.html', storeButtons],
  ['ui/storeButton.svg', storeButton],
]);

/**
 * Backslashes are replaced first, so that "./" is recognised in both spellings: ".\ad\close.svg"
 * becomes "./ad/close.svg", then "ad/close.svg".
 */
export const lookup = (path: string): string | undefined => files.get(path.replace(/\\/g, '/').replace('./', ''));
export const text = (path: string): string | null => lookup(path) ?? null;
/**
 * An unknown path gives an empty object, but a file that isn't JSON, such as a picture, throws.
 * The result is parsed anew on each call, so callers don't share it.
 */
export const json = (path: string): Record<string, unknown> => JSON.parse(lookup(path) ?? '{}');
/** Returns a bundled file as an element, which is new on each call. */
export function markup(path: string): HTMLElement | null {
  // Compared with undefined below, so that an empty file would still give an element.
  const content = lookup(path);
  if (content === undefined) return null;
  const element = document.createElement('div');
  element.innerHTML = content;
  return element;
}
/**
 * Null if the path is unknown or the file contains no `svg` element. The result is still a child
 * of the `div` that `markup` created, until it is inserted elsewhere.
 */
export function svg(path: string): SVGSVGElement | null {
  return markup(path)?.querySelector('svg') ?? null;
}
