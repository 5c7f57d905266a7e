// Prepares films: registers them, finds the sizes of their pictures, and loads the films that they import.

import { clock, logError, logFailure } from '../../../kernel/asc';
import { Event } from '../../events/Event';
import { IOErrorEvent, SecurityErrorEvent } from '../../events/statusEvents';
import { URLLoader } from '../../net/URLLoader';
import { URLLoaderDataFormat } from '../../net/URLLoaderDataFormat';
import { URLRequest } from '../../net/URLRequest';
import type { ByteArray } from '../../utils/ByteArray';
import { SWFErrorEvent } from '../format/swf/events/SWFErrorEvent';
import { SWFProgressEvent } from '../format/swf/events/SWFProgressEvent';
import { SWF } from '../format/swf/SWF';
import type { TagImportAssets } from '../format/swf/tags/assetNames';
import { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { decodeInAdvance } from '../sound/filmSounds';
import { preparePicture } from './pictures';

/** How many pictures are prepared in one frame of the page. More would make the frame too long. */
const PICTURES_PER_FRAME = 512;

/**
 * Prepares a film, then calls `onComplete` or `onError`. If it was prepared before, the callback runs at once. The
 * reason of an earlier error isn't kept, so `onError` then gets an empty text. The film dispatches "progress" events,
 * then "complete" or "error".
 */
export function prepareFilm(film: SWF, onComplete: () => void, onError: (reason: string) => void): void {
  if (film.__status & SWF.STATUS_PREPARE_COMPLETE) onComplete();
  else if (film.__status & SWF.STATUS_PREPARE_ERROR) onError('');
  else {
    film.addEventListener(SWFProgressEvent.COMPLETE, () => onComplete());
    film.addEventListener(SWFErrorEvent.ERROR, (event) => onError((event as SWFErrorEvent).reason));
    if (film.__status & SWF.STATUS_PREPARE) return;
    film.__status |= SWF.STATUS_PREPARE;
    if (film.register()) Promise.resolve().then(() => prepareParts(film));
    else fail(film, 'SWF was unregister while loading abc.js');
  }
}
function fail(film: SWF, reason: string): void {
  film.__status |= SWF.STATUS_PREPARE_ERROR;
  film.dispatchEvent(new SWFErrorEvent(SWFErrorEvent.ERROR, reason));
}

/**
 * Prepares the sounds, pictures and imports of a film. A picture that fails makes the film fail; a failed import is only
 * logged. Sounds are decoded in the background, lossless pictures on first use.
 */
async function prepareParts(film: SWF): Promise<void> {
  const { _tagsImportAssets: imports, _tagsImageData: pictures, _tagsSoundData: sounds } = film.characters;
  const total = imports.length + pictures.length + sounds.length;
  const progress = new SWFProgressEvent(SWFProgressEvent.PROGRESS, 0, total);
  const count = (): void => {
    progress.processed++;
    film.dispatchEvent(progress);
  };
  for (const tag of sounds) {
    decodeInAdvance(tag);
    count();
  }
  for (const [i, tag] of pictures.entries()) {
    if (i && i % PICTURES_PER_FRAME === 0) await new Promise((resolve) => clock.requestAnimationFrame(resolve));
    if (tag instanceof TagDefineBits && !preparePicture(tag)) {
      const { characterId: id } = tag;
      const name = (film.getSWFSymbol(id) ?? film.getSWFAsset(id))?.name;
      fail(film, `Can't decompress image (tagId = ${id}${name ? `, symbol = "${name}"` : ''}).`);
      return;
    }
    count();
  }
  await Promise.all(imports.map((tag) => loadImport(tag).then(count)));
  film.__status |= SWF.STATUS_PREPARE_COMPLETE;
  film.dispatchEvent(new SWFProgressEvent(SWFProgressEvent.COMPLETE, total, total));
}

/** For each imported film, the URLs of the films that wait for it. */
const importers = new WeakMap<SWF, readonly (string | null)[]>();

/**
 * Loads and prepares an imported film, whose symbols can then be found by name. Films that wait for this one aren't
 * loaded again, because circular imports would never end.
 */
async function loadImport({ url, root }: TagImportAssets): Promise<void> {
  const waiting = [root.bytesURL, ...(importers.get(root) ?? [])];
  const address = url && URLRequest.__absoluteURL(url);
  if (!address || waiting.includes(address)) return;
  try {
    const film = SWF.createInstance(await download(url), address);
    importers.set(film, waiting);
    await new Promise<void>((resolve, reject) => prepareFilm(film, resolve, reject));
  } catch (e) {
    logFailure(e);
    logError(`Can't import asset (url = ${url}).`);
  }
}
function download(url: string): Promise<ByteArray> {
  return new Promise((resolve, reject) => {
    const loader = new URLLoader();
    loader.dataFormat = URLLoaderDataFormat.BINARY;
    loader.addEventListener(Event.COMPLETE, () => resolve(loader.data as ByteArray));
    loader.addEventListener(IOErrorEvent.IO_ERROR, reject);
    loader.addEventListener(SecurityErrorEvent.SECURITY_ERROR, reject);
    loader.load(new URLRequest(url));
  });
}
