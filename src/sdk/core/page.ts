// The object that gets the public members: `Velmora` for the first copy of the script on a page, a private object for later copies.

/** Members that other scripts on the page read or set, besides the public ones. */
export interface Flags {
  /** True while an advertisement mutes the game. */
  isMuted: boolean;
  /** True from before the opening advertisement until its end. Downloaded scripts wait in `evalArray` for that time. */
  isPrerollShowed: boolean;
  evalArray: string[];
  /** The element that `setRoot` was called with while a download initialised the services. They move there afterwards. */
  newRoot: HTMLElement | string | null;
  /** True on pages that only read saved data. There, the services start without advertisements. */
  isDataOnly?: boolean;
}
const page = globalThis as {
  Velmora?: Partial<Flags>;
  __Velmora?: { cloneObj?: Partial<Flags> };
  __VelmoraInited?: boolean;
};

export const isGlobalCopy = !page.__VelmoraInited;
page.__Velmora = isGlobalCopy ? {} : { cloneObj: {} };
if (isGlobalCopy) page.Velmora ??= {};
const found = page.__Velmora.cloneObj ?? page.Velmora ?? {};
export const target = Object.assign(found, {
  isMuted: found.isMuted === true,
  isPrerollShowed: false,
  evalArray: found.evalArray ?? [],
  newRoot: found.newRoot ?? null,
}) as Flags;

/** Called at the end of the script. Later copies of the script then don't change `Velmora`. */
export function finishInstall(): void {
  if (!isGlobalCopy) return;
  page.__VelmoraInited = true;
  page.__Velmora = { cloneObj: {} };
}
