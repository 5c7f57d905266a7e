import { define, type int } from '../../kernel/asc';
import { type MovieClip, StageQuality, type TextField } from '../../playerglobal/flash';
import { Gamepad } from '../Gamepad';
import { bringControlsBack } from './battle';
import { Controller } from './Controller';
import { Main } from './Main';

interface OptionsPanel extends MovieClip {
  readonly qualityClip?: MovieClip;
  readonly particlesClip?: MovieClip;
  readonly message?: TextField;
}

/** How much the game shows, and the panel where players choose. Each start begins with everything on. */
export class Options {
  static readonly HIGH: int = 1;
  static readonly MEDIUM: int = 2;
  static readonly LOW: int = 3;
  static qualitySetting: int = Options.HIGH;
  static particles = true;
  static optionsPanelOpen = false;
  static optionsPanel: OptionsPanel | null = null;
  /** Shown when the panel opens. */
  static customOptionsMessage = '';

  /** Of the stage, while nothing lies over the battle. Each change draws all of it anew. */
  static get battleQuality(): string {
    return Options.qualitySetting === Options.HIGH ? StageQuality.MEDIUM : StageQuality.LOW;
  }

  /** The panel is there, and closed. Each screen has its own. */
  static init(panel: MovieClip): void {
    Options.optionsPanel = panel;
    Options.optionsPanelOpen = false;
  }
  /** Closes it if it is open. */
  static openOptionsPanel(message = ''): void {
    if (Options.optionsPanelOpen) {
      Options.closeOptionsPanel();
      return;
    }
    Options.customOptionsMessage = message;
    Options.optionsPanel?.gotoAndStop('on');
    Gamepad.setControlsVisible(false);
    Options.optionsPanelOpen = true;
  }
  static closeOptionsPanel(): void {
    Options.optionsPanel?.gotoAndStop('off');
    Options.optionsPanelOpen = false;
    if (!Main.gamePaused) bringControlsBack();
  }
  static updateOptionsDisplay(): void {
    Options.setQuality(Options.qualitySetting);
    Options.setParticles(Options.particles);
    const message = Options.optionsPanel?.message;
    if (message && Options.customOptionsMessage) message.text = Options.customOptionsMessage;
  }
  static setQuality(level: int): void {
    Options.qualitySetting = level;
    Options.optionsPanel?.qualityClip?.gotoAndStop(level);
    if (Controller.root?.currentLabel === 'theGame') Controller.main?.applyGlows();
  }
  static setParticles(on: boolean): void {
    Options.particles = on;
    Options.optionsPanel?.particlesClip?.gotoAndStop(on ? 'on' : 'off');
  }
  static {
    define(this, 'com.brindlewick.game::Options');
  }
}
