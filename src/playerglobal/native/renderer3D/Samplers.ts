import type { int } from '../../../kernel/asc';
import { ASError } from '../../../kernel/errors';
import { WContext3DMipFilter, WContext3DTextureFilter, WContext3DWrapMode } from './enumerations';
import { type GL, MAX_SAMPLERS, type WContext3DStateCache } from './WContext3DStateCache';
import type { WTextureBase } from './WTextureBase';

const MIP_FILTER_BITS = 0xf0;
const { MIPNONE, MIPNEAREST, MIPLINEAR } = WContext3DMipFilter;
const WITHOUT_MIPMAPS = MIPNONE << 4;
const { REPEAT, CLAMP_U_REPEAT_V, REPEAT_U_CLAMP_V } = WContext3DWrapMode;
const { NEAREST, ANISOTROPIC2X, ANISOTROPIC16X } = WContext3DTextureFilter;

/** Packs the settings of a sampler into one number, the sampler state. Equal settings result in equal numbers. */
export function samplerState(
  wrap: WContext3DWrapMode,
  filter: WContext3DTextureFilter,
  mipFilter: WContext3DMipFilter,
): int {
  if (!(wrap >= REPEAT && wrap <= REPEAT_U_CLAMP_V)) throw new ASError('wrap bad enum');
  if (!(filter >= NEAREST && filter <= ANISOTROPIC16X)) throw new ASError('filter bad enum');
  if (!(mipFilter >= MIPNONE && mipFilter <= MIPLINEAR)) throw new ASError('mipfiter bad enum');
  return (filter << 8) | (mipFilter << 4) | wrap;
}

/**
 * Applies sampler states, which are numbers returned by `samplerState`. In WebGL 2, there is a sampler object for each
 * state. In WebGL 1, the state is written into the parameters of the texture.
 */
export class Samplers {
  private readonly gl2: WebGL2RenderingContext | null;
  private readonly objects = new Map<int, WebGLSampler>();
  private readonly bound: int[] = Array(MAX_SAMPLERS).fill(0);
  private readonly anisotropy: EXT_texture_filter_anisotropic | null;
  private readonly maxAnisotropy: int;
  constructor(
    private readonly gl: GL,
    private readonly stateCache: WContext3DStateCache,
  ) {
    this.gl2 = 'createSampler' in gl ? gl : null;
    this.anisotropy = gl.getExtension('EXT_texture_filter_anisotropic');
    this.maxAnisotropy = this.anisotropy ? gl.getParameter(this.anisotropy.MAX_TEXTURE_MAX_ANISOTROPY_EXT) : 1;
  }
  /**
   * Makes a texture unit use a sampler state. The texture must already be bound to the unit. If it has no mipmaps, it
   * is sampled without them.
   */
  apply(unit: int, texture: WTextureBase, wanted: int): void {
    let state = wanted;
    if ((state & MIP_FILTER_BITS) !== WITHOUT_MIPMAPS) {
      if (texture.__hasMipmaps) {
        this.stateCache.activate(unit);
        texture.__completeLevels();
      } else state = (state & ~MIP_FILTER_BITS) | WITHOUT_MIPMAPS;
    }
    const gl2 = this.gl2;
    if (gl2) {
      if (this.bound[unit] === state) return;
      this.bound[unit] = state;
      gl2.bindSampler(unit, this.object(gl2, state));
    } else if (texture.__samplerState !== state) {
      texture.__samplerState = state;
      this.stateCache.activate(unit);
      for (const [name, value] of this.parameters(state)) this.gl.texParameteri(texture.__textureTarget, name, value);
    }
  }
  private object(gl2: WebGL2RenderingContext, state: int): WebGLSampler {
    const known = this.objects.get(state);
    if (known) return known;
    const sampler = gl2.createSampler() as WebGLSampler;
    // passed as floats: Chrome 80 rejects an integer for anisotropy
    for (const [name, value] of this.parameters(state)) gl2.samplerParameterf(sampler, name, value);
    this.objects.set(state, sampler);
    return sampler;
  }
  private parameters(state: int): [name: GLenum, value: int][] {
    const { gl, anisotropy } = this;
    const wrap = state & 15;
    const mipFilter = (state >> 4) & 15;
    const filter = state >> 8;
    const isNearest = filter === NEAREST;
    const minFilters = {
      [MIPNONE]: isNearest ? gl.NEAREST : gl.LINEAR,
      [MIPNEAREST]: isNearest ? gl.NEAREST_MIPMAP_NEAREST : gl.LINEAR_MIPMAP_NEAREST,
      [MIPLINEAR]: isNearest ? gl.NEAREST_MIPMAP_LINEAR : gl.LINEAR_MIPMAP_LINEAR,
    };
    const parameters: [GLenum, int][] = [
      [gl.TEXTURE_MIN_FILTER, minFilters[mipFilter as WContext3DMipFilter]],
      [gl.TEXTURE_MAG_FILTER, isNearest ? gl.NEAREST : gl.LINEAR],
      [gl.TEXTURE_WRAP_S, wrap === REPEAT || wrap === REPEAT_U_CLAMP_V ? gl.REPEAT : gl.CLAMP_TO_EDGE],
      [gl.TEXTURE_WRAP_T, wrap === REPEAT || wrap === CLAMP_U_REPEAT_V ? gl.REPEAT : gl.CLAMP_TO_EDGE],
    ];
    if (anisotropy) {
      const wanted = filter >= ANISOTROPIC2X && filter <= ANISOTROPIC16X ? 2 ** (filter - ANISOTROPIC2X + 1) : 1;
      parameters.push([anisotropy.TEXTURE_MAX_ANISOTROPY_EXT, Math.min(wanted, this.maxAnisotropy)]);
    }
    return parameters;
  }
}
