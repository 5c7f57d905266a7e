// Symbols that must exist but are hardly ever visible.
import { art, clip, film, type SymbolSpec, symbol, text, zone } from '../../format';
import { path, poly, put, rect } from '../../kit/draw';
import { DARK_GLASS, ENAMEL, LAGOON, LANTERN } from '../../kit/palette';
import { gem } from '../../kit/thing';
import { place } from '../../matrix';
import { PLANTS } from '../blocks-grown';

/** Creates a symbol, unless another file has already created it. */
const createIfMissing = (name: string, spec: SymbolSpec) => film.symbols[name] || symbol(name, spec);
// An existing symbol wins in createIfMissing, so this module has to run after those that may
// create the same names. effects.ts imports it last for that order to hold among the effects.
createIfMissing('Cor', {});
// The drawing is made even when the symbol already exists, because arguments are evaluated before
// the call.
createIfMissing('AllSigns', { layers: [art(PLANTS.arrow())] });
createIfMissing('CoinTile', { layers: [art(gem(2)), zone('coinHotSpot', -14, -14, 28, 28)] });
createIfMissing('memProf', { layers: [text('0', { name: 'memUsage', font: 'digits', size: 12, w: 140 })] });

// A dark panel, for the messages above the menu's version number and for the form of the newsletter.
const note = (w: number, h: number) =>
  path(poly(`0 0, ${w - 7} 0, ${w} 7, ${w} ${h}, 7 ${h}, 0 ${h - 7}`, 2), DARK_GLASS, {
    a: 0.92,
    line: ENAMEL[0],
    w: 2,
  });
/**
 * Each key is also a frame label of VersionControlClip, where its text is shown. The pattern
 * /ing|no/ is tested on the key, not on the text: checking and noNewVersion match and get y -37
 * for the low panel, the other two get -83 for the high one. Check a new or renamed key against
 * it.
 */
const asks = {
  checkPrompt: 'Look for a newer version?',
  checking: 'Looking ..',
  noNewVersion: 'This is the newest version.',
  newVersionFound: 'There is a newer version:',
};
// The panels share their lower edge at y -10 (-88 + 78 and -42 + 32), so a higher one grows
// upwards, away from v_num. oldButChecked has an empty drawing and no entry in asks, which leaves
// just v_num there.
createIfMissing('VersionControlClip', {
  frames: 26,
  labels: { checkPrompt: 5, checking: 10, noNewVersion: 15, oldButChecked: 20, newVersionFound: 26 },
  layers: [
    art({
      1: [],
      checkPrompt: put(note(236, 78), 0, -88),
      checking: put(note(236, 32), 0, -42),
      noNewVersion: put(note(236, 32), 0, -42),
      oldButChecked: [],
      newVersionFound: put(note(236, 78), 0, -88),
    }),
    Object.entries(asks).map(([l, t]) =>
      text(t, { on: l, size: 15, w: 220, at: place(8, /ing|no/.test(l) ? -37 : -83) }),
    ),
    clip('checkVNow_button', { on: 'checkPrompt', at: place(10, -54) }),
    clip('playLatestVersion_button', { on: 'newVersionFound', at: place(10, -54) }),
    clip('getLatestSWF_button', { on: 'newVersionFound', at: place(122, -54) }),
    text('v 2', { name: 'v_num_new', on: 'newVersionFound', size: 15, colour: LANTERN[1], w: 60, at: place(170, -83) }),
    text('v 1', { name: 'v_num', size: 13, colour: '#cfe6d8', w: 90, alpha: 0.8 }),
  ],
});
/**
 * The input fields use the same y as their boxes, 56 and 104, and must move with them. They run
 * from x 19 to 239, inside the box from 16 to 244.
 */
const box = (y: number) => path(rect(16, y, 228, 26, 4), '#08202e', { line: LAGOON[1], w: 1.6 });
createIfMissing('newsLetterClip', {
  frames: 3,
  labels: { off: 1, form: 2, thanks: 3 },
  layers: [
    clip('tamselNewsButton', { on: 'off' }),
    art({ off: [], form: [note(260, 190), box(56), box(104)], thanks: note(260, 80) }),
    text('News by letter', { on: 'form', font: 'title', size: 20, w: 190, at: place(14, 8) }),
    text('Name', { on: 'form', size: 14, w: 100, at: place(14, 36) }),
    text('E-mail', { on: 'form', size: 14, w: 100, at: place(14, 84) }),
    text('', { name: 'nameBox', input: true, on: 'form', size: 16, w: 220, at: place(19, 56) }),
    text('', { name: 'emailBox', input: true, on: 'form', size: 16, w: 220, at: place(19, 104) }),
    clip('signmeupButton', { on: 'form', at: place(64, 138) }),
    text('Thank you. We will write.', { on: 'thanks', size: 17, w: 200, at: place(14, 26) }),
    clip('closeButton', { on: 'form thanks', at: place(212, 6) }),
  ],
});
