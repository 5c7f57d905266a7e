import { define, type int, type uint } from '../../kernel/asc';
import { GlowFilter } from '../../playerglobal/filters/GlowFilter';
import type { FilmMovieClip } from '../../playerglobal/native/symbols/FilmMovieClip';
import { TextField } from '../../playerglobal/text/TextField';
import { ButtonsType } from '../constants';
import { EventsInternal } from '../events/gamepadEvents';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';
import { Utils } from '../utils/Utils';
import { DevBaseComponent } from './DevBaseComponent';

interface LabelColours {
  readonly text: uint;
  readonly glow: uint;
}

/** A button that shows the name of its key, if its look contains a text field for that. */
export class DevButton extends DevBaseComponent {
  /** The number of buttons so far. Each new one takes the theme's next colours. */
  static _controlNum: int = 0;
  readonly __colours: LabelColours | null;
  constructor(model: ControlModel, guiModel: GUIModel) {
    super(model, guiModel);
    this.__colours = coloursOf(guiModel, (this.constructor as typeof DevButton)._controlNum++);
    if (this.__colours) this.__colourGlow(this.__colours.glow);
    model.addEventListener(EventsInternal.CONTROL_BUTTON_KEY_CHANGE, () => {
      if (this.__label()) this.update();
    });
    this.__label();
  }
  /** The clips around the text field, one for each state of the button. */
  get __holders(): FilmMovieClip[] {
    return this.__part(ButtonsType.SINGLE_BUTTON).pictures.flatMap((picture) => {
      const button = picture.getChildByName('btn') as FilmMovieClip | null;
      return (button?.getChildByName('mcTF') as FilmMovieClip | null | undefined) ?? [];
    });
  }
  __colourGlow(colour: uint): void {
    for (const holder of this.__holders) {
      const [glow] = holder.filters;
      if (!(glow instanceof GlowFilter)) continue;
      glow.color = colour;
      holder.filters = [glow];
    }
  }
  /**
   * Writes the key's name on the button. Returns true if the text has changed, so that the button must be rasterised
   * again.
   */
  __label(): boolean {
    const label = Utils.codeToStr(this.model.keyCode);
    let isNew = false;
    for (const holder of this.__holders) {
      // each frame is laid out for another length of the text
      holder.gotoAndStop(Math.min(Math.max(label.length, 1), holder.totalFrames));
      const field = holder.getChildByName('TF');
      if (!(field instanceof TextField) || field.text === label) continue;
      const format = field.getTextFormat();
      if (this.__colours) format.color = this.__colours.text;
      field.text = label;
      field.setTextFormat(format);
      isNew = true;
    }
    return isNew;
  }
  static {
    define(this, 'com.velmorakit.themes.developer::DevButton');
  }
}
function coloursOf({ textColors, textGlowColors }: GUIModel, number: int): LabelColours | null {
  if (!textColors?.length || !textGlowColors?.length) return null;
  return {
    text: textColors[number % textColors.length]!,
    glow: textGlowColors[number % textGlowColors.length]!,
  };
}

export class DevCheckBox extends DevButton {
  static override _controlNum: int = 0;
  static {
    define(this, 'com.velmorakit.themes.developer::DevCheckBox');
  }
}
