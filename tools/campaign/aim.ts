// How well the scripted player aims: perfectly, or like someone who improves with each mission.
import { Chance } from '../../src/game/general/chance';

/** The player's random numbers. They don't depend on how many the game's effects use. */
export const luck = new Chance(1);

export interface Aim {
  /** The largest deviation of a shot, in degrees. */
  readonly error: number;
  /** Frames from seeing an enemy to the first shot. */
  readonly reaction: number;
}
export const EXACT: Aim = { error: 0, reaction: 8 };

/** After each mission, the player's clumsiness is multiplied by this. */
const IMPROVEMENT = 0.9;
/**
 * Returns how well the player aims after a number of missions. At first, shots are up to ten degrees off, and the first
 * shot at an enemy takes a second; in the last mission, it is four degrees and half a second.
 */
export function aimAfter(missions: number): Aim {
  const clumsy = IMPROVEMENT ** missions;
  return { error: 3 + 7 * clumsy, reaction: Math.round(10 + 14 * clumsy) };
}

/** Returns where the player really aims if he wants to hit `to`. Small errors are more common than large ones. */
export function withAimError(from: Place, to: Place, { error }: Aim): Place {
  if (!error) return to;
  const angle = ((luck.random() - luck.random()) * error * Math.PI) / 180;
  const [x, y] = [to.x - from.x, to.y - from.y];
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return { x: from.x + x * cos - y * sin, y: from.y + x * sin + y * cos };
}
interface Place {
  readonly x: number;
  readonly y: number;
}
