import { defineFunctions } from '../../kernel/asc';

/** Atomic operations on shared memory. They do nothing, because threads share no memory here. */
export const casi32 = (): number => 0;
export const mfence = (): void => {};
defineFunctions('avm2.intrinsics.memory', { casi32, mfence });
