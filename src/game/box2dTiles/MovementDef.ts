import { define } from '../../kernel/asc';

/** A step of a path, relative to the end of the step before it. In path pixels, as `basicTile` defines them. */
export interface PathStep {
  x: number;
  y: number;
}

/** Describes how a tile moves by itself. */
export class MovementDef {
  /** The tile keeps its position while it spins. */
  staticObject = true;
  /** The spin is set again in each frame, so that it never slows down. */
  keepSpin = true;
  /** Speed along the path, in path pixels a frame. Without a path, it is the impulse that starts the tile. */
  linearVelocity = 0;
  /** In radians a second. */
  angularVelocity = 0;
  /** Direction of the spin: 1 or -1. 0: no spin. */
  direction = 0;
  followPath = false;
  path: PathStep[] = [];
  static {
    define(this, 'com.brindlewick.box2dTiles::MovementDef');
  }
}
