import { Chance } from '../chance';

/** The random numbers that affect the course of a battle. Purely visual effects use `chance`, so that they don't change these. */
export const battleChance = new Chance(1);
