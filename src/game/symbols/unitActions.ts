// Frame scripts of the player's units.
import { sendParent, sound } from './scripts';
import { addScripts } from './symbols';

addScripts('Skarnhold_comp_fla', {
  rocketfighter_fire_872: { 5: sendParent(1) },
  teleporteffect_751: { 1: sound('teleportsound') },
});
