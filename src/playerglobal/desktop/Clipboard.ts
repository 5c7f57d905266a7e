/*
 * Keeps data under format names in one of two places, and most methods choose between them by
 * asking whether this instance is the general clipboard. The general one passes its calls on to
 * the kernel's shared clipboard and leaves its own map unused. Other instances work on their map
 * and don't touch the shared one. Format names go through `as` before they serve as keys, so that
 * writes and lookups agree.
 */
import { ASError, as, define } from '../../kernel/asc';
import { clipboard as shared } from '../../kernel/clipboard';
import { constants } from '../native/utils/surface';

export const ClipboardFormats = constants('flash.desktop::ClipboardFormats', {
  BITMAP_FORMAT: 'air:bitmap',
  FILE_LIST_FORMAT: 'air:file list',
  FILE_PROMISE_LIST_FORMAT: 'air:file promise list',
  HTML_FORMAT: 'air:html',
  RICH_TEXT_FORMAT: 'air:rtf',
  TEXT_FORMAT: 'air:text',
  URL_FORMAT: 'air:url',
});
export class ClipboardTransferMode {
  static readonly CLONE_ONLY = 'cloneOnly';
  static readonly CLONE_PREFERRED = 'clonePreferred';
  static readonly ORIGINAL_ONLY = 'originalOnly';
  static readonly ORIGINAL_PREFERRED = 'originalPreferred';
  constructor() {
    throw new ASError('Abstract class Error');
  }
  static {
    define(this, 'flash.desktop::ClipboardTransferMode');
  }
}

/** A clipboard. The system's clipboard (`generalClipboard`) stores only text, all others store any value. */
export class Clipboard {
  static _generalClipboard: Clipboard | null = null;
  readonly __data = new Map<string, unknown>();
  static get generalClipboard(): Clipboard {
    // Created on first access. `__isGeneral` reads this getter too, so a constructor that used
    // `__isGeneral` would recurse without end, because the field is still null at that point.
    Clipboard._generalClipboard ??= new Clipboard();
    return Clipboard._generalClipboard;
  }
  get __isGeneral(): boolean {
    return this === Clipboard.generalClipboard;
  }
  get formats(): string[] {
    return this.__isGeneral ? shared.getFormatsSync() : [...this.__data.keys()];
  }
  clear(): void {
    if (this.__isGeneral) shared.clearSync();
    else this.__data.clear();
  }
  clearData(format: string): void {
    const name = as(format, String)!;
    if (this.__isGeneral) shared.clearDataSync(name);
    else this.__data.delete(name);
  }
  getData(format: string, _transferMode: string = ClipboardTransferMode.ORIGINAL_PREFERRED): unknown {
    const name = as(format, String)!;
    if (this.__isGeneral) return shared.getDataSync(name);
    // `has` tells a stored undefined from a missing format: the first is returned as undefined,
    // the second as null.
    return this.__data.has(name) ? this.__data.get(name) : null;
  }
  hasFormat(format: string): boolean {
    const name = as(format, String)!;
    return this.__isGeneral ? shared.hasFormatSync(name) : this.__data.has(name);
  }
  setData(format: string, data: unknown, _serializable = true): void {
    const name = as(format, String)!;
    if (this.__isGeneral) shared.setDataSync(name, data);
    else this.__data.set(name, data);
  }
  setDataHandler(format: string, _handler: () => unknown, _serializable = true): boolean {
    as(format, String);
    return false;
  }
  static {
    define(this, 'flash.desktop::Clipboard');
  }
}
