import type { int } from '../../../kernel/asc';

const MAX_PROGRAM_REGISTERS = 128;
export const FLOATS_PER_REGISTER = 4;

/**
 * The constant registers of all vertex shaders, or those of all fragment shaders. Each register remembers when it last
 * changed, so that a program sends only the registers that have changed since its last draw.
 */
export class ProgramConstants {
  /** Counts the changes of all registers. */
  __version = 0;
  readonly __values = new Float32Array(MAX_PROGRAM_REGISTERS * FLOATS_PER_REGISTER);
  /** For each register, the value of `__version` at its last change. */
  private readonly changed = new Float64Array(MAX_PROGRAM_REGISTERS);

  /** Writes `count` numbers of `data`, or 0 where `data` is too short. Ignores numbers behind the last register. */
  write(firstRegister: int, data: ArrayLike<number>, count: int): void {
    const values = this.__values;
    const start = firstRegister * FLOATS_PER_REGISTER;
    const end = Math.min(start + count, values.length);
    for (let to = start, from = 0; to < end; to++, from++) {
      const before = values[to];
      values[to] = from < data.length ? data[from]! : 0;
      if (values[to] !== before) this.changed[(to / FLOATS_PER_REGISTER) | 0] = ++this.__version;
    }
  }
  /** Returns true if a register from `firstRegister` to `endRegister` (exclusive) has changed since `version`. */
  isNewer(firstRegister: int, endRegister: int, version: number): boolean {
    for (let i = firstRegister; i < endRegister; i++) if (this.changed[i]! > version) return true;
    return false;
  }
}
