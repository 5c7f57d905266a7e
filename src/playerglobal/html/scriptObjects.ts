// Objects, arrays and functions that a page's script has created, as the program can access them. Their content is
// stored in the browser engine.
import { ASError, as, define, recordOfClass, strict, toNumber, uint } from '../../kernel/asc';
import { addUnbacked } from '../native/utils/surface';
import type { Timer } from '../utils/Timer';
import { later } from './later';

/**
 * What the member objects below may use through `this`. No class has all of it: `callJS` and
 * `callJSV` exist for arrays, `apply` for functions.
 */
interface Bridge {
  nativeInit(...handlers: unknown[]): void;
  nativeGetJSProperty(name: string): unknown;
  nativeSetJSProperty(name: string, value: unknown): void;
  nativeCall(f: unknown, receiver: unknown, values: unknown[]): unknown;
  nativeApply(apply: unknown, receiver: unknown, values: unknown[]): unknown;
  callJS(name: string, values: unknown[]): unknown;
  callJSV(name: string, ...values: unknown[]): unknown;
  apply(receiver: unknown, values: unknown[]): unknown;
}
interface ScriptClass {
  new (): Bridge;
  /** A timer that updates all changed documents at once, 1 ms after the first change. */
  s_UpdateDirtyDocumentsTimer: Timer | null;
  nativeUpdateDirtyDocuments(): void;
}

/**
 * Creates a class whose objects inherit the methods of `base`, for example `Array`. They aren't real arrays: their
 * elements and their `length` are stored in the browser engine.
 */
function scriptClass(
  name: string,
  base: { readonly name: string; readonly prototype: object },
  members: object & ThisType<Bridge>,
  native: readonly string[] = [],
): ScriptClass {
  // Each call of `scriptClass` creates a separate class, so objects, functions and arrays each
  // have their own update timer.
  const c = class {
    static s_UpdateDirtyDocumentsTimer: Timer | null = null;
    /**
     * Only declared, so no field is created here. `addUnbacked` adds the function below.
     */
    declare static readonly nativeUpdateDirtyDocuments: () => void;
    constructor() {
      const { throwJSError, throwJSOperationFailed, throwJSObjectDead, handleNSSetProperty, operationComplete } = this;
      // The engine receives the handlers by position, so their order must not change. None of them
      // uses `this`, so they also work when called without the object.
      const handlers = [
        throwJSError,
        throwJSOperationFailed,
        throwJSObjectDead,
        handleNSSetProperty,
        operationComplete,
      ];
      (this as unknown as Bridge).nativeInit(...handlers);
    }
    throwJSError(error: unknown): never {
      throw error;
    }
    throwJSOperationFailed(): never {
      throw new ASError('HTMLScript operation failed.');
    }
    throwJSObjectDead(): never {
      return ASError.throwError(ASError, 3210);
    }
    handleNSSetProperty(): void {}
    operationComplete(): void {
      // The timer is created at the first change and then reused. Starting it while it runs has no
      // effect, so ten changes within 1 ms cause one update. It stops before it does its work, so
      // a later change can start it again.
      c.s_UpdateDirtyDocumentsTimer ??= later(() => c.nativeUpdateDirtyDocuments());
      c.s_UpdateDirtyDocumentsTimer.start();
    }
  };
  // Linking the prototypes instead of extending `base` gives the objects its methods and makes
  // them pass as its instances, but its constructor never runs and no real array or function is
  // created.
  if (base !== Object) Object.setPrototypeOf(c.prototype, base.prototype);
  // Copies descriptors, not values, so getters such as `length` stay getters. Reading their values
  // here would call them on `members`, which has no native functions.
  Object.defineProperties(c.prototype, Object.getOwnPropertyDescriptors(members));
  addUnbacked(c.prototype, { failing: ['nativeInit', 'nativeEnumProperties', ...native] });
  addUnbacked(c, { failing: ['nativeUpdateDirtyDocuments'] });
  define(c, name, { record: () => ({ ...recordOfClass(name, base.name, []), if: 1 }) });
  return c as unknown as ScriptClass;
}
const readProperty = {
  getProperty(name: string): unknown {
    // Reads through the prototype chain, so the name of a method of the class returns that method.
    return Reflect.get(this, as(name, String)!);
  },
};

export const __HTMLScriptObject = scriptClass('flash.html::__HTMLScriptObject', Object, readProperty);

export const __HTMLScriptFunction: ScriptClass = scriptClass(
  'flash.html::__HTMLScriptFunction',
  Function,
  {
    get prototype(): unknown {
      return this.nativeGetJSProperty('prototype');
    },
    set prototype(_value: unknown) {
      throw new ASError('You cannot set the prototype of a __HTMLScriptFunction from ActionScript');
    },
    get length(): number {
      // Cuts the number to an integer, and NaN becomes 0.
      return toNumber(this.nativeGetJSProperty('length')) | 0;
    },
    call(receiver: unknown, ...values: unknown[]): unknown {
      return this.apply(receiver, values);
    },
    apply(receiver: unknown, values: unknown[]): unknown {
      // Uses the `apply` that the page's function has itself. The engine then calls it with the
      // receiver and the values, so `call` and `apply` share this one path.
      const apply = strict(this.nativeGetJSProperty('apply'), __HTMLScriptFunction);
      return this.nativeApply(apply, receiver, values);
    },
  },
  ['nativeGetJSProperty', 'nativeApply'],
);

/** Array methods with any number of arguments. */
const VARIADIC = ['push', 'concat', 'unshift', 'splice', 'sort'];
/** Array methods with a fixed number of arguments, and the default value of each argument. */
const METHODS: Record<string, readonly unknown[]> = {
  join: [undefined],
  pop: [],
  reverse: [],
  shift: [],
  slice: [0, uint.MAX_VALUE],
  sortOn: [undefined, 0],
  indexOf: [undefined, 0],
  lastIndexOf: [undefined, 2147483647],
  every: [undefined, null],
  filter: [undefined, null],
  forEach: [undefined, null],
  map: [undefined, null],
  some: [undefined, null],
};
const arrayMethods: Record<string, unknown> & ThisType<Bridge> = {};
for (const name of VARIADIC)
  arrayMethods[name] = function (this: Bridge, ...values: unknown[]): unknown {
    // Passes on exactly the arguments that were given, because for these methods their number
    // matters: `splice(1)` and `splice(1, undefined)` differ.
    return this.callJS(name, values);
  };
for (const [name, defaults] of Object.entries(METHODS))
  arrayMethods[name] = function (this: Bridge, ...values: unknown[]): unknown {
    // Fills missing arguments with their defaults and drops extra ones: `slice(1)` calls the
    // page's method with 1 and 4294967295. An argument that is explicitly undefined is replaced
    // too.
    return this.callJSV(name, ...defaults.map((value, i) => (values[i] === undefined ? value : values[i])));
  };
export const __HTMLScriptArray = scriptClass(
  'flash.html::__HTMLScriptArray',
  Array,
  {
    ...readProperty,
    ...arrayMethods,
    callJS(name: string, values: unknown[]): unknown {
      // The method must come from the engine. Reading `this[name]` would find the method defined
      // above, which calls `callJS` again without end.
      const method = strict(this.nativeGetJSProperty(as(name, String)!), __HTMLScriptFunction);
      return this.nativeCall(method, this, strict(values, Array)!);
    },
    callJSV(name: string, ...values: unknown[]): unknown {
      return this.callJS(name, values);
    },
  },
  ['nativeGetJSProperty', 'nativeSetJSProperty', 'nativeCall'],
);
// Hides the `length` inherited from `Array.prototype`, which would read as 0 whatever the page's
// array contains.
Object.defineProperty(__HTMLScriptArray.prototype, 'length', {
  configurable: true,
  get(this: Bridge) {
    return toNumber(this.nativeGetJSProperty('length')) | 0;
  },
  set(this: Bridge, value: unknown) {
    // Converts to an unsigned 32-bit integer before storing: 2.7 becomes 2, and NaN becomes 0.
    this.nativeSetJSProperty('length', toNumber(value) >>> 0);
  },
});
