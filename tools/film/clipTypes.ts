// Describes the film's clips in TypeScript, so that the compiler finds names in the game's code that the film lacks.
import type { Film, FilmSymbol, Layer } from '../../assets/film/format';

const covers = (layers: readonly Layer[], frame: number): boolean =>
  layers.some(({ spans }) => spans.some(([first, last]) => frame >= first && frame <= last));
const existsAlways = ({ frames, layers }: FilmSymbol, child: string): boolean => {
  const own = layers.filter(({ name }) => name === child);
  return Array.from({ length: frames }).every((_, i) => covers(own, i + 1));
};

/**
 * Returns the types of all symbols: the interfaces `Clips` and `Pages` of the module `film-clips`, which
 * src/globals.d.ts explains.
 */
export function clipTypes({ symbols }: Film): string {
  /** Returns the type of a clip that shows one of these symbols, or a different one on each frame. */
  function anyOf(names: readonly string[]): string {
    const [name = ''] = names;
    if (names.length === 1 && !name.startsWith('~')) return `Clips['${name}']`;
    return typeOf(names.flatMap((other) => symbols[other] ?? []));
  }
  /** Without `frame`, the type is for all frames, so the children that some frames lack may be null. */
  function typeOf(shown: readonly FilmSymbol[], frame?: number): string {
    const layers = shown.flatMap((symbol) => symbol.layers);
    const children = [...new Set(layers.flatMap(({ name }) => name ?? []))].map((child) => {
      const own = layers.filter((layer) => layer.name === child && (!frame || covers([layer], frame)));
      const clips = [...new Set(own.flatMap(({ clip }) => clip ?? []))];
      const types = own.length ? [clips.length ? anyOf(clips) : 'TextField'] : [];
      if (frame ? !own.length : !shown.every((symbol) => existsAlways(symbol, child))) types.push('null');
      return `readonly ${child}: ${types.join(' | ')};`;
    });
    const labels = new Set(shown.flatMap((symbol) => Object.keys(symbol.labels)));
    const clip = labels.size ? `Clip<${[...labels].map((label) => `'${label}'`).join(' | ')}>` : 'Clip';
    return children.length ? `${clip} & { ${children.join(' ')} }` : clip;
  }

  const named = Object.values(symbols).filter(({ name, sound }) => !name.startsWith('~') && !sound);
  const clips = named.map((symbol) => `'${symbol.name}': ${typeOf([symbol])};`);
  const pages = named.map((symbol) => {
    const types = Object.entries(symbol.labels).map(([label, frame]) => `'${label}': ${typeOf([symbol], frame)};`);
    return `'${symbol.name}': { ${types.join(' ')} };`;
  });
  return `declare module 'film-clips' {
interface Clips {\n${clips.join('\n')}\n}
interface Pages {\n${pages.join('\n')}\n}\n}\n`;
}
