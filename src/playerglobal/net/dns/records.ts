// Classes for DNS records. Programs can create them, but the runtime never does.
import { surfaceClass } from '../../native/utils/surface';
import { integer, text } from '../../native/utils/values';

export const ResourceRecord = surfaceClass('flash.net.dns::ResourceRecord', {
  others: [text('name', ''), integer('ttl', 0)],
});
export const ARecord = surfaceClass('flash.net.dns::ARecord', { base: ResourceRecord, others: [text('address', '')] });
export const AAAARecord = surfaceClass('flash.net.dns::AAAARecord', {
  base: ResourceRecord,
  others: [text('address', '')],
});
export const MXRecord = surfaceClass('flash.net.dns::MXRecord', {
  base: ResourceRecord,
  others: [text('exchange', ''), integer('preference', 0)],
});
export const PTRRecord = surfaceClass('flash.net.dns::PTRRecord', {
  base: ResourceRecord,
  others: [text('ptrdName', '')],
});
export const SRVRecord = surfaceClass('flash.net.dns::SRVRecord', {
  base: ResourceRecord,
  others: [integer('priority', 0), integer('weight', 0), integer('port', 0), text('target', '')],
});
