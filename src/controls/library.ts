// The classes of the controls' drawings, as their film has them. Each is known by its bare name, its children by theirs.
import films from 'made-films';
import { define, recordOfClass } from '../kernel/asc';
import { MovieClip } from '../playerglobal/native/symbols/MovieClip';

const film = films.find(({ path }) => path === '{controls}/component/library.swf');
for (const [name, { children = [], rests = [] }] of Object.entries(film?.symbols ?? {})) {
  class Look extends MovieClip {}
  define(Look, name, {
    defaults: Object.fromEntries(children.map((child) => [child, null])),
    frames: Object.fromEntries(rests.map((frame) => [frame - 1, 'stop' as const])),
    record: () => recordOfClass(name, 'flash.__native.format.swf.instance::MovieClip', []),
  });
}
