// Accessibility classes, which have no effect: screen readers see the page around the stage, not what is drawn on it.
import { define, defineInterface, strict, toNumber } from '../../kernel/asc';
import { DisplayObject } from '../display/DisplayObject';
import { Rectangle } from '../geom/Rectangle';
import { surfaceClass } from '../native/utils/surface';
import { flag, unsigned, variable } from '../native/utils/values';

/**
 * `sendEvent` still checks its arguments: the source must be a `DisplayObject`, and the rest are
 * converted.
 */
export const Accessibility = surfaceClass('flash.accessibility::Accessibility', {
  statics: {
    fixed: { active: false },
    idle: {
      sendEvent: [(source) => strict(source, DisplayObject), toNumber, toNumber, Boolean],
      updateProperties: [],
    },
  },
  final: true,
});

/**
 * A pair of the argument converters and the fixed result: here one number goes in and null comes
 * out. An `idle` entry that is only a flat list of converters names no result. `as const` keeps
 * the pair a tuple instead of a loose array.
 */
const nothing = [[toNumber], null] as const;
const zero = [[toNumber], 0] as const;
/**
 * Answers as an object without name, value, selection or children would: null for these, 0 for
 * role, state and focus.
 */
export const AccessibilityImplementation = surfaceClass('flash.accessibility::AccessibilityImplementation', {
  others: { errno: variable(unsigned(0)), stub: variable(flag()) },
  idle: {
    accDoDefaultAction: [toNumber],
    accSelect: [toNumber, toNumber],
    accLocation: nothing,
    get_accDefaultAction: nothing,
    get_accName: nothing,
    get_accValue: nothing,
    get_accSelection: [[], null],
    getChildIDArray: [[], null],
    get_selectionActiveIndex: [[], null],
    get_selectionAnchorIndex: [[], null],
    get_accFocus: [[], 0],
    get_accRole: zero,
    get_accState: zero,
    isLabeledBy: [[(bounds) => strict(bounds, Rectangle)], false],
  },
});

/**
 * Plain storage: a program reads back what it has set, and nothing in the class acts on it.
 */
export class AccessibilityProperties {
  description: string | null = null;
  forceSimple = false;
  name: string | null = null;
  noAutoLabeling = false;
  shortcut: string | null = null;
  silent = false;
  static {
    define(this, 'flash.accessibility::AccessibilityProperties');
  }
}

export interface ISearchableText {
  readonly searchText: string;
}
/**
 * Shares its name with the TypeScript interface, which doesn't exist at run time. This value
 * stands for the interface there.
 */
export const ISearchableText = defineInterface<ISearchableText>('flash.accessibility::ISearchableText');
export interface ISimpleTextSelection {
  readonly selectionActiveIndex: number;
  readonly selectionAnchorIndex: number;
}
export const ISimpleTextSelection = defineInterface<ISimpleTextSelection>('flash.accessibility::ISimpleTextSelection');
