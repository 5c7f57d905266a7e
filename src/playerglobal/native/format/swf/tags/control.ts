// Tags with settings and information for the whole film. They are stored, but have no effect here.
import { XML } from '../../../../xml/XML';
import { afterReserved, BYTES, type Field, STRING, UI8, UI16, UI32 } from '../layout';
import { hex } from '../text';
import { ColorUtils } from '../utils/ColorUtils';
import { tagOf } from './tagOf';

/**
 * A colour of three bytes, without alpha. A new tag starts with white, 0xffffff.
 */
const COLOR: Field<number> = {
  initial: () => 0xffffff,
  read: (data) => data.readRGB(),
  write: (data, value) => data.writeRGB(value),
  copy: (value) => value,
};
/** A 64-bit number. Exact up to 2^53. */
const UI64: Field<number> = {
  // NaN marks a number that has not been set, so a new `TagProductInfo` prints "rNaN" instead of a
  // believable build 0.
  initial: () => Number.NaN,
  // The low half comes first, and the order of the two calls matters because each one moves the
  // position. The halves 1 and 2 give 1 + 2 * 2^32 = 8589934593. Shifting would not work here,
  // since JavaScript's bit operators cut numbers to 32 bits.
  read: (data) => data.readUI32() + data.readUI32() * 2 ** 32,
  write(data, value) {
    data.writeUI32(value % 2 ** 32);
    data.writeUI32(value / 2 ** 32);
  },
  copy: (value) => value,
};
/**
 * Stored as a `UI64` of milliseconds since 1970.
 */
const DATE: Field<Date | null> = {
  initial: () => null,
  read: (data, end) => new Date(UI64.read(data, end)),
  // A missing date is written as 0, so it comes back as the first moment of 1970 and not as null.
  write: (data, value) => UI64.write(data, value?.getTime() ?? 0),
  // A `Date` can be changed in place, so a copied tag gets one of its own. Null stays null.
  copy: (value) => value && new Date(value),
};

export const TagSetBackgroundColor = tagOf(
  'flash.__native.format.swf.tags::TagSetBackgroundColor',
  { type: 9, version: 1 },
  { color: COLOR },
  ({ color }) => `Color: ${ColorUtils.rgbToString(color)}`,
);
export const TagScriptLimits = tagOf(
  'flash.__native.format.swf.tags::TagScriptLimits',
  { type: 65, version: 7 },
  { maxRecursionDepth: UI16, scriptTimeoutSeconds: UI16 },
  (t) => `MaxRecursionDepth: ${t.maxRecursionDepth}, ScriptTimeoutSeconds: ${t.scriptTimeoutSeconds}`,
);
export const TagSetTabIndex = tagOf(
  'flash.__native.format.swf.tags::TagSetTabIndex',
  { type: 66, version: 7 },
  { depth: UI16, tabIndex: UI16 },
  ({ depth, tabIndex }) => `Depth: ${depth}, TabIndex: ${tabIndex}`,
);
export const TagProductInfo = tagOf(
  'flash.__native.format.swf.tags::TagProductInfo',
  { type: 41, version: 3 },
  { productId: UI32, edition: UI32, majorVersion: UI8, minorVersion: UI8, build: UI64, compileDate: DATE },
  (t) =>
    `ProductID: ${t.productId}, Edition: ${t.edition}, Version: ${t.majorVersion}.${t.minorVersion} r${t.build}, ` +
    `CompileDate: ${t.compileDate}`,
);
export const TagMetadata = tagOf(
  'flash.__native.format.swf.tags::TagMetadata',
  { type: 77, version: 1 },
  { xmlString: STRING },
  ({ xmlString }) => ` ${tidy(xmlString ?? '')}`,
);
/** Formats XML. Returns other text unchanged. */
function tidy(text: string): string {
  // The XML constructor throws on malformed text. Printing a tag must not fail because of that, so
  // the text is then shown as it is.
  try {
    return new XML(text).toXMLString();
  } catch {
    return text;
  }
}
/**
 * Any number of bytes is kept, but only exactly 16 are printed as a UUID. For other lengths the
 * text gives the length.
 */
export const TagDebugID = tagOf(
  'flash.__native.format.swf.tags::TagDebugID',
  { type: 63, version: 6 },
  { uuid: BYTES },
  ({ uuid }) => `UUID: ${uuid.length === 16 ? uuidText(uuid.__bytes) : `(invalid length: ${uuid.length})`}`,
);
/**
 * Two digits for each byte make 32 digits. The pattern puts hyphens after the first 8, 4, 4 and 4
 * of them, and the last 12 follow unmatched.
 */
const uuidText = (bytes: Uint8Array): string =>
  Array.from(bytes, (byte) => hex(byte, 2))
    .join('')
    .replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');

// Passwords are hashes. They are never checked, and `toString` leaves them out.
export const TagProtect = tagOf(
  'flash.__native.format.swf.tags::TagProtect',
  { type: 24, version: 2 },
  { password: BYTES },
);
export const TagEnableDebugger = tagOf(
  'flash.__native.format.swf.tags::TagEnableDebugger',
  { type: 58, version: 5 },
  { password: BYTES },
);
/**
 * The 16-bit number ahead of the password is kept as a field of its own and shown in hexadecimal.
 */
export const TagEnableDebugger2 = tagOf(
  'flash.__native.format.swf.tags::TagEnableDebugger2',
  { type: 64, version: 6, level: 2 },
  { reserved: UI16, password: BYTES },
  ({ reserved }) => `Reserved: 0x${hex(reserved)}`,
);
export const TagEnableTelemetry = tagOf(
  'flash.__native.format.swf.tags::TagEnableTelemetry',
  { type: 93, version: 19 },
  { password: afterReserved([0, 0], BYTES) },
);
