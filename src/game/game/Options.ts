import type { Clips } from 'film-clips';
import { define, type int } from '../../kernel/asc';
import { StageQuality } from '../../playerglobal/flash';

/** The graphics options and their panel. The options aren't saved: the game always starts with the highest quality. */
export class Options {
  static readonly HIGH: int = 1;
  static readonly MEDIUM: int = 2;
  static readonly LOW: int = 3;
  static qualitySetting: int = Options.HIGH;
  static particles = true;
  static optionsPanelOpen = false;
  static optionsPanel: Clips['optionsPanel_3054'] | null = null;
  /** The message that the panel shows when it opens. Empty: the panel keeps its own text. */
  static customOptionsMessage = '';

  /** The stage's quality during a battle. While a panel is open, `GamePanel` sets the highest one instead. */
  static get battleQuality(): string {
    return Options.qualitySetting === Options.HIGH ? StageQuality.MEDIUM : StageQuality.LOW;
  }

  /** Called when a screen has created its options panel. The panel is closed at first. */
  static init(panel: Clips['optionsPanel_3054']): void {
    Options.optionsPanel = panel;
    Options.optionsPanelOpen = false;
  }
  /** Opens the panel and shows `message` in it. If the panel is open already, closes it. */
  static openOptionsPanel(message = ''): void {
    if (Options.optionsPanelOpen) {
      Options.closeOptionsPanel();
      return;
    }
    Options.customOptionsMessage = message;
    Options.optionsPanel?.gotoAndStop('on');
    Options.optionsPanelOpen = true;
  }
  static closeOptionsPanel(): void {
    Options.optionsPanel?.gotoAndStop('off');
    Options.optionsPanelOpen = false;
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
  }
  static setParticles(on: boolean): void {
    Options.particles = on;
    Options.optionsPanel?.particlesClip?.gotoAndStop(on ? 'on' : 'off');
  }
  static {
    define(this, 'com.brindlewick.game::Options');
  }
}
