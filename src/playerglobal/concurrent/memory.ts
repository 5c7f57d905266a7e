import { defineFunctions } from '../../kernel/asc';

/** No memory is shared between threads: nothing is exchanged. */
export const casi32 = (): number => 0;
export const mfence = (): void => {};
defineFunctions('avm2.intrinsics.memory', { casi32, mfence });
