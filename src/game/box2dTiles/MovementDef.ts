import { define } from '../../kernel/asc';

/** One way of a path, in path pixels from the end of the way before it. */
export interface PathStep {
  x: number;
  y: number;
}

/** How a tile moves by itself. */
export class MovementDef {
  /** While it spins, its place stays. */
  staticObject = true;
  /** It is given its spin anew in each frame. */
  keepSpin = true;
  /** Along the path, in path pixels a frame; without a path, a push when the tile starts. */
  linearVelocity = 0;
  /** In radians a second. */
  angularVelocity = 0;
  /** 1, -1, or 0: it doesn't spin. */
  direction = 0;
  followPath = false;
  path: PathStep[] = [];
  static {
    define(this, 'com.brindlewick.box2dTiles::MovementDef');
  }
}
