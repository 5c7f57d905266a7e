import { type ASError, clock, logError } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { UncaughtErrorEvent } from '../../events/statusEvents';
import { current } from '../now';
import { NO_WEBGL } from '../renderer3D/enumerations';

/**
 * Logs an uncaught error and dispatches "uncaughtError". Returns true if the error was dealt with, so that the browser
 * needn't report it.
 */
export function handleError(stage: Stage, error: Error): boolean {
  logError((error as Partial<ASError>).getStackTrace?.() ?? 'An unknown error has occurred');
  const info = stage._loaderInfo;
  if (!info) return false;
  if (handleCriticalError(stage, error)) return true;
  const event = new UncaughtErrorEvent(UncaughtErrorEvent.UNCAUGHT_ERROR, true, true, error);
  info.uncaughtErrorEvents.dispatchEvent(event);
  return event.isDefaultPrevented();
}
/**
 * An app isn't restarted if it has run for less than this time (in milliseconds), because it might restart endlessly.
 */
const MIN_UPTIME = 10_000;
/** Tests replace `restart`. */
export const app = { restart: () => location.reload() };
/**
 * Restarts the app after it has lost WebGL, as soon as the page is visible. WebGL is lost when the driver fails, and
 * phones take it from apps in the background. Returns false if the app can't be restarted.
 */
function restartWhenVisible(): boolean {
  if (!current.ctx || clock.date() - clock.startTime < MIN_UPTIME) return false;
  const restart = () => {
    if (!document.hidden) app.restart();
  };
  document.addEventListener('visibilitychange', restart);
  restart();
  return true;
}
/**
 * If WebGL is missing or was lost, restarts the app or shows an error page in place of the stage. Returns false for
 * other errors.
 */
function handleCriticalError(stage: Stage, error: Error): boolean {
  const { __parentElement } = stage.__page;
  if (!__parentElement || (error as Partial<ASError>).errorID !== NO_WEBGL) return false;
  if (!restartWhenVisible()) __parentElement.innerHTML = stage.__getErrorHTMLText(error);
  return true;
}
