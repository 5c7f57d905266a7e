// Lists of the objects and films that are updated in each frame. Objects can be added before the stage is created.

import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import { sSWFUidUsage } from '../display/filmUse';
import type { SpriteInternal } from '../display/SpriteInternal';
import { leavingFilms, swf } from '../format/swf/registry';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { current } from '../now';
import { CallList } from './CallList';

/** The part of `TimelineInternal`, the internal object of a film's clip, that the stage uses. */
export interface TimelineObject extends SpriteInternal {
  readonly __data: SWFTimelineContainer | null;
  __enter(): void;
  __exit(phase: int): void;
}
export const timelineObjects = new CallList<TimelineObject>();
export const networkObjects = new CallList<{ __flush(): void }>();
/**
 * All registered films, and any others whose clips are playing. Updated in each page frame. `clearIdlePictures` frees
 * pictures of these films that haven't been used for some time.
 */
const timelineContainers: SWFTimelineContainer[] = [];
/** The time after which unused pictures of films are freed, in seconds. */
const MAX_IDLE_SECONDS = 3;

export function addTimelineContainer(container: SWFTimelineContainer): void {
  if (!timelineContainers.includes(container)) timelineContainers.push(container);
}
export function updateTimelineContainers(): void {
  timelineContainers.length = 0;
  swf.iterate(addTimelineContainer);
}
export function unregisterUnusedFilms(): void {
  for (const film of leavingFilms) {
    if (film.uid >= 0 && sSWFUidUsage.get(film.uid)) continue;
    film.unregister();
    leavingFilms.delete(film);
  }
}

/** Returns the film that a picture comes from, or null if there is none. */
export const getFilmOf = (bitmap: BitmapData): SWFTimelineContainer | null =>
  timelineContainers.find((container) => container.__hasBitmapData(bitmap)) ?? null;
export function clearIdlePictures(): void {
  const frames = MAX_IDLE_SECONDS * (current.stage?._frameRate ?? 0);
  for (const container of timelineContainers) container.__gc(current.frame, frames);
}
