// Reads and writes AMF0, the older of the two AMF formats. An object that occurs several times is written in full each
// time. Values without an AMF0 form are written as AMF3.
import { ASError, type int } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';
import { XMLList } from '../../../xml/XML';
import { AMF3Reader } from './AMF3Reader';
import { AMF3Writer } from './AMF3Writer';
import { AMF0Marker } from './markers';
import { elementsOf, isPlain, MAX_DEPTH, type Members, setMember, TOO_DEEP } from './members';
import { encoder, readText } from './text';

/**
 * The length of an array is stored apart from its elements, and can be larger than these need. When an array is read,
 * it gets at most this many empty places at its end, because damaged data can contain any length.
 */
const MAX_EMPTY_PLACES = 64;

export function writeAMF0(out: ByteArray, value: unknown, depth: int = 0): void {
  if (depth > MAX_DEPTH) throw new ASError(TOO_DEEP); // objects that contain themselves also reach this depth
  if (typeof value === 'boolean') {
    out.writeByte(AMF0Marker.BOOLEAN);
    out.writeBoolean(value);
  } else if (typeof value === 'number') {
    out.writeByte(AMF0Marker.NUMBER);
    out.writeDouble(value);
  } else if (typeof value === 'string') {
    out.writeByte(AMF0Marker.STRING);
    writeShortString(out, value);
  } else if (value === null) out.writeByte(AMF0Marker.NULL);
  else if (value instanceof XMLList) writeAMF0(out, String(value), depth);
  else if (typeof value !== 'object')
    out.writeByte(AMF0Marker.UNDEFINED); // functions too: they can't be stored
  else if (Array.isArray(value)) {
    out.writeByte(AMF0Marker.ECMA_ARRAY);
    out.writeUnsignedInt(value.length);
    writeMembers(out, elementsOf(value), depth);
  } else if (isPlain(value)) {
    out.writeByte(AMF0Marker.OBJECT);
    writeMembers(out, value, depth);
  } else {
    out.writeByte(AMF0Marker.AVMPLUS);
    new AMF3Writer(out).write(value);
  }
}
function writeMembers(out: ByteArray, object: object, depth: int): void {
  for (const name of Object.keys(object)) {
    writeShortString(out, name);
    writeAMF0(out, (object as Members)[name], depth + 1);
  }
  writeShortString(out, '');
  out.writeByte(AMF0Marker.OBJECT_END);
}
function writeShortString(out: ByteArray, text: string): void {
  const bytes = encoder.encode(text);
  if (bytes.length > 0xffff) throw new ASError('AMF short string exceeded');
  out.writeShort(bytes.length);
  out.__writeRaw(bytes);
}

export function readAMF0(input: ByteArray, depth: int = 0): unknown {
  if (depth > MAX_DEPTH) throw new ASError(TOO_DEEP);
  const marker = input.readByte();
  switch (marker) {
    case AMF0Marker.NUMBER:
      return input.readDouble();
    case AMF0Marker.BOOLEAN:
      return input.readBoolean();
    case AMF0Marker.STRING:
      return readShortString(input);
    case AMF0Marker.OBJECT:
      return readMembers(input, {}, depth);
    case AMF0Marker.NULL:
      return null;
    case AMF0Marker.UNDEFINED:
      return undefined;
    case AMF0Marker.ECMA_ARRAY: {
      const length = input.readUnsignedInt();
      const array = readMembers(input, [], depth) as unknown[];
      if (length > array.length) array.length = Math.min(length, array.length + MAX_EMPTY_PLACES);
      return array;
    }
    case AMF0Marker.STRICT_ARRAY: {
      const count = input.readUnsignedInt();
      if (count > input.bytesAvailable) input.__pastEnd();
      return Array.from({ length: count }, () => readAMF0(input, depth + 1));
    }
    case AMF0Marker.AVMPLUS:
      return new AMF3Reader(input).read();
  }
  throw new ASError(`AMF0 Unknown marker ${marker}`);
}
const readShortString = (input: ByteArray): string => readText(input, input.readUnsignedShort());
function readMembers(input: ByteArray, object: object, depth: int): object {
  for (let name = readShortString(input); name; name = readShortString(input))
    setMember(object, name, readAMF0(input, depth + 1));
  if (input.readByte() !== AMF0Marker.OBJECT_END) throw new ASError('AMF0 End marker is not found');
  return object;
}
