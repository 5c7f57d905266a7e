import { defineFunctions } from '../../kernel/asc';

// Both would return whether the bug with this number in the vendor's bug tracker is present. None is known here.
export function bugzilla(_id?: unknown): boolean {
  return false;
}
export function watson(_id?: unknown): boolean {
  return false;
}

defineFunctions('', { bugzilla, watson });
