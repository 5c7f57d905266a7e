// Formatted output in the manner of C's `printf`: %[index$][flags][width][.precision][length]type.
import { type int, trace } from '../../../kernel/asc';

/** Thrown at an invalid placeholder to end the formatting. The result is the text before that placeholder. */
class Stop {
  /**
   * With an empty message the formatting ends silently. Any other message is traced by `printf`.
   */
  constructor(readonly message = '') {}
}

interface Placeholder {
  value: unknown;
  width: int;
  /**
   * Undefined if the placeholder has none, which differs from 0: "%.0f" rounds to a whole number,
   * while "%f" gives six decimals.
   */
  precision: int | undefined;
  plus: boolean;
  left: boolean;
  space: boolean;
  zero: boolean;
}

export function printf(format: string, ...values: unknown[]): string {
  const reader = new Reader(format, values);
  let result = '';
  try {
    while (!reader.isAtEnd()) result += reader.read();
  } catch (e) {
    // Errors other than `Stop`, such as one thrown by the `toString` of an argument, pass through
    // to the caller. After a `Stop`, `result` still holds the earlier pieces, because `+=` assigns
    // only once `read` has returned.
    if (!(e instanceof Stop)) throw e;
    if (e.message) trace(e.message);
  }
  return result;
}

/**
 * Walks through the format from left to right. `at` is the index of the next unread character, and
 * the parsing methods leave it just behind what they have consumed.
 */
class Reader {
  at = 0;
  /** Set by the first placeholder: true if placeholders give the number of their argument, as in "%2$s". */
  isIndexed: boolean | undefined;
  /** The number of arguments that were used so far by placeholders without an argument number. */
  taken = 0;
  constructor(
    readonly format: string,
    readonly values: unknown[],
  ) {}
  isAtEnd(): boolean {
    return this.at >= this.format.length;
  }
  skip(character: string): boolean {
    if (this.format[this.at] !== character) return false;
    this.at++;
    return true;
  }
  digits(): string {
    const start = this.at;
    while (/\d/.test(this.format.charAt(this.at))) this.at++;
    return this.format.slice(start, this.at);
  }

  /** Returns the next piece of the result: plain text or one formatted argument. */
  read(): string {
    const next = this.format.indexOf('%', this.at);
    // Plain text runs up to the next "%". A "%" that is the last character counts as text too:
    // "50%" gives "50", then "%".
    if (next !== this.at || next === this.format.length - 1) {
      const start = this.at;
      this.at = next < 0 || next === this.at ? this.format.length : next;
      return this.format.slice(start, this.at);
    }
    this.at++;
    return this.skip('%') ? '%' : this.placeholder();
  }
  placeholder(): string {
    const index = this.index('');
    const flags = { plus: false, left: false, space: false, zero: false };
    for (; ; this.at++) {
      const flag = this.format[this.at];
      if (flag === '+') flags.plus = true;
      else if (flag === '-') flags.left = true;
      else if (flag === ' ') flags.space = true;
      else if (flag === '0') flags.zero = true;
      else if (flag !== '#') break;
    }
    if (this.isAtEnd()) throw new Stop();
    const width = this.size('width') ?? 0;
    const precision = this.skip('.') ? this.precision() : undefined;
    const type = this.type();
    // Counted only after width and precision, since a "*" there uses up its argument first:
    // `printf('%*d', 5, 42)` takes 5 as the width and 42 as the value.
    const number = index || ++this.taken;
    if (number > this.values.length) throw new Stop(`ERR value index out of bounds (${number})`);
    return convert(type, { value: this.values[number - 1], width, precision, ...flags });
  }
  precision(): int | undefined {
    if (this.isAtEnd()) throw new Stop();
    return this.size('precision');
  }
  type(): string {
    // Length modifiers such as "hh", "ll" or "z" are skipped and have no effect on the result.
    const length = this.format[this.at]!;
    if (this.skip('h')) this.skip('h');
    else if (this.skip('l')) this.skip('l');
    else if ('Lzjt'.includes(length)) this.at++;
    if (this.isAtEnd()) {
      trace('ERR eof after length');
      throw new Stop(`ERR unknown type: ${length}`);
    }
    const type = this.format.charAt(this.at++);
    if (!'diufFeEgGxXoscpn'.includes(type)) throw new Stop(`ERR unknown type: ${type}`);
    return type;
  }
  /**
   * Reads the argument number of a placeholder, counted from 1. Returns 0 if it has none: then the next argument is
   * used.
   */
  index(of: string): int {
    const start = this.at;
    const digits = this.digits();
    if (digits && this.isAtEnd()) throw new Stop(`ERR parsing index${of}`);
    const isIndexed = digits !== '' && this.skip('$');
    // Digits without "$" are flags or a width and must be read again: in "%05d", "05" becomes the
    // flag "0" and the width 5.
    if (!isIndexed) this.at = start;
    else if (this.isAtEnd() || !Number(digits)) throw new Stop(`ERR parsing index${of}`);
    // The rule also covers "*": with numbered arguments, a width from an argument needs a number
    // of its own, as in "%1$*2$d".
    this.isIndexed ??= isIndexed;
    if (this.isIndexed !== isIndexed)
      throw new Stop(`ERR: ${this.isIndexed ? 'indexed' : 'non-indexed'} placeholder expected${of}`);
    return isIndexed ? Number(digits) : 0;
  }
  /** Reads a width or a precision: digits, or "*" to take it from an argument. */
  size(name: string): int | undefined {
    if (!this.skip('*')) {
      const digits = this.digits();
      if (digits && this.isAtEnd()) throw new Stop(`ERR eof while parsing ${name}`);
      return digits ? Number(digits) : undefined;
    }
    if (this.isAtEnd()) throw new Stop();
    const number = this.index(` for ${name}`) || ++this.taken;
    if (number > this.values.length) throw new Stop(`ERR index out of bounds while parsing ${name}`);
    const size = parseWhole(this.values[number - 1]);
    if (Number.isNaN(size)) throw new Stop(`ERR NaN while parsing ${name}`);
    return size;
  }
}

// biome-ignore lint/correctness/useParseIntRadix: hexadecimal numbers are read too
const parseWhole = (value: unknown): number => Number.parseInt(String(value));
/**
 * Numbers wrap to 32 bits, so that "%u" writes -1 as 4294967295. Other values are parsed as text:
 * "0x1F" gives 31.
 */
const signed = (value: unknown): number => (typeof value === 'number' ? value | 0 : parseWhole(value));
const unsigned = (value: unknown): number => (typeof value === 'number' ? value >>> 0 : parseWhole(value));

function convert(type: string, p: Placeholder): string {
  switch (type) {
    case 's':
      return pad(String(p.value).slice(0, p.precision === undefined ? undefined : Math.max(p.precision, 0)), '', p);
    case 'c':
      return pad(String(p.value).charAt(0), '', p);
    case 'n':
      // Writes only the padding, but its argument is used up all the same.
      return pad('', '', p);
    case 'd':
    case 'i': {
      const value = signed(p.value);
      return pad(String(Math.abs(value)), sign(value, p), p);
    }
    case 'u':
      return pad(String(unsigned(p.value) >>> 0), '', p);
    case 'o':
      return pad(unsigned(p.value).toString(8), '', p);
    case 'x':
    case 'p':
      return pad(unsigned(p.value).toString(16), '', p);
    case 'X':
      return pad(unsigned(p.value).toString(16).toUpperCase(), '', p);
  }
  // Reached by f, F, e, E, g and G, which share this code. The magnitude is rounded without its
  // sign, so halves go away from zero: -2.5 with precision 0 gives "-3".
  const value = typeof p.value === 'number' ? p.value : Number.parseFloat(String(p.value));
  return pad(fixedPoint(Math.abs(value), p.precision ?? 6), sign(value, p), p);
}
/**
 * Rounds by scaling, then restores the zeros that `String` drops: 2.5 with precision 2 becomes
 * 250, then "2.5", then "2.50".
 */
function fixedPoint(magnitude: number, precision: int): string {
  const scale = 10 ** precision;
  const text = String(Math.round(magnitude * scale) / scale);
  // Texts such as "Infinity", "NaN" or "1e+21" can't be extended with zeros and are returned as
  // they are.
  if (precision <= 0 || !/^[\d.]+$/.test(text)) return text;
  const [whole, fraction = ''] = text.split('.');
  return `${whole}.${fraction.padEnd(precision, '0')}`;
}
function sign(value: number, p: Placeholder): string {
  if (value < 0) return '-';
  if (p.plus) return '+';
  return p.space ? ' ' : '';
}
/**
 * Fills the text up to the width, and never shortens it. "-" wins over "0". Zeros go between sign
 * and digits, so "%05d" writes -42 as "-0042", while spaces go before the sign.
 */
function pad(text: string, sign: string, p: Placeholder): string {
  if (p.left) return (sign + text).padEnd(p.width);
  if (p.zero) return sign + text.padStart(p.width - sign.length, '0');
  return (sign + text).padStart(p.width);
}
