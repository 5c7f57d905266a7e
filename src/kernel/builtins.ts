// Registers ActionScript's built-in types under their names, and the top-level functions.
import { ASDate } from './ASDate';
import { type AnyClass, defineForeign, defineFunctions } from './classes';
import { Class, int, uint } from './coercions';
import { trace } from './log';
import { classInfo } from './records';

/** Registers a JavaScript type. Its class record lists no members. */
const register = (type: AnyClass, name: string): void => {
  defineForeign(type, name);
  classInfo.set(name, { t: 'class', n: name, bs: name === 'Object' ? [] : ['Object'], fa: { tr: { c: null } } });
};
for (const type of [Number, Boolean, String, Object, Array, Function]) register(type, type.name);
// these types are our own, so their `toString` may print "[class int]" as registered classes do
for (const [name, type] of Object.entries({ int, uint, Class, Date: ASDate })) {
  register(type as unknown as AnyClass, name);
  Object.defineProperty(type, 'toString', { value: () => `[class ${name}]` });
}
defineFunctions('', { JSON, Math, trace });

export { ASDate };
