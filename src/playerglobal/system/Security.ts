// Permissions of programs. All programs are part of the application, so they have all permissions.
import { as } from '../../kernel/asc';
import { constants, surfaceClass } from '../native/utils/surface';

/**
 * Shared by the methods of `Security` that take text.
 */
const toText = (value: unknown) => as(value, String);

export const SecurityPanel = constants('flash.system::SecurityPanel', {
  CAMERA: 'camera',
  DEFAULT: 'default',
  DISPLAY: 'display',
  LOCAL_STORAGE: 'localStorage',
  MICROPHONE: 'microphone',
  PRIVACY: 'privacy',
  SETTINGS_MANAGER: 'settingsManager',
});
/**
 * The values can't be derived from the keys by one rule: `FILE_PATHACCESS` is "filePathAccess",
 * but `FILE_APPSTORE` is "fileAppstore". Use the constants instead of building the strings.
 */
export const SecurityPrivilege = constants('flash.system::SecurityPrivilege', {
  FILE: 'file',
  FILE_READ: 'fileRead',
  FILE_WRITE: 'fileWrite',
  FILE_APPSTORE: 'fileAppstore',
  FILE_PATHACCESS: 'filePathAccess',
  FILE_TEMP: 'fileTemp',
  FILE_WRITE_RESOURCE: 'fileWriteResource',
  HTTP_ALL: 'httpAll',
  HTML: 'html',
  WINDOW: 'window',
  SCREEN: 'screen',
});
/**
 * The fixed `sandboxType` repeats the value of `APPLICATION`, so that programs comparing the two
 * find them equal; change both together. `allowDomain` and `allowInsecureDomain` list no
 * conversions for their arguments.
 */
export const Security = surfaceClass('flash.system::Security', {
  constants: {
    APPLICATION: 'application',
    LOCAL_TRUSTED: 'localTrusted',
    LOCAL_WITH_FILE: 'localWithFile',
    LOCAL_WITH_NETWORK: 'localWithNetwork',
    REMOTE: 'remote',
  },
  statics: {
    fixed: { sandboxType: 'application', pageDomain: null },
    idle: {
      exactSettings: [[], false],
      allowDomain: [],
      allowInsecureDomain: [],
      loadPolicyFile: [toText],
      showSettings: [toText],
    },
  },
  final: true,
});
