/*
 * Turns a message and a numeric id into a thrown error of one of three types; the `never` result
 * tells the compiler that nothing runs after a call.
 */
import { ArgumentError, ASRangeError, ASTypeError, define, type int } from '../../../kernel/asc';

export class ErrorManager {
  static typeError(message: string, id: int): never {
    throw new ASTypeError(message, id);
  }
  static argumentError(message: string, id: int): never {
    throw new ArgumentError(message, id);
  }
  static rangeError(message: string, id: int): never {
    throw new ASRangeError(message, id);
  }
  static {
    define(this, 'flash.__native.errors::ErrorManager', { final: true });
  }
}
