// Functions of the authoring tool and of the product installer. Programs can call them, but they have no effect here.
import { ArgumentError, as, define, defineFunctions, strict } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked, surfaceClass } from '../native/utils/surface';

/**
 * Can return null, which callers keep apart from the empty string.
 */
const toText = (value: unknown) => as(value, String);

export const CustomActions = surfaceClass('adobe.utils::CustomActions', {
  statics: {
    fixed: { actionsList: null },
    idle: { installActions: [toText, toText], uninstallActions: [toText], getActions: [[toText], null] },
  },
  final: true,
});
export const XMLUI = surfaceClass('adobe.utils::XMLUI', {
  statics: { idle: { getProperty: [[toText], null], setProperty: [toText, toText], accept: [], cancel: [] } },
  final: true,
});

/**
 * Converts its arguments and drops the results, as there is nothing to notify.
 */
export function MMEndCommand(endStatus: boolean, notifyString: string): void {
  Boolean(endStatus);
  toText(notifyString);
}
export function MMExecute(name: string): string | null {
  toText(name);
  return null;
}
defineFunctions('adobe.utils', { MMEndCommand, MMExecute });

/**
 * Allows letters, digits, `_` and `-`, and also the empty string. A dot or slash fails, so neither
 * `..` nor `a/b` can pass as one part of a path.
 */
const PLAIN_NAME = /^[-\w]*$/;

export class ProductManager extends EventDispatcher {
  constructor(name: string | null = null, isShared = false) {
    super();
    toText(name);
    Boolean(isShared);
  }
  /** Returns false, because nothing is downloaded. Throws if a part of the path could lead to another folder. */
  download(
    caption: string | null = null,
    fileName: string | null = null,
    pathElements: string[] | null = null,
  ): boolean {
    // A null list counts as no folders; anything else must be an array.
    const folders = strict(pathElements as unknown[] | null, Array) ?? [];
    const name = toText(fileName);
    // The folders come first and the file name last: `['a', 'b']` and `'c'` give `a/b/c`. A null
    // part counts as the empty string. Without a file name there is no path, and null is passed
    // on.
    const path = name === null ? null : [...folders, name].map((part) => this.validate(toText(part) ?? '')).join('/');
    return this.doDownload(toText(caption), path);
  }
  doDownload(_caption: string | null, _path: string | null): boolean {
    return false;
  }
  /**
   * Returns the name unchanged, so that `download` can use it directly as a step of its `map`. The
   * first part that fails ends the whole call with an error.
   */
  validate(name: string): string {
    if (!PLAIN_NAME.test(name)) throw new ArgumentError();
    return name;
  }
  static {
    // `isAllowed` belongs to the class itself, while the members in the next call belong to its
    // instances and so go on the prototype.
    addUnbacked(this, { fixed: { isAllowed: false } });
    addUnbacked(this.prototype, {
      fixed: { running: false, installed: false, installedVersion: null },
      idle: { launch: [[toText], false], doSelfUpgrade: [[toText], false] },
    });
    define(this, 'adobe.utils::ProductManager', { final: true });
  }
}
