// Constants for 3D contexts. The API uses strings, such as "sourceAlpha" for `SOURCE_ALPHA`; the renderer uses numbers.

import type { int } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import {
  WContext3DBlendEquation,
  WContext3DBlendFactor,
  WContext3DBufferUsage,
  WContext3DClearMask,
  WContext3DCompareMode,
  WContext3DFillMode,
  WContext3DMipFilter,
  WContext3DProfile,
  WContext3DProgramType,
  WContext3DRenderMode,
  WContext3DStencilAction,
  WContext3DTextureFilter,
  WContext3DTextureFormat,
  WContext3DTriangleFace,
  WContext3DVertexBufferFormat,
  WContext3DWrapMode,
} from '../native/renderer3D/enumerations';
import { constants } from '../native/utils/surface';

/**
 * The keys come from the renderer's table `D`, so a constant that is added there also appears in
 * the public type. `V` is the type of the public values: strings by default, numbers for the clear
 * mask.
 */
type Enumeration<D, V> = { readonly [K in keyof D]: V } & {
  /** Converts the value of a constant to the renderer's number. Throws an error for all other values. */
  toNative(value: unknown): D[keyof D];
};

/** Converts "ONE_MINUS_SOURCE_ALPHA" to "oneMinusSourceAlpha". */
const camelCase = (name: string): string => name.toLowerCase().replace(/_(.)/g, (_, next) => next.toUpperCase());

/**
 * Creates an enumeration. `device`: the renderer's number for each constant. `own`: the values that can't be derived
 * from the names of the constants.
 */
function enumeration<const D extends Readonly<Record<string, int>>, V extends string | int = string>(
  name: string,
  device: D,
  own: Readonly<Record<string, V>> = {},
): Enumeration<D, V> {
  // A value in `own` takes precedence over the derived one. For example, `BGRA_PACKED` would
  // become "bgraPacked", but `own` makes it "bgraPacked4444". The clear mask passes its own table
  // twice, so its values stay numbers and `ALL` is 7 on both sides.
  const values = Object.keys(device).map((key) => [key, own[key] ?? camelCase(key)] as const);
  // Keyed by the public value, not by the name. Values must be unique within an enumeration,
  // because a later duplicate would replace the number of an earlier one. A `Map` compares without
  // conversion, so the string "7" doesn't find the number 7.
  const numbers = new Map<unknown, int>(values.map(([key, value]) => [value, device[key]!]));
  const type = constants(name, Object.fromEntries(values));
  // A property defined in this way is neither enumerable nor writable, so loops over the constants
  // don't meet `toNative`. The object that `constants` returns must still be extensible here, or
  // this call would throw.
  Object.defineProperty(type, 'toNative', {
    value: (value: unknown) => {
      const number = numbers.get(value);
      // The comparison is with `undefined` instead of a test for falsy values, so that a renderer
      // number of 0 counts as found.
      if (number === undefined) throw new IllegalOperationError();
      return number;
    },
  });
  return type as unknown as Enumeration<D, V>;
}

export const Context3DBlendEquation = enumeration('flash.display3D::Context3DBlendEquation', WContext3DBlendEquation);
export const Context3DBlendFactor = enumeration('flash.display3D::Context3DBlendFactor', WContext3DBlendFactor);
export const Context3DBufferUsage = enumeration('flash.display3D::Context3DBufferUsage', WContext3DBufferUsage);
/** These constants are bit flags, which can be combined. */
export const Context3DClearMask = enumeration(
  'flash.display3D::Context3DClearMask',
  WContext3DClearMask,
  WContext3DClearMask,
);
export const Context3DCompareMode = enumeration('flash.display3D::Context3DCompareMode', WContext3DCompareMode);
export const Context3DFillMode = enumeration('flash.display3D::Context3DFillMode', WContext3DFillMode);
export const Context3DMipFilter = enumeration('flash.display3D::Context3DMipFilter', WContext3DMipFilter);
export const Context3DProfile = enumeration('flash.display3D::Context3DProfile', WContext3DProfile);
export const Context3DProgramType = enumeration('flash.display3D::Context3DProgramType', WContext3DProgramType);
export const Context3DRenderMode = enumeration('flash.display3D::Context3DRenderMode', WContext3DRenderMode);
export const Context3DStencilAction = enumeration('flash.display3D::Context3DStencilAction', WContext3DStencilAction);
export const Context3DTextureFilter = enumeration('flash.display3D::Context3DTextureFilter', WContext3DTextureFilter);
/**
 * The derived values would lack the digits: "bgrPacked" and "bgraPacked". The other formats follow
 * the rule, for example `RGBA_HALF_FLOAT` gives "rgbaHalfFloat".
 */
export const Context3DTextureFormat = enumeration('flash.display3D::Context3DTextureFormat', WContext3DTextureFormat, {
  BGR_PACKED: 'bgrPacked565',
  BGRA_PACKED: 'bgraPacked4444',
});
export const Context3DTriangleFace = enumeration('flash.display3D::Context3DTriangleFace', WContext3DTriangleFace);
/**
 * A digit after an underscore has no upper case, so `BYTES_4` simply loses the underscore and
 * becomes "bytes4".
 */
export const Context3DVertexBufferFormat = enumeration(
  'flash.display3D::Context3DVertexBufferFormat',
  WContext3DVertexBufferFormat,
);
/**
 * These two values keep their underscores. Derived from the name, the first would be
 * "clampURepeatV", which `toNative` would then accept in place of the public string.
 */
export const Context3DWrapMode = enumeration('flash.display3D::Context3DWrapMode', WContext3DWrapMode, {
  CLAMP_U_REPEAT_V: 'clamp_u_repeat_v',
  REPEAT_U_CLAMP_V: 'repeat_u_clamp_v',
});
