// Frame scripts of messages, the crosshair and the intro.
import type { Clips } from 'film-clips';
import type { MovieClip } from '../../playerglobal/flash';
import { results } from '../buildingDestructor/scoring';
import { Partner } from '../general/Partner';
import type { Script, Scripts } from './scripts';

const showMessage =
  (alpha: number): Script =>
  ({ mess }: Clips['areaClearAnim_3141']) => {
    mess.alpha = alpha;
  };
/** Fades the message out from frame 42 to frame 51. */
const fading = Object.fromEntries(Array.from({ length: 10 }, (_, i) => [42 + i, showMessage((9 - i) / 10)]));
const setFrameRate = (clip: MovieClip, rate: number): void => {
  clip.stage!.frameRate = rate;
};

export const messageScripts: Scripts = {
  areaClearAnim_3141: { 1: showMessage(1), 2: showMessage(1), ...fading },
  comboAnim_3139: {
    2({ comboClip }) {
      comboClip.comboText.text = `combo x${results.lastCombo}`;
    },
  },
  /** Closes the save notice after a while. If saving has failed, the notice stays until the player closes it. */
  gameSavedMessage_fader_3064: {
    end(clip) {
      const notice = clip.parent as MovieClip | null;
      if (notice?.currentLabel !== 'unsaved') notice?.gotoAndStop('off');
    },
  },
  target_3184: {
    1({ desC, mobC }) {
      if (Partner.isMobile) desC.visible = false;
      mobC.visible = false;
    },
  },
  /** The button for moving the view back to the drop ship. */
  Symbol2896_756: {
    1({ m1, m1_mob }) {
      m1.visible = !Partner.isMobile;
      m1_mob.visible = Partner.isMobile;
    },
  },
  vd_intro_mc_2907: {
    2: (clip) => setFrameRate(clip, 45),
    end(clip) {
      setFrameRate(clip, 30);
      (clip.parent as MovieClip).play();
    },
  },
};
