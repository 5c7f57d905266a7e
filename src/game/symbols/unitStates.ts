// Shows the parts of units that turn with the aim, or hides them, when a unit enters another state.
import type { DisplayObject } from '../../playerglobal/flash';
import { TURNING_PARTS, UNIT_STATES } from '../general/labels';
import { addScripts, type Script } from './symbols';

for (const [symbol, parts] of Object.entries(TURNING_PARTS)) {
  const rows = Object.entries(parts).map(([name, states]) => [name, states.split(' ')] as const);
  const enter =
    (state: string): Script =>
    (unit) => {
      for (const [name, states] of rows) {
        const part = Reflect.get(unit, name) as DisplayObject | null;
        if (part) part.alpha = Number(states.includes(state));
      }
    };
  const scripts = Object.keys(UNIT_STATES).map((state) => [state, enter(state)]);
  addScripts('Skarnhold_comp_fla', { [symbol]: Object.fromEntries(scripts) });
}
