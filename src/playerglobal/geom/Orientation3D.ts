import { define } from '../../kernel/asc';

/** How a rotation is given: three angles, an axis and an angle, or a quaternion. */
export class Orientation3D {
  static readonly EULER_ANGLES = 'eulerAngles';
  static readonly AXIS_ANGLE = 'axisAngle';
  static readonly QUATERNION = 'quaternion';
  static {
    define(this, 'flash.geom::Orientation3D');
  }
}
