// Pictures of the level: a large one on the waiting screen, which is drawn while the level is built, and a small live one in the battle.
import type { int } from '../../kernel/asc';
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
type Colour = readonly [red: number, green: number, blue: number, alpha: number];
const SHADE: Colour = [0, 0, 0, 0xaa];
const SOLID: Colour = [0, 0, 0, 0xff];
const COLLECTIBLE: Colour = [0xff, 0xaa, 0, 0xff];
const PERSON: Colour = [0xaa, 0xaa, 0, 0xff];
const ENEMY: Colour = [0xff, 0, 0, 0xff];
const UNIT: Colour = [0, 0xff, 0, 0xff];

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
  picture = new Bitmap(new BitmapData(WIDTH, HEIGHT, true, 0));
  Controller.root?.miniMap?.dynamicObjects.addChild(picture);
}
function cleanUpMiniMap(): void {
  picture?.parent?.removeChild(picture);
  picture?.bitmapData?.dispose();
  picture = null;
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
function draw(data: BitmapData): void {
  const pixels = data.__beginModifyPixels();
  pixels.fill(0);
  const cellWidth = Math.ceil(Battle.TILEWIDTH / scaleX);
  const cellHeight = Math.ceil(Battle.TILEHEIGHT / scaleY);
  const paint = (x: number, y: number, sky: number, shift: int, colour: Colour): void => {
    const left = Math.round(x / scaleX) + shift;
    const top = Math.max(Math.round((y - sky) / scaleY), 0);
    for (let row = top; row < top + cellHeight && row < HEIGHT; row++)
      for (let column = Math.max(left, 0); column < left + cellWidth && column < WIDTH; column++)
        pixels.set(colour, 4 * (row * WIDTH + column));
  };
  for (const { x, y } of Battle.staticObjects) paint(x, y, SKY.block, -1, SHADE);
  for (const tile of Battle.dynamicObjects) {
    const colour = colourOf(tile);
    if (!colour) continue;
    if (tile.kind === 'object') paint(tile.x, tile.y, SKY.object, 0, colour);
    else paint(tile.x, tile.y, SKY.block, -1, colour);
  }
  for (const { x, y, activated, blockHealth } of Battle.levelBadUnits)
    if (activated && blockHealth > 0) paint(x, y, SKY.object, 0, ENEMY);
  for (const unit of Battle.levelUnits)
    if (isAlive(unit) && !unit.inTransport) paint(unit.x, unit.y, SKY.unit, -1, UNIT);
  data.__endModifyPixels();
}
/** Null: it isn't shown, or later. */
function colourOf(tile: Tile): Colour | null {
  if (tile.kind === 'object') {
    if (tile.collected || (tile.activated && tile.isBaddie())) return null;
    return tile.isCollectible() ? COLLECTIBLE : tile.isPerson() ? PERSON : SHADE;
  }
  if (tile.kind !== 'block' || tile.broken) return null;
  if (tile.blockLayer !== 1) return SHADE;
  return tile.blockDefArray === BlockConfig.TURNBLOCK ? null : SOLID;
}

Battle.__provide({ createMapBitmap, initMiniMap, updateMiniMap, cleanUpMiniMap });
