import { define } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/geom/ColorTransform';
import { BaseComponent } from '../ui/BaseComponent';
import type { Part } from '../ui/Part';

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
