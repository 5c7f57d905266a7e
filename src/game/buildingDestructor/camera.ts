// Moves the camera. It has no object of its own: the clip of the whole map, `Battle.mapContainer`, moves instead.
import type { int } from '../../kernel/asc';
import type { DisplayObject } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from '../battlefield/view';
import { Cor } from '../general/Cor';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import { Trig } from '../general/Trig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { pointer, press, stickAim } from './input';
import { currentPhase } from './phase';
import { selection } from './selection';

/** Pixels that the view scrolls in a frame. */
const STEP = 10;
/** The camera shifts from the selected unit towards the pointer: by a third of their distance, but at most this far. */
const LOOK_AHEAD = 150;
/** When a battle begins, the ground at the drop ship is at most this many pixels below the top of the view. */
const GROUND_IN_VIEW = 410;
/** The camera has reached its target when it moves by less than this in a frame, in pixels. */
const ARRIVED = 20;
/**
 * The pointer scrolls the view if it is within `width` pixels of an edge. Close to an edge it is in both bands, so the
 * view scrolls twice as fast. At the upper edge, a band ends at the x `upperEnd`, because buttons follow.
 */
const OUTER_BAND = { width: 30, upperEnd: 530 };
const BANDS = [OUTER_BAND, { width: 10, upperEnd: 570 }];
type Band = typeof OUTER_BAND;
/** The x where the bands at the lower edge begin, beside the buttons for orders. */
const LOWER_START = 125;

const state = perBattle(() => ({
  /**
   * What the camera does while a unit is selected. `follow`: it follows the unit. `approach`: the same, but the pointer
   * doesn't scroll the view until the camera has reached the unit. `stay`: the player has scrolled the view away.
   */
  mode: 'follow' as 'follow' | 'approach' | 'stay',
  /**
   * What the camera does while no unit is selected: after `delay` frames, it moves to `unit` or, if that is null, to the
   * drop ship. Null: it stays.
   */
  search: null as { readonly unit: ArmyUnitInPlay | null; readonly delay: int } | null,
  /** True if the player has steered or selected a unit in this frame. The pointer then doesn't scroll the view. */
  steered: false,
  /** Moves the view with the pointer. Called once a frame while the player drags the view; null at other times. */
  drag: null as (() => void) | null,
}));
/** What the camera does at the moment. Only the functions of this file change it. */
export const camera: Readonly<typeof state> = state;
export function setSteered(steered: boolean): void {
  state.steered = steered;
}
/** Makes the camera follow the selected unit again after the player has scrolled the view away. */
export function follow(): void {
  if (state.mode === 'stay') state.mode = 'follow';
}
/** Prevents the pointer from scrolling the view until the camera has reached the unit that it follows. */
export function approach(): void {
  if (state.mode === 'follow') state.mode = 'approach';
}
/** Makes the camera move to a unit or, if that is null, to the drop ship after `delay` frames. */
export function seek(unit: ArmyUnitInPlay | null, delay: int): void {
  state.search = { unit, delay };
}
/** Called when a unit is selected or moves, and when the player scrolls the view. */
export function stopSeeking(): void {
  state.search = null;
}

/**
 * Scrolls the view: moves the map's clip to a position, but keeps the view within the map. A map that is smaller than
 * the view is aligned to the right and the bottom.
 */
export function moveView(x: number, y: number): void {
  const { mapContainer, MAPPIXELWIDTH, MAPPIXELHEIGHT } = Battle;
  const margin = Cor.sideMargin;
  mapContainer.x = Math.floor(Math.max(Math.min(x, -margin), VIEWWINDOWWIDTH + margin - MAPPIXELWIDTH));
  mapContainer.y = Math.floor(Math.max(Math.min(y, 0), VIEWWINDOWHEIGHT - MAPPIXELHEIGHT));
}
/** Scrolls the view down to the ground at the drop ship. */
export function showGround(): void {
  Battle.mapContainer.y = -Math.max(Battle.groundLevelY - GROUND_IN_VIEW, 0);
}

/**
 * Returns how far the camera shifts in the direction in which the unit aims, so that the sticks at both sides of the
 * screen don't cover the target. In pixels; negative: to the left.
 */
const lookAheadOnPhones = (): number =>
  selection.unit ? 2 * LOOK_AHEAD * Math.sin(stickAim.angle / Trig.RADCONVERT) : 0;
/** Moves the camera a quarter of the way towards a clip on the map. */
export function focusOnClip({ x, y }: DisplayObject): void {
  if (currentPhase() === 'confirming') return;
  const { mapContainer } = Battle;
  const { x: fromX, y: fromY } = mapContainer;
  const ahead = Partner.isMobile ? lookAheadOnPhones() : (pointer.x - fromX - x) / 3;
  const seenX = x + fromX + Math.max(-LOOK_AHEAD, Math.min(LOOK_AHEAD, ahead));
  const seenY = y + fromY;
  const nextX = fromX - Math.floor(seenX - VIEWWINDOWWIDTH / 2) / 4;
  const nextY = fromY - Math.floor(seenY - VIEWWINDOWHEIGHT / 2) / 4;
  moveView(nextX, nextY);
  const hasArrived = Math.abs(mapContainer.x - fromX) < ARRIVED && Math.abs(mapContainer.y - fromY) < ARRIVED;
  if (hasArrived && state.mode === 'approach') state.mode = 'follow';
}
/** Scrolls the view to the left (1) or to the right (-1). 0 has no effect. */
export function scrollH(direction: int): void {
  moveBy(STEP * direction, 0);
}
/** Scrolls the view up (1) or down (-1). 0 has no effect. */
export function scrollV(direction: int): void {
  moveBy(0, STEP * direction);
}
/** Called when the size of the stage has changed. Keeps the view within its new limits. */
export function onResize(): void {
  moveView(Battle.mapContainer.x, Battle.mapContainer.y);
}

/** Returns 1 if the pointer is in the band at the left edge of the view, -1 for the right edge, and 0 elsewhere. */
function horizontalScrollAt({ width }: Band): int {
  const { x, y } = pointer;
  const margin = Cor.sideMargin;
  if (y <= OUTER_BAND.width || y >= VIEWWINDOWHEIGHT) return 0;
  if (x > -margin && x < width - margin) return 1;
  return x > VIEWWINDOWWIDTH + margin - width ? -1 : 0;
}
/** Returns 1 if the pointer is in the band at the upper edge of the view, -1 for the lower edge, and 0 elsewhere. */
function verticalScrollAt({ width, upperEnd }: Band): int {
  const { x, y } = pointer;
  if (y > 0 && y < width && x < upperEnd) return 1;
  return y > VIEWWINDOWHEIGHT - width && y <= VIEWWINDOWHEIGHT && x > LOWER_START ? -1 : 0;
}
/**
 * Moves the view while the player drags it. Otherwise scrolls it if a mouse points at an edge of the view, or if a
 * finger is held there.
 */
export function scrollByPointer(): void {
  if (!press.isDown || state.steered) state.drag = null;
  if (state.drag) {
    state.drag();
    return;
  }
  if ((Partner.isMobile && !press.isDown) || currentPhase() !== 'running' || state.steered) return;
  if (Battle.overSpecialButton || state.mode === 'approach') return;
  for (const band of BANDS) {
    scrollV(verticalScrollAt(band));
    scrollH(horizontalScrollAt(band));
  }
}

/** Starts to drag the view, unless the pointer is near an edge, where it scrolls the view instead. */
export function startViewDrag(): void {
  if (BANDS.some((band) => verticalScrollAt(band) || horizontalScrollAt(band))) return;
  let { x, y } = pointer;
  state.drag = () => {
    moveBy(pointer.x - x, pointer.y - y);
    ({ x, y } = pointer);
  };
}
/**
 * Starts to move the view with the pointer on the mini map. `findPlace` returns the point of the level that the mini
 * map shows under the pointer.
 */
export function startMiniMapDrag(findPlace: () => { readonly x: number; readonly y: number }): void {
  state.drag = () => {
    const { x, y } = findPlace();
    moveBy(VIEWWINDOWWIDTH / 2 - x - Battle.mapContainer.x, VIEWWINDOWHEIGHT / 2 - y - Battle.mapContainer.y);
  };
  state.drag();
}
function moveBy(x: number, y: number): void {
  if (!x && !y) return;
  moveView(Battle.mapContainer.x + x, Battle.mapContainer.y + y);
  state.mode = 'stay';
  stopSeeking();
}
