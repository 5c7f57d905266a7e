/*
 * Makes the properties that the stage inherits from display objects, but doesn't support, readable
 * and impossible to set. A table gives each property a function that converts an assigned value
 * and one that computes what reading returns. `refuseMembers` turns the entries into accessors on
 * the prototype it is given. Most readers return a constant; the name, the transform and the size
 * are taken from the stage itself.
 */
import { ASError, as, strict, toNumber } from '../../../kernel/asc';
import { strictNamed } from '../../../kernel/named';
import { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import { Rectangle } from '../../geom/Rectangle';
import { Transform } from '../../geom/Transform';
import { cutToTwips } from '../../geom/twips';

/** How an assigned value is converted before the error is thrown, and what reading the property returns. */
type Member = readonly [convert: (value: unknown) => unknown, read: (stage: Stage) => unknown];

const text = (value: unknown): string | null => as(value, String);
/**
 * Cuts off the fraction and wraps to 32 bits: 2.7 becomes 2, and `NaN` becomes 0.
 */
const integer = (value: unknown): number => toNumber(value) | 0;
const rectangle = (value: unknown): Rectangle | null => strict(value, Rectangle);
/**
 * Identifies a class by its name, so this module needs no import of `ContextMenu` or
 * `AccessibilityProperties`.
 */
const named = (name: string) => (value: unknown) => strictNamed(value, { name });
const nothing = (): null => null;
const no = (): boolean => false;
const yes = (): boolean => true;
const zero = (): number => 0;
const one = (): number => 1;
/**
 * In pixels. Added to sizes before they are truncated to whole twips (1/20 pixel). Otherwise rounding errors could make
 * them one twip too small.
 */
const ROUNDING = 0.02;

/** The properties of display objects that can't be set on the stage. */
const MEMBERS: Readonly<Record<string, Member>> = {
  name: [text, (stage) => stage.__name],
  visible: [Boolean, yes],
  transform: [(value) => strict(value, Transform), (stage) => stage.__transform__identity],
  x: [toNumber, zero],
  y: [toNumber, zero],
  width: [toNumber, ({ transform: t }) => cutToTwips(t.__getSize('width') / t._matrix.a + ROUNDING)],
  height: [toNumber, ({ transform: t }) => cutToTwips(t.__getSize('height') / t._matrix.d + ROUNDING)],
  scaleX: [toNumber, one],
  scaleY: [toNumber, one],
  rotation: [toNumber, zero],
  rotationX: [toNumber, zero],
  rotationY: [toNumber, zero],
  rotationZ: [toNumber, zero],
  alpha: [toNumber, one],
  filters: [(value) => strict(value, Array), () => []],
  blendMode: [text, () => 'normal'],
  cacheAsBitmap: [Boolean, no],
  tabEnabled: [Boolean, yes],
  tabIndex: [integer, zero],
  focusRect: [(value) => value, nothing],
  mouseEnabled: [Boolean, yes],
  contextMenu: [named('flash.ui::ContextMenu'), nothing],
  scale9Grid: [rectangle, nothing],
  scrollRect: [rectangle, nothing],
  opaqueBackground: [(value) => value, nothing],
  mask: [(value) => strict(value, DisplayObject), nothing],
  accessibilityProperties: [named('flash.accessibility::AccessibilityProperties'), nothing],
};

/**
 * Properties defined here hide those of the same name further up the prototype chain. They apply
 * to each object that has this prototype.
 */
export function refuseMembers(prototype: Stage): void {
  for (const [name, [convert, read]] of Object.entries(MEMBERS))
    Object.defineProperty(prototype, name, {
      configurable: true,
      get(this: Stage) {
        // The accessors are shared, so the stage that is being read is passed on as an argument.
        return read(this);
      },
      set(value: unknown) {
        // The result is dropped. The call is needed for its effects: if the conversion throws, the
        // caller gets that error and not 2071. If it succeeds, the next line throws, so an
        // assignment never succeeds.
        convert(value);
        throw new ASError('The Stage class does not implement this property or method.', 2071);
      },
    });
}
