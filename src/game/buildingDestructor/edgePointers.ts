// Arrows at the edge of the view that point to enemies and people off-screen.
import { define, type int } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH, view } from '../battlefield/view';
import { tiles } from '../box2dTiles/tileLists';
import { Cor } from '../general/Cor';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { Trig } from '../general/Trig';
import type { FragileBlock } from './FragileBlock';

/** The largest number of arrows that point to enemies. The same number can point to people. */
const MAX_POINTERS = 3;
/** The smallest y of an arrow, in pixels. The buttons are above it. */
const TOP = 80;

export class ReelPointerArrow {
  readonly pointerClip = make('ReelPointer');
  reelToPointOut: FragileBlock | null = null;
  constructor(look: 'enemy' | 'person') {
    this.pointerClip.gotoAndStop(look);
  }
  update(): void {
    const { pointerClip: arrow, reelToPointOut: target } = this;
    if (!target?.clip || target.destroyed) {
      this.destroy();
      return;
    }
    const x = target.clip.x + Battle.mapContainer.x;
    const y = target.clip.y + Battle.mapContainer.y;
    arrow.rotation = Math.atan2(y - 240, x - 320) * Trig.RADCONVERT;
    const side = Cor.sideMargin;
    arrow.x = Math.min(Math.max(x, -side), VIEWWINDOWWIDTH + side);
    arrow.y = Math.min(Math.max(y, TOP), VIEWWINDOWHEIGHT);
    if (!arrow.parent) screen.battleScreen.gameContainer.addChild(arrow);
  }
  destroy(): void {
    this.pointerClip.parent?.removeChild(this.pointerClip);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ReelPointerArrow', { plain: true });
  }
}

/**
 * The objects off-screen that are nearest to the middle of the view, sorted by their horizontal distance. Arrows point
 * to all but the last one, whose place is only needed for sorting.
 */
const found: (FragileBlock | null)[] = Array.from({ length: MAX_POINTERS + 1 }, () => null);
/** The horizontal distances from the middle of the view to the objects in `found`, in pixels. */
const distances = new Float64Array(found.length);
/**
 * Fills `found` with those off-screen `objects` that are nearest to the middle of the view. Leaves out sleeping enemies.
 */
function findNearest(objects: readonly FragileBlock[]): void {
  const { x, y } = Battle.mapContainer;
  found.fill(null);
  let count = 0;
  for (const object of objects) {
    if (object.destroyed || object.enemy?.isMarked === false) continue;
    const shownX = object.x + x;
    const shownY = object.y + y;
    const isBeside = object.x < view.left || object.x > view.right;
    if (!isBeside && shownY >= 0 && shownY <= VIEWWINDOWHEIGHT) continue;
    const distance = Math.abs(shownX - VIEWWINDOWWIDTH / 2);
    let at = Math.min(count++, MAX_POINTERS);
    for (; at > 0 && distance < distances[at - 1]!; at--) {
      found[at] = found[at - 1]!;
      distances[at] = distances[at - 1]!;
    }
    found[at] = object;
    distances[at] = distance;
  }
}
/** The first `MAX_POINTERS` arrows point to enemies, the others to people. */
const pointers = perBattle(() => ({ arrows: [] as ReelPointerArrow[] }));
/** Makes three arrows point to the objects in `found`. `first` is the index of the first one in `pointers`. */
function point(first: int): void {
  for (let i = 0; i < MAX_POINTERS; i++) {
    const arrow = pointers.arrows[first + i]!;
    arrow.reelToPointOut = found[i] ?? null;
    arrow.update();
  }
}
export function updateBaddiePointers(): void {
  const { arrows } = pointers;
  while (arrows.length < 2 * MAX_POINTERS)
    arrows.push(new ReelPointerArrow(arrows.length < MAX_POINTERS ? 'enemy' : 'person'));
  findNearest(tiles.levelBadUnits);
  point(0);
  findNearest(tiles.civilianObjects);
  point(MAX_POINTERS);
}
export function removeBaddiePointers(): void {
  for (const arrow of pointers.arrows) arrow.destroy();
}
