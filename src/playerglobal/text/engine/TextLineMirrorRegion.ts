import { define } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import type { EventDispatcher } from '../../events/EventDispatcher';
import type { MouseEvent } from '../../events/inputEvents';
import type { Rectangle } from '../../geom/Rectangle';
import type { ContentElement } from './ContentElement';
import type { TextLine } from './TextLine';

/** An area of a line. Its mouse events are also dispatched to another object, the `mirror`. */
export class TextLineMirrorRegion {
  private isOnStage = false;
  constructor(
    readonly textLine: TextLine,
    /** Always null, like `previousRegion`: regions aren't linked. */
    readonly nextRegion: TextLineMirrorRegion | null,
    readonly previousRegion: TextLineMirrorRegion | null,
    readonly mirror: EventDispatcher,
    readonly element: ContentElement,
    /** The area of the region, in the coordinates of the line. */
    readonly bounds: Rectangle,
  ) {}
  __dispatchMouse(event: MouseEvent): void {
    const { _localX, _localY } = event;
    if (!this.bounds.__contains(_localX, _localY)) return;
    const graphic = this.textLine.__getGraphicAt(_localX, _localY);
    if (!graphic || graphic.hitTestPoint(event.stageX, event.stageY, true)) this.mirror.dispatchEvent(event);
  }
  __broadcastSetStage(stage: Stage | null, silent: boolean): void {
    if (this.isOnStage === (stage !== null)) return;
    this.isOnStage = stage !== null;
    if (!silent) this.mirror.dispatchEvent(new Event(stage ? Event.ADDED_TO_STAGE : Event.REMOVED_FROM_STAGE));
  }
  static {
    define(this, 'flash.text.engine::TextLineMirrorRegion', { final: true });
  }
}
