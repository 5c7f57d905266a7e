/*
 * Represents files and directories by their paths and leaves the work on them to the back end in
 * `files`. The back end keeps a record for each object: the path, flags that tell where it came
 * from, and `redline`, the length of the leading part that forms its boundary. Methods that derive
 * a file from another hand on flags and boundary, whereas setting `nativePath` discards them.
 * Nearly all records are written by `setFileInfo`, which also sets the boundary of the
 * application's own directories.
 */
import { ArgumentError, ASError, as, define, strict, to, type uint } from '../../kernel/asc';
import { IllegalOperationError, IOError } from '../errors/errors';
import { addUnbacked } from '../native/utils/surface';
import { FileReference } from '../net/FileReference';
import { Capabilities } from '../system/Capabilities';
import { type Directories, files } from './backEnd';
import { hasPrefix, isRelative, normalize, relativePath } from './paths';

/**
 * Throws, and its type `never` allows it as the right side of `??`.
 */
const wrong = (id: uint): never => ASError.throwError(ArgumentError, id);
const illegal = (id: uint): never => ASError.throwError(IllegalOperationError, id);

/**
 * Tells URLs from native paths in the constructor. The colon must follow the scheme directly, so
 * 'C:\a' counts as a native path.
 */
const IS_URL = /^(file|app|app-storage):/i;
/** Splits a URL into scheme, authority, path, query and fragment. */
const URL_PARTS = /^(?:([^:/?#]+):)?(?:\/\/([^/?#]*))?([^?#]*)(?:\?([^#]*))?(?:#(.*))?$/;
const LOCALHOST = /^file:\/\/localhost\//i;

/** A file or directory. A path that is relative to one of the application's own directories can't lead out of it. */
export class File extends FileReference {
  /**
   * The permissions are single bits, combined with | and tested with &. A file in the storage
   * directory has 16 | 8 = 24.
   */
  static readonly kFilePermissionUpload = 1;
  static readonly kFilePermissionProgrammatic = 8;
  static readonly kFilePermissionLocalStore = 16;
  static readonly kFilePermissionTemp = 32;
  static readonly kFilePermissionAppResource = 64;
  /**
   * The constants from here to `kFileDoesNotExist` are error numbers, not flags.
   */
  static readonly kInvalidCallError = 2037;
  static readonly kNullPointerError = 2007;
  static readonly kInvalidParamError = 2004;
  static readonly kFileBadPathName = 3000;
  static readonly kFileAccessDenied = 3001;
  static readonly kFileDoesNotExist = 3003;
  /**
   * `declare` creates no field; `define` supplies the values of both at the end of the class.
   */
  declare static separator: '/' | '\\';
  declare static readonly lineEnding: string;
  static readonly systemCharset: string | null = null;
  static readonly permissionStatus: string | null = null;
  /**
   * True until `applicationStorageDirectory` is first read, which creates the directory.
   */
  static ensureappStorageDir = true;

  constructor(path: string | null = null) {
    super();
    const given = as(path, String);
    // Without a path the object is still valid, and its `nativePath` is null.
    if (given === null) return;
    if (IS_URL.test(given)) this.url = given;
    else this.nativePath = given;
  }

  // paths and URLs

  get __path(): string {
    return files.backEnd.recordOf(this).path;
  }
  get nativePath(): string | null {
    // An object without a path has an empty string in its record, which programs see as null.
    return files.backEnd.recordOf(this).path || null;
  }
  set nativePath(value: string | null) {
    // Null gives error 2007; an empty or relative path gives 2004.
    const path = as(value, String) ?? wrong(File.kNullPointerError);
    if (!path || File.pathIsRelative(path)) wrong(File.kInvalidParamError);
    const flags = File.kFilePermissionProgrammatic;
    // The boundary is 0 and the origin flags are gone, even if the path lies in one of the
    // application's directories.
    files.backEnd.setRecord(this, { path: File.normalizePath(path), flags, redline: 0 });
  }
  get url(): string | null {
    const { path, flags } = files.backEnd.recordOf(this);
    // The flags decide the scheme, not the path. 'My File/a.txt' in the storage directory gives
    // 'app-storage:/My%20File/a.txt'.
    if (flags & File.kFilePermissionLocalStore) return `app-storage:${this.__pathIn(File.applicationStorageDirectory)}`;
    if (flags & File.kFilePermissionAppResource) return `app:${this.__pathIn(File.applicationDirectory)}`;
    const url = files.backEnd.urlFromPath(path);
    return url === 'file:' ? 'file:///' : (url?.replace(LOCALHOST, 'file:///') ?? null);
  }
  set url(value: string | null) {
    // Null becomes '', which has no scheme and so ends in error 2004.
    const [, scheme, authority, path = ''] = URL_PARTS.exec(to(value ?? '', String) as string) ?? [];
    if (!scheme || (authority && authority !== 'localhost') || !path.startsWith('/')) wrong(File.kInvalidParamError);
    switch (scheme?.toLowerCase()) {
      case 'file':
        this.nativePath = files.backEnd.pathFromUrl(`file://${path}`);
        break;
      case 'app-storage':
        // Passes `this` as the target, so the setter changes this object instead of creating one.
        // The path is decoded before it is resolved, so that an encoded '..' or separator is
        // confined too.
        File.applicationStorageDirectory.resolveComponents(decode(path), this, true);
        break;
      case 'app':
        File.applicationDirectory.resolveComponents(decode(path), this, true);
        break;
      default:
        wrong(File.kInvalidParamError);
    }
  }
  __pathIn(directory: File): string {
    const path = directory.getRelativePath(this);
    if (path === null) return illegal(File.kInvalidCallError);
    // Encodes each name on its own, because encoding the whole path would also encode the
    // separators. An empty relative path gives '/'.
    return path
      .split('/')
      .map((part) => `/${encodeURIComponent(part)}`)
      .join('');
  }
  get parent(): File | null {
    const parent = this.__resolve(['..']);
    // At a root, '..' leads back to the same path, and without a path both sides are null. Null is
    // returned in both cases.
    return parent.nativePath === this.nativePath ? null : parent;
  }
  /** Returns the file at this path. Relative paths are resolved from this directory. */
  resolvePath(path: string): File {
    const given = as(path, String);
    if (given === null) return wrong(File.kNullPointerError);
    if (!File.pathIsRelative(given)) return new File(given);
    // A backslash separates names only on Windows; elsewhere it can be part of a name.
    return this.__resolve(given.split(File.separator === '\\' ? /[\\/]/ : '/'));
  }
  /** Returns a file in this directory. If this object has no path, the result has none either. */
  __resolve(components: readonly string[]): File {
    return this.nativePath === null ? new File() : this.resolveComponents(components);
  }
  resolveComponents(components: readonly string[], target: File = new File(), isConfined = false): File {
    const { path, flags, redline } = files.backEnd.recordOf(this);
    const result = normalize(path, File.separator, components, isConfined);
    const boundary = path.slice(0, redline);
    // Suppose the path is '/data/app' with redline 9, and the result '/data/x' lies outside. With
    // a storage or application flag the target becomes '/data/app' itself. With other flags it
    // becomes '/data/x', but loses its origin and boundary. A redline of 0 means no boundary.
    if (!redline || File.pathHasPrefix(result, boundary)) target.setFileInfo(result, flags, redline);
    else if (flags & (File.kFilePermissionLocalStore | File.kFilePermissionAppResource))
      target.setFileInfo(boundary, flags, redline);
    else target.setFileInfo(result, File.kFilePermissionProgrammatic);
    return target;
  }
  getRelativePath(ref: FileReference, useDotDot = false): string | null {
    const other = strict(ref, FileReference);
    if (!other) return wrong(File.kNullPointerError);
    const [from, to] = [files.backEnd.recordOf(this), files.backEnd.recordOf(other)];
    const origins = File.kFilePermissionLocalStore | File.kFilePermissionAppResource;
    // The XOR keeps the flags that only one of the files has. Storage against a plain file is 24 ^
    // 8 = 16, so there is no relative path; for two storage files it is 0.
    if ((from.flags ^ to.flags) & origins) return null;
    return relativePath(from.path, to.path, File.separator, Boolean(useDotDot));
  }
  clone(): File {
    const { path, flags, redline } = files.backEnd.recordOf(this);
    // Copies the boundary too, so a clone is confined like the original.
    return path ? File.getFile(path, flags, redline) : new File();
  }
  canonicalize(): void {
    const { path, flags, redline } = files.backEnd.recordOf(this);
    const canonical = files.backEnd.canonicalPath(path);
    // Without a canonical path the object stays as it was.
    if (canonical === null) return;
    const normal = File.normalizePath(canonical);
    if (!redline || File.pathHasPrefix(normal, canonical.slice(0, redline))) this.setFileInfo(normal, flags, redline);
    else this.setFileInfo(normal, File.kFilePermissionProgrammatic);
  }
  setFileInfo(path: string, flags: uint = 0, redline: uint = 0): void {
    const confined = File.kFilePermissionLocalStore | File.kFilePermissionAppResource | File.kFilePermissionTemp;
    files.backEnd.setRecord(this, {
      path,
      flags: flags | File.kFilePermissionProgrammatic,
      redline: redline || (flags & confined ? path.length : 0),
    });
  }
  static getFile(path: string, flags: uint = 0, redline: uint = 0): File {
    const file = new File();
    file.setFileInfo(path, flags, redline);
    return file;
  }
  static normalizePath(path: string, components: readonly unknown[] | null = null, isConfined = false): string {
    return normalize(as(path, String) ?? '', File.separator, (components ?? []).map(String), isConfined);
  }
  static pathIsRelative(path: string): boolean {
    return isRelative(path, File.separator);
  }
  static pathHasPrefix(path: string, prefix: string): boolean {
    return hasPrefix(path, prefix, File.separator);
  }

  // well-known directories

  static __directory(name: keyof Directories, flags: uint = 0): File {
    // Without flags the directory gets no boundary, so '..' can lead out of it.
    return File.getFile(File.normalizePath(files.backEnd.directories[name]), flags);
  }
  static get userDirectory(): File {
    return File.__directory('user');
  }
  static get documentsDirectory(): File {
    return File.__directory('documents');
  }
  static get desktopDirectory(): File {
    return File.__directory('desktop');
  }
  static get cacheDirectory(): File {
    return File.__directory('cache');
  }
  static get applicationDirectory(): File {
    return File.__directory('application', File.kFilePermissionAppResource);
  }
  static get applicationStorageDirectory(): File {
    const path = File.normalizePath(files.backEnd.directories.applicationData, ['Local Store']);
    const directory = File.getFile(path, File.kFilePermissionLocalStore);
    if (File.ensureappStorageDir) {
      // Cleared before the directory is created, so an attempt that throws isn't repeated at the
      // next access.
      File.ensureappStorageDir = false;
      directory.createDirectory();
    }
    return directory;
  }

  // operations on the file or directory

  get exists(): boolean {
    return files.backEnd.exists(this.__path);
  }
  get isDirectory(): boolean {
    return files.backEnd.isDirectory(this.__path);
  }
  createDirectory(): void {
    files.backEnd.createDirectory(this.__path);
  }
  deleteFile(): void {
    files.backEnd.delete(this.__path);
  }
  deleteDirectory(deleteDirectoryContents = false): void {
    if (deleteDirectoryContents || this.isDirectory) files.backEnd.delete(this.__path);
  }
  openWithDefaultApplication(): void {
    const application = File.normalizePath(files.backEnd.directories.application);
    // The order decides which error is reported: a path in the application's directory gives 3000,
    // a forbidden one 3001 even if it doesn't exist, and other missing files 3003. The first test
    // skips an application directory that isn't set.
    if (files.backEnd.directories.application && File.pathHasPrefix(this.__path, application))
      illegal(File.kFileBadPathName);
    if (files.backEnd.isForbidden(this.__path)) illegal(File.kFileAccessDenied);
    if (!this.exists) ASError.throwError(IOError, File.kFileDoesNotExist);
  }
  override toString(): string {
    return '[object EventDispatcher]';
  }
  static createTempFile(): File {
    return new File();
  }
  static createTempDirectory(): File {
    return new File();
  }
  static getRootDirectories(): null {
    return null;
  }
  static {
    // These lists have one conversion per argument, and several methods below share them.
    const title = [(v: unknown) => as(v, String)];
    const target = [(v: unknown) => strict(v, FileReference), Boolean];
    addUnbacked(File.prototype, {
      fixed: {
        isHidden: false,
        isPackage: false,
        isSymbolicLink: false,
        icon: null,
        spaceAvailable: 0,
        downloaded: false,
        preventBackup: false,
      },
      idle: {
        browseForOpen: title,
        browseForOpenMultiple: title,
        browseForSave: title,
        browseForDirectory: title,
        deleteFileAsync: [],
        deleteDirectoryAsync: [Boolean],
        moveToTrash: [],
        moveToTrashAsync: [],
        getDirectoryListing: [[], null],
        getDirectoryListingAsync: [],
        copyTo: target,
        copyToAsync: target,
        moveTo: target,
        moveToAsync: target,
      },
    });
    define(this, 'flash.filesystem::File', {
      statics: {
        // Given as functions, so the platform is read when the value is computed. `lineEnding`
        // depends on `separator`.
        separator: () => (Capabilities.CONSTS.platform === 'WIN' ? '\\' : '/'),
        lineEnding: () => (File.separator === '\\' ? '\r\n' : '\n'),
      },
    });
  }
}

/** Decodes the path of a URL and splits it into names. A decoded name may contain a separator, so it is split again. */
const decode = (path: string): string[] => path.split('/').flatMap((part) => decodeURIComponent(part).split(/[\\/]/));
