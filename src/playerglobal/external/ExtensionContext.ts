/*
 * Offers the interface of native extensions to programs that refer to it, though none can run.
 * Each member ends in the same helper, which throws an `IllegalOperationError`.
 */
import { ArgumentError, ASError, as, define } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { EventDispatcher } from '../events/EventDispatcher';

/**
 * The return type `never` lets members with any return type use `return fail()`.
 */
const fail = (): never => {
  throw new IllegalOperationError('This host runs no native extensions');
};

/** The bridge to native extensions. There are none here, so all of its methods throw. */
export class ExtensionContext extends EventDispatcher {
  static createExtensionContext(extensionID: string, _contextType: string | null): ExtensionContext {
    // Checked first, so a missing ID is reported as an `ArgumentError`, not as missing support.
    if (as(extensionID, String) === null) ASError.throwError(ArgumentError, 2004, 'extensionID');
    return fail();
  }
  static getExtensionDirectory(_extensionID: string): object {
    return fail();
  }
  get actionScriptData(): object {
    return fail();
  }
  set actionScriptData(_value: object | null) {
    fail();
  }
  call(_functionName: string, ..._args: unknown[]): object {
    return fail();
  }
  dispose(): void {
    fail();
  }
  static {
    define(this, 'flash.external::ExtensionContext', { final: true });
  }
}
