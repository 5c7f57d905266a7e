/** Implements members that browsers can't support, so that tests can run the code that needs them. Returns `on`. */
export function back<T extends object>(on: T, members: Record<string, unknown> & ThisType<T>): T {
  return Object.defineProperties(on, Object.getOwnPropertyDescriptors(members)) as T;
}
