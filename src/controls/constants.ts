// The words that controls, their models and their looks share.
import { constants } from '../playerglobal/native/utils/surface';

export const ButtonsState = constants('com.velmorakit.constants.base::ButtonsState', {
  BUTTON_UP: 'up',
  BUTTON_DOWN: 'down',
  BUTTON_DISABLED: 'disabled',
  /** Held, and something about it is new. */
  BUTTON_CANGED: 'canged',
});
/** The buttons within a control. */
export const ButtonsType = constants('com.velmorakit.constants.base::ButtonsType', {
  AROWS_UP: 'up',
  AROWS_DOWN: 'down',
  AROWS_LEFT: 'left',
  AROWS_RIGHT: 'right',
  PEDAL_GAS: 'gas',
  PEDAL_BRAKE: 'brake',
  SINGLE_BUTTON: 'singleButton',
});

/** The side on which a control stands. */
export const Position = { LEFT: 'left', RIGHT: 'right', AUTO: 'auto' } as const;
export const ControlType = {
  JOYSTICK: 'joystick',
  PEDAL: 'pedal',
  PEDAL_GAS: 'pedal_gas',
  PEDAL_BRAKE: 'pedal_brake',
  AROWS: 'arrows',
  WHEEL_ROTATE: 'rotate',
  START_BUTTON: 'start_button',
  SHOOTER_FIRE: 'shooter_fire',
  BUTTON: 'button',
  CHECK_BOX: 'check_box',
  CAMERA: 'camera',
} as const;
/** Where the game stands: beside the controls, partly below them, or wholly. */
export const ResizeMode = { WINDOW: 'window', BUMPER: 'bumper', TRANSPARENT: 'transparent', AUTO: 'auto' } as const;
export const Alignment = { BOTTOM: 'bottom', CENTER: 'center' } as const;
