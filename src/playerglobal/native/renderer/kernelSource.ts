// Converts the code of custom shaders ("kernels") to GLSL. Their functions are copied unchanged. The types and
// variables that the functions use are defined as macros.

export interface KernelParameter {
  readonly type: string;
  readonly name: string;
  /** The attributes of the parameter, such as "defaultValue", with their numbers. Null if it has none. */
  readonly values: ReadonlyMap<string, number[]> | null;
}
export interface KernelSource {
  readonly name: string | undefined;
  /** Attributes of the whole shader, such as its vendor. */
  readonly about: readonly (readonly [key: string, value: string])[];
  readonly parameters: readonly KernelParameter[];
  /** The names of the variables for the pictures that the shader reads. */
  readonly inputs: readonly string[];
  /** The name of the variable to which the shader assigns the colour of the pixel. */
  readonly output: string;
  /** The code of the functions. One of them is `evaluatePixel()`, which is called for each pixel. */
  readonly body: string;
}

const COMMENT = /\/\*[\s\S]*?\*\/|\/\/.*/g;
/** Matches the start of a kernel: `<attributes of the file> kernel Tint <attributes of the kernel> {`. */
const HEAD = /<([^>]*)>\s*([^<]*)<([^>]*)>[^{]*\{/y;
/** Matches a declaration and its attributes: `parameter float amount<minValue: 0.0; maxValue: 1.0;>;`. */
const DECLARATION = /([^;<]*)(?:<([^>]*)>[^;]*)?;/y;

/** Parses attributes such as "a: 1; b: 2;". Returns null if the text has another form. */
function readPairs(text: string): [key: string, value: string][] | null {
  const pairs = text
    .split(';')
    .slice(0, -1)
    .map((item) => item.split(':').map((part) => part.trim()));
  return pairs.every((pair) => pair.length === 2) ? (pairs as [string, string][]) : null;
}
/** Parses values such as "0.5", "int(3)" or "float2(1, 0.5)". */
function readNumbers(text: string): number[] {
  const list = /\(([^)]*)\)/.exec(text)?.[1] ?? text;
  return list.split(',').map((part) => {
    const value = Number(part) || 0;
    return text.startsWith('int') ? Math.trunc(value) : value;
  });
}

/** Parses the code of a shader. Returns an error message if it is invalid. */
export function readKernel(text: string): KernelSource | string {
  const source = text.replace(COMMENT, '');
  HEAD.lastIndex = Math.max(source.indexOf('<'), 0);
  const [, fileAttributes = '', heading = '', attributes = ''] = HEAD.exec(source) ?? [];
  const version = readPairs(fileAttributes.slice(0, fileAttributes.indexOf(';') + 1));
  const [title, name] = heading.trim().split(/\s+/);
  const about = readPairs(attributes);
  if (version?.join() !== 'languageVersion,1.0' || title !== 'kernel' || !about) return 'shader has incorrect metadata';

  const parameters: KernelParameter[] = [];
  const inputs: string[] = [];
  DECLARATION.lastIndex = HEAD.lastIndex;
  for (let found = DECLARATION.exec(source); found; found = DECLARATION.exec(source)) {
    const words = found[1]!.trim().split(/\s+/);
    const values = found[2] === undefined ? [] : readPairs(found[2]);
    if (words.length !== 3 || !values) break;
    const [kind, type, own] = words as [string, string, string];
    if (kind === 'parameter') {
      const numbers = new Map(values.map(([key, value]) => [key, readNumbers(value)]));
      parameters.push({ type, name: own, values: found[2] === undefined ? null : numbers });
    }
    if (kind === 'input') inputs.push(own);
    if (kind !== 'output') continue;
    const start = DECLARATION.lastIndex;
    const end = source.lastIndexOf('}');
    if (end < start) break;
    return { name, about, parameters, inputs, output: own, body: source.slice(start, end) };
  }
  return 'shader has incorrect format';
}

const TYPES = ['pixel', 'float']
  .flatMap((type) => [4, 3, 2].map((size) => `#define ${type}${size} vec${size}\n`))
  .join('');
const HEADER = `
precision highp float;
uniform sampler2D fs0; uniform sampler2D fs1;
${TYPES}`;
/** Returns the components that a parameter uses in its `vec4` register, such as ".xy" for a `float2`. */
function partOf(type: string): string {
  const size = /^(?:float|int|pixel)([234]?)$/.exec(type)?.[1];
  return size === undefined ? '' : `.${'xyzw'.slice(0, Number(size || 1))}`;
}
/** The number of the register for the first parameter. The registers 0 to 2 contain the sizes of the pictures. */
const FIRST_PARAMETER = 3;

/**
 * Returns the GLSL code of a filter. The first input is the texture `fs0`, whose size is in `fc0`, and the second one
 * is `fs1`, whose size is in `fc1`. The parameters are in the registers from `fc3` on.
 */
export function filterShader({ parameters, inputs, output, body }: KernelSource): string {
  const registers = parameters.map((_, i) => `uniform vec4 fc${FIRST_PARAMETER + i};\n`);
  const names = [
    ...parameters.map(({ name, type }, i) => `#define ${name} fc${FIRST_PARAMETER + i}${partOf(type)}\n`),
    ...inputs.map((name, i) => `#define ${name} fs${i}\n`),
    `#define ${output} gl_FragColor\n`,
  ];
  return `${HEADER}
uniform sampler2D fs2; uniform vec4 fc0; uniform vec4 fc1; uniform vec4 fc2; varying vec2 uv;
${registers.join('')}
vec2 outCoord() { return (uv - fc0.xy) * fc0.zw; }
vec4 sampleNearest(sampler2D s, vec2 at, vec4 size) { return texture2D(s, at / size.zw + size.xy); }
${names.join('')}${body}
void main() { evaluatePixel(); }`;
}

/**
 * Returns the GLSL code of a blend mode. The shader reads the picture of the object as `src`, and the picture below it
 * as `dst`. Their texture coordinates are in `fc1` and `fc0`. If the shader's output variable is called `src` or `dst`,
 * too, it hides that picture. Parameters aren't supported: code that uses them doesn't compile.
 */
export function blendShader({ output, body }: KernelSource): string {
  const names = new Map([
    ['src', 'fs0'],
    ['dst', 'fs1'],
    [output, 'gl_FragColor'],
  ]);
  return `${HEADER}
varying vec2 uv; varying vec2 backdropUV;
vec2 outCoord() { return vec2(0.); }
vec4 sampleNearest(sampler2D s, vec2 at, vec2 place) { return texture2D(s, place); }
${[...names].map(([name, meaning]) => `#define ${name} ${meaning}\n`).join('')}
${body.replace('evaluatePixel()', 'evaluatePixel(vec2 fc1, vec2 fc0)')}
void main() { evaluatePixel(uv, backdropUV); }`;
}
