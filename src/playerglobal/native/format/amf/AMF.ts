import { ASError, define, type uint } from '../../../../kernel/asc';
import { ByteArray } from '../../../utils/ByteArray';
import { hooks } from '../../hooks';
import { readAMF0, writeAMF0 } from './AMF0';
import { AMF3Reader } from './AMF3Reader';
import { AMF3Writer } from './AMF3Writer';

/** Converts values to AMF bytes and back, for `readObject` and `writeObject` of byte arrays. */
export class AMF {
  static readonly writeAMF0 = writeAMF0;
  static readonly readAMF0 = readAMF0;
  /**
   * Writes a value at the position of `bytes`. If the value can't be written, this throws and leaves `bytes` unchanged.
   * `encoding`: 3 for AMF3, 0 for AMF0.
   */
  static write(encoding: uint, bytes: ByteArray, value: unknown): void {
    const out = new ByteArray(); // big-endian, whatever `bytes` uses
    if (encoding === 3) new AMF3Writer(out).write(value);
    else if (encoding === 0) writeAMF0(out, value);
    else throw new ASError('Object Encoding');
    bytes.__writeRaw(out.__bytes);
  }
  static read(encoding: uint, bytes: ByteArray): unknown {
    const input = new ByteArray().__fromArrayBuffer(bytes.__bytes);
    input.position = bytes.position;
    try {
      if (encoding === 3) return new AMF3Reader(input).read();
      if (encoding === 0) return readAMF0(input);
    } finally {
      bytes.position = input.position;
    }
    throw new ASError('Object Encoding');
  }
  static {
    define(this, 'flash.__native.format.amf::AMF', { plain: true });
    hooks.readObject = AMF.read;
    hooks.writeObject = AMF.write;
  }
}
