import * as SdkLog from '../core/SdkLog';

export function reportError(message: string, stack: string): void {
  SdkLog.error(stack || message);
}
/** Failures that tell why are reported on their way to the caller. */
export async function reported<T>(operation: Promise<T>): Promise<T> {
  try {
    return await operation;
  } catch (e) {
    if (e instanceof Error) reportError(e.message, e.stack ?? '');
    throw e;
  }
}
