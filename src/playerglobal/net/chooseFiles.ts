import { scheduler } from '../../kernel/asc';
import type { FileFilter } from './FileFilter';

/** Finds the extensions in a list such as "*.jpg;*.png". */
const EXTENSIONS = /\.[^.;*\s]+(?=\s*(;|$))/g;
/** If nothing was chosen this long after the page has regained the focus, the dialog counts as cancelled. In ms. */
const CANCEL_DELAY = 1000;

/**
 * Opens the browser's file dialog. `onEnd` receives the chosen files, or an empty list if the dialog was cancelled. The
 * caller must keep a reference to the returned element, because otherwise it could be garbage-collected while the
 * dialog is open.
 */
export function chooseFiles(
  filters: readonly FileFilter[] | null,
  isMultiple: boolean,
  onEnd: (files: readonly File[]) => void,
): HTMLInputElement {
  const input = document.createElement('input');
  input.type = 'file';
  input.multiple = isMultiple;
  if (filters?.length) input.accept = filters.flatMap(({ extension }) => extension?.match(EXTENSIONS) ?? []).join(',');
  // detects a cancelled dialog where the browser doesn't report it
  let timeout = 0;
  const wait = (): void => {
    timeout = scheduler.setTimeout(() => {
      // `onEnd` must not report the cancellation twice. `onchange` stays, because the dialog may in fact still be open.
      input.oncancel = null;
      onEnd([]);
    }, CANCEL_DELAY);
  };
  const end = (): void => {
    removeEventListener('focus', wait);
    scheduler.clearTimeout(timeout);
    onEnd([...(input.files ?? [])]);
  };
  addEventListener('focus', wait, { once: true });
  input.onchange = end;
  input.oncancel = end;
  input.click();
  return input;
}
