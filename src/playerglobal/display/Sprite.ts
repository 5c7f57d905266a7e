/*
 * Adds drawing, a hit area, button behaviour and dragging to a container. Drawings and the hit
 * area are kept by the internal object, while dragging is left to shared functions, so a call on
 * one sprite can affect another. The button settings decide the cursor and, until it is set,
 * whether the sprite can get the focus by tabbing.
 */
import { ASError, define, type int, strict } from '../../kernel/asc';
import { Rectangle } from '../geom/Rectangle';
import { SoundTransform } from '../media/SoundTransform';
import { startDrag, stopDrag, updateDrag } from '../native/display/dragging';
import { SpriteInternal } from '../native/display/SpriteInternal';
import { MouseCursor } from '../ui/MouseCursor';
import { DisplayObjectContainer } from './DisplayObjectContainer';
import type { Graphics } from './Graphics';

export class Sprite extends DisplayObjectContainer {
  declare readonly __internal: SpriteInternal;
  declare _buttonMode: boolean;
  declare _useHandCursor: boolean;
  declare _soundTransform: SoundTransform | null;
  override __createInternal(): SpriteInternal {
    return new SpriteInternal(this);
  }

  get graphics(): Graphics {
    return this.__internal.__getGraphics();
  }
  get hitArea(): Sprite | null {
    return this.__internal._hitArea;
  }
  set hitArea(value: Sprite | null) {
    this.__setHitArea(strict(value, Sprite));
  }
  /**
   * Sets the hit area without the type check of the public setter.
   */
  __setHitArea(sprite: Sprite | null): void {
    this.__internal.__setHitArea(sprite);
  }
  get buttonMode(): boolean {
    return this._buttonMode;
  }
  set buttonMode(value: boolean) {
    this._buttonMode = Boolean(value);
  }
  get useHandCursor(): boolean {
    return this._useHandCursor;
  }
  set useHandCursor(value: boolean) {
    this._useHandCursor = Boolean(value);
  }
  /** Returns the value of `buttonMode` until a program sets this property. */
  override get tabEnabled(): boolean {
    // Uses `??` so that an assigned false wins over a true `buttonMode`.
    return this.__tabEnabled ?? this._buttonMode;
  }
  override set tabEnabled(value: boolean) {
    this.__tabEnabled = Boolean(value);
  }
  /** Stored, but has no effect. */
  get soundTransform(): SoundTransform {
    this._soundTransform ??= new SoundTransform();
    return this._soundTransform;
  }
  set soundTransform(value: SoundTransform | null) {
    const given = strict(value, SoundTransform);
    if (!given) throw new ASError('Parameter sndTransform must be non-null.', 2007);
    // Copies the values into the sprite's own object, which the getter creates if needed. An
    // object that was read from this property earlier therefore changes too.
    this.soundTransform.__copyFrom(given);
  }

  /** Makes the sprite follow the pointer. Only one sprite can be dragged at a time, so this ends any other drag. */
  startDrag(lockCenter = false, bounds: Rectangle | null = null): void {
    // Calls the imported function, not this method.
    startDrag(this, Boolean(lockCenter), strict(bounds, Rectangle));
  }
  /** Ends the current drag, even if another sprite is being dragged. */
  stopDrag(): void {
    stopDrag();
  }
  /**
   * Checks the type of the bounds but starts no drag.
   */
  startTouchDrag(_touchPointID: int, _lockCenter = false, bounds: Rectangle | null = null): void {
    strict(bounds, Rectangle);
  }
  stopTouchDrag(_touchPointID: int): void {}
  static __updateDragObject(force: boolean): void {
    updateDrag(force);
  }
  get dropTarget(): null {
    return null;
  }
  override __getCursor(): string | null {
    // `useHandCursor` is true by default, so setting `buttonMode` alone is enough for the hand.
    return this._buttonMode && this._useHandCursor ? MouseCursor.BUTTON : null;
  }
  override toString(): string {
    return '[object Sprite]';
  }
  /**
   * The fields above are only declared and emit no code, so their initial values must be given
   * here.
   */
  static {
    define(this, 'flash.display::Sprite', {
      defaults: { _buttonMode: false, _useHandCursor: true, _soundTransform: null },
    });
  }
}
