// Where things of the game stand on the page.
import type { MainTimeline } from '../../src/game/symbols/MainTimeline';
import type { Torvane4Skarnhold } from '../../src/game/Torvane4Skarnhold';
import type { DisplayObject, MovieClip } from '../../src/playerglobal/flash';
import { current } from '../../src/playerglobal/native/now';

export type Place = { x: number; y: number };

export const stageOf = (): MovieClip => current.stage as unknown as MovieClip;
export function root(): MainTimeline {
  const { game } = stageOf().getChildAt(0) as unknown as Torvane4Skarnhold;
  return ((game as MovieClip).getChildAt(0) as unknown as { content: MainTimeline }).content;
}
export const hasBegun = (): boolean => Boolean(current.stage?.numChildren && root());
/** From pixels of the stage to those of the page. */
export const onPage = ({ x, y }: Place): Place => ({ x: x / devicePixelRatio, y: y / devicePixelRatio });
export function middleOf(clip: DisplayObject): Place {
  const { x, y, width, height } = clip.getBounds(stageOf());
  return onPage({ x: x + width / 2, y: y + height / 2 });
}
/** The part of a button that takes the pointer. */
export const hitOf = (clip: MovieClip): MovieClip => (clip as { buttonhit?: MovieClip | null }).buttonhit ?? clip;
