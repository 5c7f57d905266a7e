// Game controllers. They aren't supported, so none is ever found.
import { strict, toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { surfaceClass } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { Vector$String } from '../vec/Vector';

/**
 * Zero devices and a null from `getDeviceAt` agree with each other, so a loop over the devices
 * simply does nothing.
 */
export const GameInput = surfaceClass('flash.ui::GameInput', {
  base: EventDispatcher,
  statics: { fixed: { isSupported: false, numDevices: 0 }, idle: { getDeviceAt: [[toNumber], null] } },
  final: true,
});
/**
 * Entries of `idle` take two shapes: a flat list of converters, as for `startCachingSamples`, or a
 * pair of such a list and a value, as for `getControlAt`. Keep the nesting when adding one.
 */
export const GameInputDevice = surfaceClass('flash.ui::GameInputDevice', {
  constants: { MAX_BUFFER_SIZE: 32000 },
  fixed: { numControls: 0, sampleInterval: 0, enabled: false, id: null, name: null },
  idle: {
    getControlAt: [[toNumber], null],
    startCachingSamples: [toNumber, (controls) => strict(controls, Vector$String)],
    stopCachingSamples: [],
    getCachedSamples: [[(buffer) => strict(buffer, ByteArray), Boolean], 0],
  },
  final: true,
});
/**
 * Its range is empty: smallest, greatest and current value are all 0.
 */
export const GameInputControl = surfaceClass('flash.ui::GameInputControl', {
  base: EventDispatcher,
  fixed: { value: 0, minValue: 0, maxValue: 0, device: null, id: null },
  final: true,
});
