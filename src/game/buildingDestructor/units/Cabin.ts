import { b2Vec2 } from '../../../../physics/box2d';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';

/** The door of a transport, in pixels behind and below its centre. Passengers leave there. */
export const DOOR = { behind: 30, below: 10 } as const;
const place = new b2Vec2();

/** The cabin of a transport. It has room for one unit. */
export class Cabin {
  private passenger: ArmyUnitInPlay | null = null;
  constructor(private readonly transport: ArmyUnitInPlay) {}

  get isTaken(): boolean {
    return this.passenger !== null;
  }
  load(passenger: ArmyUnitInPlay): void {
    if (this.isTaken) return;
    this.passenger = passenger;
    passenger.inTransport = true;
    passenger.box2dBody?.m_linearVelocity.SetZero();
  }
  /** Puts the passenger, if there is one, on the ground behind the transport. */
  unload(): void {
    const { passenger, transport } = this;
    const { direction, box2dBody: body } = transport;
    if (!passenger || !body) return;
    this.passenger = null;
    passenger.inTransport = false;
    const { x, y } = body.GetPosition();
    place.Set(x - (DOOR.behind * direction) / Config.m_physScale, y + DOOR.below / Config.m_physScale);
    passenger.box2dBody?.SetXForm(place, 0);
    passenger.box2dBody?.WakeUp(); // a sleeping body would hang in the air
    passenger.bringToFront();
  }
}
