/** As system processes read their arguments: backslashes count only in front of a quote, and blanks need quotes around all. */
export function quoteArgument(text: string): string {
  const escaped = text.replace(/(\\*)"/g, '$1$1\\"');
  return /[ \t]/.test(text) ? `"${escaped.replace(/(\\+)$/, '$1$1')}"` : escaped;
}
