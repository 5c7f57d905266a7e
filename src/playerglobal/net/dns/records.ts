// Classes for DNS records. Programs can create them, but the runtime never does.
import { surfaceClass } from '../../native/utils/surface';
import { integer, text } from '../../native/utils/values';

/**
 * The record classes below build on this one through `base`. It has no entry in the `CODES` of
 * `DNSResolver`, so `lookup` rejects it as a record type.
 */
export const ResourceRecord = surfaceClass('flash.net.dns::ResourceRecord', {
  others: { name: text(''), ttl: integer(0) },
});
export const ARecord = surfaceClass('flash.net.dns::ARecord', { base: ResourceRecord, others: { address: text('') } });
export const AAAARecord = surfaceClass('flash.net.dns::AAAARecord', {
  base: ResourceRecord,
  others: { address: text('') },
});
export const MXRecord = surfaceClass('flash.net.dns::MXRecord', {
  base: ResourceRecord,
  others: { exchange: text(''), preference: integer(0) },
});
export const PTRRecord = surfaceClass('flash.net.dns::PTRRecord', {
  base: ResourceRecord,
  others: { ptrdName: text('') },
});
export const SRVRecord = surfaceClass('flash.net.dns::SRVRecord', {
  base: ResourceRecord,
  others: { priority: integer(0), weight: integer(0), port: integer(0), target: text('') },
});
