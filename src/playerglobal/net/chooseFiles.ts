import { scheduler } from '../../kernel/asc';
import type { FileFilter } from './FileFilter';

/** ".jpg" and ".png" of "*.jpg;*.png". */
const EXTENSIONS = /\.[^.;*\s]+(?=\s*(;|$))/g;
/** A chooser that says nothing for so many milliseconds, after the page has the focus again, counts as closed. */
const SILENCE = 1000;

/** Opens the page's file chooser. No files: the player closed it. Whoever waits keeps the input, else it may be collected. */
export function chooseFiles(
  filters: readonly FileFilter[] | null,
  isMultiple: boolean,
  onEnd: (files: readonly File[]) => void,
): HTMLInputElement {
  const input = document.createElement('input');
  input.type = 'file';
  input.multiple = isMultiple;
  if (filters?.length) input.accept = filters.flatMap(({ extension }) => extension?.match(EXTENSIONS) ?? []).join(',');
  // not every web view tells that the chooser was closed, and none that it didn't open
  let timeout = 0;
  const wait = (): void => {
    timeout = scheduler.setTimeout(() => {
      input.oncancel = null; // a late choice still counts
      onEnd([]);
    }, SILENCE);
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
