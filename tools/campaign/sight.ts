// What the random player sees of the game: the current screen, and what can be touched there.
import { Battle } from '../../src/game/battlefield/battleState';
import { tiles } from '../../src/game/box2dTiles/tileLists';
import { isStarted } from '../../src/game/buildingDestructor/phase';
import { Options } from '../../src/game/game/Options';
import type { Root } from '../../src/game/general/screen';
import { GamePanel } from '../../src/game/panels/GamePanel';
import type { DisplayObject, MovieClip } from '../../src/playerglobal/flash';

/** Returns the screen's name, followed by the names of the panels over it. */
export function screenOf(root: Root): string {
  const { currentLabel, popup } = root;
  const parts: (string | null)[] = [currentLabel];
  if (popup?.currentLabel && popup.currentLabel !== 'off') parts.push(popup.currentLabel);
  if (currentLabel === 'theGame' && !isStarted()) parts.push('introduction');
  if (GamePanel.current?.isOpen) parts.push(GamePanel.current?.panelContent.currentLabel ?? 'panel');
  if (Options.optionsPanelOpen) parts.push('options');
  return parts.join(' ');
}

/** Returns the part of a button that reacts to the pointer. */
export const hitOf = (clip: MovieClip): MovieClip => (clip as { buttonhit?: MovieClip | null }).buttonhit ?? clip;

/** Returns the touchable objects from the bottom to the top. Some may be covered. */
export function touchables(root: Root): DisplayObject[] {
  const found: DisplayObject[] = [];
  const collect = (o: DisplayObject): void => {
    const clip = o as MovieClip;
    if (!o.visible) return;
    if (clip.buttonMode || o.hasEventListener('click')) found.push(hitOf(clip));
    else if (clip.mouseChildren) for (let i = 0; i < clip.numChildren; i++) collect(clip.getChildAt(i)!);
  };
  collect(root);
  // soldiers and the ship have no click listeners: the game finds them by the pointer's position
  const ofBattle = [...tiles.levelUnits.map(({ clip }) => clip), Battle.dropshipGraphic?.clickArea];
  return [...found, ...ofBattle.filter((clip) => clip != null && clip.stage !== null)] as DisplayObject[];
}
/** Returns the object's name for logs. For the hit area of a button, that is the button's name. */
export const nameOf = ({ name, parent }: DisplayObject): string =>
  name === 'buttonhit' ? (parent?.name ?? '') : (name ?? '');
