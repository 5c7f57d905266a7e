// The mini map, which shows the current state of the battle.
import type { int, uint } from '../../kernel/asc';
import { changePixels, endChange } from '../../playerglobal/extensions';
import { Bitmap, BitmapData } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { SOLID } from '../battlefield/layers';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from '../battlefield/view';
import type { Tile } from '../box2dTiles/Tile';
import { tiles } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { pointer } from './input';

/** The size of the mini map in pixels. */
const WIDTH = 180;
const HEIGHT = 40;
/** The height of the strip at the top of the level that the mini map leaves out, in pixels, for each kind of tile. */
const TOP_CUT = { block: 80, object: 90, unit: 100 };
/** Number of frames between two updates of the mini map. */
const REDRAW_INTERVAL = 4;
// colours as 0xAABBGGRR
const SHADE = 0xaa000000;
const GROUND = 0xff000000;
const COLLECTIBLE = 0xff00aaff;
const PERSON = 0xff00aaaa;
const ENEMY = 0xff0000ff;
const UNIT = 0xff00ff00;

const map = perBattle(() => ({
  picture: null as Bitmap | null,
  // pixels of the level per pixel of the mini map
  scaleX: 1,
  scaleY: 1,
  // the size of a cell, in pixels of the mini map
  cellWidth: 0,
  cellHeight: 0,
}));

export function initMiniMap(): void {
  map.scaleX = Battle.MAPPIXELWIDTH / WIDTH;
  map.scaleY = Battle.MAPPIXELHEIGHT / HEIGHT;
  map.cellWidth = Math.ceil(Config.GRIDSIZE / map.scaleX);
  map.cellHeight = Math.ceil(Config.GRIDSIZE / map.scaleY);
  map.picture = new Bitmap(new BitmapData(WIDTH, HEIGHT, true, 0), 'auto', true);
  screen.battleScreen.miniMap.dynamicObjects.addChild(map.picture);
}
export function cleanUpMiniMap(): void {
  const { picture } = map;
  picture?.parent?.removeChild(picture);
  picture?.bitmapData?.dispose();
}
/** A press up to this many pixels beside the mini map still counts as a press on it. */
const TAP_MARGIN = 6;
export function isPointerOnMap(): boolean {
  const { x, y } = screen.battleScreen.miniMap;
  const isWithin = (place: number, size: int): boolean => place > -TAP_MARGIN && place < size + TAP_MARGIN;
  return isWithin(pointer.x - x, WIDTH) && isWithin(pointer.y - y, HEIGHT);
}
/** Returns the point of the level that the mini map shows under the pointer. */
export function levelPointAtPointer(): { readonly x: number; readonly y: number } {
  const { x, y } = screen.battleScreen.miniMap;
  return { x: (pointer.x - x) * map.scaleX, y: (pointer.y - y) * map.scaleY + TOP_CUT.block };
}
/** Marks the visible area on the mini map, and redraws the tiles from time to time. Called once a frame. */
export function updateMiniMap(): void {
  const view = screen.battleScreen.miniMap.displayArea;
  const { picture, scaleX, scaleY } = map;
  if (!picture?.bitmapData) return;
  view.x = -Battle.mapContainer.x / scaleX;
  view.y = (-Battle.mapContainer.y - TOP_CUT.block) / scaleY;
  view.width = VIEWWINDOWWIDTH / scaleX;
  view.height = VIEWWINDOWHEIGHT / scaleY;
  if (Battle.frame % REDRAW_INTERVAL === 0) draw(picture.bitmapData);
}

/** The pixels of the picture that `draw` is changing. */
let pixels: Uint32Array = new Uint32Array();
/** Fills the cell of a tile with a colour. `shift` moves the cell to the right, in pixels of the mini map. */
function paint(tile: Tile, topCut: number, shift: int, colour: uint): void {
  const { scaleX, scaleY, cellWidth, cellHeight } = map;
  const column = Math.round(tile.x / scaleX) + shift;
  const left = Math.max(column, 0);
  const right = Math.min(column + cellWidth, WIDTH);
  const line = Math.round((tile.y - topCut) / scaleY);
  const top = Math.max(line, 0);
  const bottom = Math.min(line + cellHeight, HEIGHT);
  for (let row = top; row < bottom; row++)
    for (let i = row * WIDTH + left; i < row * WIDTH + right; i++) pixels[i] = colour;
}
function draw(data: BitmapData): void {
  const { buffer, byteOffset } = changePixels(data).pixels;
  if (pixels.buffer !== buffer || pixels.byteOffset !== byteOffset)
    pixels = new Uint32Array(buffer, byteOffset, WIDTH * HEIGHT);
  pixels.fill(0);
  for (const tile of tiles.staticObjects) paint(tile, TOP_CUT.block, -1, SHADE);
  for (const tile of tiles.dynamicObjects) {
    const colour = colourOf(tile);
    if (!colour) continue;
    if (tile.kind === 'object') paint(tile, TOP_CUT.object, 0, colour);
    else paint(tile, TOP_CUT.block, -1, colour);
  }
  for (const object of tiles.levelBadUnits)
    if (object.enemy?.isMarked && object.isAlive) paint(object, TOP_CUT.object, 0, ENEMY);
  for (const unit of tiles.levelUnits) {
    const topCut = Math.min(TOP_CUT.unit, unit.y); // keeps units visible however high they fly
    if (unit.isAlive && !unit.inTransport) paint(unit, topCut, -1, UNIT);
  }
  endChange(data);
}
/**
 * Returns the colour of a tile on the mini map, or 0 if it isn't drawn here. Active enemies are drawn later, on top.
 */
function colourOf(tile: Tile): uint {
  if (tile.kind === 'object') {
    if (tile.collected || tile.enemy?.isMarked) return 0;
    return tile.isCollectible() ? COLLECTIBLE : tile.isPerson() ? PERSON : SHADE;
  }
  if (tile.kind !== 'block') return 0;
  if (tile.blockLayer !== SOLID) return SHADE;
  return tile.type.isSensor ? 0 : GROUND;
}
