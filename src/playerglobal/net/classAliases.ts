// Registers names for classes, so that serialised objects are restored as instances of their class.
import { type AnyClass, as, defineFunctions } from '../../kernel/asc';
import { classMap, nameMap } from '../native/format/amf/aliases';

export function registerClassAlias(aliasName: string | null, classObject: AnyClass): void {
  const alias = as(aliasName, String);
  classMap.set(classObject, alias);
  nameMap.set(alias, classObject);
}
export function getClassByAlias(aliasName: string | null): AnyClass | null {
  return nameMap.get(as(aliasName, String)) ?? null;
}
export function getAliasByClass(classObject: AnyClass): string | null {
  return classMap.get(classObject) ?? null;
}
defineFunctions('flash.net', { registerClassAlias, getClassByAlias, getAliasByClass });
