/*
 * Builds an `-update` command line from the path of the application, the path of the package and
 * the wanted version, and hands it to `_launch`. The arguments are checked first, then the ADL
 * flag, and `exit` is called only after `_launch` has returned true. Since `_launch` is registered
 * as failing, control ends at that call.
 */
import { as, define, strict } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { File } from '../filesystem/File';
import { addUnbacked } from '../native/utils/surface';
import { NativeApplication } from './NativeApplication';
import { quoteArgument } from './quoteArgument';

/** Would replace the application with another version. No supported platform can do that, so `update` throws. */
export class Updater {
  static readonly isSupported = false;
  declare readonly _isADL: boolean | undefined;
  declare readonly _thisApplication: string | undefined;
  declare readonly _launch: (command: string) => boolean;
  update(airFile: File, version: string): void {
    const file = strict(airFile, File);
    const wanted = as(version, String);
    if (this._isADL)
      throw new IllegalOperationError('This method is not supported if the application is launched from ADL.');
    const launch = this._launch;
    // `quoteArgument` adds quotes only around text with blanks, so the rest get theirs here: `1.0`
    // becomes `"1.0"`, while `"C:\my app"` stays as it is.
    const parts = [this._thisApplication, file?.nativePath, wanted].map((part) => {
      const quoted = quoteArgument(String(part));
      return quoted.startsWith('"') ? quoted : `"${quoted}"`;
    });
    if (!launch(`-update ${parts.join(' ')}`))
      throw new IllegalOperationError('This method is not supported if AIR is not installed.');
    (Reflect.get(NativeApplication.nativeApplication, 'exit') as () => void)();
  }
  static {
    addUnbacked(Updater.prototype, { absent: ['_isADL', '_thisApplication'], failing: ['_launch'] });
    define(this, 'flash.desktop::Updater');
  }
}
