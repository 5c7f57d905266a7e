// The game's buttons, one row each: name, word, width, height, colours, sign. SIGNAL marks the main action, LAGOON the
// second one, MOSS the army's orders, and GEAR all others. Buttons of equal size and colours share the picture of their
// plate, because signs and words are separate layers.

import { art, clip, group, sprite, text } from '../../format';
import { INK, path, poly, put, rect, stroke } from '../../kit/draw';
import { ORDERS } from '../../kit/hud';
import { DARK_GLASS, GEAR, LAGOON, LANTERN, MOSS, SIGNAL } from '../../kit/palette';
import { wide } from '../../kit/title';
import { glyph, type Icon, plate, button as plateOf } from '../../kit/ui';
import { type ButtonOptions, button, word } from '../../makers';
import { place } from '../../matrix';

/**
 * `ramp` is left out because `face` takes the colours as a parameter of their own, so they can't
 * be given twice.
 */
interface FaceOptions extends Omit<ButtonOptions, 'ramp'> {
  /**
   * Centre of the sign, measured from the plate's corner; `corner` is added to it. It counts with
   * or without a word.
   */
  iconAt?: readonly [x: number, y: number];
  /**
   * Scale of a sign that stands alone. Beside a word it is ignored, because the height of the
   * button then sets the scale.
   */
  iconSize?: number;
}
/** A button face with a word, a sign or both. The letters are as large as the plate allows. */
function face(
  name: string,
  label: string,
  w: number,
  h: number,
  ramp = SIGNAL,
  icon: Icon | '' = '',
  options: FaceOptions = {},
): string {
  // A sign alone is scaled by the shorter side: 42 x 42 gives 1.05, and 56 x 44 gives 1.1.
  const { more = [], draw, iconAt, iconSize = Math.min(w, h) / 40, corner = [0, 0] } = options;
  // How far sign and word sink when the button is pressed: a tenth of the height, so 4.4 for a
  // height of 44. The minimum of 3 takes over below a height of 30.
  const lip = Math.max(3, h * 0.1);
  // Sign and word are centred on the part above the lip, not on the whole height. For a height of
  // 44 that is 19.8 instead of 22.
  const mid = (h - lip) / 2;
  // Only the sign and the word use these positions. Layers passed in `more` stay where they are
  // unless they bring a `down` position of their own, as `price` and `count` do with a shift of 4.
  const sunk = { up: place(), over: place(), down: place(0, lip) };
  // Space kept free for a sign beside a word. A button with only one of the two keeps none, so its
  // word or sign can stand in the middle.
  const left = label && icon ? h * 0.74 : 0;
  // Width the letters may fill. MENU, 104 x 42 with a sign, has 104 - 31.08 - 10 = 62.92. STORIES,
  // 190 wide without one, loses 12 % as margin and has 167.2. Plates narrower than 100 lose 12.
  const room = w - left - (left ? 10 : Math.max(12, w * 0.12));
  // The height caps the letters at 46 %, and long words shrink further until they fit into `room`.
  // The 'x' only gives an empty label something to measure; the size is then not used, because no
  // word is drawn.
  const size = Math.min(h * 0.46, room / wide(label || 'x'));
  // Beside a word the sign follows the height alone, so a long button doesn't get a larger sign
  // than a short one of the same height: 40 gives 0.86, and 42 gives about 0.9.
  const k = label && icon ? (h / 40) * 0.86 : iconSize;
  // Beside a word the sign's centre is half the height from the left, inside the space that `left`
  // keeps free. `corner` shifts only the sign, not the word; the rows below that pass a corner
  // have no word.
  const x = (iconAt?.[0] ?? (label ? h * 0.5 : w / 2)) + corner[0];
  const y = (iconAt?.[1] ?? mid) + corner[1];
  // An empty `icon` or `label` leaves an empty string in `more` instead of a layer. The caller's
  // own layers come last and so lie over the sign and the word, which the count and the price of
  // the stock buttons rely on.
  return button(name, w, h, {
    ramp,
    draw,
    corner,
    more: [
      icon && art(put(glyph(icon), x, y, 0, k), { at: sunk }),
      label && group(word(label, left, mid - size * 0.66, w - left - (left ? 4 : 0), size), { at: sunk }),
      ...more,
    ],
  });
}
/**
 * Works by its side effect: each row makes one button, and the names that `face` returns are
 * dropped. Other screens place the buttons by these names, so renaming a row means changing every
 * `clip` that uses it.
 */
const rows = (list: readonly Parameters<typeof face>[]) => {
  // A row may stop early, and the defaults of `face` fill the rest. To pass options without a
  // sign, a row needs '' in the place of the icon, because the order is fixed.
  for (const row of list) face(...row);
};
/** The face of a button that is invisible at rest and lights up when the pointer is on it. */
const hidden =
  (w: number, h: number, cut = 10) =>
  (state: string) => [
    path(rect(0, 0, w, h), DARK_GLASS, { a: 0.01 }),
    state === 'up'
      ? []
      : [
          path(plate(1, 1, w - 2, h - 2, cut), state === 'over' ? LANTERN[2] : INK, {
            a: state === 'over' ? 0.16 : 0.34,
          }),
          stroke(plate(0, 0, w, h, cut + 1), LANTERN[state === 'over' ? 2 : 1], 2.6),
        ],
  ];

// ---------- title, menus, pages ----------
rows([
  ['simpleButton', 'OK', 104, 42, GEAR],
  ['playButton', 'STORIES', 190, 62, SIGNAL],
  ['playButton_loader', 'PLAY', 190, 62, SIGNAL],
  ['menuButton', 'MENU', 104, 42, GEAR, 'home'],
  ['helpButton', 'HELP', 91, 42, GEAR],
  ['creditsButton', 'CREDITS', 91, 42, GEAR],
  ['SCORESbutton', 'SCORES', 130, 42, GEAR, 'cup'],
  ['walkthroughButton', 'GUIDE', 120, 42, GEAR, 'book'],
  ['NextPageButton', '', 56, 44, LAGOON, 'next'],
  ['PrevPageButton', '', 56, 44, LAGOON, 'back'],
  // Small buttons of the menu and of the battle. On phones, they enlarge themselves by the factor 1.3.
  ['optionsButton', '', 38, 38, GEAR, 'options'],
  ['pauseButton', '', 38, 38, GEAR, 'pause'],
  ['ingameHelpButton', '', 38, 38, GEAR, 'help'],
]);
/**
 * The line across the buttons for sound and music. The game shows it (`onOffDisplay`) while the sound or music is off.
 */
const struck = sprite({
  layers: [art(path(poly('6 28 1, 28 5 1, 32 9 1, 10 32 1'), SIGNAL[1], { line: INK, w: 2.4 }))],
});
// The icon's name also forms the button's name, which gives `soundButton` and `musicButton`. Both
// use the same sprite for the line. It has no `down` position, so it stays in place while the sign
// below it sinks by 3.8.
for (const icon of ['sound', 'music'] as const)
  face(`${icon}Button`, '', 38, 38, GEAR, icon, { more: [clip(struck, { name: 'onOffDisplay' })] });

// ---------- links: the sponsor's and the studio's pages ----------
const logo = (w: number, h: number) => () => [
  plateOf(w, h, { ramp: GEAR }),
  put(glyph('games'), w / 2, h * 0.45, 0, h / 44),
];
// `hidden` and `logo` don't learn the size from the row, so the numbers in `draw` must repeat the
// row's width and height. `logo` ignores the state and returns the same picture for each, with the
// sign as part of it; that is why its row names no icon.
rows([
  ['vardelIconBig', 'MORE GAMES', 150, 44, GEAR, 'games'],
  ['vardelIconBig_notext', '', 56, 44, GEAR, 'games'],
  ['vardelIcon_loader', 'MORE GAMES', 130, 42, GEAR, 'games'],
  ['vardel_button', 'GAMES', 104, 42, GEAR, 'games'],
  ['MOREGAME_MENU', 'MORE GAMES', 150, 44, LAGOON, 'games'],
  ['moregamesButton_inGame', 'MORE GAMES', 130, 42, GEAR, 'games'],
  ['vardelLink_blank', '', 150, 44, GEAR, '', { draw: hidden(150, 44) }],
  ['vdlogo_loader', '', 104, 42, GEAR, '', { draw: logo(104, 42) }],
  ['fbButton', '', 42, 42, GEAR, 'friends'],
  ['twitterButton', '', 42, 42, GEAR, 'news'],
  ['tamselLinkButton', 'OUR SITE', 130, 42, GEAR, 'leaf'],
  ['tamselLinkButton_face', '', 42, 42, MOSS, 'leaf'],
  ['tamselLinkButton_face_2', '', 56, 44, MOSS, 'leaf'],
  ['tamselLinkButton_titlescreen', 'STUDIO', 130, 42, GEAR, 'leaf'],
  ['playLink1', 'PART ONE', 130, 42, GEAR, 'play'],
  ['playLink2', 'PART TWO', 130, 42, GEAR, 'play'],
  ['playLink3', 'PART THREE', 130, 42, GEAR, 'play'],
  ['playLink4', 'ALL PARTS', 130, 42, GEAR, 'levels'],
]);

// ---------- sending scores ----------
rows([
  ['submitButton', 'SEND SCORE', 150, 44, LAGOON, 'up'],
  ['submitbutton_actual', 'SEND SCORE', 130, 40, LAGOON, 'up'],
  ['submitButton_inGame', 'SEND', 104, 40, LAGOON, 'up'],
  ['submitScore_actualButton_disabled', 'SCORES', 130, 40, GEAR, 'cup'],
]);

// ---------- save slots ----------
rows([
  ['selectSlotButton', 'THIS ONE', 130, 50, SIGNAL],
  ['big_reset_button', 'RESET', 104, 38, GEAR, 'again'],
  ['buyYes_big_button_slotconfirm', 'ERASE IT', 150, 50, GEAR],
  ['resetConfirm_no_button', 'KEEP IT', 150, 50, SIGNAL],
  ['exportSaveDataButton', 'SAVE FILE', 130, 42, GEAR, 'save'],
  ['importSaveDataButton', 'LOAD FILE', 130, 42, GEAR, 'load'],
  ['OKSOErrorButton', 'OK', 84, 40, SIGNAL],
]);

// ---------- the army screen and its popups ----------
/** The price on a button. The game sets its text. */
const price = (w: number, h: number) =>
  text('$250', {
    name: 'price',
    font: 'digits',
    size: 16,
    colour: LANTERN[2],
    align: 'center',
    w: w + 8,
    at: { up: place(-4, h * 0.37), down: place(-4, h * 0.37 + 4) },
  });
// Not in the table below because it needs room for two things: the sign is small and high, centred
// at 27 of 54, and the price starts at 15.5 below it. The price field starts at -4 and is 62 wide,
// so it reaches 4 over the plate on both sides and still has its middle at 27.
face('addStarButton', '', 54, 42, MOSS, 'plus', { iconAt: [27, 10], iconSize: 0.6, more: [price(54, 42)] });
// Go by the words, not the names: `bigOK_button` says NO and declines an offer, while
// `buyButton_big_button` says OK and buys nothing by its label. The popups place these buttons by
// hand, so a new width or height can make neighbours overlap. The second slot button differs from
// the first only in its smaller corner cut, 2 instead of 10.
rows([
  ['buyunits_button', 'HIRE', 104, 44, LAGOON, 'helmet'],
  ['buy_a_unit_button', 'HIRE', 84, 34, MOSS],
  ['changeNames_button', 'NAMES', 104, 44, GEAR, 'rename'],
  ['sellUnit_button', 'SELL', 104, 44, GEAR, 'sell'],
  ['missionbrief_button', 'BRIEF', 104, 44, GEAR, 'brief'],
  ['fallenHerosButton', 'FALLEN', 104, 44, GEAR, 'candle'],
  ['startnextmission_button', 'START', 146, 58, SIGNAL],
  ['startnextmission_button_2', 'TO BATTLE', 190, 58, SIGNAL],
  ['continueAnyway_button', 'GO ANYWAY', 150, 50, SIGNAL],
  ['selectAnotherLevel_button', 'LEVELS', 104, 42, GEAR, 'levels'],
  ['selectAnotherLevel_button_222', '', 42, 42, GEAR, 'levels'],
  ['buy_airstrikes_button', '', 56, 44, MOSS, 'strike'],
  ['buy_medics_button', '', 56, 44, MOSS, 'medic'],
  ['buy_mechanics_button', '', 56, 44, MOSS, 'wrench'],
  ['buyYes_big_button', 'BUY', 130, 50, SIGNAL],
  ['newUnitUpgradeButton_copy', 'YES', 130, 50, SIGNAL],
  ['bigOK_button', 'NO', 130, 50, LAGOON],
  ['buyButton_big_button', 'OK', 130, 50, SIGNAL],
  ['pickMore_button', 'PICK MORE', 150, 50, LAGOON],
  ['cancelBuy_button', 'BACK', 104, 42, GEAR, 'back'],
  ['ok_names_button', 'DONE', 130, 50, SIGNAL],
  ['ok_briefing_button', 'TO THE ARMY', 190, 50, LAGOON],
  ['closeMemButton', 'BACK', 130, 44, SIGNAL],
  ['nextMemButton', '', 56, 44, LAGOON, 'next'],
  ['prevMemButton', '', 56, 44, LAGOON, 'back'],
  ['unitSlot_button', '', 104, 98, GEAR, '', { draw: hidden(104, 98) }],
  ['unitSlot_button2', '', 104, 98, GEAR, '', { draw: hidden(104, 98, 2) }],
  ['selectunit_button', 'TAKE ALONG', 130, 42, MOSS, 'yes'],
  ['dontselectunit_button', 'LEAVE HERE', 130, 42, GEAR, 'no'],
  ['dosellUnit_button', 'SELL', 130, 50, SIGNAL],
  ['dontSell_button', 'KEEP', 130, 50, LAGOON],
]);

// ---------- battle: HUD and panel ----------
const count = text('x3', {
  name: 'numberAvailable',
  font: 'digits',
  size: 14,
  colour: LANTERN[2],
  align: 'center',
  w: 34,
  at: { up: place(7, 19.6), down: place(7, 23.6) },
});
// The sign is smaller and higher than usual to leave room for the number on its dark strip. The
// strip runs from 11 to 38, and the number's field from 7 to 41, so their middles nearly meet at
// 24. Strip and number both move by 4 when pressed and must keep doing so together. The one
// `count` layer serves all three buttons, so a change to it shows on each.
for (const [name, icon, ramp] of [
  ['airstrikes_button', 'strike', SIGNAL],
  ['nepalm_strikes_button', 'napalm', SIGNAL],
  ['medics_button', 'medic', LAGOON],
] as const)
  face(name, '', 42, 42, ramp, icon, {
    iconAt: [19, 13.4],
    iconSize: 0.78,
    more: [art(path(rect(11, 24, 27, 12.4, 4), INK, { a: 0.8 }), { at: { up: place(), down: place(0, 4) } }), count],
  });
// The four order buttons take their corners from `ORDERS` in the HUD kit, and their signs move
// along with them. They are all 35 x 36, so the default scale is 0.875 for each. The rows that use
// `hidden` have neither word nor sign here.
rows([
  ['ungroupButton', '', 35, 36, MOSS, 'ungroup', { corner: ORDERS.ungroup }],
  ['groupArmyButton', '', 35, 36, MOSS, 'group', { corner: ORDERS.group }],
  ['forceFireButton', '', 35, 36, MOSS, 'aim', { corner: ORDERS.fire }],
  ['teleportButton', '', 35, 36, MOSS, 'teleport', { corner: ORDERS.teleport }],
  ['dropOff_button', '', 38, 38, GEAR, 'ship'],
  ['deploy_button', '', 42, 40, MOSS, 'helmet'],
  ['deployAllButton', 'ALL OUT', 130, 40, SIGNAL, 'deployAll'],
  ['retire_button', '', 38, 38, GEAR, 'lift'],
  ['retreat_button_button', 'RETREAT', 120, 40, GEAR, 'retreat'],
  ['menuButton_inGame', 'MENU', 104, 40, GEAR, 'home'],
  ['ConfirmAirstrike_button', 'STRIKE', 110, 40, SIGNAL],
  ['cancelAirstrike_button', 'CANCEL', 110, 40, GEAR],
  ['closePanelButton', 'GO ON', 110, 40, SIGNAL],
  ['closePanelButton_missionend', 'CLOSE', 110, 40, GEAR],
  // An invisible button. Each page draws its own face below it, because the label depends on the page.
  ['closePanelButton_CLOSE_groups', '', 130, 40, SIGNAL, '', { draw: hidden(130, 40) }],
  ['next_level_button', 'NEXT', 120, 40, SIGNAL],
  ['retryLevelButton', '', 130, 40, GEAR, '', { draw: hidden(130, 40) }],
  ['selectAnotherLevel_button_2', 'LEVELS', 120, 40, GEAR, 'levels'],
]);
// The unit's picture takes the place of a sign and comes in through `more`. Its x of 28 is the
// middle of the 56 wide plate. It has a single position, so it doesn't sink with a press as a sign
// from `face` would.
face('temp_spawnUnitButton', '', 56, 56, GEAR, '', {
  more: [clip('AllUnitsClip', { name: 'unit_icon', at: place(28, 32, 0, 0.62) })],
});

// ---------- options, version, newsletter, developer ----------
rows([
  ['highQualityButton', 'HIGH', 104, 44, GEAR, 'high'],
  ['medQButt', 'MID', 104, 44, GEAR, 'medium'],
  ['lowQButt', 'LOW', 104, 44, GEAR, 'low'],
  ['particlesOn_button', 'ON', 104, 44, GEAR, 'sparks'],
  ['particlesOff', 'OFF', 104, 44, GEAR, 'no'],
  ['closePerformancePanel_button', 'DONE', 130, 50, SIGNAL],
  ['updateFlash_button', 'UPDATE', 104, 42, GEAR],
  ['checkVNow_button', 'CHECK', 104, 38, GEAR],
  ['getLatestSWF_button', 'GET IT', 104, 38, LAGOON],
  ['playLatestVersion_button', 'PLAY IT', 104, 38, SIGNAL],
  ['showPrompt_button', '', 38, 38, GEAR, 'clock'],
  ['tamselNewsButton', 'NEWS', 104, 42, GEAR, 'mail'],
  ['signmeupButton', 'SIGN UP', 130, 44, SIGNAL],
  ['closeButton', '', 42, 42, GEAR, 'no'],
  ['killButton', 'KILL', 84, 38, GEAR],
  ['scoreButton', 'SCORE', 84, 38, GEAR],
]);
