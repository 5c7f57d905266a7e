import type { MovieClip } from '../../../playerglobal/flash';
import { Trig } from '../../general/Trig';
import type { UnitType } from '../../tables/UnitConfig';

type Part = Pick<MovieClip, 'x' | 'y' | 'rotation'> | null;
type Parts = Partial<Record<'gun' | 'gunarm' | 'backarm' | 'head' | 'head2' | 'guntube', Part>>;

/**
 * Turns and moves the gun, the arms and the head of a unit that aims in the direction `aim`, in radians (0: straight
 * ahead, positive: down). Used in the battle, and to draw the film's pictures of soldiers who aim.
 */
export function aimParts({ gun, gunarm, backarm, head, head2, guntube }: Parts, aim: number, type: UnitType): void {
  const angle = aim * Trig.RADCONVERT;
  const slope = Math.abs(Math.sin(aim));
  const isDown = angle > 0;
  if (gun) {
    gun.rotation = angle;
    if (!type.hovers && !type.isMech) {
      gun.x = 10 * slope - 3.5;
      gun.y = isDown ? 10 : 10 - 10 * slope;
    }
  }
  if (gunarm) {
    gunarm.rotation = angle < 0 ? 1.5 * angle : -angle / 2;
    if (!type.hovers) {
      gunarm.x = (isDown ? 5 : 15) * slope - 6.3;
      gunarm.y = isDown ? 12.5 : 12.5 - 10 * slope;
    }
  }
  if (backarm) backarm.rotation = 2 * angle;
  if (head) {
    head.rotation = angle < 0 ? Math.max(angle / 2, -90) : Math.min(angle / 4, 90);
    // shots that fly straight are aimed through a sight, so the head stays behind the gun
    if (!type.ammo.hasGravity) head.x = -0.85 - (angle < 0 ? 12 : 5) * slope;
  }
  if (guntube) guntube.rotation = angle / 4.5;
  if (head2) head2.rotation = angle / 2;
}
