import { ASError } from '../../kernel/asc';

/** An engine that tells of failures in a log. */
interface Logging {
  clearErrorLog(): unknown;
  getLastError(): unknown;
}
/** Calls one of its operations, and throws what the log tells of it. */
export function logged<T>(engine: Logging, operation: () => T): T {
  engine.clearErrorLog();
  const answer = operation();
  const error = engine.getLastError();
  if (error === null) return answer;
  engine.clearErrorLog();
  throw new ASError(error);
}
