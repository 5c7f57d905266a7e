// Peer-to-peer groups. Web views don't support them, so connecting always fails.
import { ASError, ASRangeError, as, define, strict, toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked, constants } from '../native/utils/surface';
import { NetConnection } from './NetConnection';

const toText = (value: unknown) => as(value, String);
/**
 * Accepts every value unchanged. It fills the place of an argument that needs no conversion.
 */
const toObject = (value: unknown) => value;
/** The largest index of a data object. The members of a group exchange data as numbered objects. */
const LAST_OBJECT = Number.MAX_SAFE_INTEGER - 1;
/**
 * Converts an index and checks its limits, both of which are allowed: 0 and 9007199254740990 pass,
 * while -1 and 9007199254740991 throw a range error.
 */
const toIndex = (value: unknown): number => {
  const index = toNumber(value);
  return index < 0 || index > LAST_OBJECT ? ASError.throwError(ASRangeError, 2006) : index;
};
/**
 * Checks the two ends of a range separately. Their order isn't compared here.
 */
const RANGE = [toIndex, toIndex];

export const NetGroupReceiveMode = constants('flash.net::NetGroupReceiveMode', { EXACT: 'exact', NEAREST: 'nearest' });
export const NetGroupReplicationStrategy = constants('flash.net::NetGroupReplicationStrategy', {
  RAREST_FIRST: 'rarestFirst',
  LOWEST_FIRST: 'lowestFirst',
});
export const NetGroupSendMode = constants('flash.net::NetGroupSendMode', {
  NEXT_INCREASING: 'nextIncreasing',
  NEXT_DECREASING: 'nextDecreasing',
});
/**
 * The texts don't always follow from the names: `NO_ROUTE` has a space, unlike the camel case of
 * the constants above.
 */
export const NetGroupSendResult = constants('flash.net::NetGroupSendResult', {
  ERROR: 'error',
  NO_ROUTE: 'no route',
  SENT: 'sent',
});

/**
 * Nearly all members are described as data in the static block instead of being written as
 * methods. The lists under `idle` hold the converters for the arguments of each method, in order,
 * so a new parameter needs an entry at its position.
 */
export class NetGroup extends EventDispatcher {
  /**
   * Nothing is stored. Both arguments only pass through their checks, and the results are dropped.
   */
  constructor(connection: NetConnection, groupspec: string) {
    super();
    strict(connection, NetConnection);
    toText(groupspec);
  }
  static {
    addUnbacked(NetGroup.prototype, {
      fixed: { info: null, localCoverageFrom: null, localCoverageTo: null },
      absent: ['replicationStrategy', 'receiveMode', 'estimatedMemberCount', 'neighborCount'],
      idle: {
        close: [],
        convertPeerIDToGroupAddress: [[toText], null],
        addHaveObjects: RANGE,
        removeHaveObjects: RANGE,
        addWantObjects: RANGE,
        removeWantObjects: RANGE,
        writeRequestedObject: [toNumber, toObject],
        denyRequestedObject: [toNumber],
        post: [toObject],
        sendToNearest: [toObject, toText],
        sendToNeighbor: [toObject, toText],
        sendToAllNeighbors: [toObject],
        addNeighbor: [toText],
        addMemberHint: [toText],
      },
    });
    define(this, 'flash.net::NetGroup');
  }
}
