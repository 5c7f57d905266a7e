import assert from 'node:assert/strict';
import { test } from 'node:test';
import drawnFilm from 'drawn-film';
import { film } from '../../assets/film/format';
import { interesting } from '../../assets/film/preview';
import { difference } from './difference';
import { played } from './played';
import { viewOf } from './view';

Object.assign(film, drawnFilm);

/**
 * Symbols that together contain each kind of drawing: layers that fade, are tinted, turned and mirrored; gradients,
 * thin lines, holes, and fills whose outline is open.
 */
const SOME = [
  'lazerguy_states_691',
  'rocketFighter_states_865',
  'teslaegg_2077',
  'peepal1_2278',
  'ExplosionAnim',
  'playButton',
  'mediumpanelback_OPTIONS_3055',
  'smallpanelback_2615',
  'title_3021',
];

test("the runtime shows the film's symbols as they were drawn", async () => {
  const different: string[] = [];
  for (const name of SOME) {
    const symbol = film.symbols[name]!;
    const frames = interesting(symbol);
    const view = viewOf(symbol, frames);
    for (const frame of frames) {
      const pixels = await difference(symbol, frame, played(symbol, frame, view), view);
      if (pixels) different.push(`${name}@${frame}: ${pixels} pixels`);
    }
  }
  assert.deepEqual(different, []);
});
