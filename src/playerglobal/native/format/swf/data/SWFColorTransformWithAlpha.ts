/*
 * Adds an alpha channel to the colour transform by switching `__hasAlpha` on for the inherited
 * methods.
 */
import { define } from '../../../../../kernel/asc';
import { copyFields } from './records';
import { SWFColorTransform } from './SWFColorTransform';

export class SWFColorTransformWithAlpha extends SWFColorTransform {
  /**
   * The inherited method would return a copy that has no alpha channel.
   */
  override clone(): SWFColorTransformWithAlpha {
    return copyFields(this, new SWFColorTransformWithAlpha());
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFColorTransformWithAlpha', {
      plain: true,
      defaults: { __hasAlpha: true },
    });
  }
}
