// Sets that are grouped by a key. A set exists only while it has members.

export function addTo<Key, T>(sets: Map<Key, Set<T>>, key: Key, value: T): void {
  const set = sets.get(key);
  if (set) set.add(value);
  else sets.set(key, new Set([value]));
}
export function removeFrom<Key, T>(sets: Map<Key, Set<T>>, key: Key, value: T): void {
  const set = sets.get(key);
  if (set?.delete(value) && !set.size) sets.delete(key);
}
