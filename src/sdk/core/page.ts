// The object that this copy of the script fills. The first copy on a page makes `Velmora`, later ones a private object.

/** What others on the page read or set besides the public members. */
export interface Flags {
  /** An advertisement holds the game's sound. */
  isMuted: boolean;
  /** The opening advertisement shows, or is to come: downloaded scripts wait for its end. */
  isPrerollShowed: boolean;
  evalArray: string[];
  /** Where the layer of the services goes once a start by download has ended. */
  newRoot: HTMLElement | string | null;
  /** Set by a page that is there for the stored data alone: it starts without advertisements. */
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

/** The script has run to its end: from now on, `Velmora` is taken. */
export function finishInstall(): void {
  if (!isGlobalCopy) return;
  page.__VelmoraInited = true;
  page.__Velmora = { cloneObj: {} };
}
