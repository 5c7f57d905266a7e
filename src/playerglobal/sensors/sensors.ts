// Classes for sensors. No sensor is supported, so they never report any values.
import { toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { surfaceClass } from '../native/utils/surface';

const sensor = (name: string) =>
  surfaceClass(name, {
    base: EventDispatcher,
    fixed: { muted: false },
    idle: { setRequestedUpdateInterval: [toNumber] },
    statics: { fixed: { isSupported: false } },
  });
export const Accelerometer = sensor('flash.sensors::Accelerometer');
export const DeviceRotation = sensor('flash.sensors::DeviceRotation');
export const Geolocation = sensor('flash.sensors::Geolocation');
