import { scheduler } from '../../kernel/asc';
import type { FileFilter } from './FileFilter';

/** Matches ".jpg" and ".png" in "*.jpg;*.png". */
const EXTENSIONS = /\.[^.;*\s]+(?=\s*(;|$))/g;
/** If the chooser reports nothing for so many ms after the page has regained the focus, it counts as closed. */
const CANCEL_DELAY = 1000;

/**
 * Opens the browser's file chooser. `onEnd` gets an empty list if the player closed it. The caller has to keep a reference to the returned input, or
 * it may be garbage-collected before the player chooses.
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
  // some web views don't report that the chooser was closed, and none reports that it failed to open
  let timeout = 0;
  const wait = (): void => {
    timeout = scheduler.setTimeout(() => {
      input.oncancel = null; // `onchange` remains: the player may still choose a file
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
