// The renderer's GPU programs. They are GLSL ES 1.00, which WebGL 2 takes too, so each is written once.

import { BlendMode } from '../format/swf/data/consts/BlendMode';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WProgram3D } from '../renderer3D/WProgram3D';
import { ASIDE, BESIDE_TEXEL, NEAR_MIDDLE } from './snapping';

/** Where the programs read their constants: "vc4" is `Vertex.UV`. */
export const Vertex = { POSITION: 0, UV: 4, BACKDROP: 8, TARGET_SCALE: 12 } as const;
/** Filters use the registers in between; the scale of the atlas stays out of their way. */
export const Fragment = { MULTIPLIER: 0, OFFSET: 1, SOURCE: 2, HALF_TEXEL: 6, MODE: 7, ATLAS_SCALE: 127 } as const;

/** Works on straight colour; what is transparent stays so. */
const COLORED = `
vec4 colored(vec4 s, vec4 multiplier, vec4 offset) {
  if (s.a <= 0.) return s;
  s = clamp(vec4(s.rgb / s.a, s.a) * multiplier + offset, 0., 1.);
  return vec4(s.rgb * s.a, s.a);
}`;

/** Quads in target pixels and atlas texels. Those that aren't smoothed are aligned, as `alignTransform` does it. */
const BATCH_VERTEX = `
attribute vec2 va0; attribute vec3 va1; attribute vec4 va2; attribute vec4 va3;
uniform vec4 vcPositionScale; uniform vec2 vc12;
varying vec2 texel; varying vec4 multiplier; varying vec4 offset; varying float smoothed;
void main() {
  texel = va1.xy; multiplier = va2; offset = va3; smoothed = va1.z;
  vec2 beside = fract(va0) - .5;
  vec2 corner = va0 - (1. - smoothed) * step(abs(beside), vec2(${NEAR_MIDDLE})) * (beside + ${ASIDE});
  gl_Position = vec4(corner.x * vc12.x - 1., 1. - corner.y * vc12.y, 0., 1.) * vcPositionScale;
}`;
/** One linear sampler serves all: a quad that isn't smoothed reads at the middle of its texels. */
const batchFragment = (isColored: boolean) => `
precision highp float;
uniform sampler2D fs0; uniform vec2 fc127;
varying vec2 texel; varying vec4 multiplier; varying vec4 offset; varying float smoothed;
${isColored ? COLORED : ''}
void main() {
  vec4 s = texture2D(fs0, (smoothed > .5 ? texel : floor(texel + ${BESIDE_TEXEL}) + .5) * fc127);
  gl_FragColor = ${isColored ? 'colored(s, multiplier, offset)' : 's'};
}`;

/** How a single draw reads its picture. Outside of it the picture repeats, or its edge goes on. */
export const Lookup = { PLAIN: 0, REPEAT: 1, CLAMP: 2 } as const;
export type Lookup = (typeof Lookup)[keyof typeof Lookup];
const LOOKUPS = Object.values(Lookup);
/** Pictures fill only a part of their textures, so the program keeps within them. Plain ones come in texels, as in a batch. */
const source = (lookup: Lookup) =>
  lookup === Lookup.PLAIN
    ? `
uniform sampler2D fs0; uniform vec2 fc2; uniform vec4 fc6; varying vec2 uv;
vec4 source() { return texture2D(fs0, min(fc6.z > .5 ? uv : floor(uv) + .5, fc2) * fc6.xy); }`
    : `
uniform sampler2D fs0; uniform mat4 fc2; uniform vec2 fc6; varying vec2 uv;
vec4 source() {
  vec2 at = ${lookup === Lookup.REPEAT ? 'fract(uv)' : 'uv'};
  return texture2D(fs0, (fc2 * vec4(clamp(at, fc6, 1. - fc6), 0., 1.)).xy);
}`;

/** Of all that draws one picture; `uv` is the place in its texture. */
export const SINGLE_VERTEX = `
attribute vec2 va0; attribute vec2 va1;
uniform mat4 vc0; uniform mat4 vc4; uniform vec4 vcPositionScale;
varying vec2 uv;
void main() {
  uv = (vc4 * vec4(va1, 0., 1.)).xy;
  gl_Position = vc0 * vec4(va0, 0., 1.) * vcPositionScale;
}`;
const singleFragment = (lookup: Lookup, isColored: boolean) => `
precision highp float;
${source(lookup)}
${isColored ? `uniform vec4 fc0; uniform vec4 fc1; ${COLORED}` : ''}
void main() { gl_FragColor = ${isColored ? 'colored(source(), fc0, fc1)' : 'source()'}; }`;

/** The same on top of what is there already; `backdropUV` is the place in a copy of that. */
export const BLEND_VERTEX = `
attribute vec2 va0; attribute vec2 va1;
uniform mat4 vc0; uniform mat4 vc4; uniform mat4 vc8; uniform vec4 vcPositionScale;
varying vec2 uv; varying vec2 backdropUV;
void main() {
  uv = (vc4 * vec4(va1, 0., 1.)).xy;
  backdropUV = (vc8 * vec4(va1, 0., 1.)).xy;
  gl_Position = vc0 * vec4(va0, 0., 1.) * vcPositionScale;
}`;
/** Writes the finished pixel: what is there already comes in as a second texture. */
const blendFragment = (lookup: Lookup) => `
precision highp float;
${source(lookup)}
uniform sampler2D fs1; uniform vec4 fc0; uniform vec4 fc1; uniform float fc7; varying vec2 backdropUV;
vec3 hardLight(vec3 d, vec3 s) {
  return mix(2. * d * s, 2. * (d + s - d * s) - 1., vec3(greaterThan(s, vec3(.5))));
}
vec3 blended(vec3 d, vec3 s) {
  if (fc7 == ${BlendMode.MULTIPLY}.) return d * s;
  if (fc7 == ${BlendMode.LIGHTEN}.) return max(d, s);
  if (fc7 == ${BlendMode.DARKEN}.) return min(d, s);
  if (fc7 == ${BlendMode.DIFFERENCE}.) return abs(d - s);
  if (fc7 == ${BlendMode.OVERLAY}.) return hardLight(s, d);
  if (fc7 == ${BlendMode.HARDLIGHT}.) return hardLight(d, s);
  return s;
}
void main() {
  vec4 s = source();
  vec4 d = texture2D(fs1, backdropUV);
  if (s.a > 0.) s = clamp(vec4(s.rgb / s.a, s.a) * fc0 + fc1, 0., 1.);
  vec3 color = fc7 == ${BlendMode.INVERT}.
    ? s.a + d.rgb - 2. * s.a * d.rgb
    : s.a * (1. - d.a) * s.rgb + (1. - s.a) * d.rgb + s.a * d.a * blended(d.a > 0. ? d.rgb / d.a : d.rgb, s.rgb);
  gl_FragColor = vec4(color, d.a + s.a * (1. - d.a));
}`;

/** All programs are made at once: one that is made later waits for all the GPU has to do, and the game stutters. */
export class Programs {
  private readonly batch: WProgram3D[];
  private readonly single: WProgram3D[];
  private readonly blend: WProgram3D[];
  private readonly compiling: WProgram3D[];
  constructor(device: WContext3D) {
    const program = (vertex: string, fragment: string): WProgram3D => {
      const p = device.createProgram();
      p.uploadFromGLSL(vertex, fragment);
      return p;
    };
    this.batch = [false, true].map((colored) => program(BATCH_VERTEX, batchFragment(colored)));
    this.single = [false, true].flatMap((colored) =>
      LOOKUPS.map((lookup) => program(SINGLE_VERTEX, singleFragment(lookup, colored))),
    );
    this.blend = LOOKUPS.map((lookup) => program(BLEND_VERTEX, blendFragment(lookup)));
    this.compiling = [...this.batch, ...this.single, ...this.blend];
  }
  /** Before the first frame: waits for the compiler, which has worked since, and reports what failed. */
  finish(): void {
    while (this.compiling.length) this.compiling.pop()?.linked;
  }
  forBatch(isColored: boolean): WProgram3D {
    return this.batch[isColored ? 1 : 0] as WProgram3D;
  }
  forSingle(lookup: Lookup, isColored: boolean): WProgram3D {
    return this.single[lookup + (isColored ? LOOKUPS.length : 0)] as WProgram3D;
  }
  forBlend(lookup: Lookup): WProgram3D {
    return this.blend[lookup] as WProgram3D;
  }
}
