// Checks that all declared classes exist, and reports errors that occur while the app starts.
import { ASError } from './errors';
import { host } from './host';
import { trace } from './log';
import { scope } from './lookup';

interface Provision {
  path: string;
  info: { provide: string[]; package: object[] };
}
/** The page's handler for errors that occur while the app starts. The start only continues if it returns `true`. */
type ErrorHandler = (error: unknown) => unknown;

export const init = {
  state: 'initialize_idle',
  error: undefined as unknown,
  complete(): void {
    init.state = 'initialize_idle';
  },
};

let handler: ErrorHandler | undefined;
let pendingErrors: unknown[] = [];

/**
 * Reports an error that occurs while the app starts: calls the page's handler, or queues the error until there is one.
 */
export function reportInitError(error: unknown): void {
  if (!handler) pendingErrors.push(error);
  else if (handler(error) !== true) init.error = error;
}
export const onerror = {
  get: (): ErrorHandler | undefined => handler,
  set(value: ErrorHandler): void {
    const isFirst = !handler;
    handler = value;
    if (!isFirst) return;
    if (host.browser === 'Chrome' && host.os === 'Android' && Number.parseFloat(host.browserVersion) === 65)
      reportInitError('Please upgrade your browser to the latest version.');
    for (const error of pendingErrors) reportInitError(error);
    pendingErrors = [];
  },
};

/**
 * Checks that classes exist. The arguments alternate between a base path and a list of dotted class names. Reports a
 * missing class to the page's error handler. Returns a record for each list, or undefined if an earlier error has ended
 * the start.
 */
export function provideSync(...pathsAndNames: (string | string[])[]): Provision[] | undefined {
  const records: Provision[] = [];
  for (let i = 0; i + 1 < pathsAndNames.length; i += 2) {
    const provide = [...(pathsAndNames[i + 1] as string[])];
    const tables = new Set(provide.map((name) => scope(name.slice(0, name.lastIndexOf('.'))).value as object));
    records.push({ path: pathsAndNames[i] as string, info: { provide, package: [...tables] } });
  }
  return initialize(records);
}
export const provide = (path: string, names: string[]): Promise<Provision[]> =>
  new Promise((done) => initialize(provideSync(path, names) ?? [], done));

export function initialize(records: Provision[], done?: (records: Provision[]) => void): Provision[] | undefined {
  if (init.error !== undefined) {
    trace('Initialization aborted');
    return undefined;
  }
  try {
    init.state = 'initialize_validate';
    for (const { info } of records)
      for (const name of info.provide.splice(0)) if (!scope(name).exists) throw new ASError(`${name} not loaded`);
    init.complete();
    done?.(records);
  } catch (e) {
    reportInitError(e);
  }
  return records;
}
