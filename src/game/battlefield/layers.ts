// The numbers of the layers of a level's map.

/** The layer of the walls and plants behind the units. */
export const BACK = 0;
/** The layer of the ground and of everything else on which units stand or into which they run. */
export const SOLID = 1;
/** The layer of the enemies, people and things. */
export const OBJECTS = 2;
/** The layer of the plants, signs and walls in front of the units. */
export const FRONT = 6;
