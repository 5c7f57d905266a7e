// Starts the app: loads its modules and files, then creates a stage in the page that shows the application.

import { type AnyClass, className, logFailure, registeredNames, settings } from '../kernel/asc';
import { compiler } from '../kernel/compiler';
import { logger } from '../kernel/log';
import { env } from '../kernel/page';
import { onerror, reportInitError } from '../kernel/provision';
import { startLocalStorage } from '../kernel/storage';
import type { LoaderInfo } from '../playerglobal/display/LoaderInfo';
import { Stage } from '../playerglobal/display/Stage';
import { prepareBlur } from '../playerglobal/filters/blurPasses';
import { startCodec } from '../playerglobal/native/codec/startCodec';
import { getMimeType } from '../playerglobal/native/format/getMimeType';
import { swf } from '../playerglobal/native/format/swf/registry';
import { ASCPanel } from '../playerglobal/native/overlays/ASCPanel';
import { ASCStats } from '../playerglobal/native/overlays/ASCStats';
import { MenuOverlay } from '../playerglobal/native/overlays/MenuOverlay';
import { NativeInput } from '../playerglobal/native/overlays/NativeInput';
import { NativeText } from '../playerglobal/native/overlays/NativeText';
import { getContext } from '../playerglobal/native/renderer/stageContexts';
import type { StageOptions } from '../playerglobal/native/stage/settings';
import type { SymbolClass } from '../playerglobal/native/symbols/makeSymbol';
import { createRoot } from '../playerglobal/native/symbols/symbolFactory';
import { Capabilities } from '../playerglobal/system/Capabilities';
import { catalog, catalogInfo } from '../playerglobal/system/catalogs';
import { builtin } from './builtin';
import { getMeta } from './embeds';
import { getErrorHTMLText } from './errorPage';
import { startPhysics } from './startPhysics';

interface StartOptions extends Omit<StageOptions, 'panel' | 'stats'> {
  /** The stage's size in pixels. By default, the size that the build defines. */
  width?: number;
  height?: number;
  /** The options of `ASCPanel`. By default, there is no panel. */
  panel?: ConstructorParameters<typeof ASCPanel>[0];
  /** The options of `ASCStats`, which only debug builds show. */
  stats?: ConstructorParameters<typeof ASCStats>[0];
}
/** The application that the page shows. */
export interface Application {
  readonly mainClass: AnyClass;
  /** The options with which it was compiled, such as the background colour. */
  readonly compilerOptions?: Readonly<Record<string, string>>;
  /** Further options of the stage. Pages that call `createStage` themselves pass their own. */
  readonly stageOptions?: StartOptions;
}
type Variables = string | object | null;
type Attributes = { id?: string } | null;
type Callback = ((stage: Stage) => void) | null;

/** Starts everything that a stage needs: graphics, storage, native modules and built-in files. */
async function startKernel(): Promise<void> {
  prepareBlur(getContext()); // creates the WebGL context before everything else, because the app can't run without it
  const stored = startLocalStorage();
  await Promise.all([startCodec(), startPhysics()]);
  await builtin.construct();
  await stored;
}

/** Members that are added to the page's global object `asc` at start. */
export const startMembers = {
  builtin,
  catalog,
  catalogInfo,
  getCtx: getContext,
  getErrorHTMLText,
  getMeta,
  getMimeType,
  kernel: startKernel,
  menu: { ContextMenu: MenuOverlay },
  panel: { ASCPanel },
  stats: { ASCStats },
  swf,
  text: { NativeInput, NativeText },
};

/** Creates the application's main object on the stage. */
function showApplication(stage: Stage, mainClass: AnyClass, info: LoaderInfo): void {
  swf.register();
  createRoot(mainClass as SymbolClass, null, stage, 0, info);
}

function showErrors(parent: StageOptions['parent']): void {
  onerror.set((error) => {
    const element = typeof parent === 'string' ? document.getElementById(parent) : parent;
    if (!element) return;
    element.innerHTML = getErrorHTMLText(error);
    if (typeof error === 'object') logFailure(error);
  });
}

export async function createStage(
  { mainClass, compilerOptions = {} }: Application,
  params: StartOptions | null = null,
  flashVars: Variables = null,
  attributes: Attributes = null,
  callback: Callback = null,
): Promise<void> {
  const options = params ?? {};
  showErrors(options.parent);
  settings.projectName = className(mainClass) ?? ''; // also part of the keys of saved games
  compiler.arguments = compilerOptions;
  Object.assign(compiler.version, { player: '33.0.10.69', compiler: '4.16.0' });
  try {
    await startKernel();
    logger.log('project', [`Starting a project "${settings.projectName}"`]);
    logger.log('version', [JSON.stringify(compiler.version)]);
    env.restore();
    const { width, height } = options;
    // pages that embed the app can set this to 1, so that the stage isn't rotated to fit the device
    const isRotationAllowed = Number(Reflect.get(globalThis, 'Velmora')?.disableOrientationChange) !== 1;
    const stageOptions: StageOptions = {
      isRotationAllowed,
      ...options,
      panel: options.panel && new ASCPanel(options.panel),
      stats: Capabilities.isDebugger && options.stats ? new ASCStats(options.stats) : null,
      showApplication,
      getErrorHTMLText,
    };
    const stage = new Stage(mainClass, width, height, flashVars, stageOptions, attributes);
    callback?.(stage);
  } catch (e) {
    reportInitError(e);
  }
}

/**
 * The page's global `createProject`, unless the page defines its own. Only shows the error page, because this game is
 * started by `startProject`.
 */
const createProject = ({ parent }: { parent: HTMLElement }): void => {
  parent.innerHTML = getErrorHTMLText();
};

/**
 * Starts the application when the page has loaded. If the page defines `startProjectAvailable`, calls that instead, which
 * can then call the page's global `startProject` or `createStage`.
 */
export function startWithPage(application: Application): void {
  catalogInfo.set('global', [...registeredNames()]);
  const startProject = (
    parent: HTMLElement,
    base?: string,
    flashVars?: Variables,
    attributes?: Attributes,
    callback?: Callback,
  ): Promise<void> =>
    createStage(application, { ...application.stageOptions, parent, base }, flashVars, attributes, callback);
  Object.assign(globalThis, {
    createStage: createStage.bind(null, application),
    startProject,
    createProject: Reflect.get(globalThis, 'createProject') ?? createProject,
  });
  const start = (): void => {
    const startProjectAvailable = Reflect.get(globalThis, 'startProjectAvailable');
    if (typeof startProjectAvailable === 'function') startProjectAvailable();
    else startProject(document.body);
  };
  if (document.body) start();
  else addEventListener('load', start, { once: true });
}
