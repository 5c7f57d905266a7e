import { define } from '../../kernel/asc';
import { ControlModel } from './ControlModel';

/** The state of a stick: how far it is pushed, and where its knob is drawn. */
export class StickModel extends ControlModel {
  /** The stick's horizontal position, from -1 (left) to 1 (right). */
  x = 0;
  /** The stick's vertical position, from -1 (up) to 1 (down). */
  y = 0;
  /** The stick's direction in degrees, clockwise from straight up. Keeps its value when the stick is released. */
  angle = 0;
  /** The direction in which the knob is drawn, in degrees, clockwise from the right. */
  viewAngle = 0;
  /** The knob's distance from the middle. 1: at the rim. */
  viewDistance = 0;
  // whether the stick can move along these axes
  verticalMove = false;
  horizontalMove = false;
  static {
    define(this, 'com.velmorakit.models.controls::StickModel');
  }
}
export class JoystickModel extends StickModel {
  static {
    define(this, 'com.velmorakit.models.controls::JoystickModel');
  }
}
export class CameraModel extends StickModel {
  static {
    define(this, 'com.velmorakit.models.controls::CameraModel');
  }
}

export class WheelRotateModel extends ControlModel {
  /** The wheel's angle in degrees, clockwise from its middle position. */
  angle = 0;
  /** The angle that is shown, which is animated towards `angle`. */
  viewAngle = 0;
  static {
    define(this, 'com.velmorakit.models.controls::WheelRotateModel');
  }
}
