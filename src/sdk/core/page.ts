// Creates `velmora`, the object that gets the public members of the services. For the first copy of this script on a
// page, it is the global `Velmora`. Later copies get an object of their own.

/** Non-public members of the page's object `Velmora`. Other scripts on the page read or set them. */
export interface Flags {
  /** True while an advertisement mutes the game. */
  isMuted: boolean;
  /**
   * True while the opening advertisement is prepared and shown. Scripts that are downloaded meanwhile wait in
   * `evalArray`.
   */
  isPrerollShowed: boolean;
  evalArray: string[];
  /**
   * The element, or its id, into which the screens of the game services move once `downloadAsync` has initialised them.
   * Null: `setRoot` wasn't called meanwhile.
   */
  newRoot: HTMLElement | string | null;
  /** Set to true by pages that only read saved data. There, the services start without advertisements. */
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
export const velmora = Object.assign(found, {
  isMuted: found.isMuted === true,
  isPrerollShowed: false,
  evalArray: found.evalArray ?? [],
  newRoot: found.newRoot ?? null,
}) as Flags;

/** Called at the end of this script, so that later copies of it on the same page don't change `Velmora`. */
export function finishInstall(): void {
  if (!isGlobalCopy) return;
  page.__VelmoraInited = true;
  page.__Velmora = { cloneObj: {} };
}
