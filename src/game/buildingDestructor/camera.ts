// The camera is the place of the battle's container. It moves only here.
import type { int } from '../../kernel/asc';
import type { DisplayObject, MovieClip } from '../../playerglobal/flash';
import { Trig } from '../general/Trig';
import { Partner } from '../Partner';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { sideMargin } from './view';

const STEP = 10;
/** The view looks ahead to the pointer by a third of the way, and at most so far. */
const LOOK_AHEAD = 150;
/** So near, it has arrived. */
const ARRIVED = 20;
/** From the edges of the view: there it scrolls, in the inner band twice as fast. */
const BANDS = [30, 10];

const atMost = (value: number, most: number): number => Math.min(value, most);
/** Where the map is smaller than the view, its right and lower edge count. */
function moveTo(container: MovieClip, x: number, y: number, margin: number): void {
  const { MAPPIXELWIDTH, MAPPIXELHEIGHT, VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT } = Battle;
  container.x = Math.floor(Math.max(atMost(x, -margin), VIEWWINDOWWIDTH + margin - MAPPIXELWIDTH));
  container.y = Math.floor(Math.max(atMost(y, 0), VIEWWINDOWHEIGHT - MAPPIXELHEIGHT));
}

/** A finger rests where it last tapped, and the sticks lie over both ends of the view: what the selected unit aims at comes between them. */
const aheadOnPhones = (): number =>
  Battle.selectedUnit ? 2 * LOOK_AHEAD * Math.sin(Battle.joystickAngle / Trig.RADCONVERT) : 0;
/** Goes a quarter of the way to a clip of the map. */
export function focusOnClip({ x, y }: DisplayObject): void {
  const { gameContainer: container, confirmingAirStrike, mouseXGlobal } = Battle;
  if (confirmingAirStrike || !container) return;
  const ahead = Partner.isMobile ? aheadOnPhones() : (mouseXGlobal - container.x - x) / 3;
  const seenX = x + container.x + Math.max(-LOOK_AHEAD, Math.min(LOOK_AHEAD, ahead));
  const seenY = y + container.y;
  const [fromX, fromY] = [container.x, container.y];
  const nextX = fromX - (Math.floor(fromX + seenX - Battle.VIEWWINDOWWIDTH / 2) - fromX) / 4;
  const nextY = fromY - (Math.floor(fromY + seenY - Battle.VIEWWINDOWHEIGHT / 2) - fromY) / 4;
  moveTo(container, nextX, nextY, sideMargin());
  if (Math.abs(container.x - fromX) < ARRIVED && Math.abs(container.y - fromY) < ARRIVED)
    Battle.overrideScrolling = false;
}
function noteScrolling(): void {
  Battle.scrolledSinceLastMove = true;
  Battle.focusOnNextLiveMan = false;
}
export function scrollH(direction: int): void {
  const { gameContainer: container } = Battle;
  if (!container) return;
  moveTo(container, container.x + STEP * direction, container.y, sideMargin());
  noteScrolling();
}
export function scrollV(direction: int): void {
  const { gameContainer: container } = Battle;
  if (!container) return;
  moveTo(container, container.x, container.y + STEP * direction, sideMargin());
  noteScrolling();
}

/** Scrolls while the screen is pressed near an edge; a mouse needn't press. */
export function scrollAtEdges(isPressed: boolean): void {
  if (!isPressed || Battle.overSpecialButton || Battle.overrideScrolling) return;
  const { mouseXGlobal: x, mouseYGlobal: y, VIEWWINDOWWIDTH: width, VIEWWINDOWHEIGHT: height } = Battle;
  const margin = sideMargin();
  const isBetween = y > 30 && y < height;
  for (const band of BANDS) {
    // buttons stand at the right of the upper edge and at the left of the lower one
    if (y > 0 && y < band && x < (band === 30 ? 530 : 570)) scrollV(1);
    if (y > height - band && y <= height && x > 125) scrollV(-1);
    if (x > -margin && x < band - margin && isBetween) scrollH(1);
    if (x > width + margin - band && isBetween) scrollH(-1);
  }
}

/** The background follows at a half and at a quarter of the camera's speed, over and over. */
export function updateParallaxLayers(battle: Battle): void {
  const { gameContainer: camera } = Battle;
  if (!camera) return;
  place(battle.nearBGClip, camera, 2, battle.parallax1Y);
  place(battle.farBGClip, camera, 4, battle.parallax2Y);
}
function place(clip: MovieClip | null, { x, y }: MovieClip, distance: int, height: number): void {
  if (!clip) return;
  clip.x = Math.trunc((x / distance) % (clip.width / 2)) || 0;
  clip.y = Math.trunc(y / distance + height);
}

Battle.__provide({ focusOnClip, scrollH, scrollV });
