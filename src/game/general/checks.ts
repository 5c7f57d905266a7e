// Checks values from outside, such as saved games, before the game uses them.
export type Check = (value: unknown) => boolean;

export const isNumber: Check = (value) => Number.isFinite(value);
export const isAmount: Check = (value) => isNumber(value) && (value as number) >= 0;
export const isText: Check = (value) => typeof value === 'string';
export const isFlag: Check = (value) => typeof value === 'boolean';
export const isObject: Check = (value) => typeof value === 'object' && value !== null;
export const isWhole =
  (from: number, to: number): Check =>
  (value) =>
    Number.isInteger(value) && (value as number) >= from && (value as number) <= to;
export const isList =
  (isItem: Check): Check =>
  (value) =>
    Array.isArray(value) && [...value].every(isItem);
/**
 * Returns a check for objects with these members. Members can be missing, because older versions of the game don't save
 * all of them.
 */
export function isRecord(checks: Readonly<Record<string, Check>>): Check {
  const members = Object.entries(checks);
  return (value) =>
    isObject(value) &&
    members.every(([key, isSound]) => {
      const member = Reflect.get(value as object, key);
      return member === undefined || isSound(member);
    });
}
/**
 * Returns a copy of the record without its damaged members. Members without a check are kept, because another version
 * of the game may need them.
 */
export function soundPart<T extends object>(record: T, checks: Readonly<Record<string, Check>>): Partial<T> {
  const part: Partial<T> = { ...record };
  for (const [key, isSound] of Object.entries(checks))
    if (!isSound(Reflect.get(part, key))) Reflect.deleteProperty(part, key);
  return part;
}
/**
 * Returns a list with at least as many items as `fresh`, the list of a new game. Missing and damaged items are replaced
 * by those of `fresh`, or by its last item if `fresh` is shorter.
 */
export function completeList<T>(list: readonly T[] | undefined, fresh: readonly T[], isItem: Check): T[] {
  const items = Array.isArray(list) ? list : [];
  return Array.from({ length: Math.max(items.length, fresh.length) }, (_, i) =>
    isItem(items[i]) ? items[i] : fresh[Math.min(i, fresh.length - 1)],
  );
}
