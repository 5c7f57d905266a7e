import { as, define, type int, strict, toNumber } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { EventPhase } from '../events/EventPhase';
import type { EventListener } from '../events/IEventDispatcher';
import type { BitmapFilter } from '../filters/BitmapFilter';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { Transform } from '../geom/Transform';
import { Vector3D } from '../geom/Vector3D';
import type { Dirty } from '../native/display/changes';
import { existingOr } from '../native/display/construct';
import { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { isOnCanvas } from '../native/display/inView';
import {
  setBlendMode,
  setBlendShader,
  setCacheAsBitmap,
  setFilters,
  setScale9Grid,
  setScrollRect,
  setVisible,
} from '../native/display/look';
import { findStage, getMaskedObject, setMask } from '../native/display/masks';
import { findBranches } from '../native/display/tree';
import { ErrorManager } from '../native/errors/ErrorManager';
import { addBroadcastListener, removeBroadcastListener, sBroadcastEvents } from '../native/events/broadcasts';
import type { SWF } from '../native/format/swf/SWF';
import type { IDefinitionTag } from '../native/format/swf/tags/ITag';
import { current } from '../native/now';
import { BlendMode } from '../native/renderer/BlendMode';
import { finite } from '../native/utils/finite';
import type { DisplayObjectContainer } from './DisplayObjectContainer';
import { IBitmapDrawable } from './GraphicsData';
import type { LoaderInfo } from './LoaderInfo';
import { Shader } from './Shader';
import type { Stage } from './Stage';

const accessibilityClass: Named<object> = { name: 'flash.accessibility::AccessibilityProperties' };
const mouse = new Point();

export const requireGiven = <T>(value: T | null | undefined, name: string): T =>
  value ?? ErrorManager.typeError(`Parameter ${name} must be non-null.`, 2007);

/**
 * Returns the object's parent. During the "removed" event, this is still the parent that the object is removed from.
 */
export const parentOf = ({ __internal }: DisplayObject): DisplayObjectContainer | null =>
  __internal.__parent ?? __internal.__disposableParent;

/**
 * The base class of everything that can be shown. Its public members convert their arguments to the declared types;
 * `__internal` holds the state. Subclasses must not use field initialisers: timelines and pools call constructors again
 * on existing objects, whose fields would be reset.
 */
export class DisplayObject extends EventDispatcher {
  static readonly sBroadcastEvents = sBroadcastEvents;
  /** The number for the next generated name, such as "instance1". */
  static sID: int = 0;

  /** Null until a name is set or generated. Reading `name` generates one. */
  declare __name: string | null;
  /** For the root object of a film, and for the bitmap of a loaded picture: its `loaderInfo`. Null for all others. */
  declare __rootInfo: LoaderInfo | null;
  /** What the object shows: the film's definition of it, or the film itself. Null: it shows nothing of a film. */
  declare __tag: IDefinitionTag | SWF | null;
  declare _accessibilityProperties: object | null;
  declare readonly __internal: DisplayObjectInternal;
  constructor() {
    super();
    const object = existingOr<DisplayObject>(this, new.target);
    if (!object.__internal) (object as { __internal: DisplayObjectInternal }).__internal = object.__createInternal();
    // biome-ignore lint/correctness/noConstructorReturn: a timeline may have created and placed the object before
    return object;
  }
  __createInternal(): DisplayObjectInternal {
    return new DisplayObjectInternal(this);
  }

  get stage(): Stage | null {
    const { __stageInternal, _stage, __disposableStage } = this.__internal;
    return __stageInternal ? null : (_stage ?? __disposableStage);
  }
  get parent(): DisplayObjectContainer | null {
    return parentOf(this);
  }
  get root(): DisplayObject | null {
    return this.__getRoot();
  }
  get name(): string | null {
    this.__name ||= `instance${DisplayObject.sID++}`;
    return this.__name;
  }
  set name(value: string | null) {
    const name = requireGiven(as(value, String), 'name');
    if (this.__internal.__placement)
      ErrorManager.typeError('The name property of a Timeline-placed object cannot be modified.', 2078);
    this.__name = name;
  }
  get loaderInfo(): LoaderInfo | null {
    return this.__getRoot()?.__rootInfo ?? null;
  }

  get transform(): Transform {
    return this.__internal.transform;
  }
  /** Copies the matrix and the colours of `value`. */
  set transform(value: Transform) {
    const { matrix, colorTransform } = requireGiven(strict(value, Transform), 'transform');
    Object.assign(this.__internal.transform, { matrix, colorTransform });
  }
  get x(): number {
    return this.__internal.__transform?._matrix.tx ?? 0;
  }
  set x(value: number) {
    const o = this.__internal;
    (o.__transform ?? o.__createTransform()).__setX(toNumber(value));
  }
  get y(): number {
    return this.__internal.__transform?._matrix.ty ?? 0;
  }
  set y(value: number) {
    const o = this.__internal;
    (o.__transform ?? o.__createTransform()).__setY(toNumber(value));
  }
  get scaleX(): number {
    return this.__internal.__transform?.__getScaleX() ?? 1;
  }
  set scaleX(value: number) {
    const o = this.__internal;
    (o.__transform ?? o.__createTransform()).__setScaleX(toNumber(value));
  }
  get scaleY(): number {
    return this.__internal.__transform?.__getScaleY() ?? 1;
  }
  set scaleY(value: number) {
    const o = this.__internal;
    (o.__transform ?? o.__createTransform()).__setScaleY(toNumber(value));
  }
  get rotation(): number {
    return this.__internal.__transform?.__getRotation() ?? 0;
  }
  set rotation(value: number) {
    const o = this.__internal;
    (o.__transform ?? o.__createTransform()).__setRotation(toNumber(value));
  }
  get width(): number {
    return this.__internal.transform.__getSize('width');
  }
  set width(value: number) {
    this.__internal.transform.__setSize('width', toNumber(value));
  }
  get height(): number {
    return this.__internal.transform.__getSize('height');
  }
  set height(value: number) {
    this.__internal.transform.__setSize('height', toNumber(value));
  }

  // 3D properties, which are stored but don't affect the picture
  get z(): number {
    return this.__internal.__transform?.__in3D?.z ?? 0;
  }
  set z(value: number) {
    this.__internal.transform.__makeIt3D().z = finite(toNumber(value));
  }
  get scaleZ(): number {
    return this.__internal.__transform?.__in3D?.scaleZ ?? 1;
  }
  set scaleZ(value: number) {
    this.__internal.transform.__makeIt3D().scaleZ = finite(toNumber(value));
  }
  get rotationX(): number {
    return this.__internal.__transform?.__in3D?.rotationX ?? 0;
  }
  set rotationX(value: number) {
    this.__internal.transform.__makeIt3D().rotationX = toNumber(value);
  }
  get rotationY(): number {
    return this.__internal.__transform?.__in3D?.rotationY ?? 0;
  }
  set rotationY(value: number) {
    this.__internal.transform.__makeIt3D().rotationY = toNumber(value);
  }
  get rotationZ(): number {
    return this.__internal.__transform?.__in3D?.rotationZ ?? 0;
  }
  set rotationZ(value: number) {
    this.__internal.transform.__makeIt3D().rotationZ = toNumber(value);
  }

  get visible(): boolean {
    return this.__internal.__visible;
  }
  set visible(value: boolean) {
    setVisible(this.__internal, Boolean(value));
  }
  get alpha(): number {
    return this.__internal.__transform?._colorTransform.alphaMultiplier ?? 1;
  }
  set alpha(value: number) {
    this.__internal.transform.__setAlpha(toNumber(value));
  }
  get mask(): DisplayObject | null {
    const mask = this.__internal.__mask;
    return mask && !mask.__masking?.isLayer ? mask.__external : null;
  }
  set mask(value: DisplayObject | null) {
    setMask(this.__internal, strict(value, DisplayObject)?.__internal ?? null);
  }
  get blendMode(): string {
    return BlendMode.toString(this.__internal._blendMode);
  }
  set blendMode(value: string) {
    setBlendMode(this.__internal, as(value, String));
  }
  set blendShader(value: Shader | null) {
    setBlendShader(this.__internal, strict(value, Shader));
  }
  get filters(): BitmapFilter[] {
    return this.__internal.__filters?.given.slice() ?? [];
  }
  set filters(value: BitmapFilter[] | null) {
    setFilters(this.__internal, strict(value, Array) ?? []);
  }
  get cacheAsBitmap(): boolean {
    return this.__internal._cacheAsBitmap;
  }
  set cacheAsBitmap(value: boolean) {
    setCacheAsBitmap(this.__internal, Boolean(value));
  }
  get scrollRect(): Rectangle | null {
    return this.__internal._scrollRect?.clone() ?? null;
  }
  set scrollRect(value: Rectangle | null) {
    setScrollRect(this.__internal, strict(value, Rectangle));
  }
  get scale9Grid(): Rectangle | null {
    return this.__internal._scale9Grid?.clone() ?? null;
  }
  set scale9Grid(value: Rectangle | null) {
    setScale9Grid(this.__internal, strict(value, Rectangle));
  }
  get opaqueBackground(): object | null {
    return null;
  }
  set opaqueBackground(_value: object | null) {}
  get metaData(): object | null {
    return null;
  }
  set metaData(_value: object | null) {}
  get accessibilityProperties(): object | null {
    return this._accessibilityProperties;
  }
  set accessibilityProperties(value: object | null) {
    this._accessibilityProperties = strictNamed(value, accessibilityClass);
  }

  get mouseX(): number {
    return this.__getMouse().x;
  }
  get mouseY(): number {
    return this.__getMouse().y;
  }
  localToGlobal(point: Point): Point {
    return this.__localToGlobal(requireGiven(strict(point, Point), 'point'), new Point());
  }
  globalToLocal(point: Point): Point {
    return this.__globalToLocal(requireGiven(strict(point, Point), 'point'), new Point());
  }
  globalToLocal3D(point: Point): Vector3D {
    return this.globalToLocal(point).__toVector3D();
  }
  local3DToGlobal(point3d: Vector3D): Point {
    return this.localToGlobal(requireGiven(strict(point3d, Vector3D), 'point').__toPoint());
  }
  /**
   * Returns the bounds in the coordinates of `targetCoordinateSpace`, or in this object's own coordinates if it is
   * null.
   */
  getBounds(targetCoordinateSpace: DisplayObject | null, result: Rectangle | null = null): Rectangle {
    const target = strict(targetCoordinateSpace, DisplayObject);
    const bounds = strict(result, Rectangle)?.__identity() ?? new Rectangle();
    const matrix = Matrix.__pool.get().__identity();
    const scroll = this.__internal._scrollRect;
    if (target && target !== this) {
      matrix.__copyFrom(target.__internal.__getRenderTransform()).invert();
      const inverse = Matrix.__pool.get().__copyFrom(matrix);
      matrix.__copyFrom(this.__internal.__getRenderTransform()).__concat(inverse);
      Matrix.__pool.release(inverse);
      // removes the scroll offset from the matrix, because it moves only the object's content, not its visible area
      if (scroll) matrix.__translateTransformed(scroll.x, scroll.y);
    }
    if (scroll) matrix.__transformRectangleInPlace(bounds.__setTo(0, 0, scroll.width, scroll.height));
    else this.__internal.__getBounds(bounds, matrix);
    Matrix.__pool.release(matrix);
    return bounds.__validate();
  }
  getRect(targetCoordinateSpace: DisplayObject | null, result: Rectangle | null = null): Rectangle {
    return this.getBounds(targetCoordinateSpace, result);
  }
  /**
   * Returns true if the bounding boxes of both objects overlap. Objects without a parent never overlap. Neither do two
   * objects of which only one is on the canvas.
   */
  hitTestObject(obj: DisplayObject | null): boolean {
    const other = strict(obj, DisplayObject);
    if (!other?.__internal.__parent || !this.__internal.__parent) return false;
    if (isOnCanvas(this.__internal) !== isOnCanvas(other.__internal)) return false;
    const space = findBranches(this.__internal, other.__internal)?.parent.__external ?? this;
    const mine = this.getBounds(space, Rectangle.__pool.get());
    const its = other.getBounds(space, Rectangle.__pool.get());
    const meet = mine.__intersects(its);
    Rectangle.__pool.release(mine);
    Rectangle.__pool.release(its);
    return meet;
  }
  /**
   * Returns true if the object covers a point of the stage, even if the object is invisible. Parts that its mask or
   * scroll rectangle cuts off don't count. `shapeFlag`: if false, the whole bounding box of each drawing counts.
   */
  hitTestPoint(x: number, y: number, shapeFlag = false): boolean {
    const shape = Boolean(shapeFlag);
    const point = this.__toCanvas(toNumber(x), toNumber(y));
    if (shape && getMaskedObject(this.__internal)) return false;
    return this.__internal.__isHit(point.x, point.y, shape, false);
  }

  override addEventListener(
    type: string,
    listener: EventListener,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    super.addEventListener(type, listener, useCapture, priority, useWeakReference);
    addBroadcastListener(as(type, String)!, this, Boolean(useCapture), toNumber(priority) | 0);
  }
  override removeEventListener(type: string, listener: EventListener, useCapture = false): void {
    super.removeEventListener(type, listener, useCapture);
    if (!this.__hasEventListener(type)) removeBroadcastListener(type, this);
  }
  override removeEventListeners(type: string | null = null): void {
    this.__removeEventListeners(type);
  }
  /** The engine calls this method instead of `removeEventListeners`, because many games override that one. */
  __removeEventListeners(type: string | null = null): void {
    super.removeEventListeners(type);
    for (const name of type ? [type] : sBroadcastEvents.keys()) removeBroadcastListener(name, this);
  }
  override willTrigger(type: string): boolean {
    const name = as(type, String)!;
    for (let o: DisplayObject | null = this; o; o = o.__internal.__parent) if (o.__hasEventListener(name)) return true;
    return false;
  }
  override toString(): string {
    return '[object DisplayObject]';
  }

  // dispatching events

  /**
   * Runs the capture, target and bubbling phases. Returns false if a listener stopped the event before the bubbling
   * phase.
   */
  override __dispatch(event: Event): boolean {
    event.__identity();
    return this.__capture(event) && this.__reach(this, event, EventPhase.AT_TARGET) && this.__bubble(event);
  }
  /**
   * Runs the capture phase, from the root down to the parent. If listeners move objects meanwhile, the event still
   * visits those that were the ancestors at the start. Returns false if a listener has stopped the event.
   */
  __capture(event: Event): boolean {
    const way = (EventDispatcher.__size ? EventDispatcher.__pool[--EventDispatcher.__size] : [])!;
    let length = 0;
    for (let node = parentOf(this); node; node = parentOf(node)) way[length++] = node;
    let goesOn = true;
    while (length--) {
      if (goesOn) goesOn = this.__reach(way[length] as DisplayObject, event, EventPhase.CAPTURING_PHASE);
      way[length] = null;
    }
    EventDispatcher.__pool[EventDispatcher.__size++] = way;
    return goesOn;
  }
  /**
   * Runs the bubbling phase, from the parent up. If a listener moves one of these ancestors to another parent, the
   * event continues with that parent. Always returns true, even if a listener has stopped the event.
   */
  __bubble(event: Event): boolean {
    let node = event._bubbles ? parentOf(this) : null;
    while (node && this.__reach(node, event, EventPhase.BUBBLING_PHASE)) node = parentOf(node);
    return true;
  }
  /** Calls the listeners of `node` for a phase of the event. Returns false if one of them has stopped the event. */
  __reach(node: DisplayObject, event: Event, phase: int): boolean {
    const list = node._eventListeners?.get(event._type);
    if (!list) return true;
    event._eventPhase = phase;
    event.__setTarget(this, node);
    return !node.__dispatchEvent(list, event);
  }
  /** Dispatches a pointer event. Subclasses override this method to react before the listeners are called. */
  __dispatchMouse(event: Event): boolean {
    return this.__dispatch(event);
  }

  // methods that the engine calls and subclasses override

  /**
   * Called for a symbol of a film before its constructor runs. `tag`: the symbol's definition, the film itself for its
   * root object, or null if the film was unloaded.
   */
  presetTag(tag: IDefinitionTag | SWF | null): void {
    this.__tag = tag;
  }
  constructFromTag(..._tag: unknown[]): void {}
  __focusChanged(_focused: boolean): void {}
  __setDirty(bits: Dirty): void {
    this.__internal.__setDirty(bits);
  }

  __getRoot(): DisplayObject | null {
    let o: DisplayObject | null = this;
    while (o && !o.__rootInfo) o = o.__internal.__renderParentInternal?.__external ?? parentOf(o);
    return o;
  }

  /** Converts a point to stage coordinates or, off the stage, to the space in which the topmost ancestor is placed. */
  __localToGlobal(point: Point, result: Point): Point {
    this.__internal.__getRenderTransform().__transformPointInPlace(result.__copyFrom(point));
    findStage(this.__internal)?.__transform__invert._matrix.__transformPointInPlace(result);
    return result.__validate();
  }
  __globalToLocal(point: Point, result: Point): Point {
    result.__copyFrom(point);
    findStage(this.__internal)?.__internal.transform._matrix.__transformPointInPlace(result);
    return this.__globalToLocal__world(result, result).__validate();
  }
  /** Converts a point from canvas pixels. */
  __globalToLocal__world(point: Point, result: Point): Point {
    return this.__internal.__getRenderTransform().__transformInversePointInPlace(result.__copyFrom(point));
  }
  /**
   * Returns the position of the mouse pointer in the object's coordinates. The next call of this method or of
   * `__toCanvas` overwrites the returned point.
   */
  __getMouse(): Point {
    return current.stage ? this.__globalToLocal(current.stage.__stageMouse, mouse) : mouse.__identity();
  }
  /**
   * Converts a point from stage coordinates to canvas pixels. The next call of this method or of `__getMouse`
   * overwrites the returned point.
   */
  __toCanvas(x: number, y: number): Point {
    mouse.__setTo(x, y);
    findStage(this.__internal)?.__internal.transform._matrix.__transformPointInPlace(mouse);
    return mouse;
  }
  static {
    define(this, 'flash.display::DisplayObject', {
      implements: [IBitmapDrawable],
      defaults: { __name: null, __rootInfo: null, __tag: null, _accessibilityProperties: null },
    });
  }
}
