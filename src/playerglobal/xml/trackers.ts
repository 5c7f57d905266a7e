import { defineFunctions } from '../../kernel/asc';

// Both report whether a bug with that number in the vendor's trackers is present. None is known here.
export function bugzilla(_id?: unknown): boolean {
  return false;
}
export function watson(_id?: unknown): boolean {
  return false;
}

defineFunctions('', { bugzilla, watson });
