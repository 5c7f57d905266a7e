import type { int } from '../../../kernel/asc';

const MAX_PROGRAM_REGISTERS = 128;
export const FLOATS_PER_REGISTER = 4;

/**
 * The constant registers of one shader type, with the version in which each last changed. Programs send only what
 * changed since their last draw.
 */
export class ProgramConstants {
  /** Incremented with each change. */
  __version = 0;
  readonly __values = new Float32Array(MAX_PROGRAM_REGISTERS * FLOATS_PER_REGISTER);
  private readonly changed = new Float64Array(MAX_PROGRAM_REGISTERS);

  /** Writes `count` numbers. Missing data are written as 0, and numbers past the last register are dropped. */
  write(firstRegister: int, data: ArrayLike<number>, count: int): void {
    const values = this.__values;
    const start = firstRegister * FLOATS_PER_REGISTER;
    const end = Math.min(start + count, values.length);
    for (let to = start, from = 0; to < end; to++, from++) {
      const before = values[to];
      values[to] = from < data.length ? (data[from] as number) : 0;
      if (values[to] !== before) this.changed[(to / FLOATS_PER_REGISTER) | 0] = ++this.__version;
    }
  }
  isNewer(firstRegister: int, endRegister: int, version: number): boolean {
    for (let i = firstRegister; i < endRegister; i++) if ((this.changed[i] as number) > version) return true;
    return false;
  }
}
