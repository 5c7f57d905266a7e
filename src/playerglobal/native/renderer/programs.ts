// The GPU programs of the renderer, in GLSL ES 1.00, which both WebGL 1 and WebGL 2 support.

import type { WContext3D } from '../renderer3D/WContext3D';
import type { WProgram3D } from '../renderer3D/WProgram3D';
import { blendFormulas } from './BlendMode';
import { ALIGNED, TEXEL_OFFSET } from './snapping';

/** The registers of the constants in vertex programs. */
export const Vertex = { POSITION: 0, UV: 4, BACKDROP: 8, TARGET_SCALE: 12, SMOOTHING: 13 } as const;
/** The registers of the constants in fragment programs. Custom programs, such as filters, may use all but the last. */
export const Fragment = { MULTIPLIER: 0, OFFSET: 1, SOURCE: 2, HALF_TEXEL: 6, MODE: 7, ATLAS_SCALE: 127 } as const;
/** Returns definitions for GLSL, so that the programs below read the constants by name: `UV` stands for `vc4`. */
const names = (type: 'vc' | 'fc', registers: Readonly<Record<string, number>>): string =>
  Object.entries(registers)
    .map(([name, register]) => `#define ${name} ${type}${register}\n`)
    .join('');
const FRAGMENT_HEADER = `precision highp float;\n${names('fc', Fragment)}`;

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
${names('vc', Vertex)}uniform vec4 vcPositionScale; uniform vec2 TARGET_SCALE;
vec4 place(vec2 at) { return vec4(at.x * TARGET_SCALE.x - 1., 1. - at.y * TARGET_SCALE.y, 0., 1.) * vcPositionScale; }
${ALIGNED}`;
/** The vertex program for the quads of a batch. Corners are in pixels of the target, texture coordinates in texels. */
const BATCH_VERTEX = `${PLACE}
attribute vec2 va0; attribute vec3 va1; attribute vec4 va2; attribute vec4 va3;
varying vec2 texel; varying vec4 multiplier; varying vec4 offset; varying float smoothed;
void main() {
  texel = va1.xy; multiplier = va2; offset = va3; smoothed = va1.z;
  gl_Position = place(aligned(va0, smoothed));
}`;
/**
 * The fragment program for the quads of a batch. They share one sampler with linear filtering. Quads that aren't
 * smoothed read only at the centres of texels, which looks like nearest-neighbour filtering.
 */
const batchFragment = (isColored: boolean) => `
${FRAGMENT_HEADER}
uniform sampler2D fs0; uniform vec2 ATLAS_SCALE;
varying vec2 texel; varying vec4 multiplier; varying vec4 offset; varying float smoothed;
${isColored ? COLORED : ''}
void main() {
  vec4 s = texture2D(fs0, (smoothed > .5 ? texel : floor(texel + ${TEXEL_OFFSET}) + .5) * ATLAS_SCALE);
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
uniform sampler2D fs0; uniform vec2 SOURCE; uniform vec4 HALF_TEXEL; varying vec2 uv;
vec4 source() { return texture2D(fs0, min(HALF_TEXEL.z > .5 ? uv : floor(uv) + .5, SOURCE) * HALF_TEXEL.xy); }`
    : `
uniform sampler2D fs0; uniform mat4 SOURCE; uniform vec2 HALF_TEXEL; varying vec2 uv;
vec4 source() {
  vec2 at = ${lookup === Lookup.REPEAT ? 'fract(uv)' : 'uv'};
  return texture2D(fs0, (SOURCE * vec4(clamp(at, HALF_TEXEL, 1. - HALF_TEXEL), 0., 1.)).xy);
}`;

/** The vertex program for pictures that aren't in a batch. `uv`: the position in the texture. */
export const SINGLE_VERTEX = `${PLACE}
attribute vec2 va0; attribute vec2 va1;
uniform mat4 POSITION; uniform mat4 UV; uniform float SMOOTHING;
varying vec2 uv;
void main() {
  uv = (UV * vec4(va1, 0., 1.)).xy;
  gl_Position = place(aligned((POSITION * vec4(va0, 0., 1.)).xy, SMOOTHING));
}`;
const singleFragment = (lookup: Lookup, isColored: boolean) => `
${FRAGMENT_HEADER}
${source(lookup)}
${isColored ? `uniform vec4 MULTIPLIER; uniform vec4 OFFSET; ${COLORED}` : ''}
void main() { gl_FragColor = ${isColored ? 'colored(source(), MULTIPLIER, OFFSET)' : 'source()'}; }`;

/** Like `SINGLE_VERTEX`, for blend modes that read the target. `backdropUV`: the position in a copy of the target. */
export const BLEND_VERTEX = `${PLACE}
attribute vec2 va0; attribute vec2 va1;
uniform mat4 POSITION; uniform mat4 UV; uniform vec4 BACKDROP; uniform float SMOOTHING;
varying vec2 uv; varying vec2 backdropUV;
void main() {
  uv = (UV * vec4(va1, 0., 1.)).xy;
  vec2 corner = aligned((POSITION * vec4(va0, 0., 1.)).xy, SMOOTHING);
  backdropUV = (corner - BACKDROP.xy) * BACKDROP.zw;
  gl_Position = place(corner);
}`;
/** Blends the picture with the target. `fs1` is a copy of the target's pixels, which the result replaces. */
const blendFragment = (lookup: Lookup) => `
${FRAGMENT_HEADER}
${source(lookup)}
uniform sampler2D fs1; uniform vec4 MULTIPLIER; uniform vec4 OFFSET; uniform float MODE; varying vec2 backdropUV;
vec3 hardLight(vec3 d, vec3 s) {
  return mix(2. * d * s, 2. * (d + s - d * s) - 1., vec3(greaterThan(s, vec3(.5))));
}
vec3 blended(vec3 d, inout vec3 s) {
  ${Array.from(blendFormulas, ([mode, formula]) => `if (MODE == ${mode}.) return ${formula};`).join('\n  ')}
  return s;
}
void main() {
  vec4 s = source();
  vec4 d = texture2D(fs1, backdropUV);
  if (s.a > 0.) s = clamp(vec4(s.rgb / s.a, s.a) * MULTIPLIER + OFFSET, 0., 1.);
  vec3 mixed = blended(d.a > 0. ? d.rgb / d.a : d.rgb, s.rgb); // may change s
  vec3 color = s.a * (1. - d.a) * s.rgb + (1. - s.a) * d.rgb + s.a * d.a * mixed;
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
    return this.batch[isColored ? 1 : 0]!;
  }
  forSingle(lookup: Lookup, isColored: boolean): WProgram3D {
    return this.single[lookup + (isColored ? LOOKUPS.length : 0)]!;
  }
  forBlend(lookup: Lookup): WProgram3D {
    return this.blend[lookup]!;
  }
}
