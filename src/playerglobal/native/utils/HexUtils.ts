import { ASRangeError, define, type int, type uint } from '../../../kernel/asc';
import type { ByteArray } from '../../utils/ByteArray';

const PER_LINE = 16;
const PER_GROUP = 4;
const TEXT_COLUMN = 62;

export class HexUtils {
  static useUpperCase = false;
  /**
   * Returns a hexadecimal dump with 16 bytes per line: the offset, the bytes, and the same bytes as text. If `end` is
   * -1, the dump extends to the end of the data.
   */
  static dumpByteArray(bytes: ByteArray, start: uint = 0, end: int = -1, indent = ''): string {
    const { length } = bytes;
    const stop = end === -1 ? length : end;
    if (start < 0 || start > length) throw new ASRangeError('Start Index Is Out of Bounds');
    if (stop < start || stop > length) throw new ASRangeError('End Index Is Out of Bounds');
    let text = '';
    for (let at = start; at < stop; at += PER_LINE)
      text += `${indent}${line(at, bytes.__bytes.subarray(at, Math.min(at + PER_LINE, stop)))}\n`;
    return HexUtils.useUpperCase ? text.toLocaleUpperCase() : text;
  }
  static {
    define(this, 'flash.__native.utils::HexUtils', { plain: true });
  }
}

const hex = (value: number, digits: int): string => value.toString(16).padStart(digits, '0');

function line(at: int, bytes: Uint8Array): string {
  let codes = `${hex(at, 8)}  `;
  let characters = '';
  bytes.forEach((byte, i) => {
    codes += `${hex(byte, 2)} ${i % PER_GROUP === PER_GROUP - 1 ? ' ' : ''}`;
    characters += byte >= 32 && byte <= 126 ? String.fromCharCode(byte) : '.';
  });
  return codes.padEnd(TEXT_COLUMN) + characters;
}
