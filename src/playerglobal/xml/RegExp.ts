import { ASTypeError, as, define, toNumber } from '../../kernel/asc';

const EXTENDED_FLAG = 'x';

/**
 * A regular expression with two additions to JavaScript: the flag "x", which ignores white space in the pattern, and
 * named groups written as "(?P<name>…)".
 */
export class ASRegExp {
  readonly __source: string;
  readonly __flags: string;
  readonly __extended: boolean;
  readonly __nativeRegExp: RegExp;
  constructor(pattern: unknown = null, flags: string | null = null) {
    const letters = as(flags, String);
    if (pattern instanceof ASRegExp) {
      if (letters) throw new ASTypeError('Cannot supply flags when constructing one RegExp from another.', 1100);
      this.__source = pattern.__source;
      this.__flags = pattern.__flags;
    } else {
      this.__source = typeof pattern === 'string' ? pattern : '';
      this.__flags = (letters ?? '').replace(/\s/g, '');
    }
    this.__extended = this.__flags.includes(EXTENDED_FLAG);
    const text = this.__extended ? this.__source.replace(/\s/g, '') : this.__source;
    this.__nativeRegExp = new RegExp(text.replace(/\(\?P</g, '(?<'), this.__flags.replace(EXTENDED_FLAG, ''));
  }
  get source(): string {
    return this.__source;
  }
  get extended(): boolean {
    return this.__extended;
  }
  get global(): boolean {
    return this.__nativeRegExp.global;
  }
  get ignoreCase(): boolean {
    return this.__nativeRegExp.ignoreCase;
  }
  get multiline(): boolean {
    return this.__nativeRegExp.multiline;
  }
  get dotall(): boolean {
    return this.__nativeRegExp.dotAll;
  }
  get lastIndex(): number {
    return this.__nativeRegExp.lastIndex;
  }
  set lastIndex(value: unknown) {
    this.__nativeRegExp.lastIndex = toNumber(value);
  }
  /**
   * Returns the match. The texts of named groups are also properties of it. They are "" if the group isn't part of the
   * match.
   */
  exec(text: unknown): (RegExpExecArray & Record<string, string>) | null {
    const match = this.__nativeRegExp.exec(String(as(text, String)));
    // a group with the name "length" is ignored, because the match is an array
    const groups = Object.entries(match?.groups ?? {}).filter(([name]) => name !== 'length');
    for (const [name, value] of groups)
      Object.defineProperty(match, name, { value: value ?? '', writable: true, enumerable: true, configurable: true });
    return match as (RegExpExecArray & Record<string, string>) | null;
  }
  test(text: unknown): boolean {
    return this.__nativeRegExp.test(String(as(text, String)));
  }
  valueOf(): RegExp {
    return this.__nativeRegExp;
  }
  toString(): string {
    return `${this.__nativeRegExp}${this.__extended ? EXTENDED_FLAG : ''}`;
  }

  // JavaScript calls these methods for `match`, `replace`, `search` and `split` of strings
  /** Returns all matches if the flag "g" is set ([] if there are none), else the first match. */
  [Symbol.match](text: string): string[] | null {
    return text.match(this.__nativeRegExp) ?? (this.global ? [] : null);
  }
  [Symbol.replace](text: string, by: string | ((match: string, ...rest: unknown[]) => string)): string {
    return text.replace(this.__nativeRegExp, by as string);
  }
  [Symbol.search](text: string): number {
    return text.search(this.__nativeRegExp);
  }
  [Symbol.split](text: string, limit?: number): string[] {
    return text.split(this.__nativeRegExp, limit);
  }
  static {
    define(this, 'RegExp', { dynamic: true });
  }
}
