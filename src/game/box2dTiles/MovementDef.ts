import { define } from '../../kernel/asc';

/** A step of a path: the distance to the next point, in path pixels. 30 path pixels are a metre. */
export interface PathStep {
  x: number;
  y: number;
}

/** Describes how a tile moves by itself. */
export class MovementDef {
  /** True if the tile keeps its position and only spins. */
  staticObject = true;
  /** True if the spin is set again in each frame, so that it never slows down. */
  keepSpin = true;
  /**
   * Speed along the path, in path pixels (1/30 metre) a frame. For a tile without a path: the impulse that sets it in
   * motion, in kilogram metres per second.
   */
  linearVelocity = 0;
  /** Speed of the spin, in radians a second. */
  angularVelocity = 0;
  /** Direction of the spin. 1: clockwise, -1: anticlockwise, 0: no spin. */
  direction = 0;
  followPath = false;
  path: PathStep[] = [];
  static {
    define(this, 'com.brindlewick.box2dTiles::MovementDef');
  }
}
