import { define } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { chooseFiles } from './chooseFiles';
import type { FileFilter } from './FileFilter';
import { FileReference } from './FileReference';

/** Lets the user choose several files at once. */
export class FileReferenceList extends EventDispatcher {
  /**
   * The HTML element of the last file dialog. Without this reference, it could be garbage-collected while the dialog is
   * open.
   */
  _input: HTMLInputElement | null = null;
  /** Null until the user has chosen files. */
  _files: FileReference[] | null = null;
  get fileList(): FileReference[] | null {
    return this._files;
  }
  browse(typeFilter: FileFilter[] | null = null): boolean {
    this._input = chooseFiles(typeFilter, true, (files) => {
      if (files.length) this._files = files.map(referenceTo);
      this.dispatchEvent(new Event(files.length ? Event.SELECT : Event.CANCEL));
    });
    return true;
  }
  static {
    define(this, 'flash.net::FileReferenceList');
  }
}
function referenceTo(file: File): FileReference {
  const reference = new FileReference();
  reference.__setFile(file);
  return reference;
}
