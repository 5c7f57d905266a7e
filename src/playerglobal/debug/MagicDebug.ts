import { define, logError, trace } from '../../kernel/asc';
import { DisplayObject } from '../display/DisplayObject';
import { ASM } from '../native/codec/ASM';
import { isTooLarge, revealClearFills } from '../native/display/costlyDrawings';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { getCachedObjects } from '../native/display/idleCaches';
import { sBroadcastEvents } from '../native/events/broadcasts';
import { debugFlags } from '../native/now';

type Entry = Readonly<Record<string, unknown>>;
type Colors = readonly [text?: string, background?: string];
const LEGEND: readonly (readonly [label: string, background: string, text: string])[] = [
  [
    'DisplayObject.cache ',
    'blue',
    'The texture is updated when: the content has changed; changing parameters for filters, blendMode, mask, scrollRect',
  ],
  ['Graphics.cache      ', 'green', 'The texture is updated when: the content has changed; resizing +-25%'],
  ['Graphics.cache.empty', 'red', 'Shows vector objects with alpha-zero fill'],
];

/**
 * Debug mode that finds objects which waste memory or drawing time. Enabling it logs a report and highlights these
 * objects on the stage.
 */
export class MagicDebug {
  static get enabled(): boolean {
    return debugFlags.magicDebug;
  }
  static set enabled(value: boolean) {
    const isOn = Boolean(value);
    if (isOn === debugFlags.magicDebug) return;
    if (isOn) logReport();
    Object.assign(debugFlags, { magicDebug: isOn, cacheDebug: isOn, graphicsDebug: isOn, simpleGraphicsDebug: isOn });
  }
  static {
    define(this, 'flash.__native.utils::MagicDebug');
  }
}

function logReport(): void {
  trace('');
  for (const [label, background, text] of LEGEND) logError(label, 'white', background, text);
  report(ASM.toString(), [{ object: ASM }], ['saddlebrown', 'wheat']);

  const rasters = getCachedObjects().flatMap(rasterOf);
  const clear = rasters.filter(({ drawing }) => revealClearFills(drawing)).map(({ entry }) => entry);
  report(`Transparent Graphics: ${clear.length}`, clear);
  const big = rasters
    .filter(({ bitmap }) => isTooLarge(bitmap))
    .map(({ entry, bitmap }) => ({ ...entry, 'cache size': `${bitmap._width}x${bitmap._height}` }));
  report(`Too big Graphics: ${big.length}`, big, ['blue', 'lightblue']);

  let message = 'Not staged listeners: ';
  const idle: Entry[] = [];
  for (const [type, records] of sBroadcastEvents) {
    const found = records
      .map((record) => record.getListener())
      .filter((listener): listener is DisplayObject => listener instanceof DisplayObject && !listener.stage);
    if (found.length) message += `${found.length}(${type}) `;
    idle.push(...found.map(describe));
  }
  report(message, idle, ['saddlebrown', 'wheat']);
}

const describe = (object: DisplayObject): Entry => ({
  object,
  class: object.constructor,
  name: object.name,
  characterId: object.__internal.__swfTagUID,
});

/**
 * Returns an object's vector drawing, the bitmap that it is rasterised to, and its entry in the log. The array is empty
 * if the drawing isn't rasterised, or if it is split into several bitmaps.
 */
function rasterOf({ _graphics, __external }: DisplayObjectInternal) {
  const drawing = _graphics?.__drawing;
  const raster = _graphics?.__holder.raster;
  const bitmap = raster?.bitmap;
  if (!drawing || !bitmap || raster?._simplified || raster?._parts.length !== 1) return [];
  const { width, height } = drawing.getRect();
  const entry: Entry = { ...describe(__external), 'vector size': `${width | 0}x${height | 0}` };
  return [{ drawing, bitmap, entry }];
}

/** Logs one line for each field, with the values of all entries. The last line contains the entries themselves. */
function report(message: string, entries: readonly Entry[], [text, background]: Colors = []): void {
  if (!entries.length) return;
  trace('');
  logError(message, text, background);
  for (const field of new Set(entries.flatMap(Object.keys))) {
    const values = entries.map((entry) => entry[field]);
    const isPlain = field !== 'object' && field !== 'class';
    logError(`   ${field}:`, text, background, isPlain ? JSON.stringify(values) : values);
  }
  logError('   *:', text, background, entries);
}
