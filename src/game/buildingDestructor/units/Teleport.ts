import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { Battle } from '../../battlefield/battleState';
import { SOLID } from '../../battlefield/layers';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { testForBlock_layer_grid } from '../pointQueries';
import { MAP_EDGE, TOP_EDGE } from './Movement';

const SCALE = Config.m_physScale;
/** Duration of a teleport in frames. The unit moves to its new position halfway through. */
const DURATION = 50;
/** Flying units arrive this many pixels above the requested position. */
const FLYERS_ABOVE = 60;
// free space that these units need above their centre, in pixels
const MECH = 50;
const CAR = 30;
const place = new b2Vec2();

/** Moves a unit to another place of the map. */
export class Teleport {
  /** Number of frames until the teleport ends. */
  private time: int = 0;
  // the destination, in pixels of the map
  private x: int = 0;
  private y: int = 0;
  constructor(private readonly unit: ArmyUnitInPlay) {}

  get isRunning(): boolean {
    return this.time > 0;
  }
  /**
   * Starts to teleport the unit to a point of the map, in pixels. Returns false if it can't be there, for example inside
   * a wall.
   */
  start(x: number, y: number): boolean {
    const { type, inTransport } = this.unit;
    const across = Math.min(Math.max(Math.trunc(x), MAP_EDGE), Battle.MAPPIXELWIDTH - MAP_EDGE);
    const asked = Math.trunc(y);
    const height = type.flies && asked - FLYERS_ABOVE > TOP_EDGE ? asked - FLYERS_ABOVE : asked;
    if (this.isRunning || inTransport || height <= TOP_EDGE || !this.hasRoom(across, height)) return false;
    this.time = DURATION;
    this.x = across;
    this.y = height;
    return true;
  }
  /**
   * Returns true if the unit has enough space at a point of the map. Mechs, tanks and jeeps are higher than a block, so
   * they would get stuck under low ceilings.
   */
  private hasRoom(x: number, y: number): boolean {
    const { isMech, flies, bodyScale } = this.unit.type;
    const top = isMech ? MECH : !flies && bodyScale > 1 ? CAR : 0;
    return [0, top / 2, top].every((above) => {
      place.Set(x / SCALE, (y - above) / SCALE);
      return !testForBlock_layer_grid(place, SOLID);
    });
  }
  /** Called in each frame of the teleport. */
  update(body: b2Body): void {
    const { unit } = this;
    this.time--;
    if (this.time <= DURATION / 2) {
      place.Set(this.x / SCALE, this.y / SCALE);
      body.SetXForm(place, 0);
      body.WakeUp(); // a sleeping body would hang in the air
      unit.movement.hover?.moveTo(place.y);
    }
    unit.show(this.isRunning ? 'teleport' : 'idle');
  }
}
