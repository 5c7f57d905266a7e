import { define, type int } from '../../kernel/asc';
import { type MovieClip, SoundMixer } from '../../playerglobal/flash';
import { changeRecord, saved } from '../game/savedRecord';

/** Shows whether its switch is on. */
interface Toggle {
  update(): void;
}
/** On frames 2 to 5 an effect has just begun: asking for it again changes nothing. */
const JUST_BEGUN = 5;

/** What is heard often has three takes: children named "laserfire", "laserfire_2" and "laserfire_3". */
const TAKES = ['', '_2', '_3'];
/** By id: the one that was heard last. */
const lastTakes = new Map<string, int>();

/** Effects and tunes are clips of the film that never come onto the stage: their timelines sound. */
export class SoundController {
  /** Each effect is a child, named by its id. */
  static soundsClip: MovieClip | null = null;
  /** Each tune is a label. */
  static musicClip: MovieClip | null = null;
  static soundOn = true;
  static musicOn = true;
  /** The tune that plays, or would if music were on. */
  static currentMusicID = '';
  // the ones made last
  static soundButton: Toggle | null = null;
  static musicButton: Toggle | null = null;

  static init(soundsClip: MovieClip | null = null, musicClip: MovieClip | null = null): void {
    SoundController.soundsClip = soundsClip;
    SoundController.musicClip = musicClip;
  }
  static playSound(id: string): void {
    if (!SoundController.soundOn || !id) return;
    const find = (name: string) => SoundController.soundsClip?.getChildByName(name) as MovieClip | null | undefined;
    const takes = TAKES.flatMap((take) => find(id + take) ?? []);
    const last = lastTakes.get(id);
    const effect = takes[last ?? 0];
    if (!effect || (effect.currentFrame > 1 && effect.currentFrame <= JUST_BEGUN)) return;
    const others = takes.length - 1;
    const next = last === undefined ? 0 : (last + 1 + Math.floor(Math.random() * others)) % takes.length;
    lastTakes.set(id, next);
    takes[next]?.gotoAndPlay(2);
  }
  static playMusic(label: string): void {
    const { musicOn, musicClip, currentMusicID } = SoundController;
    if (musicOn && musicClip && label && label !== currentMusicID) {
      SoundMixer.stopAll();
      musicClip.gotoAndPlay(label);
    }
    SoundController.currentMusicID = label;
  }
  static stopMusic(keepCurrent = false): void {
    SoundMixer.stopAll();
    if (!keepCurrent) SoundController.currentMusicID = '';
    SoundController.musicClip?.gotoAndStop(1);
  }
  static toggleSound(): void {
    SoundController.soundOn = !SoundController.soundOn;
    SoundController.__showAndSave();
  }
  static toggleMusic(): void {
    SoundController.musicOn = !SoundController.musicOn;
    const wanted = SoundController.currentMusicID;
    if (!SoundController.musicOn) SoundMixer.stopAll();
    else if (wanted) {
      SoundController.currentMusicID = '';
      SoundController.playMusic(wanted);
    }
    SoundController.__showAndSave();
  }
  /** Takes the switches as they were saved. */
  static __readSwitches(): void {
    if (!saved.record) return;
    SoundController.soundOn = saved.record.soundOn;
    SoundController.musicOn = saved.record.musicOn;
    SoundController.updateSoundButtons();
  }
  static updateSoundButtons(): void {
    SoundController.soundButton?.update();
    SoundController.musicButton?.update();
  }
  static __showAndSave(): void {
    SoundController.updateSoundButtons();
    if (!saved.record) return;
    const { soundOn, musicOn } = SoundController;
    changeRecord({ soundOn, musicOn });
  }
  static {
    define(this, 'com.brindlewick.sound::SoundController');
  }
}
