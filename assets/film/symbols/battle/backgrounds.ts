// The battle's sky, and parts that are as wide as the screen: the game's screenWide.ts stretches their named child.
import { WIDE_X } from '../../../../src/game/general/battleLayout';
import { art, clip, symbol } from '../../format';
import { band, battleSky, foliage, hills, strip, turf } from '../../kit/backdrop';
import { oval, type Picture, path, poly, put, rect } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { AIR, ENAMEL, GOLD } from '../../kit/palette';
import { moon } from '../../kit/scene';
import { dropship } from '../../kit/thing';
import { glyph } from '../../kit/ui';
import { place } from '../../matrix';

/**
 * Gives the symbol a single layer, whose child gets the name by which game code finds it. The
 * child has no position of its own here; symbols whose child needs an offset call `symbol`
 * directly.
 */
const wide = (name: string, child: string, picture: Picture) =>
  symbol(name, { layers: [art(picture, { name: child })] });
// required.json demands the next four symbols, but no screen shows them.
wide('Symbol1582_37', 'tr', foliage(1));
// The offset comes from the game's battleLayout, so a change of `WIDE_X` there also moves the
// child here.
symbol('Symbol38_3034', { layers: [art(foliage(-1), { name: 'tr2', at: place(WIDE_X.tr2, 0) })] });
// The layers run from back to front, so the sky must stay first and the nearer hills last.
symbol('Symbol6234_2941', {
  layers: [
    art(put(battleSky(), 320, 240), { name: 'bg3' }),
    art(hills(640, 322, 20, 15, 4, AIR.far, AIR.haze), { name: 'bg2' }),
    art(hills(640, 380, 20, 11, 6, AIR.mid, AIR.near), { name: 'bg1' }),
  ],
});
symbol('Symbol6378_2939', { layers: [art(turf(660), { name: 'ground', at: place(WIDE_X.ground, 0) })] });

wide('Symbol6809_3178', 'panel', strip());
/**
 * Six arrowheads that point left, in two groups with steps of 36. For x = 60, the tip is at 64, 17
 * and the right edge at 86. The middle of the bar, from 158 to 494, stays free.
 */
const chevrons = [
  path(rect(0, 0, 655, 34), '#0b2735', { a: 0.55 }),
  [60, 96, 132, 490, 526, 562].map((x) =>
    path(poly(`${x + 18} 6, ${x + 26} 6, ${x + 12} 17, ${x + 26} 28, ${x + 18} 28, ${x + 4} 17`), GOLD, { a: 0.85 }),
  ),
];
symbol('Symbol6760_3155', { layers: [art(chevrons, { name: 'arr1', at: place(WIDE_X.arr1, 0) })] });
for (const name of ['Symbol5535_2625', 'Symbol5553_2635', 'Symbol5575_2642'])
  symbol(name, { layers: [art(band(780, 500), { name: 'bg_slot', at: place(WIDE_X.bg_slot, 0) })] });
// Links to more games. required.json demands these symbols, but no screen shows them.
const sticker = (name: string, picture: Picture) =>
  symbol(name, { layers: [art([path(oval(0, 0, 34), '#134152', { line: ENAMEL[1], w: 3 }), picture])] });
sticker('Symbol10_3042', put(glyph('games', ENAMEL[2]), 0, 0, 0, 1.8));
sticker('Symbol5_3043', moon(0, 0, 16));
sticker('Symbol6_3039', put(dropship({ jets: false }), -17, 22, 0, 0.4));
sticker('Symbol7_3040', put(hud.lanternSign('freed'), 0, 0, 0, 1.9));
sticker('Symbol8_3041', put(hud.alienSign(), -2, 0, 0, 1.9));
symbol('Symbol6443_3068', { layers: [art(hud.slab(160, 40)), clip('MOREGAME_MENU', { at: place(5, -2) })] });
// The links start at x = 0, 138 and 276.
symbol('Symbol6452_3070', {
  layers: [1, 2, 3].map((i) => clip(`playLink${i}`, { name: `link${i}`, at: place((i - 1) * 138, 0) })),
});

// ---------- sky ----------
symbol('bgs_3123', { layers: [art(battleSky())] });
// The sky is drawn around its own origin, so it is moved to 320, 240. The moon lies outside of
// `bgs`, so its position isn't affected by that shift.
symbol('sky_back_1_3122', {
  layers: [clip('bgs_3123', { name: 'bgs', at: place(320, 240) }), art(moon(470, 96, 32))],
});
