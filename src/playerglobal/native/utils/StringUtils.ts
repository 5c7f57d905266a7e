import { as, define, e2e, type uint } from '../../../kernel/asc';
import { printf } from './printf';

const isBlank = (text: string, at: number): boolean => text.charCodeAt(at) <= 32;
const escapes: Record<string, string> = { '\n': '\\n', '\r': '\\r', '\t': '\\t', '\f': '\\f', '\b': '\\b' };

/** Calls a function such as `encodeURIComponent`, but throws the class library's own `URIError` for invalid text. */
export function orURIError(convert: (text: string) => string, text: string | null): string {
  try {
    return convert(text!);
  } catch (e) {
    throw e2e(e);
  }
}

export class StringUtils {
  static readonly printf = printf;
  static trim(text: string | null): string {
    return StringUtils.ltrim(StringUtils.rtrim(text));
  }
  static ltrim(text: string | null): string {
    const value = as(text, String) ?? '';
    let start = 0;
    while (start < value.length && isBlank(value, start)) start++;
    return value.slice(start);
  }
  static rtrim(text: string | null): string {
    const value = as(text, String) ?? '';
    let end = value.length;
    while (end > 0 && isBlank(value, end - 1)) end--;
    return value.slice(0, end);
  }
  /** Escapes control characters for output on one line. Backslashes and quotes stay as they are. */
  static simpleEscape(text: string): string {
    return text.replace(/[\n\r\t\f\b]/g, (c) => escapes[c]!);
  }
  /** Percent-encodes everything but ASCII letters and digits. `trim`: first removes white space from both ends. */
  static strictEscape(text: string | null, trim = true): string {
    const value = trim ? StringUtils.trim(text) : (as(text, String) ?? '');
    const escaped = orURIError(encodeURIComponent, value);
    return escaped.replace(/[^\w%]|_/g, (c) => `%${c.charCodeAt(0).toString(16).toUpperCase()}`);
  }
  static repeat(count: uint, text = ' '): string {
    return text.repeat(count);
  }
  static {
    define(this, 'flash.__native.utils::StringUtils', { plain: true });
  }
}
