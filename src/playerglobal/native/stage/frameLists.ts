// Whom each frame serves. The lists are there before the stage.

import type { TimelineObject } from '../../../contracts/display';
import { current, films } from '../../../contracts/ports';
import type { BitmapData } from '../../display/BitmapData';
import { sSWFUidUsage } from '../display/filmUse';
import { swf } from '../format/swf/registry';
import type { SWF } from '../format/swf/SWF';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { CallList } from './CallList';

export const timelineObjects = new CallList<TimelineObject>();
export const networkObjects = new CallList<{ __flush(): void }>();
/** Films to unregister once nothing on the stage uses them. */
const leavingFilms = new CallList<SWF>();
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
  for (const film of leavingFilms.__getPresent()) {
    if (film.uid >= 0 && sSWFUidUsage.get(film.uid)) continue;
    film.unregister();
    leavingFilms.__remove(film);
  }
}

films.__addSWFUnregister = (film) => leavingFilms.__add(film);
films.__removeSWFUnregister = (film) => leavingFilms.__remove(film);
films.__getSWFUnregisterByHash = (hash) => leavingFilms.__objects.find((film) => film.getHash() === hash) ?? null;
films.__getTimelineContainerByBitmapData = (bitmap: BitmapData) =>
  timelineContainers.find((container) => container.__hasBitmapData(bitmap)) ?? null;
films.__gcTimelineContainers = () => {
  const frames = IDLE_PICTURES * (current.stage?._frameRate ?? 0);
  for (const container of timelineContainers) container.__gc(current.frame, frames);
};
