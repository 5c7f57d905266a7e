// Frame scripts that end the animations of the player's units.
import { sendParent, sound } from './scripts';
import { addScripts } from './symbols';

const standAgain = sendParent('idle');

addScripts('Skarnhold_comp_fla', {
  mechsuitjump_1126: { 27: standAgain },
  mechsuitstandfight_1058: { 32: standAgain, 51: standAgain, 140: standAgain, 177: standAgain },
  rocketfighter_fire_872: { 5: sendParent(1) },
  teleporteffect_751: { 1: sound('teleportsound') },
});
