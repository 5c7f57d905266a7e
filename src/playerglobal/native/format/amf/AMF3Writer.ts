import { ASError, In, type int } from '../../../../kernel/asc';
import { ByteArray } from '../../../utils/ByteArray';
import { Dictionary } from '../../../utils/Dictionary';
import { XML, XMLList } from '../../../xml/XML';
import { classMap } from './aliases';
import { AMF3Marker } from './markers';
import {
  addedNames,
  elementsOf,
  isBoxed,
  isPlain,
  MAX_DEPTH,
  type Members,
  TOO_DEEP,
  type Traits,
  traitsOf,
} from './members';
import { encoder } from './text';

/**
 * The largest number that is written as an integer. Larger ones are written as doubles, for compatibility even
 * 2 ** 28 - 1, which would fit.
 */
const MAX_INTEGER = 2 ** 28 - 2;
/** The length up to which ASCII text is written without TextEncoder, which is slow for short texts. */
const MAX_SHORT_LENGTH = 64;

/** Writes one AMF3 value. Repeated strings, objects and class descriptions ("traits") are written as references. */
export class AMF3Writer {
  readonly strings = new Map<string, int>();
  readonly objects = new Map<object, int>();
  readonly traits = new Map<Traits, int>();
  depth = 0;
  constructor(readonly out: ByteArray) {}

  write(value: unknown): void {
    const { out } = this;
    switch (typeof value) {
      case 'string':
        out.writeByte(AMF3Marker.STRING);
        this.writeString(value);
        break;
      case 'number':
        if ((value | 0) === value && value >= 0 && value <= MAX_INTEGER) {
          out.writeByte(AMF3Marker.INTEGER);
          this.writeU29(value);
        } else {
          out.writeByte(AMF3Marker.DOUBLE);
          out.writeDouble(value);
        }
        break;
      case 'boolean':
        out.writeByte(value ? AMF3Marker.TRUE : AMF3Marker.FALSE);
        break;
      case 'object':
        if (value === null) out.writeByte(AMF3Marker.NULL);
        else this.writeObject(value);
        break;
      default:
        if (value instanceof XMLList)
          this.write(String(value)); // XML lists, such as the result of `x['@name']`, are written as text
        else out.writeByte(AMF3Marker.UNDEFINED); // functions too: they can't be stored
    }
  }
  writeU29(value: int): void {
    const { out } = this;
    if (value < 0 || value >= 2 ** 29) throw new ASError('AMF3 U29 range');
    if (value < 0x80) out.writeByte(value);
    else if (value < 0x4000) {
      out.writeByte((value >> 7) | 0x80);
      out.writeByte(value & 0x7f);
    } else if (value < 0x200000) {
      out.writeByte((value >> 14) | 0x80);
      out.writeByte((value >> 7) | 0x80);
      out.writeByte(value & 0x7f);
    } else {
      out.writeByte((value >> 22) | 0x80);
      out.writeByte((value >> 15) | 0x80);
      out.writeByte((value >> 8) | 0x80);
      out.writeByte(value);
    }
  }
  writeString(text: string): void {
    const number = this.strings.get(text);
    if (!text) this.writeU29(1);
    else if (number !== undefined) this.writeU29(number * 2);
    else {
      this.strings.set(text, this.strings.size);
      this.writeText(text);
    }
  }
  writeText(text: string): void {
    const { length } = text;
    let at = 0;
    while (at < length && text.charCodeAt(at) < 0x80) at++;
    if (at < length || length > MAX_SHORT_LENGTH) this.writeBytes(encoder.encode(text));
    else {
      // Most strings are short ASCII names. They are written byte by byte, because TextEncoder takes ten times as long
      // for them.
      this.writeU29(length * 2 + 1);
      for (at = 0; at < length; at++) this.out.writeByte(text.charCodeAt(at));
    }
  }
  writeBytes(bytes: Uint8Array): void {
    this.writeU29(bytes.length * 2 + 1);
    this.out.__writeRaw(bytes);
  }

  writeObject(object: object): void {
    if (++this.depth > MAX_DEPTH) throw new ASError(TOO_DEEP);
    if (isPlain(object)) this.writeMembers(object);
    else if (Array.isArray(object)) this.writeArray(object);
    else if (object instanceof Date) this.writeDate(object);
    else if (object instanceof ByteArray) this.writeByteArray(object);
    else if (object instanceof Dictionary) this.writeDictionary(object);
    else if (object instanceof XML) this.writeXML(object);
    else if (isBoxed(object)) this.write(object.valueOf());
    else this.writeMembers(object);
    this.depth--;
  }
  /**
   * Writes the type marker. If the object was written before, also writes a reference to it and returns true: the
   * caller must not write its contents again.
   */
  writeReference(object: object, marker: int): boolean {
    this.out.writeByte(marker);
    const number = this.objects.get(object);
    if (number === undefined) this.objects.set(object, this.objects.size);
    else this.writeU29(number * 2);
    return number !== undefined;
  }
  writeArray(array: unknown[]): void {
    if (this.writeReference(array, AMF3Marker.ARRAY)) return;
    const elements = elementsOf(array);
    let dense = 0;
    while (dense < elements.length && (elements[dense] !== undefined || dense in elements)) dense++;
    this.writeU29(dense * 2 + 1);
    // `Object.keys` lists array indices first, so `slice` leaves out the elements that were already written.
    this.writeNamed(array, Object.keys(elements).slice(dense));
    for (let i = 0; i < dense; i++) this.write(elements[i]);
  }
  writeDate(date: Date): void {
    if (this.writeReference(date, AMF3Marker.DATE)) return;
    this.writeU29(1);
    this.out.writeDouble(date.getTime());
  }
  writeXML(xml: XML): void {
    if (!this.writeReference(xml, AMF3Marker.XML)) this.writeBytes(encoder.encode(xml.toXMLString()));
  }
  writeByteArray(bytes: ByteArray): void {
    if (!bytes.length) {
      this.out.writeByte(AMF3Marker.BYTEARRAY); // empty byte arrays aren't in the reference list
      this.writeU29(1);
    } else if (!this.writeReference(bytes, AMF3Marker.BYTEARRAY)) {
      this.writeBytes(bytes.__bytes);
      bytes.position = bytes.length;
    }
  }
  writeDictionary(dictionary: Dictionary): void {
    if (this.writeReference(dictionary, AMF3Marker.DICTIONARY)) return;
    const keys = In(dictionary);
    this.writeU29(keys.length * 2 + 1);
    this.out.writeBoolean(dictionary.__weakKeys);
    for (const key of keys) {
      this.write(key);
      this.write(dictionary.__get(key));
    }
  }
  writeMembers(object: object): void {
    if (this.writeReference(object, AMF3Marker.OBJECT)) return;
    const traits = traitsOf(object);
    this.writeTraits(traits);
    for (const name of traits.sealed) this.write((object as Members)[name]);
    if (traits.isDynamic) this.writeNamed(object, addedNames(object, traits));
  }
  writeTraits(traits: Traits): void {
    const number = this.traits.get(traits);
    if (number !== undefined) this.writeU29(number * 4 + 1);
    else {
      this.traits.set(traits, this.traits.size);
      this.writeU29(traits.sealed.length * 16 + (traits.isDynamic ? 8 : 0) + 3);
      this.writeString(classMap.get(traits.type) ?? '');
      for (const name of traits.sealed) this.writeString(name);
    }
  }
  /**
   * Writes names and values, then an empty name as the end marker. Throws if a member has an empty name, because it
   * would end the list early.
   */
  writeNamed(object: object, names: string[]): void {
    for (const name of names) {
      if (!name) throw new ASError('AMF has no place for a member without a name');
      this.writeString(name);
      this.write((object as Members)[name]);
    }
    this.writeU29(1);
  }
}
