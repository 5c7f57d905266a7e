// How well a player aims: exactly, or as somebody who learns it from mission to mission.
import { chance } from '../../src/game/chance';

export interface Aim {
  /** How many degrees a shot goes astray at most. */
  readonly error: number;
  /** Frames to see somebody and to begin to fire. */
  readonly reaction: number;
}
export const EXACT: Aim = { error: 0, reaction: 8 };

/** What is left of his clumsiness after each mission. */
const LEFT = 0.9;
/** Ten degrees and a second in the first mission; in the last, four degrees and half a second. */
export function learnt(missions: number): Aim {
  const clumsy = LEFT ** missions;
  return { error: 3 + 7 * clumsy, reaction: Math.round(10 + 14 * clumsy) };
}

/** Where a shot at `to` goes. Small errors are more common than large ones. */
export function astray(from: Place, to: Place, { error }: Aim): Place {
  if (!error) return to;
  const angle = ((chance.random() - chance.random()) * error * Math.PI) / 180;
  const [x, y] = [to.x - from.x, to.y - from.y];
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return { x: from.x + x * cos - y * sin, y: from.y + x * sin + y * cos };
}
interface Place {
  readonly x: number;
  readonly y: number;
}
