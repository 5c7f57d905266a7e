/** Puts bodies behind members of a class or an object that have none, to try what needs an engine. */
export function back<T extends object>(on: T, members: Record<string, unknown> & ThisType<T>): T {
  return Object.defineProperties(on, Object.getOwnPropertyDescriptors(members)) as T;
}
