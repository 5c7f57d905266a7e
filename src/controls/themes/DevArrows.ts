/*
 * Draws four arrows as separate parts of one look, each following its own button in the model.
 */
import { define } from '../../kernel/asc';
import type { GUIModel } from '../models/GUIModel';
import type { ArrowsModel, PadButton } from '../models/PadModel';
import { DevBaseComponent } from './DevBaseComponent';

export class DevArrows extends DevBaseComponent {
  declare readonly model: ArrowsModel;
  constructor(model: ArrowsModel, guiModel: GUIModel) {
    // Each key must equal a button's `type`: otherwise `getButton` returns null and the part
    // ignores that button's `enabled` and `visible`.
    super(model, guiModel, { up: 'btnUp', left: 'btnLeft', right: 'btnRight', down: 'btnDown' });
  }
  override __buttonOf(type: string): PadButton | null {
    return this.model.getButton(type);
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevArrows');
  }
}
