// The film with the on-screen controls.
import { type Film, film, otherFilm, symbol } from './format';

const draw = async (): Promise<void> => {
  await import('./symbols/controls');
  for (const look of Object.values(film.symbols)) {
    look.file = 'controls';
    if (!look.name.startsWith('~')) look.linkage = look.name;
  }
  symbol('library', {}); // the main timeline, which is empty because the gamepad uses single symbols
};
export const loadControls = (): Promise<Film> => otherFilm(draw);
