import { defineFunctions } from '../../kernel/asc';

// Both ask whether a fault of the maker's bug trackers is present; none is known here.
export function bugzilla(_id?: unknown): boolean {
  return false;
}
export function watson(_id?: unknown): boolean {
  return false;
}

defineFunctions('', { bugzilla, watson });
