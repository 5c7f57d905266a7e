import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { ASCPanel } from '../../playerglobal/native/overlays/ASCPanel';
import { Capabilities } from '../../playerglobal/system/Capabilities';
import { Alignment, ControlType, Position, ResizeMode } from '../constants';
import type { BaseControl } from '../controls/BaseControl';
import type { GamepadData } from '../models/GamepadData';
import type { BaseTheme } from '../themes/BaseTheme';
import { Utils } from '../utils/Utils';

/** In the mode `BUMPER`, the controls may cover the game, by at most this share of the widest control. */
const MAX_OVERLAP = 0.5;
const SCALE_STEP = 0.1;
/** The heights of a small and a large screen, in inches. Between them, `MIDDLE` and `ADDED_SCALE` are interpolated. */
const SCREEN = { small: 2.5, large: 8 };
/**
 * The vertical middle of the controls, as a share of the stage's height. It is lower on large screens, because hands
 * hold them further down.
 */
const MIDDLE = { small: 1 / 2, large: 2 / 3 };
/**
 * Controls are enlarged if there is room. This is the maximum that is added to their scale, on a small and on a large
 * screen.
 */
const ADDED_SCALE = { small: 0.5, large: 0 };
/** If the maximum for a screen is less than this, the controls aren't enlarged. */
const MIN_ADDED = 0.01;
/** The width of a large hit area (see `hasLargeArea`), as a share of the stage's width. */
const LARGE_AREA_WIDTH = 0.5;

interface Layout {
  readonly data: GamepadData;
  readonly theme: BaseTheme;
  // size of the stage, in pixels
  readonly width: number;
  readonly height: number;
  /** The factor by which the controls' sizes in the theme are multiplied on this stage. */
  readonly scale: number;
  /** The y coordinate on which the controls of each side are centred, in pixels of the stage. */
  readonly middle: number;
}
interface Side {
  readonly name: string;
  readonly isLeft: boolean;
  readonly controls: readonly BaseControl[];
}

/** Places the game and all controls. Called at start and after each resize. */
export function layOut(data: GamepadData): void {
  const { currentTheme: theme, stage } = data;
  const { stageWidth: width, stageHeight: height } = stage;
  const scale = scaleOf(theme, width, height);
  resize(data.controlsList, scale);
  placeGame(data, theme, width, height, scale);
  const inches = Capabilities.screenResolutionY / Capabilities.screenDPI;
  const size = Math.min(Math.max((inches - SCREEN.small) / (SCREEN.large - SCREEN.small), 0), 1);
  const between = ({ small, large }: { small: number; large: number }): number => small + (large - small) * size;
  const isAtBottom = isTransparent(data) && data.gamepadAlignment === Alignment.BOTTOM;
  const layout: Layout = { data, theme, width, height, scale, middle: height * (isAtBottom ? 1 : between(MIDDLE)) };
  const added = between(ADDED_SCALE);
  enlargeControls(layout, added < MIN_ADDED ? 0 : added);
  for (const side of sidesOf(data)) placeSide(layout, side);
}

const isTransparent = ({ gamepadForcedMode }: GamepadData): boolean => gamepadForcedMode === ResizeMode.TRANSPARENT;
const resize = (controls: readonly BaseControl[], scale: number): void => {
  for (const control of controls) control.updateRectScale(scale);
};
/**
 * Returns the scale from the theme's base size to the stage. In landscape format it is the larger one of the scales of
 * width and height, so that controls don't shrink on long screens. In portrait format only the width counts, because
 * the controls of both sides must fit beside each other.
 */
function scaleOf({ baseWidth, baseHeight }: BaseTheme, width: number, height: number): number {
  return width < height ? width / baseHeight : Math.max(width / baseWidth, height / baseHeight);
}

function placeGame(data: GamepadData, theme: BaseTheme, width: number, height: number, scale: number): void {
  const { gameRatio } = data;
  const isHigh = gameRatio <= width / height;
  data.gameWidth = data.couldScale || !isHigh ? width : height * gameRatio;
  data.gameHeight = data.couldScale || isHigh ? height : width / gameRatio;
  data.offsetX = isTransparent(data) ? 0 : Math.abs(width - data.gameWidth) / 2;
  data.offsetY = isTransparent(data) ? 0 : Math.abs(height - data.gameHeight) / 2;
  if (!isTransparent(data)) makeBands(data, theme, width, height, scale);
  data.gameRectangle = new Rectangle(data.offsetX, data.offsetY, data.gameWidth, data.gameHeight);
}
/** Shrinks the game until the controls fit beside it. In the mode `BUMPER`, they may partly cover the game. */
function makeBands(data: GamepadData, theme: BaseTheme, width: number, height: number, scale: number): void {
  const { gameRatio, controlsList, gamepadForcedMode } = data;
  const least = data.offsetX ? theme.minOffsetY * scale : 0;
  if (data.offsetY < least) {
    data.offsetY = least;
    data.gameHeight = height - 2 * least;
    data.gameWidth = data.gameHeight * gameRatio;
    data.offsetX = (width - data.gameWidth) / 2;
  }
  const widest = Utils.isMobile() ? widestOf(controlsList) : 0;
  const needed = Math.max(theme.minOffsetX * scale, widest);
  data.gamepadMode = ResizeMode.WINDOW;
  if (data.offsetX >= needed) return;
  if (data.offsetX >= widest * MAX_OVERLAP && gamepadForcedMode !== ResizeMode.WINDOW) {
    data.gamepadMode = ResizeMode.BUMPER;
    return;
  }
  data.offsetX = needed;
  data.gameWidth = width - 2 * needed;
  data.gameHeight = data.gameWidth / gameRatio;
  data.offsetY = (height - data.gameHeight) / 2;
}

const widestOf = (controls: readonly BaseControl[]): number =>
  Math.max(0, ...controls.map(({ model }) => model.controlBounds.width));
const highestOf = (controls: readonly BaseControl[]): number =>
  Math.max(0, ...controls.map(({ model }) => model.controlBounds.height));
/** Start controls are invisible and need no room. */
const isStart = ({ controlType }: BaseControl): boolean => controlType === ControlType.START_BUTTON;
/** Returns whether a control has a large hit area if it is over the game. It then moves to the finger. */
const hasLargeArea = ({ controlType }: BaseControl): boolean =>
  controlType === ControlType.JOYSTICK || controlType === ControlType.WHEEL_ROTATE;
/**
 * Returns whether a control is wide. Over the game, the wide controls of one side are centred on the same vertical
 * line.
 */
const isWide = (control: BaseControl): boolean => hasLargeArea(control) || control.controlType === ControlType.AROWS;

function sidesOf({ controlsList }: GamepadData): Side[] {
  return [true, false].map((isLeft) => ({
    name: isLeft ? Position.LEFT : Position.RIGHT,
    isLeft,
    controls: controlsList.filter(({ position }) => (position === Position.LEFT) === isLeft),
  }));
}

/** Enlarges the controls as far as they still fit beside the game. Adds at most `added` to their scale. */
function enlargeControls(layout: Layout, added: number): void {
  const { data, scale } = layout;
  for (let tried = scale + added; tried > scale; tried -= SCALE_STEP) {
    resize(data.controlsList, tried);
    if (widestOf(data.controlsList) > data.offsetX) continue;
    if (sidesOf(data).every((side) => stackOf(layout, side).fits)) return;
  }
  resize(data.controlsList, scale);
}

/** The measures of one side's controls, in pixels of the stage. */
interface Stack {
  /** The height of all controls and the gaps between them. */
  readonly height: number;
  // free space above, below and between the controls
  readonly top: number;
  readonly bottom: number;
  readonly gap: number;
  readonly fits: boolean;
}
function stackOf({ data, theme, height: stageHeight, scale }: Layout, { name, controls }: Side): Stack {
  const { margin } = theme;
  const isTight = data.gamepadAlignment === Alignment.CENTER;
  const gap = margin.x * scale;
  const bottom = margin.height * scale;
  const top = isTight && ASCPanel.instance?.align !== name ? 0 : margin.y * scale;
  let height = 0;
  if (isTight)
    controls.forEach((control, i) => {
      if (!isStart(control)) height += control.model.controlBounds.height + (i ? gap : 0);
    });
  else {
    const most = Math.max(...sidesOf(data).map((side) => side.controls.filter((control) => !isStart(control)).length));
    height = highestOf(data.controlsList) * most + gap * (most - 1);
  }
  return { height, top, bottom, gap, fits: height + top + bottom <= stageHeight };
}

function placeSide(layout: Layout, side: Side): void {
  const { data, theme, width, height, scale, middle } = layout;
  const { controls, name, isLeft } = side;
  const stack = stackOf(layout, side);
  if ((stack.height + stack.top + stack.bottom) / scale > theme.baseHeight)
    throw new Error(
      `Too many controls on ${name} side.\n You have a capacity of 6 for one side.\n ControlButton and ControlStart use 1 place, ControlJoystic and ControlArrows use 2.`,
    );
  const lowestTop = height - stack.bottom - stack.height;
  let floor = Math.max(Math.min(middle - stack.height / 2, lowestTop), stack.top) + stack.height;
  const slot = highestOf(data.controlsList);
  for (const control of controls) {
    const { model } = control;
    const { height: h } = model.controlBounds;
    if (isStart(control)) {
      model.controlBoundsY = 0;
      continue;
    }
    model.controlBoundsY = data.gamepadAlignment === Alignment.CENTER ? floor - h : floor - slot / 2 - h / 2;
    floor -= h + stack.gap;
  }
  const edge = theme.margin.width * scale;
  const band = Math.max(widestOf(controls), data.offsetX);
  const widest = widestOf(controls.filter(isWide));
  for (const control of controls) {
    const { controlBounds: bounds, controlHitArea: area } = control.model;
    let inset = (band - bounds.width) / 2;
    let reach = data.offsetX;
    if (isTransparent(data)) {
      inset = edge + (isWide(control) ? (widest - bounds.width) / 2 : 0);
      reach = hasLargeArea(control) ? width * LARGE_AREA_WIDTH : bounds.width + edge;
    }
    bounds.x = isLeft ? inset : width - bounds.width - inset;
    area.x = isLeft ? 0 : width - reach;
    area.width = reach;
    area.height = height - area.y; // overlaps the controls below, which are hit-tested first
  }
  extendTopHitArea(layout, controls, stack);
}

/**
 * Extends the hit area of the topmost control upwards: near the stage's upper edge or, over the game, at least to the
 * stage's middle. This area ends where the next one begins, while all others reach down to the stage's lower edge.
 */
function extendTopHitArea({ data, height }: Layout, controls: readonly BaseControl[], { bottom }: Stack): void {
  const top = controls[controls.length - 1]?.model;
  if (!top) return;
  const { controlHitArea: highest } = top;
  if (isTransparent(data)) highest.y = Math.min(highest.y, height / 2);
  else highest.y = top.position === Position.LEFT ? 0 : bottom;
  const lowest = controls.find((control) => !isStart(control));
  if (lowest) lowest.model.isLower = true;
  const next = controls[controls.length - 2];
  highest.height = (next && !isStart(next) ? next.model.controlHitArea.y : height) - highest.y;
}
