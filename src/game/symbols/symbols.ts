// Defines the classes of the film's symbols, about 550. The film determines the base class of each symbol, its named
// children, and the frames at which it stops (assets/film/required.json). Code adds scripts that run on certain frames:
//
//   export const menuScripts: Scripts = {
//     highscore_button_container_3019: { 1: hide },       // scripts.ts has the usual ones
//     memorial_3096: { on: ({ p1 }) => { … } },           // on the label "on", the film has this child
//     spottedBar_1528: { end: (clip) => clip.gotoAndStop('off') },
//   };
//
// Symbols that need more code have a class of their own. Its registered name connects it with the symbol. `define`
// lists the frames at which the clip stops or runs a method:
//
//   export class MainTimeline extends MovieClip {
//     declare popup: Clips['MainTimeline']['popup'];       // a child; null on frames without it
//     openMenu(): void { … }
//     static {
//       define(this, 'Skarnhold_comp_fla::MainTimeline', { frames: { 1: 'stop', [SCREENS.menu]: 'openMenu' } });
//     }
//   }
//
// These classes take the frames of labels from labels.ts, as do the drawings.
import films, { type MadeSymbol } from 'made-films';
import { type AnyClass, className, define, type int, recordOfClass, registered } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import type { ClipName } from '../general/make';
import { armyScripts } from './army';
import { creatureScripts } from './creatures';
import { effectScripts } from './effects';
import { loopScripts } from './loops';
import { menuScripts } from './menu';
import { messageScripts } from './messages';
import type { Script, Scripts } from './scripts';
import { shipScripts } from './ships';
import { unitScripts } from './units';

const SCRIPTS: Scripts = {
  ...armyScripts,
  ...creatureScripts,
  ...effectScripts,
  ...loopScripts,
  ...menuScripts,
  ...messageScripts,
  ...shipScripts,
  ...unitScripts,
};
type ClipClass = typeof MovieClip & AnyClass;

/**
 * Defines a class for each symbol that has none yet. All other classes of the game must be defined before, because some
 * of them are base classes of symbols.
 */
export function defineSymbols(): void {
  for (const { symbols } of films) {
    for (const [path, symbol] of Object.entries(symbols)) {
      const name = qualified(path);
      if (!registered(name)) defineSymbol(name, symbol);
      nameChildren((registered(name) as AnyClass).prototype, symbol.children);
    }
  }
}
const qualified = (path: string): string => path.replace(/\.(?=[^.]*$)/, '::');

function nameChildren(clip: object, children: readonly string[] = []): void {
  for (const child of children)
    if (!(child in clip)) Object.defineProperty(clip, child, { value: null, writable: true, configurable: true });
}
function defineSymbol(name: string, { base, labels = {}, stops = [] }: MadeSymbol): void {
  const Base = (base ? registered(qualified(base)) : MovieClip) as ClipClass | null;
  if (!Base) throw new Error(`There is no class "${base}" for ${name}: correct "base" in assets/film/required.json`);
  class Clip extends Base {}
  const frames: Record<int, string> = {};
  for (const frame of stops) frames[frame] = 'stop';
  const scripts = SCRIPTS[name.replace(/.*::/, '') as ClipName] ?? {};
  for (const [key, script] of Object.entries(scripts) as [string, Script][]) {
    const frame = labels[key] ?? Number(key);
    if (frame > (labels.end ?? 0)) throw new Error(`${name} has no frame ${frame} for its script`);
    const method = `frame${frame}`;
    const mustStop = stops.includes(frame);
    const value = function (this: MovieClip): void {
      if (mustStop) this.stop();
      script(this);
    };
    Object.defineProperty(Clip.prototype, method, { value, configurable: true, writable: true });
    frames[frame] = method;
  }
  define(Clip, name, {
    frames: frames as Record<int, 'stop'>,
    record: () => recordOfClass(name, className(Base)!, []),
  });
}
