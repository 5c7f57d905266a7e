// Opcodes of the shader bytecode that compute a value, as GLSL expressions.
import type { int } from '../../../../kernel/asc';

export const XYZ = 7;
export const XYZW = 15;

interface Operation {
  /** A name for the opcode, which is added to the GLSL code as a comment. */
  readonly comment: string;
  /**
   * Returns the GLSL expression that computes the result. The first two parameters are the operands of the opcode. For
   * matrix opcodes, the next parameters are the registers after the second operand, which hold the other rows.
   */
  readonly text: (a: string, ...b: string[]) => string;
  /** Mask of the components that are read. Undefined: those that are written. */
  readonly reads?: int;
  /** Mask of the components that can be written. Undefined: all. */
  readonly writes?: int;
  /**
   * Set if the expression always has four components, so that a suffix such as ".xy" must select the written ones.
   * "masked": the suffix is always added; "partial": only if not all components are written.
   */
  readonly four?: 'masked' | 'partial';
}

const dots = (a: string, rows: string[]): string[] => rows.map((row) => `dot(${a},${row})`);
const three = (a: string, rows: string[]): string => {
  const [x, y, z] = dots(a, rows);
  return `vec3(${x}, ${y},${z})`;
};
const comparison = (comment: string, name: string): Operation => {
  return { comment, text: (a, b) => `vec4(${name}(${a}, ${b}))`, reads: XYZW, four: 'masked' };
};

export const operations = new Map<int, Operation>([
  [0, { comment: 'mov', text: (a) => a }],
  [1, { comment: 'add', text: (a, b) => `${a} + ${b}` }],
  [2, { comment: 'sub', text: (a, b) => `${a} - ${b}` }],
  [3, { comment: 'mul', text: (a, b) => `${a} * ${b}` }],
  [4, { comment: 'div', text: (a, b) => `${a} / ${b}` }],
  [5, { comment: 'rcp', text: (a) => `${a.includes('.') ? '1.0' : 'vec4(1)'} / ${a}` }],
  [6, { comment: 'min', text: (a, b) => `min(${a}, ${b})` }],
  [7, { comment: 'max', text: (a, b) => `max(${a}, ${b})` }],
  [8, { comment: 'frc', text: (a) => `fract(${a})` }],
  [9, { comment: 'sqt', text: (a) => `sqrt(${a})` }],
  [10, { comment: 'rsq', text: (a) => `inversesqrt(${a})` }],
  [11, { comment: 'pow', text: (a, b) => `pow(${a}, ${b})` }],
  [12, { comment: 'log', text: (a) => `log2(${a})` }],
  [13, { comment: 'exp', text: (a) => `exp2(${a})` }],
  [14, { comment: 'normalize', text: (a) => `normalize(${a})` }],
  [15, { comment: 'sin', text: (a) => `sin(${a})` }],
  [16, { comment: 'cos', text: (a) => `cos(${a})` }],
  [17, { comment: 'crs', text: (a, b) => `cross(vec3(${a}), vec3(${b}))`, reads: XYZ }],
  [18, { comment: 'dp3', text: (a, b) => `vec4(dot(vec3(${a}), vec3(${b})))`, reads: XYZ, four: 'masked' }],
  [19, { comment: 'dp4', text: (a, b) => `vec4(dot(vec4(${a}), vec4(${b})))`, reads: XYZW, four: 'masked' }],
  [20, { comment: 'abs', text: (a) => `abs(${a})` }],
  [21, { comment: 'neg', text: (a) => `-${a}` }],
  [22, { comment: 'saturate', text: (a) => `clamp(${a}, 0.0, 1.0)` }],
  [23, { comment: 'm33', text: (a, b, c, d) => three(a, [b, c, d]), reads: XYZ }],
  [
    24,
    {
      comment: 'm44',
      text: (a, b, c, d, e) => `vec4(${dots(a, [b, c, d, e]).join(', ')})`,
      reads: XYZW,
      four: 'partial',
    },
  ],
  [25, { comment: 'm34', text: (a, b, c, d) => three(a, [b, c, d]), reads: XYZW, writes: XYZ }],
  [41, comparison('ste', 'greaterThanEqual')],
  [42, comparison('slt', 'lessThan')],
  [44, comparison('seq', 'equal')],
  [45, comparison('sne', 'notEqual')],
]);
