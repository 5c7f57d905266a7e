// Frame scripts of the drop ship and of the airlift.
import type { Clips } from 'film-clips';
import { addSmokeUp } from '../battlefield/effects';
import { chance } from '../general/chance';
import { removeSelf, type Scripts, sound } from './scripts';

type Ship = Clips['DropShip'];
/** Adds smoke at both vents of the ship, at slightly random positions. */
const puff = ({ x, y, steam1, steam2 }: Ship): void => {
  for (const vent of [steam1, steam2]) addSmokeUp(x + vent.x + chance.below(5), y + vent.y + chance.below(5));
};
const PUFFS = [...Array.from({ length: 15 }, (_, i) => 25 + i), 41, 42, 43, 45, 46, 48, 50];

export const shipScripts: Scripts = {
  DropShip: {
    2: sound('dropshipland'),
    ...Object.fromEntries(PUFFS.map((frame) => [frame, puff])),
    40(ship) {
      puff(ship);
      sound('dropshiplanded')(ship);
    },
  },
  AirliftAnim: { end: removeSelf },
  // the helicopter of the airlift is an unarmed one
  redCross_chopper_3491: {
    1({ choppa }) {
      choppa.alpha = 0;
    },
  },
};
