// Statistics of streams and peer-to-peer groups. The runtime never creates them, because it supports neither.
import { surfaceClass } from '../native/utils/surface';
import { type Fields, flag, number, readOnly, text, type Value, type Values, value } from '../native/utils/values';

type Numbers<N extends readonly string[]> = { readonly [I in keyof N]: Value<N[I], number, 'readonly'> };
const numbers = <const N extends readonly string[]>(...names: N) =>
  names.map((name) => readOnly(number(name, Number.NaN))) as Values as Numbers<N>;
const anything = value('Object', (v) => v);

/** Creates a class whose properties are numbers and texts. `prints`: the order in which `toString` lists them. */
function statistics<const V extends Values>(name: string, values: V, prints = values.map((v) => v.name)) {
  const c = surfaceClass(name, { values, final: true });
  Object.defineProperty(c.prototype, 'toString', {
    configurable: true,
    writable: true,
    value(this: Fields) {
      return prints.map((key) => `${key === 'SRTT' ? 'srtt' : key}=${this[key]}`).join(' ');
    },
  });
  return c;
}

export const NetGroupInfo = statistics(
  'flash.net::NetGroupInfo',
  numbers(
    'postingSendDataBytesPerSecond',
    'postingSendControlBytesPerSecond',
    'postingReceiveDataBytesPerSecond',
    'postingReceiveControlBytesPerSecond',
    'routingSendBytesPerSecond',
    'routingReceiveBytesPerSecond',
    'objectReplicationSendBytesPerSecond',
    'objectReplicationReceiveBytesPerSecond',
  ),
);
export const NetStreamMulticastInfo = statistics(
  'flash.net::NetStreamMulticastInfo',
  numbers(
    'sendDataBytesPerSecond',
    'sendControlBytesPerSecond',
    'receiveDataBytesPerSecond',
    'receiveControlBytesPerSecond',
    'bytesPushedToPeers',
    'fragmentsPushedToPeers',
    'bytesRequestedByPeers',
    'fragmentsRequestedByPeers',
    'bytesPushedFromPeers',
    'fragmentsPushedFromPeers',
    'bytesRequestedFromPeers',
    'fragmentsRequestedFromPeers',
    'sendControlBytesPerSecondToServer',
    'receiveDataBytesPerSecondFromServer',
    'bytesReceivedFromServer',
    'fragmentsReceivedFromServer',
    'receiveDataBytesPerSecondFromIPMulticast',
    'bytesReceivedFromIPMulticast',
    'fragmentsReceivedFromIPMulticast',
  ),
);

const RATES = [
  'currentBytesPerSecond',
  'byteCount',
  'maxBytesPerSecond',
  'audioBytesPerSecond',
  'audioByteCount',
  'videoBytesPerSecond',
  'videoByteCount',
  'dataBytesPerSecond',
  'dataByteCount',
  'playbackBytesPerSecond',
  'droppedFrames',
] as const;
const SIZES = ['audioBufferByteLength', 'videoBufferByteLength', 'dataBufferByteLength'] as const;
const LENGTHS = ['audioBufferLength', 'videoBufferLength', 'dataBufferLength'] as const;
const LOSSES = ['SRTT', 'audioLossRate', 'videoLossRate'] as const;
const SOURCE = [
  readOnly(anything('metaData', null)),
  readOnly(anything('xmpData', null)),
  readOnly(text('uri', null)),
  readOnly(text('resourceName', null)),
  readOnly(flag('isLive', true)),
] as const;
export const NetStreamInfo = statistics(
  'flash.net::NetStreamInfo',
  [...numbers(...RATES, ...SIZES, ...LENGTHS, ...LOSSES), ...SOURCE],
  [...RATES, ...LENGTHS, ...SIZES, ...LOSSES, ...SOURCE.map((v) => v.name)],
);
export type NetGroupInfo = InstanceType<typeof NetGroupInfo>;
export type NetStreamInfo = InstanceType<typeof NetStreamInfo>;
export type NetStreamMulticastInfo = InstanceType<typeof NetStreamMulticastInfo>;
