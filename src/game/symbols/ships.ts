// Frame scripts of the drop ship and of the airlift.
import type { DisplayObject, MovieClip } from '../../playerglobal/flash';
import { addSmokeUp } from '../buildingDestructor/effects';
import { chance } from '../general/chance';
import { removeSelf, sound } from './scripts';
import { addScripts, type Script } from './symbols';

type Ship = MovieClip & { readonly steam1: DisplayObject; readonly steam2: DisplayObject };
/** Adds smoke at both vents of the ship, at slightly random positions. */
const puff: Script = ({ x, y, steam1, steam2 }: Ship) => {
  for (const vent of [steam1, steam2]) addSmokeUp(x + vent.x + chance.below(5), y + vent.y + chance.below(5));
};
const PUFFS = [...Array.from({ length: 15 }, (_, i) => 25 + i), 41, 42, 43, 45, 46, 48, 50];

addScripts('', {
  DropShip: {
    2: sound('dropshipland'),
    ...Object.fromEntries(PUFFS.map((frame) => [frame, puff])),
    40(ship: Ship) {
      puff(ship);
      sound('dropshiplanded')(ship);
    },
  },
  AirliftAnim: { 67: removeSelf },
});
addScripts('Skarnhold_comp_fla', {
  // the helicopter of the airlift is an unarmed one
  redCross_chopper_3491: {
    1({ choppa }: MovieClip & { readonly choppa: DisplayObject }) {
      choppa.alpha = 0;
    },
  },
});
