import { define } from '../../../../../kernel/asc';
import { NumberUtils } from './NumberUtils';

export class ObjCUtils {
  /** Returns a number as an Objective-C literal of type float, such as "1.0f". */
  static num2str(value: number, round = false): string {
    const text = String(round ? NumberUtils.roundPixels20(value) : value);
    return `${text}${text.includes('.') ? '' : '.0'}f`;
  }
  static {
    define(this, 'flash.__native.format.swf.utils::ObjCUtils', { plain: true });
  }
}
