import { type b2Body, b2ContactListener, b2ContactPoint, type b2Shape, type b2Vec2 } from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { perBattle } from '../general/perBattle';
import { type Tile, tileOf } from './Tile';

/** A contact of two shapes, with the positions and velocities of their bodies at that moment. */
export class ContactRecord {
  readonly body1: b2Body;
  readonly body2: b2Body;
  readonly shape1: b2Shape;
  readonly shape2: b2Shape;
  readonly body1Pos: b2Vec2;
  readonly body2Pos: b2Vec2;
  readonly body1Vec: b2Vec2;
  readonly body2Vec: b2Vec2;
  readonly contactPoint = new b2ContactPoint();
  constructor(point: b2ContactPoint) {
    this.shape1 = point.shape1;
    this.shape2 = point.shape2;
    this.body1 = point.shape1.GetBody();
    this.body2 = point.shape2.GetBody();
    this.body1Pos = this.body1.GetPosition().Copy();
    this.body2Pos = this.body2.GetPosition().Copy();
    this.body1Vec = this.body1.m_linearVelocity.Copy();
    this.body2Vec = this.body2.m_linearVelocity.Copy();
    const copy = this.contactPoint;
    copy.shape1 = point.shape1;
    copy.shape2 = point.shape2;
    copy.position.SetV(point.position);
    copy.velocity.SetV(point.velocity);
    copy.normal.SetV(point.normal);
    copy.separation = point.separation;
    copy.friction = point.friction;
    copy.restitution = point.restitution;
    copy.id.key = point.id.key;
  }
  /** Returns the position and velocity that one of the two bodies had at the moment of contact. */
  stateOf(body: b2Body | null): readonly [at: b2Vec2, velocity: b2Vec2] {
    return body === this.body1 ? [this.body1Pos, this.body1Vec] : [this.body2Pos, this.body2Vec];
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::ContactRecord', { plain: true });
  }
}

const isIgnored = (tile: Tile | null, shape: b2Shape): boolean =>
  tile !== null && !tile.sensorsTouch && shape.IsSensor();

const contacts = perBattle(() => ({ stack: [] as ContactRecord[] }));
/** Returns the contacts that have been recorded since the last call. */
export function takeContacts(): readonly ContactRecord[] {
  const { stack } = contacts;
  if (stack.length) contacts.stack = [];
  return stack;
}

/** Records contacts during a physics step. Their effects are applied after the step. */
export class ContactDetector extends b2ContactListener {
  /** Records the first contact of each pair of tiles in a frame. */
  override Add(point: b2ContactPoint): void {
    const { shape1, shape2 } = point;
    const tile1 = tileOf(shape1.GetBody());
    const tile2 = tileOf(shape2.GetBody());
    if (isIgnored(tile1, shape1) || isIgnored(tile2, shape2)) return;
    if (tile1) {
      const hasMet = tile1.checkAlreadyContacted(shape2.GetBody());
      tile2?.lastFrameContacts.push(shape1.GetBody());
      if (hasMet) return;
    }
    contacts.stack.push(new ContactRecord(point));
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::ContactDetector', { plain: true });
  }
}
