import { define, type int } from '../../../kernel/asc';

interface Params {
  readonly _ascent: int;
  readonly _descent: int;
  readonly _style: string;
}

/** Metrics and styles that films give for fonts whose files aren't loaded yet. */
export class FontDefferedParams {
  static readonly _params = new Map<string, Params>();
  static push(key: string, ascent: int, descent: int, style: string): void {
    FontDefferedParams._params.set(key, { _ascent: ascent, _descent: descent, _style: style });
  }
  static pop(key: string): Params | null {
    return FontDefferedParams._params.get(key) ?? null;
  }
  static {
    define(this, 'flash.__native.text::FontDefferedParams', { plain: true });
  }
}
