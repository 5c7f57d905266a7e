// Events of sensors, input methods and game controllers. The runtime never dispatches them, but programs may.
import type { Named } from '../../kernel/named';
import type { InteractiveObject } from '../display/InteractiveObject';
import { constants } from '../native/utils/surface';
import { number, object, readOnly, text } from '../native/utils/values';
import type { IIMEClient } from '../text/ime/IIMEClient';
import { Event } from './Event';
import { eventClass, HEAD, HEAD_AND_PHASE } from './eventClass';
import { TextEvent } from './inputEvents';

/**
 * These records name the classes by their qualified names. `InteractiveObject` and `IIMEClient`
 * are imported as types only, so this module doesn't load them at run time.
 */
const array: Named<number[]> = { name: 'Array' };
const interactiveObject: Named<InteractiveObject> = { name: 'flash.display::InteractiveObject' };
const imeClient: Named<IIMEClient> = { name: 'flash.text.ime::IIMEClient' };
const gameInputDevice: Named<object> = { name: 'flash.ui::GameInputDevice' };

/**
 * The order of `parameters` is the order of the constructor's arguments after `type`, `bubbles`
 * and `cancelable`. So `new AccelerometerEvent('update', false, false, 5, 1)` sets `timestamp` to
 * 5 and `accelerationX` to 1. Reordering the entries would break callers.
 */
export const AccelerometerEvent = eventClass('flash.events::AccelerometerEvent', Event, {
  constants: { UPDATE: 'update' },
  parameters: [
    { timestamp: number(0) },
    { accelerationX: number(0) },
    { accelerationY: number(0) },
    { accelerationZ: number(0) },
  ],
  head: HEAD,
});
export const DeviceRotationEvent = eventClass('flash.events::DeviceRotationEvent', Event, {
  constants: { UPDATE: 'update' },
  parameters: [
    { timestamp: number(0) },
    { roll: number(0) },
    { pitch: number(0) },
    { yaw: number(0) },
    { quaternion: object(array) },
  ],
  head: HEAD,
});
/**
 * Here `timestamp` is the last argument, while it comes first in the two classes above.
 */
export const GeolocationEvent = eventClass('flash.events::GeolocationEvent', Event, {
  constants: { UPDATE: 'update' },
  parameters: [
    { latitude: number(0) },
    { longitude: number(0) },
    { altitude: number(0) },
    { horizontalAccuracy: number(0) },
    { verticalAccuracy: number(0) },
    { speed: number(0) },
    { heading: number(0) },
    { timestamp: number(0) },
  ],
  head: HEAD,
});

export const SoftKeyboardTrigger = constants('flash.events::SoftKeyboardTrigger', {
  CONTENT_TRIGGERED: 'contentTriggered',
  USER_TRIGGERED: 'userTriggered',
});
/**
 * `needsAll` changes only what reflection reports: five required parameters, the three of `Event`
 * and these two. The constructor itself still fills in omitted values.
 */
export const SoftKeyboardEvent = eventClass('flash.events::SoftKeyboardEvent', Event, {
  constants: {
    SOFT_KEYBOARD_ACTIVATE: 'softKeyboardActivate',
    SOFT_KEYBOARD_ACTIVATING: 'softKeyboardActivating',
    SOFT_KEYBOARD_DEACTIVATE: 'softKeyboardDeactivate',
  },
  parameters: [{ relatedObject: object(interactiveObject) }, { triggerType: readOnly(text(null)) }],
  head: HEAD,
  needsAll: true,
});
export type SoftKeyboardEvent = InstanceType<typeof SoftKeyboardEvent>;

/**
 * The `text` argument of the base class comes before `imeClient`, as in `new
 * IMEEvent('imeComposition', false, false, 'a', client)`.
 */
export const IMEEvent = eventClass('flash.events::IMEEvent', TextEvent, {
  constants: { IME_COMPOSITION: 'imeComposition', IME_START_COMPOSITION: 'imeStartComposition' },
  parameters: [{ imeClient: object(imeClient) }],
  head: HEAD_AND_PHASE,
});
/**
 * `clone` returns an event of the base class, which has no `device`. As there is no `head`,
 * `toString` is inherited, too, and doesn't print the device.
 */
export const GameInputEvent = eventClass('flash.events::GameInputEvent', Event, {
  constants: { DEVICE_ADDED: 'deviceAdded', DEVICE_REMOVED: 'deviceRemoved', DEVICE_UNUSABLE: 'deviceUnusable' },
  parameters: [{ device: readOnly(object(gameInputDevice)) }],
  isClonedAsBase: true,
});
