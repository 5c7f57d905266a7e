// The messages over a battle.
import { art, clip, during, ease, group, sprite, symbol, text, wave } from '../../format';
import { glow, oval, type Picture, path, put } from '../../kit/draw';
import * as hud from '../../kit/hud';
import { LAGOON, LANTERN, LIGHT, MOSS, SIGNAL } from '../../kit/palette';
import { button as face, glyph, type Icon, panel, plate } from '../../kit/ui';
import { message, word } from '../../makers';
import { place } from '../../matrix';
import { glory, hoppingCaptive } from './common';

/**
 * Builds a bar that is centred on the origin, with a button face at its left end. An icon given by
 * name is drawn by the face itself; a picture is put over an empty face, at the face's middle (5 +
 * 17 = 22). The text starts 44 pixels from the left, after the face, and ends 10 before the right
 * edge: with w = 300 it runs from -106 to 140. Longer texts need a larger w.
 */
const notice = (icon: Icon | Picture, first: string, ramp = MOSS, w = 300) => [
  art(
    [
      hud.slab(w, 38, { a: 0.8 }),
      typeof icon === 'string'
        ? put(face(34, 34, { ramp, icon }), 5, 2)
        : [put(face(34, 34, { ramp }), 5, 2), put(icon, 22, 17.6, 0, 1.1)],
    ],
    { at: place(-w / 2, -19) },
  ),
  text(first, { font: 'title', size: 19, colour: LIGHT, align: 'center', w: w - 54, at: place(-w / 2 + 44, -15) }),
];
// No layer covers `off`, so that frame is empty. Every other label needs a layer of the same name
// here.
symbol('AREACLEARMESS_3142', {
  labels: { off: 1, areaClear: 2, ungrouped: 3, grouped: 4, forceFire: 5, teleport: 6, mechSuit: 7 },
  cells: true,
  layers: [
    during('areaClear', notice(hud.lanternSign('freed'), 'FREE THE LANTERN PEOPLE', SIGNAL)),
    during('ungrouped', notice('ungroup', 'HOLD YOUR GROUND')),
    during('grouped', notice('group', 'FOLLOW ME')),
    during('forceFire', notice('aim', 'FOLLOW AND FIRE', SIGNAL)),
    during('teleport', notice('teleport', 'ALL TO ME', LAGOON)),
    during('mechSuit', notice('helmet', 'MECH READY', SIGNAL)),
  ],
});
symbol('areaClearAnim_3141', {
  frames: 51,
  layers: [
    clip('AREACLEARMESS_3142', {
      name: 'mess',
      // Drops the message into place from 16 pixels above: the fraction is 0 on frame 2 and 1 on
      // frame 9. Outside these frames the easing would get values beyond 0 to 1, so the position
      // is fixed there.
      at: (frame) => place(0, frame < 2 || frame > 9 ? 0 : -16 * (1 - ease.back((frame - 2) / 7))),
    }),
  ],
}); // the game's code fades this message out
// The combo message slams in, shakes, rises and disappears. These are its scale and its rotation in degrees from frame
// 2 on; frame 1 is empty.
const slam = [1.7, 1.24, 0.9, 1.07, 0.98];
/**
 * Runs parallel to `slam`: entry 0 of both belongs to frame 2, entry 4 to frame 6.
 */
const shake = [0, 5, -4, 2.5, -1];
symbol('comboAnim_3139', {
  frames: 32,
  layers: [
    group(
      [
        art(hud.burst()),
        text('combo x3', {
          name: 'comboText',
          font: 'title',
          size: 23,
          colour: LANTERN[2],
          align: 'center',
          w: 150,
          at: place(-75, -17),
        }),
      ],
      {
        name: 'comboClip',
        // Frame 3, for example, has scale 1.24 and 5 degrees. Frames without an entry (1, and 7
        // onwards) fall back to upright and full size. After frame 24 the text climbs 1.6 pixels
        // per frame, 12.8 by frame 32.
        at: (frame) => place(0, frame > 24 ? -(frame - 24) * 1.6 : 0, shake[frame - 2] ?? 0, slam[frame - 2] ?? 1),
        // Stays opaque up to frame 25, then loses a seventh per frame and reaches 0 on frame 32,
        // while the text is rising.
        alpha: (frame) => (frame === 1 ? 0 : frame === 2 ? 0.7 : Math.min(1, (32 - frame) / 7)),
      },
    ),
  ],
});
/** The message that a soldier has fallen, with a candle and his name. Up to six of them fit below the buttons. */
const farewell = sprite({
  frames: 76,
  stops: [1],
  layers: [
    group(
      [
        art([hud.evening(172, 44, 10, 0.84), put(hud.candle(), 17, 37, 0, 0.94)]),
        clip('uniticons_memorial_3107', { name: 'icon', at: place(52, 20, 0, 0.74) }),
        text('Pvt. Carl', { name: 'unitName', size: 18, colour: LIGHT, w: 98, at: place(74, -1) }),
        text('has fallen', { size: 16, colour: '#c3cdf0', w: 98, at: place(74, 18) }),
      ],
      {
        name: 'who',
        // Slides down from 14 pixels above and is at rest from frame 12 on.
        at: (frame) => place(0, frame < 12 ? -14 * (1 - ease.out((frame - 1) / 11)) : 0),
        // The smallest of the three values wins: fade in until frame 6, opaque until frame 60,
        // fade out to 0 on frame 76. Frame 1, where the clip stops, has alpha 0, so a waiting card
        // can't be seen.
        alpha: (frame) => Math.min((frame - 1) / 5, 1, (76 - frame) / 16),
      },
    ),
  ],
});
/**
 * Two rows of three. Cards of 172 x 44 pixels on steps of 178 and 48 leave gaps of 6 and 4; card i
 * = 4 lies at (178, 48). The clips have no names, so their order is what tells them apart.
 */
export const farewells = sprite({
  layers: Array.from({ length: 6 }, (_, i) => clip(farewell, { at: place((i % 3) * 178, Math.floor(i / 3) * 48) })),
});
/** Celebrates the end of a mission: plays from frame 2 until the debriefing opens. */
export const cheer = sprite({
  frames: 120,
  stops: [1, 120],
  layers: during(
    '2-',
    art(path(oval(0, 0, 120, 26), glow(0, 0, 120, [0, LANTERN[2], 0.8], [0.5, LANTERN[1], 0.4], [1, LANTERN[1], 0])), {
      // Uses the same phase, frame / 24, as the heading below, so the light and the words swell
      // together.
      at: (frame) => place(206, 334, 0, 1 + wave(frame / 24) * 0.12),
    }),
    clip(glory, { at: place(0, 0, 0, 1.5) }),
    clip(hoppingCaptive(1), { at: place(-132, 6, 0, 1.2) }),
    clip(hoppingCaptive(0, 0.4), { at: place(132, 6, 0, 1.2) }),
    group(word('ALL CLEAR!', -115, -28, 230, 40, { colour: LANTERN[2] }), {
      // Grows from 0.4 on frame 2 towards 1, which the first formula would reach on frame 14.
      // There the gentle pulse around full size takes over, so the change isn't noticeable as a
      // jump.
      at: (frame) => place(0, 0, 0, frame < 14 ? 0.4 + 0.6 * ease.back((frame - 2) / 12) : 1 + wave(frame / 24) * 0.03),
    }),
  ),
});
// With a width of 250, the text has 196 pixels.
message('autoFollowMessage_3160', notice('deploy', 'Go closer to get in', LAGOON, 250), { frames: 44 });
/** Tells that enemies have spotted the player's spy. */
export const spyDetected = sprite({
  labels: { off: 1, on: 2 },
  stops: [1],
  layers: during(
    'on',
    notice('aim', 'SPY DETECTED', SIGNAL, 220),
    group([art(path(plate(-62, 12, 124, 4, 2), SIGNAL[1]))], { name: 'spyBar', at: place(22, 0) }),
  ),
});
/**
 * Arrows that show the way back to the ship. The game doesn't play this clip, but selects frame 1 (empty) or 2
 * (visible).
 */
symbol('evacPromtContainer_3155', {
  frames: 2,
  layers: [
    clip('Symbol6760_3155', { on: 2, at: place(0, 0) }),
    during(
      2,
      text('BRING THEM TO THE SHIP', {
        font: 'title',
        size: 20,
        colour: LIGHT,
        align: 'center',
        w: 300,
        at: place(-150, 4),
      }),
    ),
  ],
});

// ---------- the question whether to start an airstrike ----------
symbol('airstrikePopup_3183', {
  frames: 3,
  labels: { off: 1, useairstrike: 2, usenepalmstrike: 3 },
  layers: [
    during(
      '2-3',
      art(panel(330, 116, { tab: 0 }), { at: place(-165, 0) }),
      clip('cancelAirstrike_button', { at: place(38, 62) }),
    ),
    during(
      2,
      art(put(glyph('strike', SIGNAL[2]), -124, 44, 0, 1.9)),
      text('Seven rockets on all you see?', { size: 18, colour: LIGHT, w: 240, align: 'center', at: place(-88, 20) }),
      clip('ConfirmAirstrike_button', { name: 'rockets', at: place(-84, 62) }),
    ),
    during(
      3,
      art(put(glyph('napalm', SIGNAL[1]), -124, 46, 0, 1.9)),
      text('Set all you see on fire?', { size: 18, colour: LIGHT, w: 240, align: 'center', at: place(-88, 20) }),
      clip('ConfirmAirstrike_button', { name: 'nepalm', at: place(-84, 62) }),
    ),
  ],
});
