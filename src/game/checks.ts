// What a value that comes from outside must be like, before the game takes it.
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
/** Nothing in it is damaged. What a record lacks, its version of the game didn't know. */
export function isRecord(checks: Readonly<Record<string, Check>>): Check {
  const members = Object.entries(checks);
  return (value) =>
    isObject(value) &&
    members.every(([key, isSound]) => {
      const member = Reflect.get(value as object, key);
      return member === undefined || isSound(member);
    });
}
/** The record without its damaged members. Those that have no check stay: another version of the game may know them. */
export function soundPart<T extends object>(record: T, checks: Readonly<Record<string, Check>>): Partial<T> {
  const part: Partial<T> = { ...record };
  for (const [key, isSound] of Object.entries(checks))
    if (!isSound(Reflect.get(part, key))) Reflect.deleteProperty(part, key);
  return part;
}
/** As long as `fresh` at least. What the list lacks, or has damaged, is as there; behind its end, as its last item. */
export function completeList<T>(list: readonly T[] | undefined, fresh: readonly T[], isItem: Check): T[] {
  const items = Array.isArray(list) ? list : [];
  return Array.from({ length: Math.max(items.length, fresh.length) }, (_, i) =>
    isItem(items[i]) ? items[i] : fresh[Math.min(i, fresh.length - 1)],
  );
}
