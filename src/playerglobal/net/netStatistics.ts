// Statistics of streams and peer-to-peer groups. The runtime never creates them, because it supports neither.
import type { ParameterList } from '../native/utils/ClassTable';
import { surfaceClass } from '../native/utils/surface';
import { type Fields, flag, number, readOnly, text, value } from '../native/utils/values';

/**
 * All the numeric properties share this default, so a figure that the constructor isn't given
 * stays NaN. `new NetGroupInfo(1, 2)` therefore prints two numbers, followed by six times NaN.
 */
const figure = readOnly(number(Number.NaN));
/**
 * The converter returns its argument unchanged, so `metaData` and `xmpData` accept a value of any
 * type.
 */
const anything = value('Object', (v) => v);

/** Creates a class whose properties are numbers and texts. `prints`: the order in which `toString` lists them. */
function statistics<const P extends ParameterList>(name: string, parameters: P, prints: ParameterList = parameters) {
  const c = surfaceClass(name, { parameters, final: true });
  // Each parameter is an object with a single key, so this flattens the list to the property names
  // in printing order.
  const names = prints.flatMap(Object.keys);
  Object.defineProperty(c.prototype, 'toString', {
    configurable: true,
    writable: true,
    // This must be a normal function and not an arrow function, because it reads the properties
    // from the instance on which `toString` is called.
    value(this: Fields) {
      // `SRTT` is the only name that is printed differently from its property: a value of 17
      // appears as `srtt=17`.
      return names.map((key) => `${key === 'SRTT' ? 'srtt' : key}=${this[key]}`).join(' ');
    },
  });
  return c;
}

export const NetGroupInfo = statistics('flash.net::NetGroupInfo', [
  { postingSendDataBytesPerSecond: figure },
  { postingSendControlBytesPerSecond: figure },
  { postingReceiveDataBytesPerSecond: figure },
  { postingReceiveControlBytesPerSecond: figure },
  { routingSendBytesPerSecond: figure },
  { routingReceiveBytesPerSecond: figure },
  { objectReplicationSendBytesPerSecond: figure },
  { objectReplicationReceiveBytesPerSecond: figure },
]);
export const NetStreamMulticastInfo = statistics('flash.net::NetStreamMulticastInfo', [
  { sendDataBytesPerSecond: figure },
  { sendControlBytesPerSecond: figure },
  { receiveDataBytesPerSecond: figure },
  { receiveControlBytesPerSecond: figure },
  { bytesPushedToPeers: figure },
  { fragmentsPushedToPeers: figure },
  { bytesRequestedByPeers: figure },
  { fragmentsRequestedByPeers: figure },
  { bytesPushedFromPeers: figure },
  { fragmentsPushedFromPeers: figure },
  { bytesRequestedFromPeers: figure },
  { fragmentsRequestedFromPeers: figure },
  { sendControlBytesPerSecondToServer: figure },
  { receiveDataBytesPerSecondFromServer: figure },
  { bytesReceivedFromServer: figure },
  { fragmentsReceivedFromServer: figure },
  { receiveDataBytesPerSecondFromIPMulticast: figure },
  { bytesReceivedFromIPMulticast: figure },
  { fragmentsReceivedFromIPMulticast: figure },
]);

/**
 * The parameters are split into groups so that `NetStreamInfo` can arrange them in two orders. `as
 * const` keeps the literal keys, from which `statistics` infers the parameter types.
 */
const RATES = [
  { currentBytesPerSecond: figure },
  { byteCount: figure },
  { maxBytesPerSecond: figure },
  { audioBytesPerSecond: figure },
  { audioByteCount: figure },
  { videoBytesPerSecond: figure },
  { videoByteCount: figure },
  { dataBytesPerSecond: figure },
  { dataByteCount: figure },
  { playbackBytesPerSecond: figure },
  { droppedFrames: figure },
] as const;
const SIZES = [
  { audioBufferByteLength: figure },
  { videoBufferByteLength: figure },
  { dataBufferByteLength: figure },
] as const;
const LENGTHS = [{ audioBufferLength: figure }, { videoBufferLength: figure }, { dataBufferLength: figure }] as const;
const LOSSES = [{ SRTT: figure }, { audioLossRate: figure }, { videoLossRate: figure }] as const;
const SOURCE = [
  { metaData: readOnly(anything(null)) },
  { xmpData: readOnly(anything(null)) },
  { uri: readOnly(text(null)) },
  { resourceName: readOnly(text(null)) },
  { isLive: readOnly(flag(true)) },
] as const;
/**
 * The constructor takes the sizes before the lengths, but `toString` prints the lengths first.
 * With the arguments 0 to 19, `audioBufferByteLength` is 11 and `audioBufferLength` is 14, yet the
 * text continues after `droppedFrames=10` with `audioBufferLength=14`. Both lists must contain the
 * same groups, or a property would be missing from the text.
 */
export const NetStreamInfo = statistics(
  'flash.net::NetStreamInfo',
  [...RATES, ...SIZES, ...LENGTHS, ...LOSSES, ...SOURCE],
  [...RATES, ...LENGTHS, ...SIZES, ...LOSSES, ...SOURCE],
);
/**
 * These types have the names of the constants, so that importers can use one name for both the
 * class and its instances.
 */
export type NetGroupInfo = InstanceType<typeof NetGroupInfo>;
export type NetStreamInfo = InstanceType<typeof NetStreamInfo>;
export type NetStreamMulticastInfo = InstanceType<typeof NetStreamMulticastInfo>;
