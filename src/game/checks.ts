// What a value that comes from outside must be like, before the game takes it.
export type Check = (value: unknown) => boolean;

export const isNumber: Check = (value) => Number.isFinite(value);
export const isAmount: Check = (value) => isNumber(value) && (value as number) >= 0;
export const isText: Check = (value) => typeof value === 'string';
export const isFlag: Check = (value) => typeof value === 'boolean';
export const isWhole =
  (from: number, to: number): Check =>
  (value) =>
    Number.isInteger(value) && (value as number) >= from && (value as number) <= to;
export const isList =
  (isItem: Check): Check =>
  (value) =>
    Array.isArray(value) && [...value].every(isItem);
/** What is absent isn't wrong: another version of the game may not know of it. */
export const isRecord =
  (members: Readonly<Record<string, Check>>): Check =>
  (value) =>
    typeof value === 'object' &&
    value !== null &&
    Object.entries(members).every(([key, isMember]) => !(key in value) || isMember(Reflect.get(value, key)));
