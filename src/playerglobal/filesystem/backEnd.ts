import type { uint } from '../../kernel/asc';
import type { FileReference } from '../net/FileReference';

/** The internal data of a `File` object. */
export interface FileRecord {
  readonly path: string;
  readonly flags: uint;
  /**
   * The number of characters at the start of `path` that name a directory. Paths relative to this file can't lead out
   * of it. 0: no limit.
   */
  readonly redline: uint;
}
export interface Directories {
  readonly user: string;
  readonly documents: string;
  readonly desktop: string;
  readonly cache: string;
  readonly application: string;
  readonly applicationData: string;
}
/** The functions that access the real file system for `File` objects. */
export interface FileBackEnd {
  readonly directories: Directories;
  recordOf(file: FileReference): FileRecord;
  setRecord(file: FileReference, record: FileRecord): void;
  urlFromPath(path: string): string | null;
  pathFromUrl(url: string): string | null;
  canonicalPath(path: string): string | null;
  exists(path: string): boolean;
  /** Returns true if `openWithDefaultApplication` must refuse the file, for example because it is a program. */
  isForbidden(path: string): boolean;
  isDirectory(path: string): boolean;
  createDirectory(path: string): void;
  delete(path: string): void;
  /** Returns `null` if the file doesn't exist. */
  read(path: string): Uint8Array | null;
  /** Returns false if the file can't be written. */
  write(path: string, content: Uint8Array): boolean;
}

const NOWHERE: FileRecord = { path: '', flags: 0, redline: 0 };
/** Used by default, because web views can't access files: no path exists. */
const noFiles: FileBackEnd = {
  directories: { user: '', documents: '', desktop: '', cache: '', application: '', applicationData: '' },
  recordOf: () => NOWHERE,
  setRecord: () => {},
  urlFromPath: () => null,
  pathFromUrl: () => null,
  canonicalPath: () => null,
  exists: () => false,
  isForbidden: () => false,
  isDirectory: () => false,
  createDirectory: () => {},
  delete: () => {},
  read: () => null,
  write: () => false,
};
export const files: { backEnd: FileBackEnd } = { backEnd: noFiles };
