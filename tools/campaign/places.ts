// Finds the game's objects on the page.
import type { Root } from '../../src/game/general/screen';
import type { Torvane4Skarnhold } from '../../src/game/Torvane4Skarnhold';
import type { DisplayObject, MovieClip } from '../../src/playerglobal/flash';
import { current } from '../../src/playerglobal/native/now';

export type Place = { x: number; y: number };

const stageOf = (): MovieClip => current.stage as unknown as MovieClip;
export function root(): Root {
  const { game } = stageOf().getChildAt(0) as unknown as Torvane4Skarnhold;
  return ((game as MovieClip).getChildAt(0) as unknown as { content: Root }).content;
}
export const hasBegun = (): boolean => Boolean(current.stage?.numChildren && root());
/** Returns the centre of a clip in CSS pixels, which is also the unit of the stage, whatever the pixel ratio is. */
export function middleOf(clip: DisplayObject): Place {
  const { x, y, width, height } = clip.getBounds(stageOf());
  return { x: x + width / 2, y: y + height / 2 };
}
