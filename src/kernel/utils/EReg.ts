/** A regular expression that remembers its last match. */
export class EReg {
  readonly #expression: RegExp;
  #match: RegExpExecArray | null = null;
  constructor(pattern: string, flags = '') {
    this.#expression = new RegExp(String(pattern), String(flags));
  }
  static escape(text: string): string {
    return String(text).replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  }
  match(text: string): boolean {
    this.#expression.lastIndex = 0;
    this.#match = this.#expression.exec(String(text));
    return this.#match !== null;
  }
  /**
   * Searches the `len` characters from `pos` on; -1: up to the end. The position of the match counts from the start of
   * the text.
   */
  matchSub(text: string, pos: number, len = -1): boolean {
    const whole = String(text);
    const end = len < 0 ? whole.length : pos + len;
    this.#expression.lastIndex = this.#expression.global ? pos : 0;
    const match = this.#expression.exec(this.#expression.global ? whole.slice(0, end) : whole.slice(pos, end));
    if (match) {
      if (!this.#expression.global) match.index += pos;
      match.input = whole;
    }
    this.#match = match;
    return match !== null;
  }
  matched(n: number): string | undefined {
    const group = Math.trunc(n);
    if (!this.#match || group < 0 || group >= this.#match.length) throw new Error('EReg::matched');
    return this.#match[group];
  }
  matchedLeft(): string {
    const { input, index } = this.#last();
    return input.slice(0, index);
  }
  matchedRight(): string {
    const { input, index, 0: text } = this.#last();
    return input.slice(index + text.length);
  }
  matchedPos(): { pos: number; len: number } {
    const { index, 0: text } = this.#last();
    return { pos: index, len: text.length };
  }
  split(text: string): string[] {
    const mark = '#__delim__#';
    return this.replace(text, mark).split(mark);
  }
  replace(text: string, by: string): string {
    this.#expression.lastIndex = 0;
    return String(text).replace(this.#expression, String(by));
  }
  /** Replaces each match by what `fn` returns for it. */
  map(text: string, fn: (match: EReg) => string): string {
    const whole = String(text);
    let out = '';
    let at = 0;
    while (at < whole.length) {
      if (!this.matchSub(whole, at)) return out + whole.slice(at);
      const { pos, len } = this.matchedPos();
      out += whole.slice(at, pos) + fn(this);
      // an empty match: continues after the next character, otherwise the same match would be found again
      if (!len) out += whole.slice(pos, pos + 1);
      at = pos + Math.max(len, 1);
      if (!this.#expression.global) return out + whole.slice(at);
    }
    return out;
  }
  #last(): RegExpExecArray {
    if (!this.#match) throw new Error('No string matched');
    return this.#match;
  }
}
