/** Quotes an argument for a command line. Backslashes are only special in front of a quote; arguments with blanks need quotes around them. */
export function quoteArgument(text: string): string {
  const escaped = text.replace(/(\\*)"/g, '$1$1\\"');
  return /[ \t]/.test(text) ? `"${escaped.replace(/(\\+)$/, '$1$1')}"` : escaped;
}
