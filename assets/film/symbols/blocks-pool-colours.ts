import { BlockConfig } from '../../../src/game/tables/BlockConfig';
import type { Ramp } from '../kit/draw';
import { LAGOON, LANTERN, SIGNAL, VENOM } from '../kit/palette';

export type Pool = 'lava' | 'slime' | 'goo' | 'mire' | 'mud' | 'water';
export const POOL: Readonly<Record<Pool, Ramp>> = {
  lava: ['#8f1d2c', SIGNAL[1], LANTERN[2]],
  slime: ['#29503a', '#5c9a3a', '#b9e04e'],
  goo: [VENOM[0], '#8b35a4', VENOM[2]],
  mire: ['#1d4a58', '#2f8478', '#8fe0b4'],
  mud: ['#4a2c3a', '#8a5844', '#d39a66'],
  water: LAGOON,
};
/** Returns the y of a pool's surface, relative to the centre of its tile. */
export const levelOf = (pool: Pool): number =>
  BlockConfig.SOLID_IDS.find(({ look }) => look === `${pool} T`)?.type.outline[1] as number;
