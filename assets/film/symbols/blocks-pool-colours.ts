import { around, type Ramp } from '../kit/draw';
import { LAGOON, LANTERN, SIGNAL, VENOM } from '../kit/palette';
import { BODY } from './blocks-table';

export type Pool = 'lava' | 'slime' | 'goo' | 'mire' | 'mud' | 'water';
export const POOL: Readonly<Record<Pool, Ramp>> = {
  lava: ['#8f1d2c', SIGNAL[1], LANTERN[2]],
  slime: ['#29503a', '#5c9a3a', '#b9e04e'],
  goo: [VENOM[0], '#8b35a4', VENOM[2]],
  mire: ['#1d4a58', '#2f8478', '#8fe0b4'],
  mud: ['#4a2c3a', '#8a5844', '#d39a66'],
  water: LAGOON,
};
/** The name of each pool's block in `BODY`, which has the outlines of all blocks. */
const KINDS = {
  lava: 'LAVAMIDBLOCK',
  slime: 'SWAMPMIDBLOCK',
  goo: 'SWAMPMIDBLOCK2',
  mire: 'SWAMPMIDBLOCK3',
  mud: 'SWAMPMIDBLOCK4',
  water: 'WATERBLOCK',
} as const;
/** Returns the y of a pool's surface, relative to the centre of its tile. */
export const levelOf = (pool: Pool): number => around(around(BODY[KINDS[pool]] ?? [], 0), 1);
