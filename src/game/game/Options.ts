import type { Clips } from 'film-clips';
import { define, type int } from '../../kernel/asc';
import { type Stage, StageQuality } from '../../playerglobal/flash';

/** The graphics options and their panel. The options aren't saved: the game always starts with the highest quality. */
export class Options {
  static readonly HIGH: int = 1;
  static readonly MEDIUM: int = 2;
  static readonly LOW: int = 3;
  static qualitySetting: int = Options.HIGH;
  static particles = true;
  /** The panel of the current screen. Null until a screen with such a panel has opened. */
  static optionsPanel: Clips['optionsPanel_3054'] | null = null;

  static get optionsPanelOpen(): boolean {
    return Options.optionsPanel?.currentLabel === 'on';
  }
  /** Sets the quality of the stage: the highest one for screens and panels, and less for a running battle. */
  static setStageQuality(stage: Stage, shown: 'screen' | 'battle'): void {
    const inBattle = Options.qualitySetting === Options.HIGH ? StageQuality.MEDIUM : StageQuality.LOW;
    stage.quality = shown === 'battle' ? inBattle : StageQuality.HIGH;
  }

  /** Opens the panel. If it is open already, closes it. `message` replaces the text in the panel. */
  static openOptionsPanel(message = ''): void {
    const panel = Options.optionsPanel;
    panel?.gotoAndStop(Options.optionsPanelOpen ? 'off' : 'on');
    if (panel?.fpVersion) panel.fpVersion.visible = false;
    if (panel?.message && message) panel.message.text = message;
    Options.showOptions();
  }
  static closeOptionsPanel(): void {
    Options.optionsPanel?.gotoAndStop('off');
  }
  static setQuality(level: int): void {
    Options.qualitySetting = level;
    Options.showOptions();
  }
  static setParticles(on: boolean): void {
    Options.particles = on;
    Options.showOptions();
  }
  private static showOptions(): void {
    Options.optionsPanel?.qualityClip?.gotoAndStop(Options.qualitySetting);
    Options.optionsPanel?.particlesClip?.gotoAndStop(Options.particles ? 'on' : 'off');
  }
  static {
    define(this, 'com.brindlewick.game::Options');
  }
}
