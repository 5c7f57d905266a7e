import { Chance } from '../chance';

/** What a battle comes to hangs on these numbers alone. What is merely seen draws from `chance`. */
export const battleChance = new Chance(1);
