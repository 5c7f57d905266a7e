import { ASDate, ASError, type int } from '../../../../kernel/asc';
import { ByteArray } from '../../../utils/ByteArray';
import { Dictionary } from '../../../utils/Dictionary';
import { XML } from '../../../xml/XML';
import { nameMap } from './aliases';
import { AMF3Marker } from './markers';
import { MAX_DEPTH, setMember, TOO_DEEP } from './members';
import { readText } from './text';

/** The description of a class in the data. `sealed` are the names of the members that the class declares. */
interface Traits {
  readonly type: (new () => object) | undefined;
  readonly isDynamic: boolean;
  readonly sealed: readonly string[];
}

/**
 * Reads one AMF3 value. References in the data are indexes into the lists of strings, objects and class descriptions
 * ("traits") that were read before.
 */
export class AMF3Reader {
  readonly strings: string[] = [];
  readonly objects: object[] = [];
  readonly traits: Traits[] = [];
  depth = 0;
  constructor(readonly input: ByteArray) {}

  read(): unknown {
    const { input } = this;
    const marker = input.readByte();
    switch (marker) {
      case AMF3Marker.UNDEFINED:
        return undefined;
      case AMF3Marker.NULL:
        return null;
      case AMF3Marker.FALSE:
        return false;
      case AMF3Marker.TRUE:
        return true;
      case AMF3Marker.INTEGER:
        return (this.readU29() << 3) >> 3; // sign-extends the 29 bits
      case AMF3Marker.DOUBLE:
        return input.readDouble();
      case AMF3Marker.STRING:
        return this.readString();
      case AMF3Marker.DATE:
      case AMF3Marker.ARRAY:
      case AMF3Marker.OBJECT:
      case AMF3Marker.XML:
      case AMF3Marker.BYTEARRAY:
      case AMF3Marker.DICTIONARY: {
        const header = this.readU29();
        return header & 1 ? this.readObject(marker, header >> 1) : resolveReference(this.objects, header >> 1);
      }
      case AMF3Marker.VECTOR_INT:
      case AMF3Marker.VECTOR_UINT:
      case AMF3Marker.VECTOR_DOUBLE:
      case AMF3Marker.VECTOR_OBJECT:
        throw new ASError(`Not implemented AMF3 marker ${marker}`);
    }
    throw new ASError(`AMF3 Unknown marker ${marker}`);
  }
  readU29(): int {
    const { input } = this;
    let value = 0;
    for (let i = 0; i < 3; i++) {
      const byte = input.readUnsignedByte();
      value = (value << 7) | (byte & 0x7f);
      if (byte < 0x80) return value;
    }
    return (value << 8) | input.readUnsignedByte();
  }
  readString(): string {
    const header = this.readU29();
    if (!(header & 1)) return resolveReference(this.strings, header >> 1);
    if (header === 1) return '';
    const text = readText(this.input, header >> 1);
    this.strings.push(text);
    return text;
  }

  /**
   * Reads an object that isn't a reference. Depending on the type of the object, `header` is its length in bytes, its
   * number of elements, or the start of its class description.
   */
  readObject(marker: int, header: int): object {
    if (++this.depth > MAX_DEPTH) throw new ASError(TOO_DEEP);
    const object = this.readContents(marker, header);
    this.depth--;
    return object;
  }
  readContents(marker: int, header: int): object {
    switch (marker) {
      case AMF3Marker.DATE:
        return this.add(new ASDate(this.input.readDouble()));
      case AMF3Marker.ARRAY:
        return this.readArray(header);
      case AMF3Marker.XML:
        return this.add(new XML(readText(this.input, header)));
      case AMF3Marker.BYTEARRAY:
        return this.readByteArray(header);
      case AMF3Marker.DICTIONARY:
        return this.readDictionary(header);
    }
    return this.readMembers(this.readTraits(header));
  }
  /**
   * Adds an object to the list of objects that references point to. Must be called before the object's contents are
   * read, because they may refer to the object.
   */
  add<T extends object>(object: T): T {
    this.objects.push(object);
    return object;
  }
  readArray(count: int): object {
    this.checkCount(count);
    const array: unknown[] = this.add([]);
    this.readNamed(array);
    for (let i = 0; i < count; i++) array[i] = this.read();
    return array;
  }
  readByteArray(length: int): object {
    const bytes = new ByteArray();
    if (!length) return bytes; // empty byte arrays aren't in the reference list
    this.checkCount(length);
    this.input.readBytes(bytes, 0, length);
    return this.add(bytes);
  }
  readDictionary(count: int): object {
    this.checkCount(count * 2);
    const dictionary = this.add(new Dictionary(this.input.readByte() === 1));
    for (let i = 0; i < count; i++) dictionary.__set(this.read(), this.read());
    return dictionary;
  }
  readTraits(header: int): Traits {
    if (!(header & 1)) return resolveReference(this.traits, header >> 1);
    if (header & 2) throw new ASError('AMF3 externalizable objects are not supported');
    const count = header >> 3;
    this.checkCount(count);
    const alias = this.readString();
    const type = alias ? (nameMap.get(alias) as Traits['type']) : undefined;
    const sealed: string[] = [];
    for (let i = 0; i < count; i++) sealed.push(this.readString());
    const traits = { type, isDynamic: (header & 4) !== 0, sealed };
    this.traits.push(traits);
    return traits;
  }
  readMembers({ type, isDynamic, sealed }: Traits): object {
    const object = this.add(type ? new type() : {});
    const members = sealed.map((name): [name: string, value: unknown] => [name, this.read()]);
    for (const [name, value] of members) setMember(object, name, value);
    // The setters that ran above may have overwritten variables, so variables are assigned a second time.
    if (type)
      for (const [name, value] of members)
        if (Object.getOwnPropertyDescriptor(object, name)) setMember(object, name, value);
    if (isDynamic) this.readNamed(object);
    return object;
  }
  /** Reads pairs of a name and a value into the object, until the name is empty. */
  readNamed(object: object): void {
    for (let name = this.readString(); name; name = this.readString()) setMember(object, name, this.read());
  }
  /**
   * Throws if fewer than `count` bytes are left. Every item takes at least one byte, so this detects damaged counts.
   */
  checkCount(count: int): void {
    if (count > this.input.bytesAvailable) this.input.__pastEnd();
  }
}

function resolveReference<T>(table: readonly T[], number: int): T {
  const value = table[number];
  if (value === undefined) throw new ASError(`AMF3 reference ${number} is not known`);
  return value;
}
