import { define, strict } from '../../kernel/asc';
import type { Event } from '../events/Event';
import { MouseEvent } from '../events/inputEvents';
import { Dirty } from '../native/display/changes';
import { SimpleButtonInternal } from '../native/display/SimpleButtonInternal';
import { MouseCursor } from '../ui/MouseCursor';
import { DisplayObject } from './DisplayObject';
import { DisplayObjectContainer } from './DisplayObjectContainer';
import { InteractiveObject } from './InteractiveObject';
import { MovieClip } from './MovieClip';

/** Restarts a clip, or all clips in a container. Clips inside a restarted clip aren't restarted separately. */
function restart(object: DisplayObject | null): void {
  if (object instanceof MovieClip) object.gotoAndPlay(1);
  else if (object instanceof DisplayObjectContainer)
    for (const child of object.__internal._children.slice()) restart(child.__external);
}

/**
 * A button with a display object for each of its states: up, over (the pointer is on the button) and down. Before the
 * button shows one of these objects, it removes the object from its parent.
 */
export class SimpleButton extends InteractiveObject {
  declare readonly __internal: SimpleButtonInternal;
  declare __upState: DisplayObject | null;
  declare __overState: DisplayObject | null;
  declare __downState: DisplayObject | null;
  declare useHandCursor: boolean;
  // the next three properties are stored, but have no effect
  declare enabled: boolean;
  declare trackAsMenu: boolean;
  declare soundTransform: object | null;
  constructor(
    upState: DisplayObject | null = null,
    overState: DisplayObject | null = null,
    downState: DisplayObject | null = null,
    hitTestState: DisplayObject | null = null,
  ) {
    super();
    this.upState = upState;
    this.overState = overState;
    this.downState = downState;
    this.hitTestState = hitTestState;
    this.__setCurrentState(this.__upState);
  }
  override __createInternal(): SimpleButtonInternal {
    return new SimpleButtonInternal(this);
  }

  get upState(): DisplayObject | null {
    return this.__upState;
  }
  set upState(value: DisplayObject | null) {
    const old = this.__upState;
    this.__upState = strict(value, DisplayObject);
    this.__replaceState(old, this.__upState);
  }
  get overState(): DisplayObject | null {
    return this.__overState;
  }
  set overState(value: DisplayObject | null) {
    const old = this.__overState;
    this.__overState = strict(value, DisplayObject);
    this.__replaceState(old, this.__overState);
  }
  get downState(): DisplayObject | null {
    return this.__downState;
  }
  set downState(value: DisplayObject | null) {
    const old = this.__downState;
    this.__downState = strict(value, DisplayObject);
    this.__replaceState(old, this.__downState);
  }
  /** The object whose area is sensitive to the pointer. Null: the object of the current state. */
  get hitTestState(): DisplayObject | null {
    return this.__internal.__hitTestState;
  }
  set hitTestState(value: DisplayObject | null) {
    this.__internal.__setHitTestState(strict(value, DisplayObject));
  }
  /** Displays `state` if the button currently displays `old`. Both can be null. */
  __replaceState(old: DisplayObject | null, state: DisplayObject | null): void {
    if (old === this.__internal.__currentState) this.__setCurrentState(state);
  }
  __setCurrentState(state: DisplayObject | null): DisplayObject | null {
    const o = this.__internal;
    if (state === o.__currentState) return state;
    const parent = state?.__internal.__parent;
    if (state && parent) parent.__removeChildAt(parent.__indexOf(state));
    o.__showState(state);
    this.__setDirty(Dirty.CONTENT);
    restart(state);
    return state;
  }
  override get tabEnabled(): boolean {
    return this.__tabEnabled ?? true;
  }
  override set tabEnabled(value: boolean) {
    this.__tabEnabled = Boolean(value);
  }

  /** Updates the button's state before its listeners are called. */
  override __dispatchMouse(event: Event): boolean {
    const o = this.__internal;
    switch (event._type) {
      case MouseEvent.MOUSE_DOWN:
        this.__setCurrentState(this.__downState);
        break;
      case MouseEvent.MOUSE_UP:
        o.__ignoreEvent = false;
        this.__setCurrentState(this.__overState ?? this.__upState);
        break;
      case MouseEvent.MOUSE_OVER:
        if ((event as MouseEvent).buttonDown) o.__ignoreEvent = true;
        if (this.__overState && !o.__ignoreEvent) this.__setCurrentState(this.__overState);
        break;
      case MouseEvent.MOUSE_OUT:
        o.__ignoreEvent = false;
        this.__setCurrentState(this.__upState);
    }
    return super.__dispatchMouse(event);
  }
  override __getCursor(): string | null {
    return this.useHandCursor ? MouseCursor.BUTTON : null;
  }
  override toString(): string {
    return '[object SimpleButton]';
  }
  static {
    define(this, 'flash.display::SimpleButton', {
      defaults: {
        __upState: null,
        __overState: null,
        __downState: null,
        useHandCursor: true,
        enabled: true,
        trackAsMenu: false,
        soundTransform: null,
      },
    });
  }
}
