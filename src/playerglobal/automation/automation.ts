// Classes for automated tests that record and replay input. Programs can create them, but the runtime neither records
// nor replays anything.
import { define, strict } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { eventClass, HEAD_AND_PHASE } from '../events/eventClass';
import { addUnbacked, surfaceClass } from '../native/utils/surface';
import { integer, number, readOnly, text, unsigned } from '../native/utils/values';

export const AutomationAction = surfaceClass('flash.automation::AutomationAction', {
  parameters: [{ type: text('') }],
});
/**
 * Each parameter is an object of its own in a list, because the order of the parameters counts and
 * each has its own default.
 */
export const MouseAutomationAction = surfaceClass('flash.automation::MouseAutomationAction', {
  base: AutomationAction,
  constants: {
    MOUSE_DOWN: 'mouseDown',
    MOUSE_MOVE: 'mouseMove',
    MOUSE_UP: 'mouseUp',
    MOUSE_WHEEL: 'mouseWheel',
    MIDDLE_MOUSE_DOWN: 'middleMouseDown',
    MIDDLE_MOUSE_UP: 'middleMouseUp',
    RIGHT_MOUSE_DOWN: 'rightMouseDown',
    RIGHT_MOUSE_UP: 'rightMouseUp',
  },
  parameters: [{ stageX: number(0) }, { stageY: number(0) }, { delta: integer(0) }],
});
export const KeyboardAutomationAction = surfaceClass('flash.automation::KeyboardAutomationAction', {
  base: AutomationAction,
  constants: { KEY_DOWN: 'keyDown', KEY_UP: 'keyUp' },
  parameters: [{ keyCode: unsigned(0) }],
});

/**
 * Accepts single actions and lists of them, but both ways end in `generateActions`, which fails.
 */
export class ActionGenerator {
  /**
   * `declare` gives the member a type without creating a field. A real field would be set to
   * undefined on each instance and hide the member that the static block puts on the prototype.
   */
  declare readonly generateActions: (actions: readonly object[]) => void;
  generateAction(action: InstanceType<typeof AutomationAction>): void {
    // Checks the type before `generateActions` is touched, so a wrong argument is reported as such
    // and not as the missing feature.
    const given = strict(action, AutomationAction);
    this.generateActions([given as object]);
  }
  static {
    addUnbacked(ActionGenerator.prototype, { failing: ['generateActions'] });
    define(this, 'flash.automation::ActionGenerator');
  }
}
export const Configuration = surfaceClass('flash.automation::Configuration', {
  statics: { absent: ['testAutomationConfiguration', 'deviceConfiguration'] },
});
/**
 * `absent` members can be read but have no value; `failing` ones throw an error as soon as they
 * are read.
 */
export const StageCapture = surfaceClass('flash.automation::StageCapture', {
  base: EventDispatcher,
  constants: {
    CURRENT: 'current',
    NEXT: 'next',
    MULTIPLE: 'multiple',
    RASTER: 'raster',
    STAGE: 'stage',
    SCREEN: 'screen',
  },
  absent: ['fileNameBase', 'clipRect', 'captureSource', 'capturePTS'],
  failing: ['capture', 'cancel', 'captureBitmapData'],
});

/** `clone` doesn't copy `pts`, the time of the picture. */
export const StageCaptureEvent = eventClass('flash.automation::StageCaptureEvent', Event, {
  constants: { CAPTURE: 'capture' },
  parameters: [{ url: readOnly(text('')) }, { checksum: readOnly(unsigned(0)) }, { pts: readOnly(number(0)) }],
  head: HEAD_AND_PHASE,
  prints: ['url', 'checksum'],
});
// Replaces the inherited `clone`, which has to return this class with its own fields. The three
// head arguments come first, then `url` and `checksum` in the order of `parameters`. As the last
// parameter is left out, a clone of an event with `pts` 2.5 has the default 0.
StageCaptureEvent.prototype.clone = function (): Event {
  return new StageCaptureEvent(this.type, this.bubbles, this.cancelable, this.url, this.checksum);
};
