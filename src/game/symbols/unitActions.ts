// What the clips of the player's units do by themselves: actions end, and the unit stands again.
import type { MovieClip } from '../../playerglobal/flash';
import { sendParent, sound } from './scripts';
import { addScripts, type Script } from './symbols';

const stop: Script = (clip) => clip.stop();
const standAgain = sendParent('idle');
const end: Script = (clip: MovieClip) => {
  clip.stop();
  standAgain(clip);
};

addScripts('Skarnhold_comp_fla', {
  mechsuitjump_1126: { 3: stop, 15: stop, 27: end },
  mechsuitstandfight_1058: { 32: end, 51: end, 140: end, 154: stop, 177: end },
  rocketfighter_fire_872: { 5: sendParent(1), 13: stop },
  teleporteffect_751: { 1: sound('teleportsound'), 25: stop },
});
