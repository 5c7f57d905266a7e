/*
 * Translates between MIME types and the format names of a wrapped `Clipboard`, which holds the
 * data. Writes are checked against the type before they are stored, and they have no effect if the
 * object isn't writable. When it is made for dragging, it also keeps a drop action and drag
 * options, which scripts see as effect names.
 */
import { ASTypeError, as, define, strict } from '../../kernel/asc';
import { BitmapData } from '../display/BitmapData';
import { File } from '../filesystem/File';
import { Clipboard } from './Clipboard';
import { NativeDragActions, NativeDragOptions } from './drag';

const FORMATS = new Map([
  ['text/plain', 'air:text'],
  ['text/html', 'air:html'],
  ['text/uri-list', 'air:url'],
  ['image/x-vnd.adobe.air.bitmap', 'air:bitmap'],
  ['application/x-vnd.adobe.air.file-list', 'air:file list'],
]);
/**
 * The same table reversed. Formats must stay unique in FORMATS, or a later entry would replace an
 * earlier one here.
 */
const TYPES = new Map([...FORMATS].map(([type, format]) => [format, type]));
/**
 * A type without an entry is its own format name, so scripts can store data under names of their
 * own.
 */
const formatOf = (type: string): string => FORMATS.get(type) ?? type;

/** Names of drop effects. The index is the sum of copy (1), move (2) and link (4). */
const EFFECTS = ['none', 'copy', 'move', 'copyMove', 'link', 'copyLink', 'linkMove', 'all'];
const DROP_ACTIONS: readonly string[] = Object.values(NativeDragActions);

function requireText(type: string, data: unknown): string {
  if (typeof data !== 'string') throw new ASTypeError(`Data for ${type} must be of type String`);
  return data;
}
function requireFiles(type: string, data: unknown): File[] {
  // Objects with a `length` count as lists too and are copied into an array, while a real array is
  // returned as it is. A string is refused although it has a length. An empty list passes.
  const isList = Array.isArray(data) || (typeof data === 'object' && data !== null && 'length' in data);
  const files = Array.isArray(data) ? data : isList ? Array.from(data as ArrayLike<unknown>) : [];
  if (!isList || !files.every((file) => file instanceof File))
    throw new ASTypeError(`Data for ${type} must be an array containing objects of type flash.filesystem.File`);
  return files;
}

/**
 * The clipboard for scripts of a web page, which name formats by MIME types. If `_writable` is false, they can only
 * read it.
 */
export class JSClipboard {
  static readonly TEXT_TYPE = 'text/plain';
  static readonly HTML_TYPE = 'text/html';
  static readonly URI_LIST_TYPE = 'text/uri-list';
  static readonly BITMAP_TYPE = 'image/x-vnd.adobe.air.bitmap';
  static readonly FILE_LIST_TYPE = 'application/x-vnd.adobe.air.file-list';
  static readonly _dropEffectNames: readonly string[] = EFFECTS;
  readonly _writable: boolean;
  readonly _forDragging: boolean;
  readonly _clipboard: Clipboard;
  _dragOptions: NativeDragOptions | null = null;
  _dropAction: string | null = null;
  _propagationStopped = false;
  constructor(
    writable: boolean,
    forDragging: boolean,
    clipboard: Clipboard | null = null,
    dragOptions: NativeDragOptions | null = null,
  ) {
    this._writable = Boolean(writable);
    this._forDragging = Boolean(forDragging);
    // Without a given clipboard the data goes into a new one of its own, not into the system's.
    this._clipboard = strict(clipboard, Clipboard) ?? new Clipboard();
    // Outside of dragging, both fields stay null. `dropEffect` then reads null, and
    // `effectAllowed` reads "all" unless drag options are set later.
    if (!this._forDragging) return;
    this._dragOptions = strict(dragOptions, NativeDragOptions) ?? new NativeDragOptions();
    this._dropAction = NativeDragActions.NONE;
  }
  /** Returns the addresses in a list with one address per line. Lines that start with "#" are comments. */
  static urisFromURIList(text: string): string[] {
    return text.split(/\r?\n/).filter((line) => line && !line.startsWith('#'));
  }
  get clipboard(): Clipboard {
    return this._clipboard;
  }
  get types(): string[] {
    // Formats without a MIME type appear under their own name, such as "air:rtf".
    return this._clipboard.formats.map((format) => TYPES.get(format) ?? format);
  }
  getData(type: string): unknown {
    return this._clipboard.getData(formatOf(as(type, String)!));
  }
  /** Returns undefined if the data was stored, otherwise false. */
  setData(type: string, data: unknown): boolean | undefined {
    const given = as(type, String)!;
    // Comes before the checks of the data, so a read-only clipboard returns false even for data
    // that would otherwise throw.
    if (!this._writable) return false;
    let stored = data;
    if (given === JSClipboard.TEXT_TYPE || given === JSClipboard.HTML_TYPE) stored = requireText(given, data);
    else if (given === JSClipboard.URI_LIST_TYPE) {
      const uris = JSClipboard.urisFromURIList(requireText(given, data));
      // The format takes a single address. A list with none, or with two, is refused without an
      // error, and what was stored before stays.
      if (uris.length !== 1) return false;
      stored = uris[0];
    } else if (given === JSClipboard.FILE_LIST_TYPE) stored = requireFiles(given, data);
    else if (given === JSClipboard.BITMAP_TYPE && !(data instanceof BitmapData))
      throw new ASTypeError(`Data for ${given} must be of type flash.display.BitmapData`);
    this._clipboard.setData(formatOf(given), stored);
    return undefined;
  }
  clearData(type: string): void {
    if (this._writable) this._clipboard.clearData(formatOf(as(type, String)!));
  }
  clearAllData(): void {
    if (this._writable) this._clipboard.clear();
  }
  get dropEffect(): string | null {
    return this._dropAction;
  }
  set dropEffect(value: string) {
    const effect = as(value, String)!;
    // Unknown effects are ignored, and the previous action stays.
    if (this._forDragging && DROP_ACTIONS.includes(effect)) this._dropAction = effect;
  }
  get effectAllowed(): string {
    if (!this._dragOptions) return 'all';
    const { allowCopy, allowMove, allowLink } = this._dragOptions;
    // Copy and link without move give 1 + 0 + 4 = 5, which is "copyLink".
    return EFFECTS[(allowCopy ? 1 : 0) + (allowMove ? 2 : 0) + (allowLink ? 4 : 0)]!;
  }
  set effectAllowed(value: string) {
    // The index serves as a set of bits: "linkMove" is 6, so move (2) and link (4) are allowed and
    // copy (1) is not. "none" is 0 and forbids all three. An unknown name gives -1 and changes
    // nothing.
    const bits = EFFECTS.indexOf(as(value, String)!);
    if (!this._writable || bits < 0 || !this._dragOptions) return;
    this._dragOptions.allowCopy = (bits & 1) > 0;
    this._dragOptions.allowMove = (bits & 2) > 0;
    this._dragOptions.allowLink = (bits & 4) > 0;
  }
  get propagationStopped(): boolean {
    return this._propagationStopped;
  }
  set propagationStopped(value: boolean) {
    this._propagationStopped = Boolean(value);
  }
  get dragOptions(): NativeDragOptions | null {
    return this._dragOptions;
  }
  set dragOptions(value: NativeDragOptions | null) {
    // After null, `effectAllowed` reads "all" and setting it has no effect.
    this._dragOptions = strict(value, NativeDragOptions);
  }
  static {
    define(this, 'flash.desktop::JSClipboard');
  }
}
