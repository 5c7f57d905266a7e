import { define, type uint } from '../../../kernel/asc';

/** The numbers that identify who has allocated a block in the codec module's heap. */
export class ASMMemOwner {
  static readonly OWNER_UNREGISTERED: uint = 0;
  static readonly OWNER_TMP: uint = 1;
  static readonly OWNER_FONT: uint = 2;
  static readonly OWNER_VIDEO: uint = 3;
  static readonly OWNER_ARCH: uint = 4;
  static readonly OWNER_IMAGE: uint = 5;
  static toString(owner?: uint): string {
    return ['UNKNOWN', 'TMP', 'FONT', 'VIDEO', 'ARCH', 'IMAGE'][owner ?? 0] ?? 'UNKNOWN';
  }
  static {
    define(this, 'flash.__native.utils::ASMMemOwner');
  }
}
