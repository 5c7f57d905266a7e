// What a player by chance sees of the game: which screen, and what can be touched there.
import { BuildingDestructorMain as Battle } from '../../src/game/buildingDestructor/BuildingDestructorMain';
import { Main } from '../../src/game/game/Main';
import { Options } from '../../src/game/game/Options';
import { GamePanel } from '../../src/game/panels/GamePanel';
import type { MainTimeline } from '../../src/game/symbols/MainTimeline';
import type { DisplayObject, MovieClip } from '../../src/playerglobal/flash';

/** With what lies over it. */
export function screenOf({ currentLabel, popup, pleaseWaitMessage }: MainTimeline): string {
  const parts = [currentLabel];
  if (popup?.currentLabel && popup.currentLabel !== 'off') parts.push(popup.currentLabel);
  if (currentLabel === 'theGame' && (pleaseWaitMessage?.currentFrame ?? 0) <= 1) parts.push('introduction');
  if (GamePanel.panelOpen) parts.push(Main.inGamePanel?.panelContent.currentLabel ?? 'panel');
  if (Options.optionsPanelOpen) parts.push('options');
  return parts.join(' ');
}

/** The part of a button that takes the pointer. */
export const hitOf = (clip: MovieClip): MovieClip => (clip as { buttonhit?: MovieClip | null }).buttonhit ?? clip;

/** From the bottom up; some may be covered. */
export function touchables(root: MainTimeline): DisplayObject[] {
  const found: DisplayObject[] = [];
  const collect = (o: DisplayObject): void => {
    const clip = o as MovieClip;
    if (!o.visible) return;
    if (clip.buttonMode || o.hasEventListener('click')) found.push(hitOf(clip));
    else if (clip.mouseChildren)
      for (let i = 0; i < clip.numChildren; i++) collect(clip.getChildAt(i) as DisplayObject);
  };
  collect(root);
  // soldiers and the ship hear presses by their place
  const ofBattle = [...Battle.levelUnits.map(({ clip }) => clip), Battle.dropshipGraphic?.clickArea];
  return [...found, ...ofBattle.filter((clip) => clip != null && clip.stage !== null)] as DisplayObject[];
}
/** The button that it belongs to, in logs. */
export const nameOf = ({ name, parent }: DisplayObject): string =>
  name === 'buttonhit' ? (parent?.name ?? '') : (name ?? '');
