// Prepares a film: registers it, loads its imports and finds the sizes of its pictures. The work is spread over several
// frames.

import { clock, logError } from '../../../../kernel/asc';
import { SWFErrorEvent } from './events/SWFErrorEvent';
import { SWFProgressEvent } from './events/SWFProgressEvent';
import type { SWF } from './SWF';
import { media } from './sockets';
import type { IDefinitionTag, ITag } from './tags/ITag';
import { TagImportAssets, TagImportAssets2 } from './tags/linkage';
import { TagDefineBits } from './tags/TagDefineBits';
import { TagDefineSound } from './tags/TagDefineSound';

/** The most pictures and imports that are loaded at the same time. */
const DECODE_DATA_QUEUE_LENGTH = 512;

const isImport = (tag: ITag): boolean => tag instanceof TagImportAssets || tag instanceof TagImportAssets2;

function getDecodeErrorMessage(film: SWF, tag: ITag): string {
  if (isImport(tag)) return `Can't import asset (url = ${(tag as TagImportAssets).url}).`;
  const { characterId } = tag as IDefinitionTag;
  const name = (film.getSWFSymbol(characterId) ?? film.getSWFAsset(characterId))?.name;
  const what = tag instanceof TagDefineSound ? 'sound' : 'image';
  return `Can't decompress ${what} (tagId = ${characterId}${name ? `, symbol = "${name}"` : ''}).`;
}

/**
 * Loads the imports and pictures of a film. A picture that fails makes the film fail; a failed import is only logged.
 * Sounds are decoded in the background, lossless pictures on first use.
 */
export function decodeData(
  film: SWF,
  onProgress: (event: SWFProgressEvent) => void,
  onComplete: (event: SWFProgressEvent) => void,
  onError: (event: SWFErrorEvent) => void,
): void {
  const { _tagsImportAssets, _tagsImageData, _tagsSoundData } = film.characters;
  const queue: ITag[] = [..._tagsImportAssets, ..._tagsImageData, ..._tagsSoundData];
  const total = queue.length;
  const progress = new SWFProgressEvent(SWFProgressEvent.PROGRESS, 0, total);
  const inFlight = new Set<ITag>();
  let isAborted = false;

  const count = (): void => {
    progress.processed++;
    onProgress(progress);
  };
  const finish = (tag: ITag): void => {
    if (inFlight.delete(tag) && !isAborted) count();
  };
  const fail = (tag: ITag): void => {
    if (isAborted) return;
    const message = getDecodeErrorMessage(film, tag);
    if (isImport(tag)) {
      logError(message);
      finish(tag);
      return;
    }
    isAborted = true;
    onError(new SWFErrorEvent(SWFErrorEvent.ERROR, message));
  };
  const startNext = (): void => {
    for (let free = DECODE_DATA_QUEUE_LENGTH - inFlight.size; free > 0 && !isAborted; ) {
      const tag = queue.pop();
      if (!tag) return;
      if (tag instanceof TagDefineBits || isImport(tag)) {
        free--;
        inFlight.add(tag);
        media.decode(
          tag as TagDefineBits | TagImportAssets,
          () => finish(tag),
          () => fail(tag),
        );
      } else {
        if (tag instanceof TagDefineSound) media.sound(tag);
        count();
      }
    }
  };
  const tick = (): void => {
    startNext();
    if (isAborted) return;
    if (queue.length || inFlight.size) clock.requestAnimationFrame(tick);
    else onComplete(new SWFProgressEvent(SWFProgressEvent.COMPLETE, total, total));
  };
  Promise.resolve().then(tick);
}
