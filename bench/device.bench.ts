// Compares the GPU device with hand-written WebGL: 1,000 draw calls, each with another texture and position than the
// previous one.
import {
  WContext3DBufferUsage,
  WContext3DMipFilter,
  WContext3DProgramType,
  WContext3DTextureFilter,
  WContext3DVertexBufferFormat,
  WContext3DWrapMode,
} from '../src/playerglobal/native/renderer3D/enumerations';
import { WContext3D } from '../src/playerglobal/native/renderer3D/WContext3D';
import { bench } from '../tools/testing/bench';

const DRAWS = 1000;
const TEXTURES = 200;
/**
 * `vc0` holds the offset in xy and the scale in zw. With (0.5, 0, 0.01, 0.01), the corner (1, 1)
 * lands at (0.51, 0.01) before `vcPositionScale` is applied.
 */
const VERTEX = `attribute vec2 va0; uniform vec4 vc0, vcPositionScale; varying vec2 uv;
  void main() { uv = va0; gl_Position = vec4(vc0.xy + va0 * vc0.zw, 0., 1.) * vcPositionScale; }`;
const FRAGMENT = `precision highp float; uniform sampler2D fs0; varying vec2 uv;
  void main() { gl_FragColor = texture2D(fs0, uv); }`;
const CORNERS = new Float32Array([0, 0, 1, 0, 1, 1, 0, 1]);
/**
 * Two triangles that share the diagonal from corner 0 at (0, 0) to corner 2 at (1, 1).
 */
const INDICES = new Uint16Array([0, 2, 1, 0, 3, 2]);
/**
 * All textures get this one white pixel. They differ only as objects, which is enough to make each
 * draw bind another one.
 */
const PIXEL = new Uint8Array([255, 255, 255, 255]);
const SIDE = 64;

/**
 * Each setup function pushes its context here. The counting below finds a context by index, so the
 * setups must run in the same order as their functions are listed there.
 */
const gls: (WebGLRenderingContext | WebGL2RenderingContext)[] = [];

/**
 * Creates all resources once and returns only the drawing, so that setup is not part of the
 * measured time.
 */
function throughDevice(): () => void {
  const context = WContext3D.createContext(document.createElement('canvas'));
  gls.push(context.__gl);
  context.configureBackBuffer(SIDE, SIDE, false);
  const program = context.createProgram();
  program.uploadFromGLSL(VERTEX, FRAGMENT);
  const corners = context.createVertexBuffer(4, 2, WContext3DBufferUsage.STATIC_DRAW);
  corners.uploadFromTypedArray(CORNERS);
  const indices = context.createIndexBuffer(INDICES.length);
  indices.uploadFromTypedArray(INDICES);
  const textures = Array.from({ length: TEXTURES }, () => {
    const texture = context.createTexture(1, 1);
    texture.uploadFromTypedArray(PIXEL);
    return texture;
  });
  const place = new Float32Array([0, 0, 0.01, 0.01]);
  const { CLAMP } = WContext3DWrapMode;
  const { LINEAR } = WContext3DTextureFilter;
  const { MIPNONE } = WContext3DMipFilter;
  return () => {
    context.setProgram(program);
    context.setVertexBufferAt(0, corners, 0, WContext3DVertexBufferFormat.FLOAT_2);
    for (let i = 0; i < DRAWS; i++) {
      // Changes the x offset for each draw, from 0 to 0.999, so no two draws in a row have equal
      // constants.
      place[0] = i / DRAWS;
      context.setProgramConstantsFromVector(WContext3DProgramType.VERTEX, 0, place, 1);
      // Passes the same values for each draw, as code that sets its whole state before drawing
      // would. `byHand` sets its filter once per texture instead.
      context.setSamplerStateAt(0, CLAMP, LINEAR, MIPNONE);
      // With 200 textures, each is used five times per run and never twice in a row.
      context.setTextureAt(0, textures[i % TEXTURES] ?? null);
      context.drawTriangles(indices, 0, 2);
    }
  };
}

function byHand(): () => void {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = SIDE;
  const gl = canvas.getContext('webgl2', { antialias: false, alpha: false })!;
  gls.push(gl);
  const program = gl.createProgram();
  for (const [type, source] of [
    [gl.VERTEX_SHADER, VERTEX],
    [gl.FRAGMENT_SHADER, FRAGMENT],
  ] as const) {
    const shader = gl.createShader(type)!;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  gl.useProgram(program);
  // Uniforms start as zero, which would collapse all corners into one point. Ones leave the
  // position as it is. The program must already be in use, as the call writes to the current one.
  gl.uniform4f(gl.getUniformLocation(program, 'vcPositionScale'), 1, 1, 1, 1);
  const location = gl.getUniformLocation(program, 'vc0');
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
  gl.bufferData(gl.ARRAY_BUFFER, CORNERS, gl.STATIC_DRAW);
  gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
  gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, INDICES, gl.STATIC_DRAW);
  const corner = gl.getAttribLocation(program, 'va0');
  gl.enableVertexAttribArray(corner);
  // Ties the attribute to the buffer that is bound to `ARRAY_BUFFER` at this moment, so the
  // corners must be bound before.
  gl.vertexAttribPointer(corner, 2, gl.FLOAT, false, 0, 0);
  const textures = Array.from({ length: TEXTURES }, () => {
    const texture = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, 1, 1, 0, gl.RGBA, gl.UNSIGNED_BYTE, PIXEL);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
    return texture;
  });
  const place = new Float32Array([0, 0, 0.01, 0.01]);
  // Program, buffers and attribute stay bound from the setup, which leaves three GL calls per
  // draw: uniform, texture and draw.
  return () => {
    for (let i = 0; i < DRAWS; i++) {
      place[0] = i / DRAWS;
      gl.uniform4fv(location, place);
      gl.bindTexture(gl.TEXTURE_2D, textures[i % TEXTURES] ?? null);
      gl.drawElements(gl.TRIANGLES, 6, gl.UNSIGNED_SHORT, 0);
    }
  };
}

/** Returns the number of GL calls for each draw call. */
function callsPerDraw(gl: object, work: () => void): number {
  let calls = 0;
  const prototype = Object.getPrototypeOf(gl);
  // Looks at descriptors instead of reading the properties, because getters on the prototype throw
  // when they are read without a real context.
  const names = Object.getOwnPropertyNames(prototype).filter(
    (name) => typeof Object.getOwnPropertyDescriptor(prototype, name)?.value === 'function',
  );
  for (const name of names)
    Object.defineProperty(gl, name, {
      configurable: true,
      // Hides the prototype's method behind an own property that counts and then calls the
      // original with the real context as `this`.
      value(...args: unknown[]) {
        calls++;
        return prototype[name].apply(gl, args);
      },
    });
  work();
  // Uncovers the prototype's methods again, so that the benchmark afterwards doesn't measure the
  // counters. This works because they were defined as configurable.
  for (const name of names) delete (gl as Record<string, unknown>)[name];
  // Rounds to one decimal: 3,000 calls for 1,000 draws give 3, and 3,140 give 3.1.
  return Math.round((10 * calls) / DRAWS) / 10;
}

const device = throughDevice();
const hand = byHand();
/**
 * Runs each function once before the benchmark, as the counts become part of its name.
 */
const [ofDevice, ofHand] = [device, hand].map((work, i) => callsPerDraw(gls[i] as object, work));
const name = `1,000 draws of changing textures, ${ofDevice} GL calls each beside ${ofHand}`;
bench(name, { device, 'hand-written WebGL': hand }, 1.3);
