import { constants } from '../native/utils/surface';

/** How a rotation is given: three angles, an axis and an angle, or a quaternion. */
export const Orientation3D = constants('flash.geom::Orientation3D', {
  EULER_ANGLES: 'eulerAngles',
  AXIS_ANGLE: 'axisAngle',
  QUATERNION: 'quaternion',
});
