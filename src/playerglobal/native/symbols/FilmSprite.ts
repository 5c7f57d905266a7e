import { define } from '../../../kernel/asc';
import { Sprite } from '../../display/Sprite';
import type { SWF } from '../format/swf/SWF';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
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
    internal.__maxTotalFrames = 1;
    return internal;
  }
  get __data(): SWFTimelineContainer | null {
    return this.__internal.__data;
  }
  override presetTag(tag: IDefinitionTag | SWF | null): void {
    this.__internal.__preset(tag);
  }
  override constructFromTag(...tags: unknown[]): void {
    this.__internal.__construct(tags);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Sprite');
    includeAll(this);
  }
}
