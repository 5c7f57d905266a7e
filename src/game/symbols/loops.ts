// Frame scripts of small looping animations. They start at a random frame, so that equal ones don't move in step.
import { playFromAny, type Scripts, stopOnAny } from './scripts';

export const loopScripts: Scripts = {
  // eyes and lights
  blinkanimnew_1357: { 1: playFromAny(70) },
  eyesarmy12AAAAAdriver_817: { 1: playFromAny(60, 2) },
  eyesarmy1mech_1045: { 1: playFromAny(60, 2) },
  new_space_units_127_705: { 1: playFromAny(60, 2) },
  jungleunits86_1619: { 1: playFromAny(40, 2) },
  jungleunits102_1620: { 1: playFromAny(40, 2) },
  spottedBar_1528: { end: (clip) => clip.gotoAndStop('off') },

  // gems, lava and steam
  coinanim_2175: { 1: stopOnAny(5, 2) },
  gemshineflashanim_2177: { 1: playFromAny(40, 2) },
  bubble1lavaanim_2592: { 1: playFromAny(80, 2) },
  bubble1lavaanimcopy3_2598: { 1: playFromAny(80, 2) },
  bubble1lavaanimcopy2_2597: { 1: stopOnAny(60, 2) },
  steamanimcopy2_2599: { 1: playFromAny(30, 2) },
  tretileset40_2906: { 1: playFromAny(30) },

  /** The pointer ignores this clip. */
  emptyClip_715: {
    1(clip) {
      clip.mouseEnabled = false;
      clip.mouseChildren = false;
    },
  },
};
