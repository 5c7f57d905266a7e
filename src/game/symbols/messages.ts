// Messages over a screen, its sky, and the clips before the menu.
import { define } from '../../kernel/asc';
import { type DisplayObject, Event, MovieClip, type Stage, type TextField } from '../../playerglobal/flash';
import { Cor } from '../Cor';
import { battle } from '../game/battle';
import { Partner } from '../Partner';
import { addScripts, type Script } from './symbols';

type AreaClear = MovieClip & { readonly mess: DisplayObject };
const showMessage =
  (alpha: number): Script =>
  ({ mess }: AreaClear) => {
    mess.alpha = alpha;
  };
/** Frames 42 to 51. */
const fading = Object.fromEntries(Array.from({ length: 10 }, (_, i) => [42 + i, showMessage((9 - i) / 10)]));
type Combo = MovieClip & { readonly comboClip: { readonly comboText: TextField } };
type Crosshair = MovieClip & { readonly desC: DisplayObject; readonly mobC: DisplayObject };
/** The page of the save notice that tells of a failure. */
const UNSAVED = 3;
const setFrameRate = (clip: MovieClip, rate: number): void => {
  (clip.stage as Stage).frameRate = rate;
};

addScripts('Skarnhold_comp_fla', {
  areaClearAnim_3141: { 1: showMessage(1), 2: showMessage(1), ...fading },
  comboAnim_3139: {
    2({ comboClip }: Combo) {
      comboClip.comboText.text = `combo x${battle().lastCombo}`;
    },
  },
  /** Closes the notice, unless it tells of a failure: that stays until it is read. */
  gameSavedMessage_fader_3064: {
    26(clip) {
      const notice = clip.parent as MovieClip | null;
      if (notice?.currentFrame !== UNSAVED) notice?.gotoAndStop(1);
    },
  },
  target_3184: {
    1({ desC, mobC }: Crosshair) {
      if (Partner.isMobile) desC.visible = false;
      mobC.visible = false;
    },
  },
  vd_intro_mc_2907: {
    2: (clip) => setFrameRate(clip, 45),
    225(clip) {
      setFrameRate(clip, 30);
      (clip.parent as MovieClip).play();
    },
  },
});

/** A sky as wide as the stage. */
export class sky_back_1_3122 extends MovieClip {
  declare bgs: DisplayObject | null;
  declare cor_game_x: number;
  declare cor_game_y: number;
  frame1(): void {
    this.mouseEnabled = false;
    this.mouseChildren = false;
    this.cor_game_x = this.x;
    this.cor_game_y = this.y;
    this.stage?.addEventListener(Event.RESIZE, this.onResizeBg);
    this.onResizeBg();
  }
  onResizeBg(): void {
    if (!this.stage || !this.bgs) return;
    this.bgs.width = this.stage.stageWidth / Cor.gamepadScale;
    this.bgs.height = this.stage.stageHeight / Cor.gamepadScale;
  }
  static {
    define(this, 'Skarnhold_comp_fla::sky_back_1_3122', { frames: { 0: 'frame1' } });
  }
}
