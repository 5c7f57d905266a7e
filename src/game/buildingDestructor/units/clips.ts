// The clips of the player's units. Their children have their names in assets/film/symbols/units.ts.
import type { Clips } from 'film-clips';

/** One of the player's units as drawn in battle. Its frame number is the unit type. */
export type UnitClip = Clips['AllUnitsClip'];
/** Shows a unit in one of its states. Parts that a unit type doesn't have are null. */
export type StateClip = UnitClip['unitState'];
/** Labels of a unit's state clip. */
export type State = 'idle' | 'move' | 'aiming' | 'fire' | 'jump' | 'die' | 'shock' | 'teleport';
