import { ASError } from '../../kernel/asc';

/** An engine that reports failures in a log. */
interface Logging {
  clearErrorLog(): unknown;
  getLastError(): unknown;
}
/** Calls an operation of the engine, and throws if the log reports an error after it. */
export function callWithErrorLog<T>(engine: Logging, operation: () => T): T {
  engine.clearErrorLog();
  const answer = operation();
  const error = engine.getLastError();
  if (error === null) return answer;
  engine.clearErrorLog();
  throw new ASError(error);
}
