// Drives and memory cards. No supported host lists them.
import { define, strict } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { surfaceClass } from '../native/utils/surface';
import { flag, readOnly, text, value } from '../native/utils/values';
import { type Vector$any, vectorOf } from '../vec/Vector';
import { File } from './File';

/**
 * The order of the entries is the order of the constructor's arguments: for `new
 * StorageVolume(null, 'card', 1)`, the third value becomes `isWritable`, converted to true.
 */
export const StorageVolume = surfaceClass('flash.filesystem::StorageVolume', {
  parameters: [
    { rootDirectory: readOnly(value('flash.filesystem::File', (v) => strict(v, File))(null)) },
    { name: readOnly(text(null)) },
    { isWritable: readOnly(flag()) },
    { isRemovable: readOnly(flag()) },
    { fileSystemType: readOnly(text(null)) },
    { drive: readOnly(text(null)) },
  ],
});
export class StorageVolumeInfo extends EventDispatcher {
  static readonly isSupported = false;
  /**
   * Each access creates a new object, so two results are never identical.
   */
  static get storageVolumeInfo(): StorageVolumeInfo {
    return new StorageVolumeInfo();
  }
  getStorageVolumes(): Vector$any<unknown> {
    // Callers get a new, empty vector instead of null and can loop over it without a check.
    return new (vectorOf('flash.filesystem::StorageVolume'))();
  }
  static {
    define(this, 'flash.filesystem::StorageVolumeInfo');
  }
}
