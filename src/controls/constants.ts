// Constants that controls, their models and their components share.
import { constants } from '../playerglobal/native/utils/surface';

export const ButtonsState = constants('com.velmorakit.constants.base::ButtonsState', {
  BUTTON_UP: 'up',
  BUTTON_DOWN: 'down',
  BUTTON_DISABLED: 'disabled',
  /** The control is held, and its value has changed, such as the position of a stick. */
  BUTTON_CANGED: 'canged',
});
/** The buttons within a control. SINGLE_BUTTON: the control has only one. */
export const ButtonsType = constants('com.velmorakit.constants.base::ButtonsType', {
  AROWS_UP: 'up',
  AROWS_DOWN: 'down',
  AROWS_LEFT: 'left',
  AROWS_RIGHT: 'right',
  PEDAL_GAS: 'gas',
  PEDAL_BRAKE: 'brake',
  SINGLE_BUTTON: 'singleButton',
});

/** The side of the stage on which a control is. AUTO: the default side for its type. */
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
/**
 * Where the controls are. WINDOW: beside the game. BUMPER: beside the game, or partly over it if there isn't enough
 * room. TRANSPARENT: over the game. AUTO: over the game if it can have any size, otherwise beside it.
 */
export const ResizeMode = { WINDOW: 'window', BUMPER: 'bumper', TRANSPARENT: 'transparent', AUTO: 'auto' } as const;
export const Alignment = { BOTTOM: 'bottom', CENTER: 'center' } as const;
