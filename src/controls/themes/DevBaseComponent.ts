import { define } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/geom/ColorTransform';
import { BaseComponent } from '../ui/BaseComponent';
import type { Part } from '../ui/Part';

const ENABLED = new ColorTransform();
const DISABLED = new ColorTransform(0.5, 0.5, 0.5, 0.5);

/** Beside the game, what can't be used is dimmed. Over the game it shows its own picture for that, or leaves. */
export class DevBaseComponent extends BaseComponent {
  get __isTransparent(): boolean {
    return String(this.guiModel.graphicClass).includes('Transparent');
  }
  override __showPart(part: Part, isEnabled: boolean, isVisible: boolean): void {
    const leaves = this.__isTransparent && !isEnabled && !part.canBeDisabled;
    super.__showPart(part, isEnabled, isVisible && !leaves);
    if (!this.__isTransparent) part.bitmap.transform.colorTransform = isEnabled ? ENABLED : DISABLED;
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
