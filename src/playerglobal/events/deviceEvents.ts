// Events of sensors, input methods and game controllers. The runtime never dispatches them, but programs may.
import type { Named } from '../../kernel/named';
import type { InteractiveObject } from '../display/InteractiveObject';
import { constants } from '../native/utils/surface';
import { number, object, readOnly, text } from '../native/utils/values';
import type { IIMEClient } from '../text/ime/IIMEClient';
import { Event } from './Event';
import { eventClass, HEAD, HEAD_AND_PHASE } from './eventClass';
import { TextEvent } from './inputEvents';

const array: Named<number[]> = { name: 'Array' };
const interactiveObject: Named<InteractiveObject> = { name: 'flash.display::InteractiveObject' };
const imeClient: Named<IIMEClient> = { name: 'flash.text.ime::IIMEClient' };
const gameInputDevice: Named<object> = { name: 'flash.ui::GameInputDevice' };

export const AccelerometerEvent = eventClass('flash.events::AccelerometerEvent', Event, {
  constants: { UPDATE: 'update' },
  values: [number('timestamp', 0), number('accelerationX', 0), number('accelerationY', 0), number('accelerationZ', 0)],
  prints: [...HEAD, 'timestamp', 'accelerationX', 'accelerationY', 'accelerationZ'],
});
export const DeviceRotationEvent = eventClass('flash.events::DeviceRotationEvent', Event, {
  constants: { UPDATE: 'update' },
  values: [
    number('timestamp', 0),
    number('roll', 0),
    number('pitch', 0),
    number('yaw', 0),
    object('quaternion', array),
  ],
  prints: [...HEAD, 'timestamp', 'roll', 'pitch', 'yaw', 'quaternion'],
});
const PLACE = [
  number('latitude', 0),
  number('longitude', 0),
  number('altitude', 0),
  number('horizontalAccuracy', 0),
  number('verticalAccuracy', 0),
  number('speed', 0),
  number('heading', 0),
  number('timestamp', 0),
] as const;
export const GeolocationEvent = eventClass('flash.events::GeolocationEvent', Event, {
  constants: { UPDATE: 'update' },
  values: PLACE,
  prints: [...HEAD, ...PLACE.map(({ name }) => name)],
});

export const SoftKeyboardTrigger = constants('flash.events::SoftKeyboardTrigger', {
  CONTENT_TRIGGERED: 'contentTriggered',
  USER_TRIGGERED: 'userTriggered',
});
export const SoftKeyboardEvent = eventClass('flash.events::SoftKeyboardEvent', Event, {
  constants: {
    SOFT_KEYBOARD_ACTIVATE: 'softKeyboardActivate',
    SOFT_KEYBOARD_ACTIVATING: 'softKeyboardActivating',
    SOFT_KEYBOARD_DEACTIVATE: 'softKeyboardDeactivate',
  },
  values: [object('relatedObject', interactiveObject), readOnly(text('triggerType', null))],
  prints: [...HEAD, 'relatedObject', 'triggerType'],
  needsAll: true,
});
export type SoftKeyboardEvent = InstanceType<typeof SoftKeyboardEvent>;

export const IMEEvent = eventClass('flash.events::IMEEvent', TextEvent, {
  constants: { IME_COMPOSITION: 'imeComposition', IME_START_COMPOSITION: 'imeStartComposition' },
  values: [object('imeClient', imeClient)],
  prints: [...HEAD_AND_PHASE, 'text', 'imeClient'],
});
export const GameInputEvent = eventClass('flash.events::GameInputEvent', Event, {
  constants: { DEVICE_ADDED: 'deviceAdded', DEVICE_REMOVED: 'deviceRemoved', DEVICE_UNUSABLE: 'deviceUnusable' },
  values: [readOnly(object('device', gameInputDevice))],
  isClonedAsBase: true,
});
