/*
 * Compares exact GLSL text, so a changed space or trailing comment in the translator's output
 * fails these tests too. Instructions are written as text, which `assemble` turns into bytecode
 * and `convertToGLSL` into GLSL; `translated` then splits the result into declarations and
 * statements. Sampler states come back through an array that the test passes in.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { assemble } from '../../../../../tools/testing/agal';
import { WContext3DMipFilter, WContext3DTextureFilter, WContext3DWrapMode } from '../enumerations';
import { samplerState } from '../Samplers';
import { convertToGLSL, type SamplerStates } from './convertToGLSL';

/** Translates shader instructions to GLSL. Returns the declarations, and the lines of the function `main`. */
function translated(kind: 'vertex' | 'fragment', ...lines: string[]): { declared: string[]; main: string[] } {
  const text = convertToGLSL(assemble(kind, ...lines)).split('\n');
  const start = text.indexOf('void main() {');
  const end = text.indexOf('}');
  // The first three lines are fixed: shader kind, version and precision. Each statement loses its
  // tab. In a vertex shader, `main` ends with the line for `vcPositionScale`.
  return { declared: text.slice(3, start), main: text.slice(start + 1, end).map((line) => line.slice(1)) };
}

test('a vertex shader in bytecode is translated to GLSL', () => {
  // the header, then one instruction: the opcode m44, the output, attribute 0 and constant 0, each with all components
  const bytes = [0xa0, 1, 0, 0, 0, 0xa1, 0];
  // Mask 15 sets one bit each for x to w. Swizzle 0xe4 holds two bits per component, lowest first:
  // 0, 1, 2, 3, so the order stays x, y, z, w.
  bytes.push(...[24, 0, 0, 0], ...[0, 0, 15, 3], ...[0, 0, 0, 0xe4, 0, 0, 0, 0], ...[0, 0, 0, 0xe4, 1, 0, 0, 0]);
  assert.deepEqual([...assemble('vertex', 'm44 op, va0, vc0')], bytes);
  // `m44` names only vc0 but reads four rows, so vc0 to vc3 must all be declared.
  const text = `// AGAL vertex shader
#version 100
precision highp float;
attribute vec4 va0;
uniform vec4 vc0;
uniform vec4 vc1;
uniform vec4 vc2;
uniform vec4 vc3;
uniform vec4 vcPositionScale;
void main() {
\tgl_Position = vec4(dot(va0,vc0), dot(va0,vc1), dot(va0,vc2), dot(va0,vc3)); // m44
\tgl_Position *= vcPositionScale;
}
`;
  assert.equal(convertToGLSL(new Uint8Array(bytes)), text);
  // This text starts with a slash instead of the bytecode mark, so it is only decoded.
  assert.equal(convertToGLSL(new TextEncoder().encode(text)), text, 'GLSL is returned unchanged');
});

test('each opcode is translated to a statement that reads and writes the right components', () => {
  // Only the last line of `main` is compared, as temporary registers are declared before it. In
  // `add ft0.w, v0.zwxy, fc2`, the fourth swizzle letter is y, so w is computed from `v0.y`.
  for (const [line, statement] of [
    ['mov ft0, fc0', 'ft0 = fc0; // mov'],
    ['mov ft0.x, fc1.y', 'ft0.x = fc1.y; // mov'],
    ['add ft0.xy, v0.zwxy, fc2', 'ft0.xy = v0.zw + fc2.xy; // add'],
    ['add ft0.w, v0.zwxy, fc2', 'ft0.w = v0.y + fc2.w; // add'],
    ['rcp ft0, ft1', 'ft0 = vec4(1) / ft1; // rcp'],
    ['rcp ft0.x, ft1.x', 'ft0.x = 1.0 / ft1.x; // rcp'],
    ['nrm ft0.xyz, v0', 'ft0.xyz = normalize(v0.xyz); // normalize'],
    ['crs ft0.xyz, ft1, ft2', 'ft0.xyz = cross(vec3(ft1.xyz), vec3(ft2.xyz)); // crs'],
    ['dp3 ft0.x, ft1, ft2', 'ft0.x = vec4(dot(vec3(ft1.xyz), vec3(ft2.xyz))).x; // dp3'],
    ['dp4 ft0, ft1, ft2', 'ft0 = vec4(dot(vec4(ft1), vec4(ft2))).xyzw; // dp4'],
    ['abs ft0, ft1', 'ft0 = abs(ft1); // abs'],
    ['sat oc, ft1', 'gl_FragColor = clamp(ft1, 0.0, 1.0); // saturate'],
    ['m33 ft0.xyz, v0, fc4', 'ft0.xyz = vec3(dot(v0.xyz,fc4.xyz), dot(v0.xyz,fc5.xyz),dot(v0.xyz,fc6.xyz)); // m33'],
    ['m34 ft0, v0, fc4', 'ft0.xyz = vec3(dot(v0,fc4), dot(v0,fc5),dot(v0,fc6)); // m34'],
    ['m44 ft0.xy, v0, fc4', 'ft0.xy = vec4(dot(v0,fc4), dot(v0,fc5), dot(v0,fc6), dot(v0,fc7)).xy; // m44'],
    ['kil ft0.w', 'if (any(lessThan(ft0.wwww, vec4(0)))) discard;'],
    ['tex ft0, v0, fs3 <>', 'ft0 = texture2D(sampler3, v0.xy); // tex'],
    ['tex ft0.w, v0, fs3 <cube>', 'ft0.w = textureCube(sampler3, v0.xyz).w; // tex'],
    ['sge ft0.x, ft1, ft2', 'ft0.x = vec4(greaterThanEqual(ft1, ft2)).x; // ste'],
  ] as const)
    assert.equal(translated('fragment', line).main.at(-1), statement);
});

test('if one constant is read by a computed index, all constants are declared as an array', () => {
  // The direct read of vc3 comes before any computed index, yet must become `vc0[3]`, so the
  // translator has to look through all instructions first. The rows of `m34` start at offset 4 and
  // go on with 5 and 6.
  const { declared, main } = translated('vertex', 'mov vt0, vc3', 'm34 vt1.xyz, va0, vc[vt0.x+4]', 'mov op, vc[va1.z]');
  assert.deepEqual(declared, [
    'attribute vec4 va0;',
    'attribute vec4 va1;',
    'uniform vec4 vc0[127];',
    'uniform vec4 vcPositionScale;',
  ]);
  assert.deepEqual(main.slice(0, 5), [
    'vec4 vt0;',
    'vec4 vt1;',
    'vt0 = vc0[3]; // mov',
    'vt1.xyz = vec3(dot(va0,vc0[int(vt0.x)+4]), dot(va0,vc0[int(vt0.x)+5]),dot(va0,vc0[int(vt0.x)+6])); // m34',
    'gl_Position = vc0[int(va1.z)]; // mov',
  ]);
});

test('texture instructions define sampler states, except those with the flag "ignore"', () => {
  const states: SamplerStates = [];
  // The sampler number, not the order of instructions, decides the place in `states`: fs2 is used
  // first here but fills index 2.
  const bytes = assemble(
    'fragment',
    'tex ft0, v0, fs2 <linear,miplinear,repeat>',
    'tex ft1, v0, fs1 <linear,ignore>',
    'tex ft2, v0, fs0 <mipnearest>',
  );
  convertToGLSL(bytes, states);
  const { NEAREST, LINEAR } = WContext3DTextureFilter;
  const { MIPNEAREST, MIPLINEAR } = WContext3DMipFilter;
  assert.deepEqual(states, [
    samplerState(WContext3DWrapMode.CLAMP, NEAREST, MIPNEAREST),
    undefined,
    samplerState(WContext3DWrapMode.REPEAT, LINEAR, MIPLINEAR),
  ]);
});

test('invalid bytecode throws an error', () => {
  const damaged = (at: number, value: number): Uint8Array => {
    const bytes = assemble('fragment', 'mov oc, fc0');
    bytes[at] = value;
    return bytes;
  };
  // Byte 19 is the type of the first source: 7 header bytes, 4 for the opcode, 4 for the
  // destination, then 4 into the source. `damaged(0, 0xa0)` changes nothing, so there only the cut
  // after 30 of 31 bytes matters.
  for (const [bytes, message] of [
    [damaged(1, 2), /^Version must be 1$/],
    [damaged(5, 0xa2), /^Shader type ID must be 0xA1$/],
    [damaged(7, 43), /^Opcode 43$/],
    [damaged(19, 9), /^Invalid data!$/],
    [damaged(0, 0xa0).subarray(0, 30), /bounds/],
    [assemble('fragment', 'tex ft0, v0, fs0 <anisotropic>'), /^$/],
    [assemble('fragment', 'tex ft0, v0, fs0 <>', 'tex ft0, v0, fs0 <cube>'), /^Cannot use register in multiple ways/],
  ] as const)
    assert.throws(() => convertToGLSL(bytes), { message });
});
