/*
 * Measures how fast clips of the game's film play, jump to other frames and are created. The codec
 * is started and the symbols are defined before the film is registered, and only then does `make`
 * create clips from it. The benchmarks share `root`, which is on the stage, and `units`, which
 * isn't, so each round finds them in the frame where the last one left them.
 */
import films from 'made-films';
import { settings } from '../src/kernel/asc';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { SWF } from '../src/playerglobal/native/format/swf/SWF';
import type { FilmMovieClip } from '../src/playerglobal/native/symbols/FilmMovieClip';
import { runFrames, startFrames } from '../tools/testing/fakes/timelines';
import '../src/playerglobal/native/symbols/FilmShape';
import { defineSymbols } from '../src/game/symbols/symbols';
import { createSymbol } from '../src/playerglobal/native/symbols/symbolFactory';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench } from '../tools/testing/bench';

settings.release = true;
await startCodec();
defineSymbols();
const [game] = films;
if (!game) throw new Error('There is no film');
const film = new SWF(new ByteArray().__fromArrayBuffer(game.bytes.slice().buffer));
film.register();
const stage = startFrames();
const make = (name: string): FilmMovieClip => createSymbol(film, name) as FilmMovieClip;

const root = make('Skarnhold_comp_fla.MainTimeline');
stage.addChild(root);
for (const screen of ['menu', 'theGame'])
  bench(`240 frames of "${screen}"`, {
    ours: () => {
      root.__gotoAndStop(screen);
      runFrames(240);
    },
  });
bench('go to another screen and back', {
  ours: () => {
    root.__gotoAndStop('menu');
    root.__gotoAndStop('theGame');
  },
});
const units = make('AllUnitsClip');
let type = 0;
bench('change the type of a unit', {
  ours: () => {
    // Frames are counted from 1. With three frames, the calls go to 1, 2, 3 and then 1 again.
    type = (type % units.totalFrames) + 1;
    units.__gotoAndStop(type);
  },
});
bench('create a unit', { ours: () => make('AllUnitsClip') });
