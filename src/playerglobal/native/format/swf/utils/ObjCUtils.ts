import { define } from '../../../../../kernel/asc';
import { NumberUtils } from './NumberUtils';

export class ObjCUtils {
  /** A number as that language writes a literal of single precision. */
  static num2str(value: number, round = false): string {
    const text = String(round ? NumberUtils.roundPixels20(value) : value);
    return `${text}${text.includes('.') ? '' : '.0'}f`;
  }
  static {
    define(this, 'flash.__native.format.swf.utils::ObjCUtils', { plain: true });
  }
}
