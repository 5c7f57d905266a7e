// The language's own types under their names, and the top-level routines.
import { ASDate } from './ASDate';
import { type AnyClass, defineForeign, defineFunctions } from './classes';
import { Class, int, uint } from './coercions';
import { trace } from './log';
import { classInfo } from './records';

/** Their members are the host's, so the records name none. */
const register = (type: AnyClass, name: string): void => {
  defineForeign(type, name);
  classInfo.set(name, { t: 'class', n: name, bs: name === 'Object' ? [] : ['Object'], fa: { tr: { c: null } } });
};
for (const type of [Number, Boolean, String, Object, Array, Function]) register(type, type.name);
// the host doesn't own these, so they can print like all classes
for (const [name, type] of Object.entries({ int, uint, Class, Date: ASDate })) {
  register(type as unknown as AnyClass, name);
  Object.defineProperty(type, 'toString', { value: () => `[class ${name}]` });
}
defineFunctions('', { JSON, Math, trace });

export { ASDate };
