import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { battleChance } from '../../battlefield/battleChance';
import { Config } from '../../general/Config';

/** Vertical offsets of the unit's picture in pixels, one for each frame. They make the unit bob. */
const BOB: readonly number[] = [0, 0, 0, 0.5, 1, 2, 3, 4, 4.5, 5, 5, 5, 4.5, 4, 3, 2, 1, 0.5];
/** The unit stays at least this far below the top of the map, in pixels. */
const HIGHEST = 80;
const place = new b2Vec2();

/** Keeps an aircraft at its height, and makes it bob. */
export class Hover {
  /** The height that the unit keeps: the y of its body, in metres. */
  private y = 0;
  /** True while the unit moves to a new height. */
  private isMoving = true;
  private frame: int = battleChance.below(BOB.length);

  /** How far the unit's picture is below its body, in pixels. */
  get bob(): number {
    return BOB[this.frame]!;
  }
  get canClimb(): boolean {
    return this.y * Config.m_physScale > HIGHEST;
  }
  /** Lets the unit rise or sink until it reaches a height, in metres. */
  moveTo(y: number): void {
    this.y = y;
    this.isMoving = true;
  }
  /** Called when a block touches the unit. The block may push it to another height. */
  giveWay(): void {
    this.isMoving = true;
  }
  /** Called once a frame while the unit lives. */
  update(body: b2Body): void {
    const { x, y } = body.GetPosition();
    const { y: speed } = body.m_linearVelocity;
    if (!this.isMoving) {
      place.Set(x, this.y);
      body.SetXForm(place, body.GetAngle());
    } else if (speed === 0 || (this.y - y) * speed <= 0) {
      this.y = y;
      body.m_linearVelocity.y = 0;
      this.isMoving = false;
    }
    this.frame = (this.frame + 1) % BOB.length;
  }
}
