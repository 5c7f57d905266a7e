// Lists of the objects that are updated in each frame. Objects can be added before the stage is created.

import type { int } from '../../../kernel/asc';
import { sSWFUidUsage } from '../display/filmUse';
import type { SpriteInternal } from '../display/SpriteInternal';
import { leavingFilms } from '../format/swf/registry';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { CallList } from './CallList';

/** The part of `TimelineInternal`, the internal object of a film's clip, that the stage uses. */
export interface TimelineObject extends SpriteInternal {
  readonly __data: SWFTimelineContainer | null;
  __enter(): void;
  __exit(phase: int): void;
}
export const timelineObjects = new CallList<TimelineObject>();
export const networkObjects = new CallList<{ __flush(): void }>();

export function unregisterUnusedFilms(): void {
  for (const film of leavingFilms) {
    if (film.uid >= 0 && sSWFUidUsage.get(film.uid)) continue;
    film.unregister();
    leavingFilms.delete(film);
  }
}
