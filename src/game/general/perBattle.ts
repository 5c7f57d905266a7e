const resets: (() => void)[] = [];

/**
 * Returns an object for state that belongs to one battle. `create` returns the initial values, which are restored when
 * a battle begins and when it is removed.
 */
export function perBattle<T extends object>(create: () => T): T {
  const state = create();
  resets.push(() => Object.assign(state, create()));
  return state;
}
/** Restores the initial values of all objects that `perBattle` has returned. */
export function resetBattle(): void {
  for (const reset of resets) reset();
}
