import type { uint } from '../../../kernel/asc';

interface Range {
  readonly first: uint;
  readonly last: uint;
}

/**
 * Parses the `restrict` text of a field and returns a function that tests whether a character is allowed. "^" excludes
 * the character or range after it: "A-Z^Q" allows all capitals except Q. If the text only excludes characters, all
 * others are allowed. A backslash removes the special meaning of the next character.
 */
export function readRestriction(text: string): (character: string) => boolean {
  const allowed: Range[] = [];
  const excluded: Range[] = [];
  let at = 0;
  const readCharacter = (): uint => {
    if (text[at] === '\\' && at + 1 < text.length) at++;
    return text.charCodeAt(at++);
  };
  while (at < text.length) {
    const isExcluded = text[at] === '^';
    if (isExcluded && ++at === text.length) break;
    const start = readCharacter();
    const isRange = text[at] === '-' && at + 1 < text.length;
    if (isRange) at++;
    const end = isRange ? readCharacter() : start;
    (isExcluded ? excluded : allowed).push({ first: Math.min(start, end), last: Math.max(start, end) });
  }
  return (character) => {
    const code = character.charCodeAt(0);
    const isIn = ({ first, last }: Range): boolean => code >= first && code <= last;
    return (!allowed.length || allowed.some(isIn)) && !excluded.some(isIn);
  };
}
