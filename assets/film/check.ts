// Checks that the film has everything that the game needs.
import { TURNING_PARTS } from '../../src/game/general/labels';
import { FragileBlockConfig } from '../../src/game/tables/FragileBlockConfig';
import { UnitConfig } from '../../src/game/tables/UnitConfig';
import { type FilmSymbol, film, frameNumber, isSprite, type Standing, standing } from './format';
import { box } from './measure';
import { type RequiredChild, type Requirement, required } from './required';

type Say = (text: string) => void;

/**
 * Several layers may carry the same child name, so the child counts as present on a frame if at
 * least one of them covers it, while the kind is checked on each layer.
 */
function checkChild(symbol: FilmSymbol, name: string, { is, on = [] }: RequiredChild, say: Say): void {
  const layers = symbol.layers.filter((layer) => layer.name === name);
  if (!layers.length) say(`no child "${name}"${is === 'clip' ? '' : ` (${is})`}`);
  const isEverywhere = on[0] === 'all';
  // Labels that the symbol lacks are dropped first, because `frameNumber` would turn them into
  // frame 1. Numbers beyond the end become the last frame: with 5 frames and `idle` on 2, "idle"
  // and "7" give 2 and 5.
  const frames = isEverywhere
    ? Array.from({ length: symbol.frames }, (_, i) => i + 1)
    : on.filter((frame) => frame in symbol.labels || +frame).map((frame) => frameNumber(symbol, frame));
  const gaps = frames.filter(
    (frame) => !layers.some(({ spans }) => spans.some(([first, last]) => frame >= first && frame <= last)),
  );
  if (layers.length && gaps.length)
    say(`"${name}" is absent on ${isEverywhere ? `frame ${gaps.slice(0, 5)}` : on.join(', ')}`);
  for (const { text, clip = '' } of layers) {
    // `is` has three cases: "text" demands a text field, "clip" accepts whatever is not one, and
    // any other value must equal the name of the symbol shown.
    if ((is === 'text') !== Boolean(text)) say(`"${name}" must be a ${is === 'text' ? 'text field' : 'clip'}`);
    else if (is !== 'text' && is !== 'clip' && clip !== is)
      say(`"${name}" must be ${is}, not ${isSprite(clip) ? 'a sprite' : clip}`);
  }
}

const BUTTON_LABELS = ['up', 'over', 'down'];
const isButton = ({ labels }: FilmSymbol): boolean => BUTTON_LABELS.every((label) => label in labels);
const BUTTON = '{ "group": "buttons", "base": "com.brindlewick.buttons.CLASS" }';

function checkRequirement(
  symbol: FilmSymbol,
  { group, base, stops = [], labels = [], children = {} }: Requirement,
  say: Say,
): void {
  if (isButton(symbol) && !(base && group === 'buttons'))
    say(`a button needs a class for its clicks: write ${BUTTON} in required.json`);
  // Numbers and "end" need no label. A misspelt label must be caught here, because `load` converts
  // stops with `frameNumber`, which would quietly make it a stop on frame 1.
  const stopLabels = stops.filter((stop) => typeof stop === 'string' && stop !== 'end');
  for (const label of new Set([...(group === 'buttons' ? BUTTON_LABELS : []), ...stopLabels, ...labels]))
    if (!(label in symbol.labels)) say(`no label "${label}"`);
  for (const [name, wanted] of Object.entries(children)) checkChild(symbol, name, wanted, say);
  // Without `on`, only the presence and the kind of these parts are checked, not their frames.
  for (const part of Object.keys(TURNING_PARTS[symbol.name] ?? {})) checkChild(symbol, part, { is: 'clip' }, say);
}

/**
 * Reports named children that change to another layer between two frames. The game would see a new child there, which
 * has lost its state.
 */
function checkFrames(symbol: FilmSymbol, say: Say): void {
  // Holds the named children of the previous frame only. A child that was hidden for a frame in
  // between may therefore return on another layer without a report.
  let before = new Map<string, Standing>();
  for (let frame = 1; frame <= symbol.frames; frame++) {
    const now = new Map<string, Standing>();
    for (const layer of standing(symbol, frame)) {
      const { name, depth, fresh } = layer;
      if (!name) continue;
      if (now.has(name)) say(`two children "${name}" on frame ${frame}`);
      now.set(name, layer);
      const old = before.get(name);
      // The depth is the layer's position, so a different depth means a different layer. If "gun"
      // is on layer 2 for frames 1-4 and on layer 3 from frame 5, frame 5 is reported. Symbols
      // with `cells` are exempt, as their frames are independent.
      if (old && old.depth !== depth && !symbol.cells && !fresh)
        say(
          `"${name}" starts anew on frame ${frame}: make it one layer over all its frames (or fresh: true if it shall)`,
        );
    }
    before = now;
  }
}

/** Reports units that are drawn deeper than their feet, because they would stand inside the ground. */
function unitFaults(): string[] {
  const units = film.symbols.AllUnitsClip;
  if (!units) return [];
  // The order of `ALLUNITS` matters: the unit at index i is drawn on frame i + 1.
  return UnitConfig.ALLUNITS.flatMap(({ feetY }, i) => {
    // With a lower edge at 31.4 and `feetY` 31, `below` is 0.4 and the unit is reported.
    const below = (box(units.name, i + 1)?.[3] ?? 0) - feetY;
    if (below <= 0.1) return []; // `feetY` is rounded
    // Names the clip inside `unitState` if there is one, so that the message points to the drawing
    // of this unit and not to the symbol that holds them all.
    const state = standing(units, i + 1).find(({ name }) => name === 'unitState')?.clip ?? units.name;
    return `${state}: unit type ${i + 1} reaches ${below.toFixed(1)} below its feet (feetY ${feetY})`;
  });
}

/** Reports units without an icon, and weapons without a picture of their shots. */
function typeFaults(): string[] {
  const { AllAmmo: shots, uniticons_2637: icons } = film.symbols;
  if (!shots || !icons) return [];
  const { ALLUNITS } = UnitConfig;
  const weapons = [
    ...ALLUNITS.map(({ ammo }) => ammo),
    ...FragileBlockConfig.ALLFRAGILEBLOCKS.map((type) => type.weapon),
  ];
  // Only icons given as strings are looked up as labels. A shot counts as missing if no layer of
  // `AllAmmo` shows anything on the weapon's frame.
  return [
    ...ALLUNITS.filter(({ icon }) => typeof icon === 'string' && !(icon in icons.labels)).map(
      ({ name, icon }) => `${icons.name}: no label "${icon}" for the unit type ${name}`,
    ),
    ...weapons
      .filter(({ attack, frame }) => attack === 'shot' && !standing(shots, frame).length)
      .map(({ frame }) => `${shots.name}: no shot on frame ${frame}`),
  ];
}

/** Returns one line for each fault: the file, the symbol and what is wrong with it. */
export function faults(): string[] {
  // Needs the film as `load` leaves it, since `file` and many `stops` are filled in there. The set
  // merges equal messages, such as those from two sprites within one symbol.
  const found = new Set<string>();
  // For each clip made by `sprite`, the first symbol that uses it. Faults of the clip are reported under this name.
  const users = new Map<string, string>();
  for (const { name, layers } of Object.values(film.symbols))
    for (const { clip = '' } of layers) if (isSprite(clip) && !users.has(clip)) users.set(clip, name);
  // Climbs through nested sprites to a named symbol: if `~3` is used by `~7` and that by "Tank",
  // the title of `~3` is "Tank". A sprite without a user keeps its id.
  const title = (name: string): string => (isSprite(name) && users.has(name) ? title(users.get(name)!) : name);

  for (const symbol of Object.values(film.symbols)) {
    const { name, file, labels, stops, layers } = symbol;
    const say = (text: string) => {
      found.add(`${file}: ${title(name)}: ${isSprite(name) ? 'in a sprite: ' : ''}${text}`);
    };
    const requirement = required[name];
    if (requirement) checkRequirement(symbol, requirement, say);
    else if (!isSprite(name))
      say(
        `required.json has no such symbol: add "${name}": ${isButton(symbol) ? BUTTON : '{ "group": "GROUP" }'} there, or correct the name`,
      );
    if (Object.keys(labels).length && !stops && requirement?.group !== 'root')
      say('labels but no stops: it would play for ever');
    // Possible only once everything is drawn, because a layer may name a symbol that is defined
    // later.
    for (const { clip } of layers) if (clip && !film.symbols[clip]) say(`unknown symbol ${clip}`);
    checkFrames(symbol, say);
  }
  for (const [name, { bitmap } = {} as Requirement] of Object.entries(required))
    if (!bitmap && !film.symbols[name]) found.add(`${name} is missing`);
  return [...found, ...unitFaults(), ...typeFaults()];
}
