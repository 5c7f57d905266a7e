// Everything that is drawn over the battle. During a fight, only the bottom strip, the minimap and a few signs are
// visible. Sound, music, options and help are on the pause page. screens.ts adds `battleScreen` to the root timeline.
import { STRIKE_STEP } from '../../../src/game/general/battleLayout';
import { art, clip } from '../format';
import * as hud from '../kit/hud';
import { GOLD, LANTERN, MINT } from '../kit/palette';
import { gem } from '../kit/thing';
import { glyph } from '../kit/ui';
import { place } from '../matrix';
import { blank, digits, fixedButton } from './battle/common';
import { map, tag } from './battle/counters';
import { hints } from './battle/hints';
import { cheer, farewells, spyDetected } from './battle/messages';
import { inStrip, orderName } from './battle/orders';
import { cursor, wayBack } from './battle/pointers';
import './battle/help';
import './battle/panel';
import './battle/backgrounds';
import './battle/loading';

const strikes = [
  ['airstrikeButton', 'airstrikes_button'],
  ['nepalmstrikeButton', 'nepalm_strikes_button'],
  ['medicButton', 'medics_button'],
] as const;
/** The layers of the whole battle screen, from bottom to top. */
export const battleScreen = [
  clip('sky_back_1_3122', { name: 'sky' }), // replaces the landscape when the quality is low
  ...['gameContainer', 'particleClip', 'particleClip2'].map((name) => clip(blank, { name })),
  clip('arrow_overlay_tween_3134', { name: 'arrows_overlay' }),
  clip(tag(0.5), { name: 'selectedUnitInfo', at: place(-1000, -1000) }),
  clip(tag(0.8), { name: 'hoverUnitInfo', at: place(-1000, -1000) }),
  clip('Symbol6809_3178'),
  clip(cheer, { name: 'cheer', at: place(320, 132) }),
  clip(map, { name: 'miniMap', at: place(230, 436) }),
  // Counters. The captives are next to the minimap, because they matter most.
  clip('newCivIcon_hud_3161', { name: 'civIcon', at: place(428, 465, 0, 0.92) }),
  digits('levelCivs', 438, 453, 42, { size: 15, colour: LANTERN[2] }),
  art(hud.alienSign(), { at: place(486, 466, 0, 0.86) }),
  digits('levelBaddies', 497, 453, 48, { size: 15 }),
  art(gem(0), { at: place(550, 466, 0, 0.7) }),
  digits('levelStars', 557, 453, 26, { size: 15, colour: MINT }),
  art(glyph('cup', GOLD), { at: place(587, 465, 0, 0.62) }),
  digits('levelScore', 595, 453, 60, { size: 15, colour: GOLD }),
  digits('mission', 204, 448, 26, { size: 15, colour: '#b9d6de', align: 'center' }),
  // Orders. Desktops show these buttons in the strip below the battle, phones at the top beside the button RETREAT.
  clip('ungroupArmyButtonStates_3162', { name: 'ungroupButtonStates', ...inStrip(0, hud.ORDERS.ungroup) }),
  clip('groupButtonStates_3167', { name: 'groupButtonStates', ...inStrip(1, hud.ORDERS.group) }),
  clip('forceFireButtonStates_3172', { name: 'forceFireButtonStates', ...inStrip(2, hud.ORDERS.fire) }),
  clip('teleportButton', { name: 'teleport', ...inStrip(3, hud.ORDERS.teleport) }),
  clip(orderName, { name: 'groupArmyMessage', ...inStrip(4, hud.ORDERS.message, 10) }),
  clip('Symbol2896_756'),
  strikes.map(([name, symbolName], i) => clip(symbolName, { name, at: place(130 + i * STRIKE_STEP, -48) })),
  clip('retreat_button_button', { name: 'abort', at: place(5, 5, 0, 0.7) }),
  clip('retreat_button_button', { name: 'abort_mob', at: place(4, 6, 0, 0.84) }),
  // The upper right corner of the screen stays free, because on narrow screens the web page shows its own menu there.
  clip('deploy_button', { name: 'grouping', at: place(527, 4, 0, 0.95) }),
  clip('deploy_button', { name: 'grouping_mob', at: place(158, 4, 0, 1.2) }),
  fixedButton('pauseButton', 38, 38, 608, 4, 1, 0),
  clip('areaClearAnim_3141', { name: 'areaClearMess', at: place(320, 132) }),
  clip(farewells, { name: 'farewells', at: place(8, 84) }),
  clip(hints, { name: 'hint', at: place(320, 367) }),
  clip(wayBack, { name: 'wayBack' }),
  clip('comboAnim_3139', { name: 'comboMessage', at: place(552, 84, 0, 0.86) }),
  clip('autoFollowMessage_3160', { name: 'getCloserMessage', at: place(320, 176) }),
  clip('evacPromtContainer_3155', { name: 'evacPrompt', at: place(320, 150) }),
  clip(spyDetected, { name: 'spyDetectedClip', at: place(320, 220) }),
  clip('airstrikePopup_3183', { name: 'airstrikepopup', at: place(320, 54) }),
  clip(cursor, { name: 'mouseTarget', at: place(-1000, 0) }),
  clip('pleasewait_mess_3190', { name: 'pleaseWaitMessage' }),
  clip('ingamePanel', { name: 'ingamePanel' }),
  clip('optionsPanel_3054'),
];
