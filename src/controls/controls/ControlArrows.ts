/*
 * Maps a touch to one of four buttons by its offset from the middle of the control's bounds.
 * `__canPressAt` decides whether a touch may press, and `__buttonAt` picks the button from the
 * same offset. Both read the buttons' visibility on each call, so hiding an axis takes effect at
 * the next touch or move.
 */
import { define, type int, type uint } from '../../kernel/asc';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ControlType } from '../constants';
import { ArrowsModel, type PadButton } from '../models/PadModel';
import { PadControl } from './PadControl';

/** Four arrow buttons. If both buttons of one axis are hidden, the other two share the whole control. */
export class ControlArrows extends PadControl {
  /**
   * `declare` only narrows the type. A real field would overwrite the model that the base
   * constructor has already stored.
   */
  declare readonly model: ArrowsModel;
  override readonly controlType = ControlType.AROWS;
  constructor(
    position = 'auto',
    left: uint = Keyboard.LEFT,
    right: uint = Keyboard.RIGHT,
    up: uint = Keyboard.UP,
    down: uint = Keyboard.DOWN,
    id?: int,
  ) {
    super(position, id);
    this.setKeyCodes(left, right, up, down);
  }
  /**
   * Runs inside `super`, before this class's own fields are set, so it must not read them.
   */
  override initModel(position: string): ArrowsModel {
    return new ArrowsModel(position);
  }
  setKeyCodes(left: uint, right: uint, up: uint, down: uint): void {
    const { model } = this;
    this.__setKeyCode(model.left, left);
    this.__setKeyCode(model.right, right);
    this.__setKeyCode(model.up, up);
    this.__setKeyCode(model.down, down);
  }
  /** True if only the buttons of one axis are visible. */
  get __isStrip(): boolean {
    const { up, left, right, down } = this.model;
    // With only `left` visible this is false !== true, so a strip. With one button visible on each
    // axis, or none at all, it isn't.
    return (up.visible || down.visible) !== (left.visible || right.visible);
  }
  override __buttonAt(x: number, y: number): PadButton {
    const { up, left, right, down } = this.model;
    const [dx, dy] = this.__fromMiddle(x, y);
    // exactly on a diagonal, up wins over left and right, and these win over down
    const isSteep = dy < 0 ? -dy >= Math.abs(dx) : dy > Math.abs(dx);
    // A strip ignores the slope. Otherwise (10, -10) gives up and (10, 10) gives right, as does
    // the exact middle.
    const isUpright = this.__isStrip ? up.visible || down.visible : isSteep;
    if (isUpright) return dy < 0 ? up : down;
    return dx < 0 ? left : right;
  }
  __fromMiddle(x: number, y: number): [dx: number, dy: number] {
    const { controlBounds: bounds } = this.model;
    return [x - bounds.x - bounds.width / 2, y - bounds.y - bounds.height / 2];
  }
  get __radius(): number {
    const { width, height } = this.model.controlHitArea;
    return Math.max(width, height) / 2;
  }
  override __canPressAt(x: number, y: number): boolean {
    if (this.__isStrip) return this.__isInHitArea(x, y);
    const { up, down, controlHitArea } = this.model;
    const button = this.__buttonAt(x, y);
    // For a hit area of 160 by 100, a touch 70 pixels right of the middle presses (limit 80), but
    // one 70 pixels above it doesn't (limit 50).
    const reach = button === up || button === down ? controlHitArea.height / 2 : this.__radius;
    return Math.hypot(...this.__fromMiddle(x, y)) <= reach;
  }
  override onMouseMove(x: number, y: number, touchID: int): void {
    // The limit is wider than for pressing, so a finger may slide off the edge and keep its hold.
    // With a radius of 80, the touch ends beyond 160 pixels.
    if (Math.hypot(...this.__fromMiddle(x, y)) > 2 * this.__radius) this.onMouseUp(x, y, touchID);
    else super.onMouseMove(x, y, touchID);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlArrows');
  }
}
