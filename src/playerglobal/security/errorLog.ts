import { ASError } from '../../kernel/asc';

/** An object whose native functions write errors to a log instead of throwing them. */
interface Logging {
  clearErrorLog(): unknown;
  getLastError(): unknown;
}
/** Runs `operation`, which calls a native function of `object`. If the log then contains an error, throws it. */
export function callWithErrorLog<T>(object: Logging, operation: () => T): T {
  object.clearErrorLog();
  const result = operation();
  const error = object.getLastError();
  if (error === null) return result;
  object.clearErrorLog();
  throw new ASError(error);
}
