import { ASError } from '../../kernel/asc';

/** An engine that writes errors to a log instead of throwing them. */
interface Logging {
  clearErrorLog(): unknown;
  getLastError(): unknown;
}
/** Calls a method of the engine. If its log then contains an error, throws it. */
export function callWithErrorLog<T>(engine: Logging, operation: () => T): T {
  engine.clearErrorLog();
  const answer = operation();
  const error = engine.getLastError();
  if (error === null) return answer;
  engine.clearErrorLog();
  throw new ASError(error);
}
