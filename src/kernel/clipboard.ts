// The clipboard that all of the runtime shares. It caches what was last copied or pasted, by format.
import { getCanvas } from './canvas';

const TEXT_FORMAT = 'air:text';
const FORMAT_OF_TYPE: Readonly<Record<string, string>> = { 'text/plain': TEXT_FORMAT };

/** The copied data, by format. Values keep their type: a number that was copied as text is returned as a number. */
const cache = new Map<string, unknown>();
let area: HTMLTextAreaElement | null = null;

/** Copies text to the system's clipboard. Returns false if the browser refuses. */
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
    (getCanvas().parentElement ?? document.body).appendChild(area);
    area.select();
    area.setSelectionRange(0, text.length); // on iOS `select` alone selects nothing
    const wasCopied = document.execCommand('copy');
    if (!wasCopied) console.error('Copying data Failed');
    return wasCopied;
  } catch (e) {
    console.error('Copying data Failed', e);
    return false;
  } finally {
    area.remove();
    // `select` has moved the keyboard focus to the text area
    if (activeElement instanceof HTMLElement) activeElement.focus({ preventScroll: true });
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
  /** Stores text, also on the system's clipboard. Returns whether that succeeded. Other formats are ignored. */
  setDataSync(format: string, data: unknown): boolean {
    if (format !== TEXT_FORMAT) return false;
    cache.set(format, data);
    return copyToPage(String(data ?? ''));
  },
  clearDataSync: (format: string): void => void cache.delete(format),
  clearSync: (): void => cache.clear(),

  /** Adds the listener for pastes to the page. */
  start(): void {
    const listen = () => document.body.addEventListener('paste', onPaste);
    if (document.body) listen();
    else document.addEventListener('DOMContentLoaded', listen, { once: true });
  },
};

function onPaste(e: ClipboardEvent): void {
  for (const type of e.clipboardData?.types ?? []) {
    const format = FORMAT_OF_TYPE[type];
    if (format) cache.set(format, e.clipboardData?.getData(type) ?? '');
  }
}
