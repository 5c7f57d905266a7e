import { BYTES } from '../layout';
import { tagOf } from './tagOf';

/** Compiled scripts in an older format. */
export const TagDoABCDeprecated = tagOf(
  'flash.__native.format.swf.tags::TagDoABCDeprecated',
  { type: 72, version: 9, isOnlyWritten: true },
  { bytes: BYTES },
  ({ bytes }) => `Length: ${bytes.length}`,
);
