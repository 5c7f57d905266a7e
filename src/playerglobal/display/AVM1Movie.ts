import { ASError, as, define, strict } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { ByteArray } from '../utils/ByteArray';
import { DisplayObject } from './DisplayObject';

type Callback = (...args: unknown[]) => unknown;

/** A film for the older virtual machine (AVM1), whose scripts aren't supported. All calls to it fail. */
export class AVM1Movie extends DisplayObject {
  /** The functions that the film's scripts could call, by name. Always empty, because `addCallback` isn't supported. */
  declare callbackTable: Map<string, Callback> | null;
  constructor() {
    super();
    this.callbackTable = new Map();
    this.__setCallAS3(this.__callAS3);
  }
  get __interopAvailable(): boolean {
    return false;
  }
  call(functionName: string, ..._args: unknown[]): never {
    as(functionName, String);
    return ASError.throwError(IllegalOperationError, 2014);
  }
  addCallback(functionName: string, _closure: Callback): never {
    as(functionName, String);
    return ASError.throwError(IllegalOperationError, 2014);
  }
  __setCallAS3(_handler: (functionName: string, data: ByteArray) => void): void {}
  __callAS2(functionName: string, data: ByteArray): void {
    as(functionName, String);
    strict(data, ByteArray);
  }
  /**
   * Calls a function of `callbackTable` on behalf of the film. `data` contains the arguments as one array, and is
   * overwritten with the result.
   */
  __callAS3(functionName: string, data: ByteArray): void {
    const callback = this.callbackTable?.get(functionName);
    if (!callback) ASError.throwError(ASError, 2133, functionName);
    const result = (callback as Callback).apply(null, data.readObject() as unknown[]);
    data.position = 0;
    data.length = 0;
    data.writeObject(result);
  }
  static {
    define(this, 'flash.display::AVM1Movie', { defaults: { callbackTable: null } });
  }
}
