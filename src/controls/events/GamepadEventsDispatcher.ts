import { define } from '../../kernel/asc';
import type { InteractiveObject } from '../../playerglobal/display/InteractiveObject';
import type { Stage } from '../../playerglobal/display/Stage';
import { StageAlign, StageScaleMode } from '../../playerglobal/display/stageEnumerations';
import type { Event } from '../../playerglobal/events/Event';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import { FocusEvent } from '../../playerglobal/events/inputEvents';
import { Multitouch } from '../../playerglobal/ui/Multitouch';
import { MultitouchInputMode } from '../../playerglobal/ui/MultitouchInputMode';
import { ThemeBackground } from '../themes/BaseTheme';
import { GamepadEvent } from './gamepadEvents';

/**
 * Sends the gamepad's events to the focused object, then to the stage. Before that, restores the focus if a press has
 * moved it.
 */
export class GamepadEventsDispatcher extends EventDispatcher {
  static _stage: Stage | null = null;
  /** The object that had the focus before the last press. */
  static _oldFocus: InteractiveObject | null = null;
  static _newFocus: InteractiveObject | null = null;

  static setStage(stage: Stage | null): void {
    GamepadEventsDispatcher._stage = stage;
    if (!stage) return;
    stage.scaleMode = StageScaleMode.NO_SCALE;
    stage.align = StageAlign.TOP_LEFT;
    stage.addEventListener(FocusEvent.MOUSE_FOCUS_CHANGE, () => {
      // in this mode, touches on the gamepad don't move the focus, so there is no old focus to restore
      if (Multitouch.inputMode === MultitouchInputMode.TOUCH_POINT) return;
      GamepadEventsDispatcher._oldFocus = stage.focus;
    });
    stage.addEventListener(FocusEvent.FOCUS_IN, () => {
      GamepadEventsDispatcher._newFocus = stage.focus;
    });
  }
  static sendEvent(event: Event): void {
    const { _stage: stage } = GamepadEventsDispatcher;
    if (!stage) return;
    if (event._type !== GamepadEvent.VIEWPORT) GamepadEventsDispatcher.__restoreFocus(stage);
    if (GamepadEventsDispatcher._newFocus instanceof ThemeBackground) stage.focus = null;
    const { focus } = stage;
    if (focus && focus !== (stage as InteractiveObject)) focus.dispatchEvent(event);
    stage.dispatchEvent(event);
  }
  static __restoreFocus(stage: Stage): void {
    const { _oldFocus: old, _newFocus } = GamepadEventsDispatcher;
    if (old?.stage && old !== _newFocus && !(old instanceof ThemeBackground)) stage.focus = old;
  }
  static {
    define(this, 'com.velmorakit.base.events::GamepadEventsDispatcher');
  }
}
