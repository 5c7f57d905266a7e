// Prepares films: registers them, loads the films that they import, and finds the sizes of their pictures. The work is
// spread over several frames.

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
import { TagImportAssets, TagImportAssets2 } from '../format/swf/tags/assetNames';
import type { IDefinitionTag, ITag } from '../format/swf/tags/ITag';
import { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { decodeInAdvance } from '../sound/filmSounds';
import { preparePicture } from './pictures';

/** The most pictures and imports that are loaded at the same time. */
const MOST_LOADING = 512;

/** Loads a picture or an imported film, then calls one of the callbacks. */
type Load = (tag: TagDefineBits | TagImportAssets, onComplete: () => void, onError: () => void) => void;

/**
 * Prepares a film, then calls `onComplete` or `onError`. If it was prepared before, the callback runs at once. The
 * reason of an earlier error isn't kept, so `onError` then gets an empty text. The film dispatches "progress" events,
 * then "complete" or "error".
 */
export function prepareFilm(
  film: SWF,
  onComplete: () => void,
  onError: (reason: string) => void,
  load: Load = loadPart,
): void {
  if (film.__status & SWF.STATUS_PREPARE_COMPLETE) onComplete();
  else if (film.__status & SWF.STATUS_PREPARE_ERROR) onError('');
  else {
    film.addEventListener(SWFProgressEvent.COMPLETE, () => onComplete());
    film.addEventListener(SWFErrorEvent.ERROR, (event) => onError((event as SWFErrorEvent).reason));
    if (film.__status & SWF.STATUS_PREPARE) return;
    film.__status |= SWF.STATUS_PREPARE;
    if (film.register()) loadParts(film, load);
    else fail(film, 'SWF was unregister while loading abc.js');
  }
}
function fail(film: SWF, reason: string): void {
  film.__status |= SWF.STATUS_PREPARE_ERROR;
  film.dispatchEvent(new SWFErrorEvent(SWFErrorEvent.ERROR, reason));
}

const isImport = (tag: ITag): boolean => tag instanceof TagImportAssets || tag instanceof TagImportAssets2;

/**
 * Loads the imports and pictures of a film. A picture that fails makes the film fail; a failed import is only logged.
 * Sounds are decoded in the background, lossless pictures on first use.
 */
function loadParts(film: SWF, load: Load): void {
  const { _tagsImportAssets, _tagsImageData, _tagsSoundData } = film.characters;
  const queue: ITag[] = [..._tagsImportAssets, ..._tagsImageData, ..._tagsSoundData];
  const total = queue.length;
  const progress = new SWFProgressEvent(SWFProgressEvent.PROGRESS, 0, total);
  const loading = new Set<ITag>();
  let isAborted = false;

  const count = (): void => {
    progress.processed++;
    film.dispatchEvent(progress);
  };
  const finish = (tag: ITag): void => {
    if (loading.delete(tag) && !isAborted) count();
  };
  const giveUp = (tag: ITag): void => {
    if (isAborted) return;
    if (isImport(tag)) {
      logError(`Can't import asset (url = ${(tag as TagImportAssets).url}).`);
      finish(tag);
      return;
    }
    isAborted = true;
    const { characterId } = tag as IDefinitionTag;
    const name = (film.getSWFSymbol(characterId) ?? film.getSWFAsset(characterId))?.name;
    fail(film, `Can't decompress image (tagId = ${characterId}${name ? `, symbol = "${name}"` : ''}).`);
  };
  const startNext = (): void => {
    for (let free = MOST_LOADING - loading.size; free > 0 && !isAborted; ) {
      const tag = queue.pop();
      if (!tag) return;
      if (tag instanceof TagDefineBits || isImport(tag)) {
        free--;
        loading.add(tag);
        load(
          tag as TagDefineBits | TagImportAssets,
          () => finish(tag),
          () => giveUp(tag),
        );
      } else {
        if (tag instanceof TagDefineSound) decodeInAdvance(tag);
        count();
      }
    }
  };
  const tick = (): void => {
    startNext();
    if (isAborted) return;
    if (queue.length || loading.size) clock.requestAnimationFrame(tick);
    else {
      film.__status |= SWF.STATUS_PREPARE_COMPLETE;
      film.dispatchEvent(new SWFProgressEvent(SWFProgressEvent.COMPLETE, total, total));
    }
  };
  Promise.resolve().then(tick);
}
function loadPart(tag: TagDefineBits | TagImportAssets, onComplete: () => void, onError: () => void): void {
  if (!(tag instanceof TagDefineBits)) loadImport(tag, onComplete, onError);
  else if (preparePicture(tag)) onComplete();
  else onError();
}

/** For each imported film, the URLs of the films that wait for it. */
const importers = new WeakMap<SWF, readonly (string | null)[]>();

/**
 * Loads and prepares an imported film, whose symbols can then be found by name. Films that wait for this one aren't
 * loaded again, because circular imports would never end.
 */
function loadImport({ url, root }: TagImportAssets, onComplete: () => void, onError: () => void): void {
  const waiting = [root.bytesURL, ...(importers.get(root) ?? [])];
  const address = url && URLRequest.__absoluteURL(url);
  if (!address || waiting.includes(address)) {
    onComplete();
    return;
  }
  const loader = new URLLoader();
  loader.dataFormat = URLLoaderDataFormat.BINARY;
  loader.addEventListener(Event.COMPLETE, () => {
    let film: SWF;
    try {
      film = SWF.createInstance(loader.data as ByteArray, address);
    } catch (e) {
      logFailure(e);
      onError();
      return;
    }
    importers.set(film, waiting);
    prepareFilm(film, onComplete, onError);
  });
  loader.addEventListener(IOErrorEvent.IO_ERROR, onError);
  loader.addEventListener(SecurityErrorEvent.SECURITY_ERROR, onError);
  loader.load(new URLRequest(url));
}
