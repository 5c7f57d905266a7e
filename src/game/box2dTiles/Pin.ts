/*
 * Creates a small sensor body and ties a second body to it with a revolute joint, so that body can
 * turn around the pin but not leave it. `createPin` must run before `pinBody`, which joins to the
 * body stored there.
 */
import {
  type b2Body,
  b2BodyDef,
  b2CircleDef,
  b2MassData,
  b2RevoluteJointDef,
  type b2World,
} from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { Battle } from '../buildingDestructor/battleState';
import { Config } from '../game/Config';
import { basicTile, tileOf } from './basicTile';

/** An invisible body that moves a tile along its path, or holds the point around which a tile spins. */
export class Pin extends basicTile {
  declare readonly kind: 'pin';
  pinnedBody: b2Body | null = null;

  createPin(isStatic = true): b2Body {
    const shape = new b2CircleDef();
    shape.radius = 2 / Config.m_physScale;
    // Without density the body has no mass, which Box2D treats as static; 100 makes it dynamic.
    shape.density = isStatic ? 0 : 100;
    shape.isSensor = true;
    const body = (Battle.world as b2World).CreateBody(new b2BodyDef());
    body.CreateShape(shape);
    body.SetMassFromShapes();
    this.box2dBody = body;
    return body;
  }
  pinBody(body: b2Body): void {
    const pin = this.box2dBody as b2Body;
    const joint = new b2RevoluteJointDef();
    // The joint is anchored where the pin is now, so move the pin first: a new body starts at the
    // world's origin.
    joint.Initialize(pin, body, pin.GetPosition());
    (Battle.world as b2World).CreateJoint(joint);
    this.pinnedBody = body;
  }
  override update(): void {
    if (!this.destroyed) this.updatePathPosition();
  }
  override __lockAtEnd(body: b2Body): void {
    super.__lockAtEnd(body);
    if (!this.pinnedBody) return;
    // Zero mass makes the pinned body static.
    this.pinnedBody.SetMass(new b2MassData());
    const tile = tileOf(this.pinnedBody);
    if (tile) tile.locked = true;
  }
  static {
    define(this, 'com.brindlewick.box2dTiles::Pin', { plain: true, defaults: { kind: 'pin' } });
  }
}
