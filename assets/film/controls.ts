// The film with the on-screen controls for phones.
import { type Film, film, isSprite, otherFilm, symbol } from './format';

const draw = async (): Promise<void> => {
  await import('./symbols/controls');
  for (const look of Object.values(film.symbols)) {
    look.file = 'controls';
    if (!isSprite(look.name)) look.linkage = look.name;
  }
  symbol('library', {}); // the main timeline: empty, because the gamepad creates the symbols that it needs
};
export const loadControls = (): Promise<Film> => otherFilm(draw);
