// Descriptions of the device's network connections. Web views don't provide this information, so the runtime never
// creates them.
import { strict } from '../../kernel/asc';
import { constants, surfaceClass } from '../native/utils/surface';
import { flag, integer, object, text, value } from '../native/utils/values';
import { type Vector$any, vectorOf } from '../vec/Vector';

export const IPVersion = constants('flash.net::IPVersion', { IPV4: 'IPv4', IPV6: 'IPv6' });

export const InterfaceAddress = surfaceClass('flash.net::InterfaceAddress', {
  others: { address: text(''), broadcast: text(''), prefixLength: integer(-1), ipVersion: text(IPVersion.IPV4) },
});
export type InterfaceAddress = InstanceType<typeof InterfaceAddress>;

/**
 * Creates a converter for lists with elements of one class. The class is given by name, because
 * `NetworkInterface` needs such a list while its own constant is still being initialized.
 */
const listOf = <T>(element: 'flash.net::InterfaceAddress' | 'flash.net::NetworkInterface') =>
  value('Array', (v) => strict(v, vectorOf<T>(element)) as Vector$any<T | null> | null);

/**
 * Assigned values are converted: an `mtu` of 1500.7 becomes 1500, and a `parent` of another class
 * throws error 1034. `subInterfaces` is typed as a list of plain objects, since the type
 * `NetworkInterface` is derived from this constant and can't refer to itself here.
 */
export const NetworkInterface = surfaceClass('flash.net::NetworkInterface', {
  others: {
    name: text(''),
    displayName: text(''),
    addresses: listOf<InterfaceAddress>('flash.net::InterfaceAddress')(null),
    mtu: integer(-1),
    hardwareAddress: text(''),
    parent: object({ name: 'flash.net::NetworkInterface' }),
    subInterfaces: listOf<object>('flash.net::NetworkInterface')(null),
    active: flag(),
  },
});
export type NetworkInterface = InstanceType<typeof NetworkInterface>;
