/*
 * Hands out and frees blocks in the heap of the codec module, and describes the heap's contents as
 * text. Allocation goes through `getBuffer`, which throws instead of returning a null address, and
 * each block stays allocated until its address is passed to `freeBuffer`. The report follows the
 * linked headers that the module keeps in the heap itself, so it needs no list on this side.
 */
import { ASError, define, type uint } from '../../../kernel/asc';
import { ASMMemOwner } from './ASMMemOwner';
import { ModuleCPP } from './ModuleCPP';

/**
 * Above the signed 32-bit range, so headers have to be read through the unsigned view `HEAPU32`
 * for the comparison to match.
 */
const MAGIC = 0xab2253ab;
type BlockHeader = [magic: uint, older: uint, newer: uint, size: uint, owner: uint];
const LISTED_ALLOCATIONS = 10;
/** Converts bytes to megabytes, truncated to three decimals. */
const megabytes = (bytes: uint): number => Math.trunc((bytes / 1048576) * 1000) / 1000;

/** Allocates blocks in the heap of the codec module and reports how it is used. */
export class ASM {
  static _ready = false;
  static _heapSize: uint = 0;

  static ready(): void {
    ASM._ready = true;
  }
  /** Stores the new size of the heap in bytes. The codec module calls it before the heap grows. */
  static heapRealloc(newSize: uint): void {
    ASM._heapSize = newSize;
  }
  static heapSize(): uint {
    return ModuleCPP.HEAPU8.length;
  }
  static heapUsageSize(): uint {
    return ModuleCPP.heapUsageSize();
  }
  static heapLastSize(): uint {
    return ModuleCPP.heapLastSize();
  }
  static getBuffer(size: uint, owner: uint): uint {
    const address = ModuleCPP.CPPBuffer.getBuffer(size, owner);
    if (!address) throw new ASError(`Not enough c++ memory to allocate ${size} bytes`);
    return address;
  }
  static freeBuffer(address: uint): void {
    ModuleCPP.CPPBuffer.freeBuffer(address);
  }

  static toString(): string {
    const words = ModuleCPP.HEAPU32;
    const owners = new Map<uint, { sum: uint; count: uint; largest: uint }>();
    const all = { sum: 0, count: 0, largest: 0 };
    const newest: string[] = [];
    // Starts at the last block and follows the links to older ones. An address of 0 ends the list,
    // so an empty heap gives a report with zeros.
    for (let at = ModuleCPP.heapLastFragment(); at; ) {
      // Addresses count bytes, but `words` is indexed in units of four: a header at 4096 fills
      // words 1024 to 1028.
      const [magic, older, , size, owner] = words.subarray(at / 4, at / 4 + 5) as unknown as BlockHeader;
      // Checked before the size and link are used, so that the walk doesn't follow a damaged
      // header to arbitrary addresses.
      if (magic !== MAGIC) throw new ASError('c++ memory corruption was detected');
      const name = ASMMemOwner.toString(owner);
      // The walk meets the newest blocks first, so the first ten are the ones to list. A block of
      // 1000000 bytes appears as 0.953 MB.
      if (newest.length < LISTED_ALLOCATIONS) newest.push(`\t\t${megabytes(size)} MB - ${name}\n`);
      const own = owners.get(owner) ?? { sum: 0, count: 0, largest: 0 };
      owners.set(owner, own);
      // Each block counts twice, for its owner and for the whole heap.
      for (const group of [own, all]) {
        group.sum += size;
        group.count++;
        group.largest = Math.max(group.largest, size);
      }
      at = older;
    }
    const rows = [...owners].map(
      ([owner, { sum, count, largest }]) =>
        `\t\t${ASMMemOwner.toString(owner)}: size: \t${megabytes(sum)}MB, max: \t${megabytes(largest)}MB, cnt: ${count}\n`,
    );
    return [
      'ASM memory state:\n',
      `\t size: \t${megabytes(all.sum)}MB\n`,
      `\t max: \t${megabytes(all.largest)}MB\n`,
      `\t cnt: \t${all.count}\n`,
      `\t heap: \t${megabytes(ASM.heapSize())}MB\n`,
      '\towners:\n',
      ...rows,
      '\tlast allocations:\n',
      ...newest,
    ].join('');
  }
  static {
    define(this, 'flash.__native.utils::ASM', { plain: true });
  }
}
