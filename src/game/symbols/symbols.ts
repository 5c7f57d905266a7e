// Defines the classes of the film's symbols, about 550. The film determines the base class of each symbol, its named
// children, and the frames at which it stops (assets/film/required.json). Code adds scripts that run on certain frames,
// which count from 1:
//
//   addScripts('Skarnhold_comp_fla', {
//     blinkanimnew_1357: { 1: playFromAny(70) },          // scripts.ts has the usual ones
//     comboAnim_3139: { 2: ({ comboClip }) => { … } },   // the film has this child
//   });
//
// Symbols that need more code have a class of their own. Its registered name connects it with the symbol. `define`
// lists the frames at which the clip stops or runs a method:
//
//   export class saveSlotPopup_3051 extends MovieClip {
//     declare s0: Clips['saveSlotPopup_3051']['s0'];       // a child; null on frames without it
//     showCampaigns(): void { … }
//     static {
//       define(this, 'Skarnhold_comp_fla::saveSlotPopup_3051', {
//         frames: { 1: 'stop', [SAVES_PAGES.chooseSlot]: 'showCampaigns' },
//       })
//     }
//   }
//
// Scripts of labels take their frames from labels.ts, as do the drawings.
import type { Clips } from 'film-clips';
import films, { type MadeSymbol } from 'made-films';
import { type AnyClass, catalogInfo, className, define, type int, recordOfClass, registered } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import type { ClipName } from '../general/make';

/** A function that a clip calls when it reaches a certain frame. Its parameter can have a more specific type. */
export type Script<Clip = MovieClip> = { run(clip: Clip): void }['run'];
type Scripts<Clip = MovieClip> = Readonly<Record<int, Script<Clip>>>;
type ClipClass = typeof MovieClip & AnyClass;

const rows = new Map<string, Scripts>();

/** Registers frame scripts by the names of their symbols. `packageName` is '' for symbols without a package. */
export function addScripts(packageName: string, table: { readonly [Name in ClipName]?: Scripts<Clips[Name]> }): void {
  for (const [name, scripts] of Object.entries(table))
    rows.set(packageName ? `${packageName}::${name}` : name, scripts);
}

/**
 * Defines a class for each symbol that has none yet. All other classes of the game must be defined before, because some
 * of them are base classes of symbols.
 */
export function defineSymbols(): void {
  for (const { hash, symbols } of films) {
    catalogInfo.set(hash, Object.keys(symbols).map(qualified));
    for (const [path, symbol] of Object.entries(symbols)) {
      const name = qualified(path);
      if (!registered(name)) defineSymbol(name, symbol, rows.get(name) ?? {});
      nameChildren((registered(name) as AnyClass).prototype, symbol.children);
    }
  }
}
const qualified = (path: string): string => path.replace(/\.(?=[^.]*$)/, '::');

function nameChildren(clip: object, children: readonly string[] = []): void {
  for (const child of children)
    if (!(child in clip)) Object.defineProperty(clip, child, { value: null, writable: true, configurable: true });
}
function defineSymbol(name: string, { base, stops = [] }: MadeSymbol, scripts: Scripts): void {
  const Base = ((base && registered(qualified(base))) || MovieClip) as ClipClass;
  class Clip extends Base {}
  const frames: Record<int, string> = {};
  for (const frame of stops) frames[frame] = 'stop';
  for (const [frame, script] of Object.entries(scripts)) {
    const method = `frame${frame}`;
    const mustStop = stops.includes(Number(frame));
    const value = function (this: MovieClip): void {
      if (mustStop) this.stop();
      script(this);
    };
    Object.defineProperty(Clip.prototype, method, { value, configurable: true, writable: true });
    frames[Number(frame)] = method;
  }
  define(Clip, name, {
    frames: frames as Record<int, 'stop'>,
    record: () => recordOfClass(name, className(Base) as string, []),
  });
}
