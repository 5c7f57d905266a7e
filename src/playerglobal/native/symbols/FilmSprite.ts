/*
 * Shows a film's clip as a plain sprite by giving it a timeline that is limited to one frame. Tag
 * handling is left entirely to that timeline.
 */
import { define } from '../../../kernel/asc';
import { Sprite } from '../../display/Sprite';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { includeAll } from './includeAll';
import { TimelineInternal } from './TimelineInternal';

/** A clip of a film that always shows its first frame. */
export class FilmSprite extends Sprite {
  declare readonly __internal: TimelineInternal;
  constructor() {
    super();
    this.constructFromTag();
  }
  override __createInternal(): TimelineInternal {
    const internal = new TimelineInternal(this);
    // Set before the constructor calls `constructFromTag`, so the limit already holds when the
    // timeline is constructed.
    internal.__maxTotalFrames = 1;
    return internal;
  }
  get __data(): SWFTimelineContainer | null {
    return this.__internal.__data;
  }
  override constructFromTag(...tags: unknown[]): void {
    this.__internal.__construct(tags);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Sprite');
    includeAll(this);
  }
}
