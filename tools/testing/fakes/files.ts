// A file system in memory, for tests of code that reads and writes files.
import type { FileBackEnd, FileRecord } from '../../../src/playerglobal/filesystem/backEnd';

/**
 * Keeps files in a map and directories in a set, with paths as plain keys. Writes go straight to
 * the map that the caller passed, so a test can inspect it afterwards. Parent directories are not
 * checked or created.
 */
export function memoryFiles(contents: Map<string, Uint8Array> = new Map()): FileBackEnd {
  const records = new WeakMap<object, FileRecord>();
  const directories = new Set<string>();
  return {
    directories: {
      user: '/home/me',
      documents: '/home/me/documents',
      desktop: '/home/me/desktop',
      cache: '/cache',
      application: '/app',
      applicationData: '/data/game',
    },
    // An unknown file gets a fresh default record, which is not stored until setRecord is called.
    recordOf: (file) => records.get(file) ?? { path: '', flags: 0, redline: 0 },
    setRecord: (file, record) => void records.set(file, record),
    urlFromPath: (path) => path && `file://${encodeURI(path)}`,
    pathFromUrl: (url) => decodeURI(url.slice('file://'.length)),
    canonicalPath: (path) => path,
    exists: (path) => contents.has(path) || directories.has(path),
    isForbidden: (path) => path.endsWith('.exe'),
    isDirectory: (path) => directories.has(path),
    createDirectory: (path) => void directories.add(path),
    delete: (path) => void (contents.delete(path) || directories.delete(path)),
    read: (path) => contents.get(path) ?? null,
    write(path, content) {
      if (!path) return false;
      // The copy lets the caller reuse its array; read, however, returns the stored array itself.
      contents.set(path, content.slice());
      return true;
    },
  };
}
