import type { uint } from '../../kernel/asc';
import type { FileReference } from '../net/FileReference';

/** Where a file object points, and what it may reach. */
export interface FileRecord {
  readonly path: string;
  readonly flags: uint;
  /** How much of the path it can't leave; 0: it isn't confined. */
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
/** What stands behind files: their records, and what lies under a path. */
export interface FileBackEnd {
  readonly directories: Directories;
  recordOf(file: FileReference): FileRecord;
  setRecord(file: FileReference, record: FileRecord): void;
  urlFromPath(path: string): string | null;
  pathFromUrl(url: string): string | null;
  canonicalPath(path: string): string | null;
  exists(path: string): boolean;
  /** Other programs may not open it. */
  isForbidden(path: string): boolean;
  isDirectory(path: string): boolean;
  createDirectory(path: string): void;
  delete(path: string): void;
  /** Null: there is no such file. */
  read(path: string): Uint8Array | null;
  /** False: it can't be written. */
  write(path: string, content: Uint8Array): boolean;
}

const NOWHERE: FileRecord = { path: '', flags: 0, redline: 0 };
/** Web views give no file system: objects have no path, and nothing exists. */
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
