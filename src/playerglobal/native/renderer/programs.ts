// The GPU programs of the renderer, in GLSL ES 1.00, which both WebGL 1 and WebGL 2 support.

import { BlendMode } from '../format/swf/data/consts/BlendMode';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WProgram3D } from '../renderer3D/WProgram3D';
import { blendFormulas } from './blending';
import { ALIGNED, TEXEL_OFFSET } from './snapping';

/** The registers of the constants in vertex programs. Programs read `Vertex.UV`, for example, as `vc4`. */
export const Vertex = { POSITION: 0, UV: 4, BACKDROP: 8, TARGET_SCALE: 12, SMOOTHING: 13 } as const;
/**
 * The registers of the constants in fragment programs, such as `fc7` for `MODE`. Filters use those between `MODE` and
 * `ATLAS_SCALE`.
 */
export const Fragment = { MULTIPLIER: 0, OFFSET: 1, SOURCE: 2, HALF_TEXEL: 6, MODE: 7, ATLAS_SCALE: 127 } as const;

/** Applies a colour transform to a premultiplied colour. Fully transparent pixels don't change. */
const COLORED = `
vec4 colored(vec4 s, vec4 multiplier, vec4 offset) {
  if (s.a <= 0.) return s;
  s = clamp(vec4(s.rgb / s.a, s.a) * multiplier + offset, 0., 1.);
  return vec4(s.rgb * s.a, s.a);
}`;

/**
 * Functions of all vertex programs. `place` converts a corner, in pixels of the target, to the coordinates of the GPU.
 */
const PLACE = `
uniform vec4 vcPositionScale; uniform vec2 vc12;
vec4 place(vec2 corner) { return vec4(corner.x * vc12.x - 1., 1. - corner.y * vc12.y, 0., 1.) * vcPositionScale; }
${ALIGNED}`;
/** The vertex program for the quads of a batch. Corners are in pixels of the target, texture coordinates in texels. */
const BATCH_VERTEX = `
attribute vec2 va0; attribute vec3 va1; attribute vec4 va2; attribute vec4 va3;
varying vec2 texel; varying vec4 multiplier; varying vec4 offset; varying float smoothed;
${PLACE}
void main() {
  texel = va1.xy; multiplier = va2; offset = va3; smoothed = va1.z;
  gl_Position = place(aligned(va0, smoothed));
}`;
/**
 * The fragment program for the quads of a batch. They share one sampler with linear filtering. Quads that aren't
 * smoothed read only at the centres of texels, which looks like nearest-neighbour filtering.
 */
const batchFragment = (isColored: boolean) => `
precision highp float;
uniform sampler2D fs0; uniform vec2 fc127;
varying vec2 texel; varying vec4 multiplier; varying vec4 offset; varying float smoothed;
${isColored ? COLORED : ''}
void main() {
  vec4 s = texture2D(fs0, (smoothed > .5 ? texel : floor(texel + ${TEXEL_OFFSET}) + .5) * fc127);
  gl_FragColor = ${isColored ? 'colored(s, multiplier, offset)' : 's'};
}`;

/**
 * How `SingleDraw` fills the area around the picture. `PLAIN`: not at all, `REPEAT`: with copies of the picture,
 * `CLAMP`: with its edge pixels.
 */
export const Lookup = { PLAIN: 0, REPEAT: 1, CLAMP: 2 } as const;
export type Lookup = (typeof Lookup)[keyof typeof Lookup];
const LOOKUPS = Object.values(Lookup);
/**
 * Returns the GLSL function `source()`, which reads a pixel of the picture. The picture fills only a part of its
 * texture, so the coordinates are limited to that part. `uv` is in texels for `Lookup.PLAIN`; otherwise 1 stands for
 * the width or height of the picture.
 */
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

/** The vertex program for pictures that aren't in a batch. `uv`: the position in the texture. */
export const SINGLE_VERTEX = `
attribute vec2 va0; attribute vec2 va1;
uniform mat4 vc0; uniform mat4 vc4; uniform float vc13;
varying vec2 uv;
${PLACE}
void main() {
  uv = (vc4 * vec4(va1, 0., 1.)).xy;
  gl_Position = place(aligned((vc0 * vec4(va0, 0., 1.)).xy, vc13));
}`;
const singleFragment = (lookup: Lookup, isColored: boolean) => `
precision highp float;
${source(lookup)}
${isColored ? `uniform vec4 fc0; uniform vec4 fc1; ${COLORED}` : ''}
void main() { gl_FragColor = ${isColored ? 'colored(source(), fc0, fc1)' : 'source()'}; }`;

/** Like `SINGLE_VERTEX`, for blend modes that read the target. `backdropUV`: the position in a copy of the target. */
export const BLEND_VERTEX = `
attribute vec2 va0; attribute vec2 va1;
uniform mat4 vc0; uniform mat4 vc4; uniform vec4 vc8; uniform float vc13;
varying vec2 uv; varying vec2 backdropUV;
${PLACE}
void main() {
  uv = (vc4 * vec4(va1, 0., 1.)).xy;
  vec2 corner = aligned((vc0 * vec4(va0, 0., 1.)).xy, vc13);
  backdropUV = (corner - vc8.xy) * vc8.zw;
  gl_Position = place(corner);
}`;
/** Blends the picture with the target. `fs1` is a copy of the target's pixels, which the result replaces. */
const blendFragment = (lookup: Lookup) => `
precision highp float;
${source(lookup)}
uniform sampler2D fs1; uniform vec4 fc0; uniform vec4 fc1; uniform float fc7; varying vec2 backdropUV;
vec3 hardLight(vec3 d, vec3 s) {
  return mix(2. * d * s, 2. * (d + s - d * s) - 1., vec3(greaterThan(s, vec3(.5))));
}
vec3 blended(vec3 d, vec3 s) {
  ${Array.from(blendFormulas, ([mode, formula]) => `if (fc7 == ${mode}.) return ${formula};`).join('\n  ')}
  return s;
}
void main() {
  vec4 s = source();
  vec4 d = texture2D(fs1, backdropUV);
  if (s.a > 0.) s = clamp(vec4(s.rgb / s.a, s.a) * fc0 + fc1, 0., 1.);
  if (fc7 == ${BlendMode.INVERT}.) s.rgb = vec3(1.); // this mode ignores the colours of the picture
  vec3 color =
    s.a * (1. - d.a) * s.rgb + (1. - s.a) * d.rgb + s.a * d.a * blended(d.a > 0. ? d.rgb / d.a : d.rgb, s.rgb);
  gl_FragColor = vec4(color, d.a + s.a * (1. - d.a));
}`;

/**
 * All programs are created at the start. Creating one during the game would wait until the GPU is idle, and the game
 * would stutter.
 */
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
  /** Called before the first frame: waits until all programs are compiled, and reports errors. */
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
