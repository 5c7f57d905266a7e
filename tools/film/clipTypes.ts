// Describes the film's clips in TypeScript, so that the compiler finds names in the game's code that the film lacks.
import { type Film, type FilmSymbol, isSprite, standing } from '../../assets/film/format';

/**
 * Returns the types of all symbols: the interfaces `Clips` and `Pages` of the module `film-clips`, which
 * src/globals.d.ts explains.
 */
export function clipTypes({ symbols }: Film): string {
  /** Returns the type of a child that shows one of these symbols, or a different one on each frame. */
  const anyOf = (names: readonly string[]): string =>
    names.length === 1 && !isSprite(names[0]!)
      ? `Clips['${names[0]}']`
      : typeOf(names.flatMap((name) => symbols[name] ?? []));
  /** Returns the type of a clip that shows one of these symbols. If `frame` is given, it only describes this frame. */
  function typeOf(shown: readonly FilmSymbol[], frame?: number): string {
    const frames = shown.flatMap((symbol) =>
      frame ? [standing(symbol, frame)] : Array.from({ length: symbol.frames }, (_, i) => standing(symbol, i + 1)),
    );
    const names = new Set(shown.flatMap(({ layers }) => layers.flatMap(({ name }) => name ?? [])));
    const children = [...names].map((name) => {
      const own = frames.map((children) => children.find((child) => child.name === name));
      const clips = new Set(own.flatMap((child) => child?.clip ?? []));
      const types = [
        ...(clips.size ? [anyOf([...clips])] : []),
        ...(own.some((child) => child?.text) ? ['TextField'] : []),
        ...(own.includes(undefined) ? ['null'] : []),
      ];
      return `readonly ${name}: ${types.join(' | ')};`;
    });
    const labels = new Set(shown.flatMap((symbol) => Object.keys(symbol.labels).map((label) => `'${label}'`)));
    return `Clip<${[...labels].join(' | ') || 'never'}> & { ${children.join(' ')} }`;
  }

  const clips = Object.values(symbols).filter(({ name, sound }) => !isSprite(name) && !sound);
  const pagesOf = (symbol: FilmSymbol): string[] =>
    Object.entries(symbol.labels).map(([label, frame]) => `'${label}': ${typeOf([symbol], frame)};`);
  return `declare module 'film-clips' {
interface Clips {
${clips.map((symbol) => `'${symbol.name}': ${typeOf([symbol])};`).join('\n')}
}
interface Pages {
${clips.map((symbol) => `'${symbol.name}': { ${pagesOf(symbol).join(' ')} };`).join('\n')}
}
}
`;
}
