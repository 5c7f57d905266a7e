import { defineFunctions } from '../../kernel/asc';

// `bugzilla` and `watson` return whether the runtime has the bug with this number in a bug tracker. No bugs are known.
export function bugzilla(_id?: unknown): boolean {
  return false;
}
export function watson(_id?: unknown): boolean {
  return false;
}

defineFunctions('', { bugzilla, watson });
