import { define } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/geom/ColorTransform';
import type { GUIModel } from '../models/GUIModel';
import type { ArrowsModel, PadButton } from '../models/PadModel';
import { BaseComponent } from './BaseComponent';
import type { Part } from './Part';

const ENABLED = new ColorTransform();
const DISABLED = new ColorTransform(0.5, 0.5, 0.5, 0.5);

/**
 * A component of the `DeveloperTheme`. Disabled parts are dimmed if the control is beside the game. Over the game they
 * show their own picture for that state, or are hidden if they have none.
 */
export class DevBaseComponent extends BaseComponent {
  override __showPart(part: Part, isEnabled: boolean, isVisible: boolean): void {
    const { isTransparent } = this.guiModel;
    const isLeftOut = isTransparent && !isEnabled && !part.canBeDisabled;
    super.__showPart(part, isEnabled, isVisible && !isLeftOut);
    if (!isTransparent) part.bitmap.transform.colorTransform = isEnabled ? ENABLED : DISABLED;
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevBaseComponent');
  }
}

export class DevShooterFire extends DevBaseComponent {
  static {
    define(this, 'com.velmorakit.themes.developer::DevShooterFire');
  }
}
export class DevSysButton extends DevBaseComponent {
  static {
    define(this, 'com.velmorakit.themes.developer::DevSysButton');
  }
}
export class DevArrows extends DevBaseComponent {
  declare readonly model: ArrowsModel;
  constructor(model: ArrowsModel, guiModel: GUIModel) {
    super(model, guiModel, { up: 'btnUp', left: 'btnLeft', right: 'btnRight', down: 'btnDown' });
  }
  override __buttonOf(type: string): PadButton | null {
    return this.model.getButton(type);
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevArrows');
  }
}
