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
/** The record without its damaged members. Those that have no check stay: another version of the game may know them. */
export function soundPart<T extends object>(record: T, checks: Readonly<Record<string, Check>>): Partial<T> {
  const part: Partial<T> = { ...record };
  for (const [key, isSound] of Object.entries(checks))
    if (!isSound(Reflect.get(part, key))) Reflect.deleteProperty(part, key);
  return part;
}
