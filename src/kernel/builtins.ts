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
for (const type of [int, uint, Number, Boolean, String, Object, Array, Function]) register(type, type.name);
register(Class as unknown as AnyClass, 'Class');
register(ASDate, 'Date');
// those that are no types of the host print like all classes
for (const [name, type] of Object.entries({ int, uint, Class, Date: ASDate }))
  Object.defineProperty(type, 'toString', { value: () => `[class ${name}]` });
defineFunctions('', { JSON, Math, trace });

export { ASDate };
