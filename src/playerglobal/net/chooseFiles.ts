import type { FileFilter } from './FileFilter';

/** ".jpg" and ".png" of "*.jpg;*.png". */
const EXTENSIONS = /\.[^.;*\s]+(?=\s*(;|$))/g;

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
  input.onchange = () => onEnd([...(input.files ?? [])]);
  input.oncancel = () => onEnd([]);
  input.click();
  return input;
}
