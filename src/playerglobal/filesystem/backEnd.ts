import type { uint } from '../../kernel/asc';
import type { FileReference } from '../net/FileReference';

/** The path of a file object, and what it may access. */
export interface FileRecord {
  readonly path: string;
  readonly flags: uint;
  /** The length of the part of the path that the file can't leave; 0: no limit. */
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
/** The file system behind `File` objects. */
export interface FileBackEnd {
  readonly directories: Directories;
  recordOf(file: FileReference): FileRecord;
  setRecord(file: FileReference, record: FileRecord): void;
  urlFromPath(path: string): string | null;
  pathFromUrl(url: string): string | null;
  canonicalPath(path: string): string | null;
  exists(path: string): boolean;
  /** Returns true if other programs may not open the file. */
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
/** The default, since web views have no file system: file objects have no path, and nothing exists. */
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
