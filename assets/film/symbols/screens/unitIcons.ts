// The units for hire, with their names, descriptions and icons.
import { UnitConfig } from '../../../../src/game/tables/UnitConfig';
import { art, during, type LayerOptions, type Layers, symbol, text } from '../../format';
import { path } from '../../kit/draw';
import { head } from '../../kit/helmet';
import { EVENING } from '../../kit/palette';
import { SOLDIERS } from '../../kit/soldier';
import { plate } from '../../kit/ui';
import { place } from '../../matrix';
import { moved, portrait } from './common';

/** The types of units for hire, each with the symbol of its picture, and its name and description in the shop. */
export const HIRE = [
  [UnitConfig.RIFLEMEN, 'lazerguy_states_691', 'Rifle', 'quick and exact'],
  [UnitConfig.BAZOOKAMEN, 'bazooka_man_states_758', 'Bazooka', 'breaks steel'],
  [UnitConfig.GRENADEMEN, 'grenade_man_states_785', 'Grenades', 'shocks in a ring'],
  [UnitConfig.SMALLTANK, 'small_tank_states_808', 'Scatter tank', 'three at once'],
  [UnitConfig.HELICOPTER2, 'rocketFighter_states_865', 'Rocket ship', 'rockets, flies'],
  [UnitConfig.JEEP, 'jeep_states_889', 'Buggy', 'fast on wheels'],
  [UnitConfig.JETPACKMEN, 'jetpack_lazerguy_states_920', 'Jetpack', 'flies, fires fast'],
  [UnitConfig.FIRECANNONGUY, 'firecannonguystates_945', 'Flamer', 'burns wood'],
  [UnitConfig.SONICBOOMER, 'sonicbommer_states_999', 'Sound ship', 'blows itself up'],
  [UnitConfig.MECHSUIT, 'mechsuit_states_1019', 'Mech', 'strong, flies'],
] as const;
const faces = HIRE.map(([, state]) => portrait(state, 'idle', 46, 45));
export const models = HIRE.map(([, state]) => portrait(state, 'idle', 92, 46, { most: 1.5 })); // larger ones for the shop
const icons = (name: string, o: LayerOptions = {}, more: Layers = []) =>
  symbol(name, {
    frames: HIRE.length,
    cells: true,
    labels: Object.fromEntries(HIRE.map(([{ icon }], i) => [icon, i + 1])),
    layers: [faces.map((p, i) => moved(p, 0, 0, { on: i + 1, ...o })), more],
  });
icons('uniticons_2637');
// Icons of lost units, tinted like evening light. The sound ship is a drone that blows itself up, so its icon says that
// nobody was on board.
icons(
  'uniticons_memorial_3107',
  { tint: [0.72, 0.74, 0.9] },
  during(
    HIRE.findIndex(([type]) => type === UnitConfig.SONICBOOMER) + 1,
    art(path(plate(-28, 10, 56, 17, 5), EVENING[0], { a: 0.9 })),
    text('No crew', { size: 13, colour: '#c3cdf0', align: 'center', w: 60, at: place(-30, 7) }),
  ),
);
for (const [name, kind] of [
  ['headarmy12AAAAA_2640', 'bazooka'],
  ['headarmy1rifle2AAAAA_2643', 'rifle'],
  ['headarmy1commando_2648', 'jetpack'],
  ['headarmy1commandocopy_2659', 'flamer'],
  ['headarmy1granade2AAAAA_2667', 'grenade'],
] as const)
  symbol(name, { layers: [art(head(SOLDIERS[kind]))] });
