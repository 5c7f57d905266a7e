// Assembles shader bytecode. Each line is an instruction, such as "m44 op, va0, vc0" or "tex ft0.xyz, v0, fs1
// <cube,linear,repeat>".

const OPCODES =
  'mov add sub mul div rcp min max frc sqt rsq pow log exp nrm sin cos crs dp3 dp4 abs neg sat m33 m44 m34'
    .split(' ')
    .concat(Array(13).fill(''), 'kil tex sge slt ? seq sne'.split(' '));
/** The bytecode's number for each type of register, by the beginning of the register's name. */
const TYPES = new Map(Object.entries({ va: 0, vc: 1, fc: 1, vt: 2, ft: 2, op: 3, oc: 3, v: 4, fs: 5 }));
/** The bit of each texture option in the upper 32 bits of a sampler. */
const FLAGS = new Map(
  Object.entries({
    cube: 1 << 12,
    ignore: 4 << 16,
    repeat: 1 << 20,
    mipnearest: 1 << 24,
    miplinear: 2 << 24,
    linear: 1 << 28,
    anisotropic: 2 << 28,
  }),
);

const component = (letter: string): number => 'xyzw'.indexOf(letter);
function register(text = ''): { type: number; number: number; letters: string } {
  const [, name = '', number, letters = ''] = /^([a-z]+)(\d*)\.?(\w*)$/.exec(text) ?? [];
  return { type: TYPES.get(name)!, number: Number(number), letters };
}
function destination(text: string): number {
  const { type, number, letters } = register(text);
  const mask = [...(letters || 'xyzw')].reduce((bits, letter) => bits | (1 << component(letter)), 0);
  return number | (mask << 16) | (type << 24);
}
/** Returns the bits that select the components of a source register. The last letter is repeated: "x" means "xxxx". */
const swizzle = (letters: string): number =>
  [...(letters ? letters.padEnd(4, letters.slice(-1)) : 'xyzw')].reduce(
    (bits, letter, i) => bits | (component(letter) << (2 * i)),
    0,
  );
/** Returns the 64 bits of a source operand, which is a register, a sampler or an indirectly addressed register. */
function source(text: string | undefined): [low: number, high: number] {
  if (!text) return [0, 0];
  const [, sampler, flags] = /^fs(\d+) <(.*)>$/.exec(text) ?? [];
  if (sampler) {
    const high = flags!.split(',').reduce((bits, flag) => bits | (FLAGS.get(flag) ?? 0), 5);
    return [Number(sampler), high];
  }
  const [, outer, index, offset = 0, letters = ''] = /^(\w+)\[(.*?)\+?(\d+)?\]\.?(\w*)$/.exec(text) ?? [];
  if (outer) {
    const { type, number, letters: at } = register(index);
    const high = TYPES.get(outer)! | (type << 8) | (component(at) << 16) | (1 << 31);
    return [number | (Number(offset) << 16) | (swizzle(letters) << 24), high];
  }
  const { type, number, letters: own } = register(text);
  return [number | (swizzle(own) << 24), type];
}

export function assemble(kind: 'vertex' | 'fragment', ...lines: string[]): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(7 + 24 * lines.length);
  const view = new DataView(bytes.buffer);
  bytes.set([0xa0, 1, 0, 0, 0, 0xa1, kind === 'vertex' ? 0 : 1]);
  lines.forEach((line, i) => {
    const [, name = '', rest = ''] = /^(\w+) (.*)$/.exec(line) ?? [];
    const operands = rest.split(', ');
    const to = name === 'kil' ? 0 : destination(operands.shift()!);
    const words = [OPCODES.indexOf(name), to, ...source(operands[0]), ...source(operands[1])];
    words.forEach((word, k) => void view.setInt32(7 + 24 * i + 4 * k, word, true));
  });
  return bytes;
}
