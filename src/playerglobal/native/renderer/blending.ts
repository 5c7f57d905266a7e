// How each blend mode computes colours. GPUs blend with factors or, for the other modes, with a formula in a shader.

import type { int } from '../../../kernel/asc';
import { WContext3DBlendEquation, WContext3DBlendFactor } from '../renderer3D/enumerations';
import { BlendMode } from './BlendMode';

type Factor = WContext3DBlendFactor | null;
type Equation = WContext3DBlendEquation | null;
export type BlendFactors = readonly [
  source: Factor,
  destination: Factor,
  equation: Equation,
  sourceAlpha: Factor,
  destinationAlpha: Factor,
  equationAlpha: Equation,
];

const {
  ONE,
  ZERO,
  SOURCE_ALPHA,
  ONE_MINUS_SOURCE_ALPHA,
  DESTINATION_ALPHA,
  ONE_MINUS_DESTINATION_ALPHA,
  ONE_MINUS_DESTINATION_COLOR,
} = WContext3DBlendFactor;
const { ADD, REVERSE_SUBTRACT } = WContext3DBlendEquation;
const same = (source: Factor, destination: Factor): BlendFactors => [source, destination, ADD, null, null, null];

const NORMAL = same(ONE, ONE_MINUS_SOURCE_ALPHA);
/** The factors apply to premultiplied colours. If the last three are null, alpha is blended like the colour. */
const table = new Map<int, BlendFactors>([
  [BlendMode.SCREEN, [ONE_MINUS_DESTINATION_COLOR, ONE, ADD, ONE, ONE_MINUS_SOURCE_ALPHA, ADD]],
  [BlendMode.ADD, same(ONE, ONE)],
  [BlendMode.SUBTRACT, [ONE, ONE, REVERSE_SUBTRACT, ONE, ONE, ADD]],
  [BlendMode.ALPHA, same(ZERO, SOURCE_ALPHA)],
  [BlendMode.ERASE, same(ZERO, ONE_MINUS_SOURCE_ALPHA)],
  [BlendMode.DISABLED, [null, null, null, null, null, null]],
  [BlendMode.INTERSECT_INTERCHANGE, same(ONE_MINUS_DESTINATION_ALPHA, SOURCE_ALPHA)],
  [BlendMode.ALPHA_RGB, [ZERO, SOURCE_ALPHA, ADD, ONE, ONE, ADD]],
  [BlendMode.ERASE_RGB, [ZERO, ONE_MINUS_SOURCE_ALPHA, ADD, ONE, ONE, ADD]],
  [BlendMode.INTERSECT, same(DESTINATION_ALPHA, SOURCE_ALPHA)],
  [BlendMode.XOR, same(ONE_MINUS_DESTINATION_ALPHA, ONE_MINUS_SOURCE_ALPHA)],
]);
/** Returns the factors of a blend mode. Modes that aren't in the table use those of the normal mode. */
export const blendFactors = (mode: int): BlendFactors => table.get(mode) ?? NORMAL;

/**
 * The formulas in GLSL of the modes that factors can't express. `d` is the colour of the target, `s` that of the
 * picture. Neither is premultiplied.
 */
export const blendFormulas: ReadonlyMap<int, string> = new Map([
  [BlendMode.MULTIPLY, 'd * s'],
  [BlendMode.LIGHTEN, 'max(d, s)'],
  [BlendMode.DARKEN, 'min(d, s)'],
  [BlendMode.DIFFERENCE, 'abs(d - s)'],
  [BlendMode.INVERT, '1. - d'],
  [BlendMode.OVERLAY, 'hardLight(s, d)'],
  [BlendMode.HARDLIGHT, 'hardLight(d, s)'],
]);
/** Returns true if drawing with the blend mode needs a copy of the target's pixels. */
export const readsTarget = (mode: int): boolean => mode === BlendMode.SHADER || blendFormulas.has(mode);
