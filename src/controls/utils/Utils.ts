import { define, type uint } from '../../kernel/asc';
import { Capabilities } from '../../playerglobal/system/Capabilities';
import type { TextField } from '../../playerglobal/text/TextField';

const from = (first: uint, labels: readonly string[]): [uint, string][] => labels.map((label, i) => [first + i, label]);
const DIGITS = [...'0123456789'];
const LABELS: ReadonlyMap<uint, string> = new Map([
  ...from(65, [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']),
  ...from(48, DIGITS),
  ...from(
    96,
    DIGITS.map((digit) => `NUM${digit}`),
  ),
  ...from(112, ['F1', 'F2', 'F3', 'F4', 'F5', 'F6', 'F7', 'F8', 'F9', 'F10', 'F11', 'F12']),
  ...from(8, ['<-', 'TAB']),
  ...from(13, ['ENTER']),
  ...from(16, ['SHIFT', 'CTRL']),
  ...from(19, ['PAUSE', 'CAPS']),
  ...from(27, ['ESC']),
  ...from(32, ['SPACE', 'PUP', 'PDWN', 'END', 'HOME']),
  ...from(45, ['INS', 'DEL']),
  ...from(106, ['NUM*', 'NUM+']),
  ...from(109, ['NUM-', 'NUM.', 'NUM/']),
  ...from(144, ['NUM', 'SCRLK']),
  ...from(186, [';:', '=+', ',', '-_', '.', '/', '`~']),
  ...from(219, ['[{', '\\|', ']}', `"'`]),
]);

export class Utils {
  /** The labels of keys on buttons, by key code. Arrow keys have none. */
  static readonly keyLib = LABELS;
  static textField: TextField | null = null;

  static codeToStr(code: uint): string {
    return LABELS.get(code) ?? '';
  }
  /** Sets the text field that shows the gamepad's log. Null: the log is discarded. */
  static setLog(field: TextField | null): void {
    Utils.textField = field;
  }
  static log(text: string): void {
    Utils.textField?.appendText(`${text}\n`);
  }
  /** Returns whether the device is a phone or a tablet. On others the gamepad is inactive. */
  static isMobile(): boolean {
    return Capabilities.isMobile;
  }
  static {
    define(this, 'com.velmorakit.utils::Utils');
  }
}
