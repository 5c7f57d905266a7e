import type { int, uint } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import type { ByteArray } from '../utils/ByteArray';

/** The base class of objects that receive data from the network. Their reading methods read what has arrived. */
export abstract class DataReceiver extends EventDispatcher {
  /** The received data. Reading it may throw an error, for example if the connection is closed. */
  abstract get __received(): ByteArray;
  readBytes(bytes: ByteArray, offset: uint = 0, count: uint = 0): void {
    this.__received.readBytes(bytes, offset, count);
  }
  readBoolean(): boolean {
    return this.__received.readBoolean();
  }
  readByte(): int {
    return this.__received.readByte();
  }
  readUnsignedByte(): uint {
    return this.__received.readUnsignedByte();
  }
  readShort(): int {
    return this.__received.readShort();
  }
  readUnsignedShort(): uint {
    return this.__received.readUnsignedShort();
  }
  readInt(): int {
    return this.__received.readInt();
  }
  readUnsignedInt(): uint {
    return this.__received.readUnsignedInt();
  }
  readFloat(): number {
    return this.__received.readFloat();
  }
  readDouble(): number {
    return this.__received.readDouble();
  }
  readMultiByte(count: uint, codePage: string): string {
    return this.__received.readMultiByte(count, codePage);
  }
  readUTF(): string {
    return this.__received.readUTF();
  }
  readUTFBytes(count: uint): string {
    return this.__received.readUTFBytes(count);
  }
  readObject(): unknown {
    return this.__received.readObject();
  }
}
