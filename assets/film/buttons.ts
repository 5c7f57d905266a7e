// The film with the two buttons that link to the maker's website. The origin of each is its centre.
import { art, type Film, film, otherFilm, symbol } from './format';
import { logo, moreGames } from './pictures';

export const MAIN = 'Buttons_fla.MainTimeline';
const draw = (): void => {
  symbol('com.velmorakit.Logo', { layers: [art(logo())] });
  symbol('com.velmorakit.MoreGames', { layers: [art(moreGames())] });
  symbol(MAIN, {}); // the main timeline: empty, because the code of its class adds both buttons
  for (const look of Object.values(film.symbols)) Object.assign(look, { file: 'buttons', linkage: look.name });
};
export const loadButtons = (): Promise<Film> => otherFilm(draw);
