import { Chance } from '../general/chance';

/**
 * Random numbers that decide the course of a battle. Visual effects use another generator, `chance`, so that a battle
 * with the same seed runs the same way with or without them.
 */
export const battleChance = new Chance(1);
