// Frame scripts of enemies and captives. They only change pictures: `Enemy` decides when enemies wake and shoot.
import type { MovieClip } from '../../playerglobal/flash';
import { WORM_ATTACK } from '../general/labels';
import { playFromAny, type Script, type Scripts, sendParent, sound } from './scripts';

/**
 * Shared by five clips. Four run it at their end, but `whiterifleman_turn_1875` runs it on its
 * first frame.
 */
const wakes = sendParent('normal');
type Jaws = MovieClip & { attacking: boolean };
/**
 * Makes a script that sets the flag on the clip whose timeline runs it. `bigwormattack_2247` sets
 * it at `WORM_ATTACK.shoots` and clears it on frame 78 and at the end, so the flag doesn't stay
 * true once the animation has played through.
 */
const attacks =
  (attacking: boolean): Script =>
  (jaws: Jaws) => {
    jaws.attacking = attacking;
  };
const bites = sound('wormattacksound');
/**
 * One object serves all twelve clips of rescued captives, so a change of frame or sound here
 * affects every one of them.
 */
const teleports = { 6: sound('teleportsound') };

/**
 * The outer keys name clips. The inner keys say when a script runs: on a frame number or at 'end'.
 */
export const creatureScripts: Scripts = {
  popupbaddie1_down_1909: { end: wakes },
  cheepcheepflamecopy_1930: { end: wakes },
  whiterifleman_turn_1875: { 1: wakes },
  bigplantwakeup_2192: { end: wakes },
  bigwormwaiting_2229: { end: wakes },
  bigwormattack_2247: {
    78: attacks(false),
    [WORM_ATTACK.shoots]: attacks(true),
    89: bites,
    102: bites,
    109: bites,
    end: attacks(false),
  },
  jungleunits107_2752: { 1: playFromAny(6, 2), 10: playFromAny(5, 11) },

  // captives who have been rescued and teleport away
  doubleplantprison50_2425: teleports,
  doubleplantprisons94_2461: teleports,
  doubleplantprison50fgfgcopy_2479: teleports,
  doubleplantprisonasasa50copy_2495: teleports,
  headsuckervinesaved_2299: teleports,
  headsuckervinesavedcopy_2332: teleports,
  headsuckervinesavedcopy12_2342: teleports,
  headsuckervinesavedcopytyhthty_2382: teleports,
  headsuckervinesavedfvfvfcopy_2362: teleports,
  headsuckervinesavedfvfvfcopydf2_2372: teleports,
  headsuckervinesavedfvfvfrtyrcopy_2352: teleports,
  headsuckervinesavedfvfvfcopioiy_2392: teleports,
};
