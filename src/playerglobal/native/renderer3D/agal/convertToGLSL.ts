import type { int } from '../../../../kernel/asc';
import { IllegalOperationError } from '../../../errors/errors';
import { WContext3DMipFilter, WContext3DTextureFilter, WContext3DWrapMode } from '../enumerations';
import { samplerState } from '../Samplers';
import { operations, XYZ, XYZW } from './operations';
import {
  AGAL_MARK,
  type AGALCommand,
  type AGALDestination,
  AGALRegisterType,
  type AGALSampler,
  type AGALSource,
  readAGAL,
} from './readAGAL';

const { ATTRIBUTE, CONSTANT, TEMPORARY, OUTPUT, VARYING, SAMPLER } = AGALRegisterType;
const KIL = 39; // opcode that discards the pixel
const TEX = 40; // opcode that reads from a texture
const XY = 3; // mask that selects the components x and y
const IN_ORDER = 0xe4; // swizzle that leaves the components in the order x, y, z, w
/** The size of register arrays: web views guarantee 128 uniform vectors, and `vcPositionScale` needs one. */
const ARRAY_LENGTH = 127;

const QUALIFIERS = new Map<int, string>([
  [ATTRIBUTE, 'attribute'],
  [CONSTANT, 'uniform'],
  [VARYING, 'varying'],
  [SAMPLER, 'uniform'],
]);
const { CLAMP, REPEAT } = WContext3DWrapMode;
const { NEAREST, LINEAR } = WContext3DTextureFilter;
const { MIPNONE, MIPNEAREST, MIPLINEAR } = WContext3DMipFilter;

/** Sampler states that a fragment shader defines, by sampler number. */
export type SamplerStates = (int | undefined)[];

/**
 * Translates shader bytecode into GLSL ES 1.00, which both WebGL versions accept. Registers keep their names: "vc4" is
 * constant register 4. Bytes that aren't bytecode are returned as GLSL text.
 */
export function convertToGLSL(bytes: Uint8Array, samplerStates: SamplerStates = []): string {
  if (bytes[0] !== AGAL_MARK) return new TextDecoder().decode(bytes);
  const { isVertex, commands } = readAGAL(bytes);
  return new Translation(isVertex, commands, samplerStates).text;
}

class Translation {
  readonly text: string;
  private readonly declared = new Map<string, { type: int; number: int; text: string }>();
  /** Register types that are read with a computed index. All registers of such a type are declared as one array. */
  private readonly arrays = new Set<int>();
  constructor(
    private readonly isVertex: boolean,
    commands: readonly AGALCommand[],
    private readonly samplerStates: SamplerStates,
  ) {
    for (const { opcode, source1, source2 } of commands)
      for (const source of opcode === TEX ? [source1] : [source1, source2])
        if (source.index) this.arrays.add(source.type);
    const lines = commands.map((command) => `\t${this.statement(command)}\n`);
    this.text = [
      `// AGAL ${isVertex ? 'vertex' : 'fragment'} shader\n#version 100\nprecision highp float;\n`,
      ...this.declarations(false),
      isVertex ? 'uniform vec4 vcPositionScale;\n' : '',
      'void main() {\n',
      ...this.declarations(true),
      ...lines,
      isVertex ? '\tgl_Position *= vcPositionScale;\n' : '',
      '}\n',
    ].join('');
  }
  /** Returns the declarations of temporary registers, or those of all others. */
  private declarations(temporary: boolean): string[] {
    return [...this.declared.values()]
      .filter(({ type }) => (type === TEMPORARY) === temporary)
      .sort((a, b) => a.type - b.type || a.number - b.number)
      .map(({ type, text }) => `${temporary ? '\t' : `${QUALIFIERS.get(type)} `}${text};\n`);
  }

  private statement({ opcode, destination, source1, source2, sampler }: AGALCommand): string {
    if (opcode === KIL) return `if (any(lessThan(${this.source(source1, XYZW)}, vec4(0)))) discard;`;
    if (opcode === TEX) return this.read(destination, source1, sampler);
    const operation = operations.get(opcode);
    if (!operation) throw new IllegalOperationError(`Opcode ${opcode}`);
    const { comment, text, reads, writes = XYZW, four } = operation;
    const mask = destination.mask & writes;
    const operands = Array.from({ length: text.length }, (_, i) =>
      i ? this.source(source2, reads ?? mask, i - 1) : this.source(source1, reads ?? mask),
    ) as [string, ...string[]];
    const isCut = four === 'masked' || (four === 'partial' && mask !== XYZW);
    return `${this.destination(destination, mask)} = ${text(...operands)}${isCut ? components(mask) : ''}; // ${comment}`;
  }
  /** Returns a statement that reads a texture. */
  private read(destination: AGALDestination, at: AGALSource, sampler: AGALSampler): string {
    const { number, dimension } = sampler;
    if (dimension > 1) throw new IllegalOperationError();
    this.samplerStates[number] = stateOf(sampler);
    const isCube = dimension === 1;
    const name = `sampler${number}`;
    this.declare(name, SAMPLER, number, `sampler${isCube ? 'Cube' : '2D'} ${name}`);
    const { mask } = destination;
    const color = `texture${isCube ? 'Cube' : '2D'}(${name}, ${this.source(at, isCube ? XYZ : XY)})`;
    return `${this.destination(destination, mask)} = ${color}${mask === XYZW ? '' : components(mask)}; // tex`;
  }

  private destination({ type, number }: AGALDestination, mask: int): string {
    return this.register(type, number) + (mask === XYZW ? '' : components(mask));
  }
  /**
   * Returns the GLSL expression for an operand, limited to the components that are set in `mask`. `row` selects one of
   * the following registers, which hold the other rows of a matrix.
   */
  private source({ type, number, swizzle, index }: AGALSource, mask: int, row: int = 0): string {
    let name: string;
    if (index) {
      const offset = index.offset + row;
      const at = `int(${this.register(index.type, number)}.${'xyzw'[index.component]})${offset ? `+${offset}` : ''}`;
      name = this.register(type, at);
    } else name = this.register(type, number + row);
    return type === OUTPUT || (swizzle === IN_ORDER && mask === XYZW) ? name : name + components(mask, swizzle);
  }
  /**
   * Returns the GLSL name of a register. `number` is its number or, for an array, an expression that computes the
   * index.
   */
  private register(type: int, number: int | string): string {
    if (type === OUTPUT) return this.isVertex ? 'gl_Position' : 'gl_FragColor';
    const prefix = ['va', this.isVertex ? 'vc' : 'fc', this.isVertex ? 'vt' : 'ft', '', 'v', 'sampler'][type];
    if (!prefix) throw new IllegalOperationError('Invalid data!');
    const isArray = this.arrays.has(type);
    const name = prefix + (isArray ? 0 : number);
    this.declare(name, type, Number(number) || 0, `vec4 ${name}${isArray ? `[${ARRAY_LENGTH}]` : ''}`);
    return isArray ? `${name}[${number}]` : name;
  }
  private declare(name: string, type: int, number: int, text: string): void {
    const known = this.declared.get(name);
    if (!known) this.declared.set(name, { type, number, text });
    else if (known.text !== text)
      throw new IllegalOperationError('Cannot use register in multiple ways yet (mat4/vec4)');
  }
}

/** Returns the GLSL suffix that selects components, such as ".xy". */
const components = (mask: int, swizzle: int = IN_ORDER): string =>
  `.${[0, 1, 2, 3].map((i) => (mask & (1 << i) ? 'xyzw'[(swizzle >> (2 * i)) & 3] : '')).join('')}`;

/**
 * Returns the sampler state that a texture instruction defines, or undefined if it keeps the state that was set before.
 */
function stateOf({ wrap, filter, mipmap, ignoresState }: AGALSampler): int | undefined {
  const wrapMode = [CLAMP, REPEAT][wrap];
  const textureFilter = [NEAREST, LINEAR][filter];
  const mipFilter = [MIPNONE, MIPNEAREST, MIPLINEAR][mipmap];
  if (!wrapMode || !textureFilter || !mipFilter) throw new IllegalOperationError();
  return ignoresState ? undefined : samplerState(wrapMode, textureFilter, mipFilter);
}
