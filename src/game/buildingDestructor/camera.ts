// The camera is the place of the battle's container. It moves only here.
import type { int } from '../../kernel/asc';
import type { DisplayObject, MovieClip } from '../../playerglobal/flash';
import { Input } from '../general/Input';
import { Trig } from '../general/Trig';
import { Partner } from '../Partner';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { hasBegun } from './command';
import { sideMargin } from './view';

const STEP = 10;
/** The view looks ahead to the pointer by a third of the way, and at most so far. */
const LOOK_AHEAD = 150;
/** So near, it has arrived. */
const ARRIVED = 20;
/** So near to the edges of the view the pointer scrolls it; within the second band it does so twice as fast. */
const BAND = 30;
const BANDS = [BAND, 10];

/** Where the map is smaller than the view, its right and lower edge count. */
function moveTo(container: MovieClip, x: number, y: number, margin: number): void {
  const { MAPPIXELWIDTH, MAPPIXELHEIGHT, VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT } = Battle;
  container.x = Math.floor(Math.max(Math.min(x, -margin), VIEWWINDOWWIDTH + margin - MAPPIXELWIDTH));
  container.y = Math.floor(Math.max(Math.min(y, 0), VIEWWINDOWHEIGHT - MAPPIXELHEIGHT));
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
  moveBy(STEP * direction, 0);
}
export function scrollV(direction: int): void {
  moveBy(0, STEP * direction);
}

/** Which way the pointer scrolls sideways from that band; 0: it is elsewhere. */
function sidewaysAt(band: int): int {
  const { mouseXGlobal: x, mouseYGlobal: y, VIEWWINDOWWIDTH: width, VIEWWINDOWHEIGHT: height } = Battle;
  const margin = sideMargin();
  if (y <= BAND || y >= height) return 0;
  if (x > -margin && x < band - margin) return 1;
  return x > width + margin - band ? -1 : 0;
}
/** Buttons stand at the right of the upper edge and at the left of the lower one. */
function upAt(band: int): int {
  const { mouseXGlobal: x, mouseYGlobal: y, VIEWWINDOWHEIGHT: height } = Battle;
  if (y > 0 && y < band && x < (band === BAND ? 530 : 570)) return 1;
  return y > height - band && y <= height && x > 125 ? -1 : 0;
}
/** The view follows what the player holds. Else it scrolls while the screen is pressed near an edge; a mouse needn't press. */
export function scrollByPointer(isPressed: boolean): void {
  if (!Input.mouseDown || Battle.steered) followHeld = null;
  if (followHeld) {
    followHeld();
    return;
  }
  if (!isPressed || !hasBegun() || Battle.steered || Battle.overSpecialButton || Battle.overrideScrolling) return;
  for (const band of BANDS) {
    if (upAt(band)) scrollV(upAt(band));
    if (sidewaysAt(band)) scrollH(sidewaysAt(band));
  }
}

// what the player holds from a press on, until the finger or the button goes up
let followHeld: (() => void) | null = null;
export function holdLand(): void {
  if (BANDS.some((band) => upAt(band) || sidewaysAt(band))) return;
  let { mouseXGlobal: x, mouseYGlobal: y } = Battle;
  followHeld = () => {
    moveBy(Battle.mouseXGlobal - x, Battle.mouseYGlobal - y);
    ({ mouseXGlobal: x, mouseYGlobal: y } = Battle);
  };
}
/** `findPlace` tells which place of the land the pointer means there. */
export function holdMap(findPlace: () => { readonly x: number; readonly y: number }): void {
  followHeld = () => {
    const { gameContainer: container, VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT } = Battle;
    const { x, y } = findPlace();
    if (container) moveBy(VIEWWINDOWWIDTH / 2 - x - container.x, VIEWWINDOWHEIGHT / 2 - y - container.y);
  };
  followHeld();
}
function moveBy(x: number, y: number): void {
  const { gameContainer: container } = Battle;
  if (!container || (!x && !y)) return;
  moveTo(container, container.x + x, container.y + y, sideMargin());
  noteScrolling();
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
