import { type AnyClass, ArgumentError, ASError, as, define, type int } from '../../../kernel/asc';
import { EventDispatcher } from '../../events/EventDispatcher';
import { addUnbacked } from '../../native/utils/surface';
import { AAAARecord, ARecord, MXRecord, PTRRecord, SRVRecord } from './records';

/** Numbers of the types of DNS records, as defined in RFC 1035, 2782 and 3596. */
const CODES = new Map<unknown, int>([
  [ARecord, 1],
  [PTRRecord, 12],
  [MXRecord, 15],
  [AAAARecord, 28],
  [SRVRecord, 33],
]);
const GROUPS = 8;

const wrong = (parameter: string, id: int = 2004): never => ASError.throwError(ArgumentError, id, parameter);

/** Converts an IPv6 address to 32 hexadecimal digits. Returns null if it is invalid. */
function expand(address: string): string | null {
  if (!/^(::)?[\da-f]{1,4}(::?[\da-f]{1,4}){0,7}(::)?$/i.test(address)) return null;
  const [head = '', tail, ...others] = address.split('::');
  if (others.length) return null;
  const split = (part = ''): string[] => (part ? part.split(':') : []);
  const [before, behind] = [split(head), split(tail)];
  const missing = GROUPS - before.length - behind.length;
  if (tail === undefined ? missing !== 0 : missing < 1) return null;
  return [...before, ...Array<string>(missing).fill('0'), ...behind].map((group) => group.padStart(4, '0')).join('');
}

/**
 * Would query DNS servers. Web views can't do that, so each query ends with an error after its arguments were checked.
 */
export class DNSResolver extends EventDispatcher {
  static readonly isSupported = false;
  declare readonly doLookup: (host: string, queryName: string, type: int) => void;
  lookup(host: string, recordType: AnyClass): void {
    const name = as(host, String) ?? wrong('host', 2007);
    if (!name) wrong('host');
    const code = CODES.get(recordType) ?? wrong('recordType');
    const queryName = recordType === PTRRecord ? (this.getPtrHost(name) ?? wrong('host')) : name;
    this.doLookup(name, queryName, code);
  }
  /** Returns the domain name with which DNS finds the name of an IP address. Returns null if the address is invalid. */
  getPtrHost(address: string | null): string | null {
    if (address === null || /\.(in-addr|ip6)\.arpa$/.test(address)) return address;
    if (/^\d{1,3}(\.\d{1,3}){3}$/.test(address)) return `${address.split('.').reverse().join('.')}.in-addr.arpa`;
    const digits = expand(address);
    return digits && `${[...digits].reverse().join('.')}.ip6.arpa`;
  }
  static {
    addUnbacked(DNSResolver.prototype, { failing: ['doLookup'] });
    define(this, 'flash.net.dns::DNSResolver', { unlisted: ['getPtrHost', 'doLookup'] });
  }
}
