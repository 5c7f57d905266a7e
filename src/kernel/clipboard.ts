// The one clipboard of the runtime: what was pasted or copied last, by format.
const TEXT_FORMAT = 'air:text';
const FORMAT_OF_TYPE: Readonly<Record<string, string>> = { 'text/plain': TEXT_FORMAT };

/** Filled by the stage: whether a paste belongs to it, what it does then, and where page elements may stand for a moment. */
export const clipboardOwner: { takesPaste: () => boolean; paste: (e: Event) => void; element: () => HTMLElement } = {
  takesPaste: () => false,
  paste: () => {},
  element: () => document.body,
};

/** As it was given: programs may copy a number. */
const cache = new Map<string, unknown>();
let area: HTMLTextAreaElement | null = null;

/** False: the page's own clipboard didn't take it. */
function copyToPage(text: string): boolean {
  if (typeof document === 'undefined') return false;
  if (!area) {
    area = document.createElement('textarea');
    area.readOnly = true;
    area.style.position = 'absolute';
    area.style.left = '-9999px';
  }
  const { activeElement } = document;
  try {
    area.value = text;
    clipboardOwner.element().appendChild(area);
    area.select();
    area.setSelectionRange(0, text.length); // what `select` leaves out on iOS
    const wasCopied = document.execCommand('copy');
    if (!wasCopied) console.error('Copying data Failed');
    return wasCopied;
  } catch (e) {
    console.error('Copying data Failed', e);
    return false;
  } finally {
    area.remove();
    if (activeElement instanceof HTMLElement) activeElement.focus({ preventScroll: true }); // it had the keys
  }
}

export const clipboard = {
  BITMAP_FORMAT: 'air:bitmap',
  FILE_LIST_FORMAT: 'air:file list',
  FILE_PROMISE_LIST_FORMAT: 'air:file promise list',
  HTML_FORMAT: 'air:html',
  RICH_TEXT_FORMAT: 'air:rtf',
  TEXT_FORMAT,
  URL_FORMAT: 'air:url',

  getFormatsSync: (): string[] => [...cache.keys()],
  hasFormatSync: (format: string): boolean => cache.has(format),
  getDataSync: (format: string): unknown => cache.get(format),
  /** Only text reaches the page's clipboard; other formats are not kept. Answers whether it did. */
  setDataSync(format: string, data: unknown): boolean {
    if (format !== TEXT_FORMAT) return false;
    cache.set(format, data);
    return copyToPage(String(data ?? ''));
  },
  clearDataSync: (format: string): void => void cache.delete(format),
  clearSync: (): void => cache.clear(),

  /** Listens for what the user pastes. */
  start(): void {
    const listen = () => document.body.addEventListener('paste', onPaste);
    if (document.body) listen();
    else document.addEventListener('DOMContentLoaded', listen, { once: true });
  },
};

function onPaste(e: ClipboardEvent): void {
  const isOwn = clipboardOwner.takesPaste();
  if (isOwn) {
    e.preventDefault();
    e.stopPropagation();
  }
  for (const type of e.clipboardData?.types ?? []) {
    const format = FORMAT_OF_TYPE[type];
    if (format) cache.set(format, e.clipboardData?.getData(type) ?? '');
  }
  if (isOwn) clipboardOwner.paste(e);
}
