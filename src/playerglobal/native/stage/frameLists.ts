// Whom each frame serves. The lists are there before the stage.

import type { BitmapData } from '../../display/BitmapData';
import type { Sprite } from '../../display/Sprite';
import { sSWFUidUsage } from '../display/filmUse';
import { leavingFilms, swf } from '../format/swf/registry';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { current } from '../now';
import { CallList } from './CallList';

/** A clip, or a one-frame sprite of a film, as its parent timeline and the stage see it. */
export interface TimelineObject extends Sprite {
  readonly __data: SWFTimelineContainer | null; // its timeline
}
export const timelineObjects = new CallList<TimelineObject>();
export const networkObjects = new CallList<{ __flush(): void }>();
/** Films in use, and timelines that play. */
const timelineContainers: SWFTimelineContainer[] = [];
/** Pictures of films that nobody asks for are freed after so many seconds. */
const IDLE_PICTURES = 3;

export function addTimelineContainer(container: SWFTimelineContainer): void {
  if (!timelineContainers.includes(container)) timelineContainers.push(container);
}
export function updateTimelineContainers(): void {
  timelineContainers.length = 0;
  swf.iterate(addTimelineContainer);
}
export function unregisterUnused(): void {
  for (const film of leavingFilms) {
    if (film.uid >= 0 && sSWFUidUsage.get(film.uid)) continue;
    film.unregister();
    leavingFilms.delete(film);
  }
}

/** The film that a picture is from. */
export const getFilmOf = (bitmap: BitmapData): SWFTimelineContainer | null =>
  timelineContainers.find((container) => container.__hasBitmapData(bitmap)) ?? null;
export function clearIdlePictures(): void {
  const frames = IDLE_PICTURES * (current.stage?._frameRate ?? 0);
  for (const container of timelineContainers) container.__gc(current.frame, frames);
}
