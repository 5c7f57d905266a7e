import { type ASError, clock, logError } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { application } from '../../display/sockets';
import { UncaughtErrorEvent } from '../../events/statusEvents';
import { current } from '../now';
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
/** An app that started a moment ago doesn't start anew: it would do so for ever. */
const JUST_STARTED = 10_000;
/** The graphics are lost when their driver fails, and phones take them from apps in the background: those start anew when they are shown again. */
function startAnew(): boolean {
  if (!current.ctx || clock.date() - clock.startTime < JUST_STARTED) return false;
  const restart = () => {
    if (!document.hidden) application.restart();
  };
  document.addEventListener('visibilitychange', restart);
  restart();
  return true;
}
/** Puts a page that tells of it in the stage's place. */
function handleCriticalError(stage: Stage, error: Error): boolean {
  const { __parentElement } = stage.__page;
  if (!__parentElement || (error as Partial<ASError>).errorID !== NO_WEBGL) return false;
  if (!startAnew()) __parentElement.innerHTML = application.getErrorHTMLText(error);
  return true;
}
