// Builds the battle from a level's document, in small steps so that the loading screen stays responsive.
import { b2BodyDef, b2PolygonDef, b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { XML } from '../../playerglobal/flash';
import { Battle, setGroundLevel, setMapSize } from '../battlefield/battleState';
import { ClipPreRenderer } from '../battlefield/ClipPreRenderer';
import { BACK, FRONT, OBJECTS, SOLID } from '../battlefield/layers';
import { blockGrid } from '../box2dTiles/blockGrid';
import { ALL_EXCEPT_SHOTS } from '../box2dTiles/CollisionFilterDefs';
import { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { findJoined } from '../box2dTiles/joining';
import { addTile, tiles } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { BlockConfig } from '../tables/BlockConfig';
import { LevelData } from '../tables/LevelData';
import { scrollBackground, setLandscape } from './background';
import { addDropShip } from './dropShip';
import { addObject } from './FragileBlock';
import { cellKey, type LevelMap, placeLargePictures } from './largePictures';
import { drawBlockOnMap, drawOnMap, markOnMap, openLoadingMap } from './loadingMap';
import { initMiniMap } from './miniMap';
import { endConstruction } from './phase';
import { countObject } from './scoring';

const CELL = Config.GRIDSIZE;
const HALF = CELL / 2;
const LAYERS = [BACK, SOLID, OBJECTS, FRONT];

/** The construction of the current level. Each step builds a block or joins it to its neighbours. */
const construction = perBattle(() => ({ steps: null as Generator<void> | null }));

const numbersOf = (element: XML): number[] => String(element['@data']).split(',').map(Number);

/** Opens the document of a level, and prepares to build it. */
export function loadLevel(number: int): void {
  const document = new XML(LevelData.getLevelData(number) ?? '<level_data/>');
  const info = (name: string): number => Number(document.ground_info[`@${name}`]);
  setLandscape(Math.trunc(info('groundtype')), info('ground1y'), info('ground2y'));
  const [columns = 0, rows = 0] = numbersOf(document.level_size);
  setMapSize(columns * CELL, rows * CELL);
  openLoadingMap();
  construction.steps = build(number, document, columns, rows);
}
/** Reads the ids of all cells. In the document, the element `layer_6_0` has those of column 0 of layer 6. */
function readMap(document: XML, columns: int, rows: int): LevelMap {
  /** The ids by layer, column and row. */
  const ids: int[][][] = [];
  for (const layer of LAYERS) ids[layer] = [];
  const elements = document.children();
  for (let i = 0; i < elements.length(); i++) {
    const [, layer, column] = /^layer_(\d)_(\d+)$/.exec(String(elements[i].localName())) ?? [];
    const layerIds = ids[Number(layer)];
    if (layerIds) layerIds[Number(column)] = numbersOf(elements[i]);
  }
  return { columns, rows, idAt: (layer, x, y) => ids[layer]?.[x]?.[y] ?? 0 };
}

export function generateLevel(): void {
  if (buildNext()) finish();
}
/** Runs the next step of the construction. Returns true once the level is complete. */
export const buildNext = (): boolean => construction.steps?.next().done ?? true;

function* build(number: int, document: XML, columns: int, rows: int): Generator<void> {
  const map = readMap(document, columns, rows);
  yield;
  const labels = ClipPreRenderer.originalClipsArray[BACK]?.currentLabels ?? [];
  const largePictures = new Map<int, int>();
  yield* placeLargePictures(largePictures, labels, number, map);
  for (const layer of LAYERS)
    for (let column = 0; column < columns; column++)
      for (let row = 0; row < rows; row++) {
        const id = map.idAt(layer, column, row);
        if (id <= 0) continue;
        if (layer === OBJECTS) makeObject(id, column, row);
        else makeBlock(layer, id, column, row, largePictures.get(cellKey(layer, column, row)));
        yield;
      }
  for (const tile of tiles.dynamicObjects) {
    if (tile.kind !== 'block' || !tile.box2dBody) continue;
    joinToNeighbours(tile);
    yield;
  }
  const width = Battle.MAPPIXELWIDTH;
  const height = Battle.MAPPIXELHEIGHT;
  makeWall(-HALF, height / 2, HALF, height / 2);
  makeWall(width + HALF, height / 2, HALF, height / 2);
  makeWall(width / 2, -5, width / 2, HALF);
  endConstruction();
}

/** `large`: the frame of the back layer's clip that shows a part of a large picture, instead of the usual picture. */
function makeBlock(layer: int, id: int, column: int, row: int, large: int | undefined): void {
  const type = BlockConfig.ALLBLOCKLAYERS[layer]?.[id - 1];
  if (type?.isGroundLine) setGroundLevel(CELL * row);
  if (!type || id > (ClipPreRenderer.originalClipsArray[layer]?.totalFrames ?? Number.POSITIVE_INFINITY)) return;
  const frame: [int, int] = large ? [BACK, large - 1] : [layer, id - 1];
  const block = new CrackableBlock(type, layer, ClipPreRenderer.frame(...frame));
  const x = CELL * column + HALF;
  const y = CELL * row + HALF;
  block.create();
  block.init(x, y, ClipPreRenderer.getPreRenderedFrame(...frame));
  if (block.box2dBody) blockGrid.add(block);
  addTile(block);
  drawBlockOnMap(block.__picture, x, y + CELL);
}

function makeObject(id: int, column: int, row: int): void {
  const object = addObject(id - 1, CELL * column, CELL * row);
  const x = CELL * column + HALF;
  const y = CELL * row + HALF + CELL;
  if (object.clip) drawOnMap(object.clip, x, y);
  countObject(object);
  if (object.isBaddie()) markOnMap('RedMapHilight', x, y);
  else if (object.type.class === 'civilian') markOnMap('GreenMapHilight', x, y);
}

/** Called once the level is built. Adds the drop ship and the mini map, and lets the player start. */
function finish(): void {
  scrollBackground();
  addDropShip();
  initMiniMap();
  screen.battleScreen.pleaseWaitMessage.genScreen?.startButton?.gotoAndStop('on');
}

/** Joins a block to its neighbours. Blocks are still in their original places, so the grid finds them. */
function joinToNeighbours(block: CrackableBlock): void {
  const { isBridge } = block.type;
  for (const other of findJoined(block, blockGrid.at)) {
    if (isBridge) block.joints.hinge(other);
    else block.joints.join(other);
  }
  if (isBridge) blockGrid.release(block);
}

/** Adds an invisible wall that only shots pass through. `x` and `y` are its centre. In pixels. */
function makeWall(x: number, y: number, halfWidth: number, halfHeight: number): void {
  const shape = new b2PolygonDef();
  shape.SetAsBox(halfWidth / Config.m_physScale, halfHeight / Config.m_physScale);
  shape.friction = 0;
  shape.filter.maskBits = ALL_EXCEPT_SHOTS;
  const def = new b2BodyDef();
  def.fixedRotation = true;
  const body = Battle.world!.CreateBody(def);
  body.CreateShape(shape);
  body.SetMassFromShapes();
  body.SetXForm(new b2Vec2(x / Config.m_physScale, y / Config.m_physScale), 0);
}
