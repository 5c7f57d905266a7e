/**
 * Escapes an argument for a Windows command line, and puts it in quotes if it contains blanks. Backslashes are only
 * escaped in front of a quote.
 */
export function quoteArgument(text: string): string {
  const escaped = text.replace(/(\\*)"/g, '$1$1\\"');
  return /[ \t]/.test(text) ? `"${escaped.replace(/(\\+)$/, '$1$1')}"` : escaped;
}
