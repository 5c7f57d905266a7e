import { define } from '../../kernel/asc';
import { ControlModel } from './ControlModel';

/** The state of a stick: how far it is turned out, and where its knob is drawn. */
export class StickModel extends ControlModel {
  /** -1 to 1, to the right. */
  x = 0;
  /** -1 to 1, downwards. */
  y = 0;
  /** Degrees, clockwise from the right. The last one stays when the stick is released. */
  angle = 0;
  viewAngle = 0;
  /** 0: in the middle, 1: at the rim. */
  viewDistance = 0;
  // whether the marks for these directions are shown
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
  /** Degrees, clockwise from straight. */
  angle = 0;
  /** As it is shown, on its way to `angle`. */
  viewAngle = 0;
  static {
    define(this, 'com.velmorakit.models.controls::WheelRotateModel');
  }
}
