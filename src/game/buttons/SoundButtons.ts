import { define } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { SoundController } from '../sound/SoundController';
import { CornerButton } from './BattleButton';

/** Turns sound effects on and off. */
export class SoundButton extends CornerButton {
  /** A mark over the picture. It is visible while sound effects are off. */
  declare onOffDisplay: MovieClip;
  override init(): void {
    super.init();
    SoundController.soundButton = this;
    this.update();
  }
  update(): void {
    this.onOffDisplay.visible = !SoundController.soundOn;
  }
  override buttonAction(): void {
    SoundController.toggleSound();
  }
  static {
    define(this, 'com.brindlewick.buttons::SoundButton');
  }
}

/** Turns music on and off. */
export class MusicButton extends CornerButton {
  declare onOffDisplay: MovieClip;
  override init(): void {
    super.init();
    SoundController.musicButton = this;
    this.update();
  }
  update(): void {
    this.onOffDisplay.visible = !SoundController.musicOn;
  }
  override buttonAction(): void {
    SoundController.toggleMusic();
  }
  static {
    define(this, 'com.brindlewick.buttons::MusicButton');
  }
}
