// Pictures of the level: a large one on the waiting screen, which is drawn while the level is built, and a small live one in the battle.
import type { int, uint } from '../../kernel/asc';
import { Bitmap, BitmapData } from '../../playerglobal/flash';
import type { Tile } from '../box2dTiles/Tile';
import { Controller } from '../game/Controller';
import { BlockConfig } from './BlockConfig';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { isAlive } from './command';

const WIDTH = 180;
const HEIGHT = 40;
/** So much of the map lies above the picture, by what stands there. */
const SKY = { block: 80, object: 90, unit: 100 };
/** It is drawn anew in one of so many frames. */
const PACE = 4;
// its colours, from alpha down to red
const SHADE = 0xaa000000;
const SOLID = 0xff000000;
const COLLECTIBLE = 0xff00aaff;
const PERSON = 0xff00aaaa;
const ENEMY = 0xff0000ff;
const UNIT = 0xff00ff00;

/** It is kept from battle to battle. */
function createMapBitmap(): void {
  Battle.mapBitmapData = new BitmapData(Battle.mapRect.width, Battle.mapRect.height, true, 0);
  Battle.mapBitmap = new Bitmap(Battle.mapBitmapData);
}

let picture: Bitmap | null = null;
let frame = 0;
// pixels of the map in one of the picture
let scaleX = 1;
let scaleY = 1;

function initMiniMap(): void {
  scaleX = Battle.MAPPIXELWIDTH / WIDTH;
  scaleY = Battle.MAPPIXELHEIGHT / HEIGHT;
  frame = 0;
  picture = new Bitmap(new BitmapData(WIDTH, HEIGHT, true, 0), 'auto', true);
  Controller.root?.miniMap?.dynamicObjects.addChild(picture);
}
function cleanUpMiniMap(): void {
  picture?.parent?.removeChild(picture);
  picture?.bitmapData?.dispose();
  picture = null;
}
/** So far beside it a thumb still means it. */
const THUMB = 6;
export function isPointerOnMap(): boolean {
  const map = Controller.root?.miniMap;
  const isWithin = (place: number, size: int): boolean => place > -THUMB && place < size + THUMB;
  return map != null && isWithin(Battle.mouseXGlobal - map.x, WIDTH) && isWithin(Battle.mouseYGlobal - map.y, HEIGHT);
}
/** The place of the land that the map shows there. */
export function landUnderPointer(): { readonly x: number; readonly y: number } {
  const { x = 0, y = 0 } = Controller.root?.miniMap ?? {};
  return { x: (Battle.mouseXGlobal - x) * scaleX, y: (Battle.mouseYGlobal - y) * scaleY + SKY.block };
}
/** Once a frame. */
function updateMiniMap(): void {
  const view = Controller.root?.miniMap?.displayArea;
  const camera = Battle.gameContainer;
  if (!view || !camera || !picture?.bitmapData) return;
  view.x = -camera.x / scaleX;
  view.y = (-camera.y - SKY.block) / scaleY;
  view.width = Battle.VIEWWINDOWWIDTH / scaleX;
  view.height = Battle.VIEWWINDOWHEIGHT / scaleY;
  if (frame++ % PACE === 0) draw(picture.bitmapData);
}

let pixels: Uint32Array = new Uint32Array();
// in its pixels
let cellWidth = 0;
let cellHeight = 0;
function paint(tile: Tile, sky: number, shift: int, colour: uint): void {
  const column = Math.round(tile.x / scaleX) + shift;
  const left = Math.max(column, 0);
  const right = Math.min(column + cellWidth, WIDTH);
  const line = Math.round((tile.y - sky) / scaleY);
  const top = Math.max(line, 0);
  const bottom = Math.min(line + cellHeight, HEIGHT);
  for (let row = top; row < bottom; row++)
    for (let i = row * WIDTH + left; i < row * WIDTH + right; i++) pixels[i] = colour;
}
function draw(data: BitmapData): void {
  const { buffer, byteOffset } = data.__beginModifyPixels();
  if (pixels.buffer !== buffer || pixels.byteOffset !== byteOffset)
    pixels = new Uint32Array(buffer, byteOffset, WIDTH * HEIGHT);
  pixels.fill(0);
  cellWidth = Math.ceil(Battle.TILEWIDTH / scaleX);
  cellHeight = Math.ceil(Battle.TILEHEIGHT / scaleY);
  for (const tile of Battle.staticObjects) paint(tile, SKY.block, -1, SHADE);
  for (const tile of Battle.dynamicObjects) {
    const colour = colourOf(tile);
    if (!colour) continue;
    if (tile.kind === 'object') paint(tile, SKY.object, 0, colour);
    else paint(tile, SKY.block, -1, colour);
  }
  for (const enemy of Battle.levelBadUnits)
    if (enemy.activated && enemy.blockHealth > 0) paint(enemy, SKY.object, 0, ENEMY);
  for (const unit of Battle.levelUnits) {
    const sky = Math.min(SKY.unit, unit.y); // however high they fly, they are seen
    if (isAlive(unit) && !unit.inTransport) paint(unit, sky, -1, UNIT);
  }
  data.__endModifyPixels();
}
/** 0: it isn't shown, or later. */
function colourOf(tile: Tile): uint {
  if (tile.kind === 'object') {
    if (tile.collected || (tile.activated && tile.isBaddie())) return 0;
    return tile.isCollectible() ? COLLECTIBLE : tile.isPerson() ? PERSON : SHADE;
  }
  if (tile.kind !== 'block' || tile.broken) return 0;
  if (tile.blockLayer !== 1) return SHADE;
  return tile.blockDefArray === BlockConfig.TURNBLOCK ? 0 : SOLID;
}

Battle.__provide({ createMapBitmap, initMiniMap, updateMiniMap, cleanUpMiniMap });
