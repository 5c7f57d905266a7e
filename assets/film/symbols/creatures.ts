// The objects of a battle's map: aliens, nests, bosses, captives, gems and props. The symbol AllFragileBlocks has a
// frame for each object id. All are drawn facing right; AllFragileBlocks mirrors those that face left.

import { FragileBlockConfig } from '../../../src/game/tables/FragileBlockConfig';
import { art, clip, point, sprite, symbol, zone } from '../format';
import { closed, INK, path, rect } from '../kit/draw';
import { cells } from '../makers';
import { type Matrix, place } from '../matrix';
import './creatures/walkers';
import './creatures/flyers';
import './creatures/snappers';
import './creatures/crawlers';
import './creatures/nests';
import './creatures/trumpeter';
import './creatures/eggs';
import './creatures/maw';
import './creatures/worm';
import './creatures/spire';
import './creatures/gem';
import { PROPS } from './creatures/props';
import './creatures/captives';
import './creatures/hints';

/**
 * A health bar. It is drawn upright, because the battle changes the height of `fill`. AllFragileBlocks turns it by 90
 * degrees, so that it lies above the creature's head.
 */
const health = sprite({
  layers: [
    art([path(rect(-3.6, -35, 7.2, 36, 2.4), INK), path(rect(-1.8, -33, 3.6, 32, 1), '#4a3a5e')]),
    art(
      [
        path(closed('-1.8 0, 1.8 0, 1.8 -32, -1.8 -32'), '#7fe04f'),
        path(closed('-1.8 0, -0.6 0, -0.6 -32, -1.8 -32'), '#d4ff9a'),
      ],
      {
        name: 'fill',
        at: place(0, -1),
      },
    ),
  ],
});
type Zone = readonly [x: number, y: number, width: number, height: number];
/** How a type of object looks if it faces right. Positions are relative to the object's origin. */
interface ObjectLook {
  /** The clip with the object's states. If there are several, each object id of the type has its own. */
  states: string | readonly string[];
  /** The distance between the health bar and the origin. */
  height?: number;
  /** Large creatures have a large health bar. */
  isLarge?: boolean;
  /** The x of the health bar's centre. */
  barX?: number;
  /** The point from which the enemy aims. */
  gun?: readonly [x: number, y: number];
  /** The area where hits do damage, if the clip with the states has none. */
  weakSpot?: Zone;
  /** The hint that shows players where to hit the enemy: its symbol and position. */
  tip?: readonly [symbol: string, x: number, y: number];
  /** The position of a captive's speech bubble. */
  speech?: Matrix;
}
const flyer = { height: 46, gun: [1, 11] } as const;
// Snappers only aim upwards, so their point is low. From a higher one, they would never fire at soldiers close by.
const snapper = { height: 34, gun: [1, 5] } as const;
const crawler = { height: 22, gun: [0, 4] } as const;
const nest = { height: 34, gun: [-12, 0], tip: ['nestTip_2008', -13, 5] } as const;
const stalker = { height: 48, gun: [1, -6] } as const;
const EGG: Zone = [-92, -130, 118, 104];
const COIL: Zone = [-56, -116, 112, 100];
const egg = { height: 158, isLarge: true, gun: [0, -70], weakSpot: EGG, tip: ['nestTip2copy_2115', 0, -68] } as const;
/**
 * The look of each type of object, by the type's name in the battle's `FragileBlockConfig`. Types that only differ in
 * the direction share an entry, whose name lacks their last letter, L or R.
 */
const OBJECTS: Readonly<Record<string, ObjectLook>> = {
  FLYINGBUG1: { states: 'flyingAlien1_1827', ...flyer },
  FLYINGBUG2: { states: 'flyingAlien2_1878', ...flyer },
  FLYINGBUG3: { states: 'flyingAlien3_1893', ...flyer },
  POPUPBADDIE: { states: 'popupBaddie1_1908', ...snapper },
  POPUPBADDIE2: { states: 'popupBaddie2_1929', ...snapper },
  SCUTTLEBADDIE1: { states: 'scuttlebugbaddieR_1947', ...crawler },
  SCUTTLEBADDIE2: { states: 'scuttlebugbaddie2R_1963', ...crawler },
  BUGNEST1: { states: 'spawner1_1975', ...nest },
  BUGNEST2: { states: 'spawner2_2010', ...nest },
  STANDARDALIEN: { states: 'standardalien1_2042', ...stalker },
  STANDARDALIEN2: { states: 'standardalien2_2049', ...stalker },
  STANDARDALIEN3: { states: 'standardalien3_2056', ...stalker },
  PLANTALIEN1: { states: 'plantalien1_2063', height: 42, gun: [0, -13] },
  EGGNEST1: { states: 'teslaegg_2077', ...egg },
  EGGNEST2: { states: 'teslaeggcopy_2117', ...egg },
  EGGNEST3: { states: 'teslaeggcopy2_2149', ...egg },
  BIGPLANT: {
    states: 'plantalien_big_2191',
    height: 148,
    isLarge: true,
    gun: [-6, -80],
    tip: ['nestTip2_2226', 30, -82],
  },
  BOSSWORM: {
    states: 'bigWormBaddie_2228',
    height: 196,
    isLarge: true,
    barX: -60,
    tip: ['nestTip2_2226', 84, -106],
  },
  BOSSTESLA: {
    states: 'teslaboss_2256',
    height: 196,
    isLarge: true,
    weakSpot: COIL,
    tip: ['nestTip2_2226', 0, -62],
  },
  STAR: { states: 'coinTilecopy_2174' },
  OILBARREL: { states: 'oilBarrel_outer_2275' },
  CIVILIANS: {
    states: [
      'peepal1_2278',
      'peepal2_2325',
      'peepal3_2335',
      'peepal7_2345',
      'peepal5_2355',
      'peepal6_2365',
      'peepal4_2375',
      'peepal8_2385',
    ],
    speech: place(13, -24),
  },
  BIGCIVILIANS: {
    states: [
      'doubleplantprison51_2395',
      'doubleplantprisons95_2432',
      'doubleplantprison51dfgdfcopy_2468',
      'doubleplantprison51cosasapy_2484',
    ],
    speech: place(14, -62),
  },
  DUMMYBADDIE: { states: PROPS },
};
/** The looks of the objects by id, as the frames show them. `side` is -1 if the picture must be mirrored. */
const objects = FragileBlockConfig.ALLFRAGILEBLOCKS.map((type, i, all) => {
  const [name = ''] = Object.entries(FragileBlockConfig).find(([, value]) => value === type) ?? [];
  const look = OBJECTS[name] ?? OBJECTS[name.slice(0, -1)];
  if (!look) throw new Error(`The object type ${name} has no entry in OBJECTS`);
  const clips = [look.states].flat();
  const states = clips[i - all.indexOf(type)] ?? clips[0] ?? '';
  return { ...look, states, type, side: type.direction };
});
symbol('AllFragileBlocks', {
  frames: objects.length,
  cells: true,
  layers: [
    objects.map(({ states, side }, i) => clip(states, { name: 'unitstate', on: i + 1, at: place(0, 0, 0, side, 1) })),
    { ...point('aimPoint', 0, 0), ...cells(objects, ({ gun, side }) => gun && place(gun[0] * side, gun[1])) },
    [EGG, COIL].map((area) =>
      zone('vulnerableArea', ...area, {
        on: cells(objects, ({ weakSpot }) => (weakSpot === area ? place(0, 0) : undefined)).on,
      }),
    ),
    clip(health, {
      name: 'healthbar',
      ...cells(objects, ({ height, isLarge, barX = 0 }) => {
        const scale = isLarge ? 2 : 1;
        return height ? place(-17 * scale + barX, -height, 90, scale) : undefined;
      }),
    }),
    clip('exclaim_fade_1876', {
      name: 'exclaimMark',
      ...cells(objects, ({ height = 0, type }) => (type.noticesShots ? place(0, -height - 4) : undefined)),
    }),
    ['nestTip_2008', 'nestTip2copy_2115', 'nestTip2_2226'].map((hint) =>
      clip(hint, {
        name: 'tip',
        ...cells(objects, ({ tip: [symbol, x, y] = ['', 0, 0], side }) =>
          symbol === hint ? place(x * side, y, 0, side, 1) : undefined,
        ),
      }),
    ),
    clip('helpBubbles_2302', { name: 'speech', ...cells(objects, ({ speech }) => speech) }),
  ],
});
