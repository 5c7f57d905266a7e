// Assembles the game's film from all files in symbols/.
import { type Film, film, frameNumber, isSprite } from './format';
import { required } from './required';

const FILES = {
  units: () => import('./symbols/units'),
  creatures: () => import('./symbols/creatures'),
  blocks: () => import('./symbols/blocks'),
  effects: () => import('./symbols/effects'),
  'battle-ui': () => import('./symbols/battle-ui'),
  screens: () => import('./symbols/screens'),
  sounds: () => import('./symbols/sounds'),
};

/**
 * Draws all symbols. required.json adds the name of each symbol's class, the class that this one extends, and the
 * frames on which the symbol stops.
 */
export async function load(): Promise<Film> {
  for (const [file, draw] of Object.entries(FILES)) {
    await draw();
    for (const symbol of Object.values(film.symbols)) symbol.file ??= file;
  }
  for (const symbol of Object.values(film.symbols)) {
    if (isSprite(symbol.name)) continue;
    const { group, package: packageName, base, stops = group === 'buttons' ? [1] : null } = required[symbol.name] ?? {};
    symbol.linkage = packageName ? `${packageName}.${symbol.name}` : symbol.name;
    if (base) symbol.base ??= base;
    if (stops) symbol.stops ??= stops.map((stop) => (stop === 'end' ? symbol.frames : frameNumber(symbol, stop)));
  }
  return film;
}
