import type { int } from '../../../../kernel/asc';
import { IllegalOperationError } from '../../../errors/errors';

export const AGALRegisterType = { ATTRIBUTE: 0, CONSTANT: 1, TEMPORARY: 2, OUTPUT: 3, VARYING: 4, SAMPLER: 5 } as const;

/** The register that an instruction writes. Bit n of the mask enables component n of x, y, z, w. */
export interface AGALDestination {
  readonly type: int;
  readonly number: int;
  readonly mask: int;
}
export interface AGALSource {
  readonly type: int;
  /** Number of the register or, if `index` is set, of the register that holds the index. */
  readonly number: int;
  /** Two bits for each of x, y, z and w: the number of the component that is read in its place. */
  readonly swizzle: int;
  /**
   * Set if the shader computes the number of the register that is read: the value of a component of another register
   * plus `offset`.
   */
  readonly index: { readonly type: int; readonly component: int; readonly offset: int } | null;
}
export interface AGALSampler {
  readonly number: int;
  /** 0: 2D texture, 1: cube map. */
  readonly dimension: int;
  /** True if the instruction doesn't define how the texture is sampled, but uses the current sampler state. */
  readonly ignoresState: boolean;
  /** 0: clamp, 1: repeat. */
  readonly wrap: int;
  /** 0: none, 1: nearest, 2: linear. */
  readonly mipmap: int;
  /** 0: nearest, 1: linear. */
  readonly filter: int;
}
export interface AGALCommand {
  readonly opcode: int;
  readonly destination: AGALDestination;
  readonly source1: AGALSource;
  /** The second operand. In a "tex" instruction, these bytes describe the sampler instead. */
  readonly source2: AGALSource;
  readonly sampler: AGALSampler;
}

export const AGAL_MARK = 0xa0; // the first byte of all shader bytecode
const TYPE_MARK = 0xa1; // the byte before the shader type
const HEADER_LENGTH = 7;
const COMMAND_LENGTH = 24;
const IGNORE_SAMPLER = 4; // flag for `AGALSampler.ignoresState`

/** Parses shader bytecode, which consists of a header and commands of equal length. */
export function readAGAL(bytes: Uint8Array): { isVertex: boolean; commands: AGALCommand[] } {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  if (view.getInt32(1, true) !== 1) throw new IllegalOperationError('Version must be 1');
  if (view.getUint8(5) !== TYPE_MARK) throw new IllegalOperationError('Shader type ID must be 0xA1');
  const commands: AGALCommand[] = [];
  for (let at = HEADER_LENGTH; at < bytes.length; at += COMMAND_LENGTH) {
    const word = (offset: int): int => view.getInt32(at + offset, true);
    commands.push({
      opcode: word(0),
      destination: readDestination(word(4)),
      source1: readSource(word(8), word(12)),
      source2: readSource(word(16), word(20)),
      sampler: readSampler(word(16), word(20)),
    });
  }
  return { isVertex: view.getUint8(6) === 0, commands };
}

const readDestination = (word: int): AGALDestination => ({
  type: (word >> 24) & 15,
  number: word & 0xffff,
  mask: (word >> 16) & 15,
});
const readSource = (low: int, high: int): AGALSource => ({
  type: high & 15,
  number: low & 0xffff,
  swizzle: low >>> 24,
  index: high < 0 ? { type: (high >> 8) & 15, component: (high >> 16) & 3, offset: (low >> 16) & 255 } : null,
});
const readSampler = (low: int, high: int): AGALSampler => ({
  number: low & 0xffff,
  dimension: (high >> 12) & 15,
  ignoresState: ((high >> 16) & IGNORE_SAMPLER) !== 0,
  wrap: (high >> 20) & 15,
  mipmap: (high >> 24) & 15,
  filter: high >>> 28,
});
