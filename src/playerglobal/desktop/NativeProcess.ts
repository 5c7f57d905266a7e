// Processes of the operating system. Web views can't start any: `start` checks its arguments, then always throws.
import { ArgumentError, ASError, as, define, strict } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { EventDispatcher } from '../events/EventDispatcher';
import { File } from '../filesystem/File';
import { addUnbacked } from '../native/utils/surface';
import { Vector$String } from '../vec/Vector';
import { quoteArgument } from './quoteArgument';

/**
 * Returns `never`, so a call can stand where a value is expected, as in `?? wrong(3214)`, and the
 * compiler drops null from the type.
 */
const wrong = (id: number): never => ASError.throwError(ArgumentError, id);
/**
 * Null means that no directory was chosen and passes through. A file that is given must exist and
 * be a directory, else error 3215 is thrown.
 */
const requireDirectory = (file: File | null): File | null =>
  file && !(file.exists && file.isDirectory) ? wrong(3215) : file;

export class NativeProcess extends EventDispatcher {
  static readonly isSupported = false;
  declare static readonly isValidExecutable: (file: File) => boolean;
  declare readonly running: boolean | undefined;
  declare readonly internalStart: (executable: string | null, args: Vector$String | null, directory: string) => void;
  start(info: NativeProcessStartupInfo): void {
    const given = strict(info, NativeProcessStartupInfo)!;
    if (this.running) ASError.throwError(IllegalOperationError, 3213);
    // `executable` is null until its setter has accepted a file, so information that was never
    // filled in ends here with 3214.
    const executable = given.executable ?? wrong(3214);
    if (!NativeProcess.isValidExecutable(executable)) wrong(3214);
    // `internalStart` takes a plain string, so a missing working directory is passed as ''.
    const directory = requireDirectory(given.workingDirectory)?.nativePath ?? '';
    this.internalStart(executable.nativePath, given.arguments, directory);
  }
  escapeArgumentIfNeeded(argument: string): string {
    return quoteArgument(as(argument, String)!);
  }
  static {
    addUnbacked(NativeProcess, { failing: ['isValidExecutable'] });
    // `running` is registered as absent and so reads as undefined, which lets `start` get past its
    // check for a running process. The methods listed as failing throw when they are called.
    addUnbacked(NativeProcess.prototype, {
      absent: ['running', 'standardOutput', 'standardError', 'standardInput'],
      failing: ['closeInput', 'exit', 'internalStart'],
    });
    define(this, 'flash.desktop::NativeProcess');
  }
}

export class NativeProcessStartupInfo {
  _executable: File | null = null;
  _workingDirectory: File | null = null;
  _args: Vector$String | null = new Vector$String() as Vector$String;
  get executable(): File | null {
    return this._executable;
  }
  /**
   * Unlike `workingDirectory`, this property can't be set back to null: null is refused with 3214.
   * The old file is kept if a check throws, because the field is assigned last.
   */
  set executable(value: File | null) {
    const file = strict(value, File);
    if (!file || !NativeProcess.isValidExecutable(file)) wrong(3214);
    this._executable = file;
  }
  get workingDirectory(): File | null {
    return this._workingDirectory;
  }
  set workingDirectory(value: File | null) {
    this._workingDirectory = requireDirectory(strict(value, File));
  }
  get arguments(): Vector$String | null {
    return this._args;
  }
  set arguments(value: Vector$String | null) {
    this._args = strict(value, Vector$String) as Vector$String | null;
  }
  static {
    define(this, 'flash.desktop::NativeProcessStartupInfo');
  }
}
