import { type ASError, logError } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { application } from '../../display/sockets';
import { UncaughtErrorEvent } from '../../events/statusEvents';
import { NO_WEBGL } from '../renderer3D/enumerations';

/** True: nobody else needs to hear of it. */
export function handleError(stage: Stage, error: Error): boolean {
  logError((error as Partial<ASError>).getStackTrace?.() ?? 'An unknown error has occurred');
  const info = stage.__internal._loaderInfo;
  if (!info) return false;
  if (handleCriticalError(stage, error)) return true;
  const event = new UncaughtErrorEvent(UncaughtErrorEvent.UNCAUGHT_ERROR, true, true, error);
  info.uncaughtErrorEvents.dispatchEvent(event);
  return event.isDefaultPrevented();
}
/** Puts a page that tells of it in the stage's place. */
function handleCriticalError(stage: Stage, error: Error): boolean {
  const { __parentElement } = stage.__page;
  if (!__parentElement || (error as Partial<ASError>).errorID !== NO_WEBGL) return false;
  __parentElement.innerHTML = application.getErrorHTMLText(error);
  return true;
}
