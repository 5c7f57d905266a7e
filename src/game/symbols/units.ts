// Frame scripts of the player's units.
import type { DisplayObject } from '../../playerglobal/flash';
import { TURNING_PARTS, UNIT_STATES } from '../general/labels';
import { type Script, type Scripts, sendParent, sound } from './scripts';

/** For each state of a unit, shows the parts that turn with the aim, or hides them. */
function scriptsOf(parts: Readonly<Record<string, string>>): Record<string, Script> {
  const enter =
    (state: string): Script =>
    (unit) => {
      for (const [name, states] of Object.entries(parts)) {
        const part = Reflect.get(unit, name) as DisplayObject | null;
        if (part) part.alpha = Number(states.split(' ').includes(state));
      }
    };
  return Object.fromEntries(Object.keys(UNIT_STATES).map((state) => [state, enter(state)]));
}

export const unitScripts: Scripts = {
  ...Object.fromEntries(Object.entries(TURNING_PARTS).map(([symbol, parts]) => [symbol, scriptsOf(parts)])),
  rocketfighter_fire_872: { 5: sendParent(1) },
  teleporteffect_751: { 1: sound('teleportsound') },
};
