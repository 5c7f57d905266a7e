import { constants } from '../native/utils/surface';

/** The ways to describe a rotation: three angles, an axis and an angle, or a quaternion. */
export const Orientation3D = constants('flash.geom::Orientation3D', {
  EULER_ANGLES: 'eulerAngles',
  AXIS_ANGLE: 'axisAngle',
  QUATERNION: 'quaternion',
});
