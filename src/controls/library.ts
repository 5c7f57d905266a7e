// Creates a class for each symbol in the film of the controls' drawings. A class is registered under the symbol's name,
// and has a field for each named child.
import films from 'made-films';
import { define, recordOfClass } from '../kernel/asc';
import { FilmMovieClip } from '../playerglobal/native/symbols/FilmMovieClip';
import { CONTROLS_FILM } from '../start/filmPaths';

const film = films.find(({ path }) => path === CONTROLS_FILM);
for (const [name, { children = [], stops = [] }] of Object.entries(film?.symbols ?? {})) {
  class Look extends FilmMovieClip {}
  define(Look, name, {
    defaults: Object.fromEntries(children.map((child) => [child, null])),
    frames: Object.fromEntries(stops.map((frame) => [frame - 1, 'stop' as const])),
    record: () => recordOfClass(name, 'flash.__native.format.swf.instance::MovieClip', []),
  });
}
