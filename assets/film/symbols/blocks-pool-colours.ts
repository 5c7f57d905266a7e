import { LAGOON, LANTERN, SIGNAL, VENOM } from '../kit/palette';
/** Pools: [deep, body, light]. */
export const POOL = {
  lava: ['#8f1d2c', SIGNAL[1], LANTERN[2]],
  slime: ['#29503a', '#5c9a3a', '#b9e04e'],
  goo: [VENOM[0], '#8b35a4', VENOM[2]],
  mire: ['#1d4a58', '#2f8478', '#8fe0b4'],
  mud: ['#4a2c3a', '#8a5844', '#d39a66'],
  water: LAGOON,
};
