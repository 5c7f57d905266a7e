// Sets what the draw calls of the renderer need on the GPU.

import type { int } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import {
  WContext3DMipFilter,
  type WContext3DProgramType,
  WContext3DTextureFilter,
  WContext3DWrapMode,
} from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WTexture } from '../renderer3D/WTexture';
import { blendFactors } from './BlendMode';

const { CLAMP } = WContext3DWrapMode;
const { NEAREST, LINEAR } = WContext3DTextureFilter;
const { MIPNONE } = WContext3DMipFilter;
// the constants are copied when they are set, so these arrays are reused
const numbers = new Float32Array(4);
const matrix = new Float32Array([1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1]);

/** Makes `target` the render target. Null: the screen. Returns false if it is disposed. */
export function bindTarget(device: WContext3D, target: BitmapStore | null, clip: Rectangle | null): boolean {
  const texture = target?.__getTexture();
  if (target && !texture) return false;
  if (texture) device.setRenderToTexture(texture);
  else device.setRenderToBackBuffer();
  device.setScissorRectangle(clip && !clip.isEmpty() ? clip : null);
  return true;
}
export function bindTexture(device: WContext3D, unit: int, texture: WTexture | null, smoothing: boolean): void {
  device.setSamplerStateAt(unit, CLAMP, smoothing ? LINEAR : NEAREST, MIPNONE);
  device.setTextureAt(unit, texture);
}
export function bindBlendMode(device: WContext3D, mode: int): void {
  const [source, destination, equation, sourceAlpha, destinationAlpha, equationAlpha] = blendFactors(mode);
  device.setBlendFactorsSeparate(source, destination, equation, sourceAlpha, destinationAlpha, equationAlpha);
}
/** Sets one register of the constants of GPU programs. */
export function setConstant(
  device: WContext3D,
  type: WContext3DProgramType,
  register: int,
  x: number,
  y = 0,
  z = 0,
  w = 0,
): void {
  numbers[0] = x;
  numbers[1] = y;
  numbers[2] = z;
  numbers[3] = w;
  device.setProgramConstantsFromVector(type, register, numbers);
}
/** Sets four registers to a 2D matrix, which GPU programs read as a 4 × 4 matrix. */
export function setMatrixConstant(
  device: WContext3D,
  type: WContext3DProgramType,
  register: int,
  { a, b, c, d, tx, ty }: Matrix,
): void {
  matrix[0] = a;
  matrix[1] = b;
  matrix[4] = c;
  matrix[5] = d;
  matrix[12] = tx;
  matrix[13] = ty;
  device.setProgramConstantsFromVector(type, register, matrix);
}
