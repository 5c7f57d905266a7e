// Shows and hides the movable parts of units. Head, arms and weapon are separate clips, which turn in the direction of
// the aim. In states without these parts, the whole unit is a single picture.
import type { DisplayObject } from '../../playerglobal/flash';
import { UNIT_STATES } from './labels';
import { addScripts, type Script } from './symbols';

const { idle, move, fire, aiming, die, teleport } = UNIT_STATES;
const STATES = [idle, move, fire, aiming, die, teleport];

/**
 * Returns the frame scripts of a unit. Each part has a string with a character for each of `STATES`. 1: visible, 0: hidden,
 * -: unchanged.
 */
function shows(parts: Readonly<Record<string, string>>): Record<number, Script> {
  const rows = Object.entries(parts);
  const enter =
    (state: number): Script =>
    (clip) => {
      for (const [name, letters] of rows) {
        const part = Reflect.get(clip, name) as DisplayObject | null;
        if (part && letters[state] !== '-') part.alpha = Number(letters[state]);
      }
    };
  const count = rows[0]?.[1].length;
  return Object.fromEntries(STATES.slice(0, count).map((frame, state) => [frame, enter(state)]));
}
const gunner = (letters: string): ReturnType<typeof shows> =>
  shows({ head: letters, gun: letters, gunarm: letters, backarm: letters });

addScripts('Skarnhold_comp_fla', {
  rifleMan_states_1353: gunner('00110'),
  lazerguy_states_691: gunner('00110'),
  jetpack_lazerguy_states_920: gunner('00110'),
  firecannonguystates_945: gunner('00110'),
  commando_states_1452: gunner('01110'),
  general_states_1477: gunner('01110'),
  bazooka_man_states_758: shows({ head: '0001-', bazooka: '00010' }),
  grenade_man_states_785: shows({ head: '00010', bazooka: '00110' }),
  molotov_guy_1552: shows({ head2: '000100', bazooka: '001100' }),
  artillery_states_1420: shows({ bazooka: '00010' }),
  small_tank_states_808: shows({ bazooka: '0011-' }),
  helicopter_states_1388: shows({ choppa: '01110' }),
  rocket_choppa_states_1418: shows({ choppa: '01110' }),
  rocketFighter_states_865: shows({ choppa: '0111-' }),
  redCross_chopper_3491: shows({ choppa: '0' }),
});
