import type { Clips } from 'film-clips';
import { define, type int } from '../../kernel/asc';
import { type MovieClip, SoundMixer } from '../../playerglobal/flash';
import { currentRecord, saveChange } from '../campaign/savedRecord';
import { type SoundId, START } from '../general/labels';

type Tune = 'tune1' | 'tune2' | 'tune3';
/** A button that shows whether sound or music is on. */
interface Toggle {
  update(): void;
}
/** An effect can't be restarted until its clip has passed this frame. */
const JUST_BEGUN = 5;

/**
 * Frequent effects have three versions, in children named "laserfire", "laserfire_2" and "laserfire_3", for example. A
 * random one is played, but never the same one twice in a row.
 */
const VERSIONS = ['', '_2', '_3'];
/** For each effect, the index of the version that was played last. */
const lastVersions = new Map<string, int>();

/** Plays sound effects and music. Each sound is on the timeline of a clip that isn't on the display list. */
export class SoundController {
  /** Contains a child for each effect, named by its id. */
  static soundsClip: MovieClip | null = null;
  /** Has a labelled frame for each tune. */
  static musicClip: Clips['MusicClip'] | null = null;
  static soundOn = true;
  static musicOn = true;
  /** Id of the current tune, even while music is off. */
  static currentMusicID: Tune | '' = '';
  // the buttons of the current screen
  static soundButton: Toggle | null = null;
  static musicButton: Toggle | null = null;

  static init(soundsClip: MovieClip | null = null, musicClip: Clips['MusicClip'] | null = null): void {
    SoundController.soundsClip = soundsClip;
    SoundController.musicClip = musicClip;
  }
  static playSound(id: SoundId | ''): void {
    if (!SoundController.soundOn || !id) return;
    const find = (name: string) => SoundController.soundsClip?.getChildByName(name) as MovieClip | null | undefined;
    const versions = VERSIONS.flatMap((suffix) => find(id + suffix) ?? []);
    const last = lastVersions.get(id);
    const effect = versions[last ?? 0];
    if (!effect || (effect.currentFrame > 1 && effect.currentFrame <= JUST_BEGUN)) return;
    const others = versions.length - 1;
    const next = last === undefined ? 0 : (last + 1 + Math.floor(Math.random() * others)) % versions.length;
    lastVersions.set(id, next);
    versions[next]?.gotoAndPlay(START);
  }
  static playMusic(label: Tune): void {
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
    SoundController.showAndSave();
  }
  static toggleMusic(): void {
    SoundController.musicOn = !SoundController.musicOn;
    const wanted = SoundController.currentMusicID;
    if (!SoundController.musicOn) SoundMixer.stopAll();
    else if (wanted) {
      SoundController.currentMusicID = '';
      SoundController.playMusic(wanted);
    }
    SoundController.showAndSave();
  }
  /** Applies the saved settings. */
  static readSwitches(): void {
    if (!currentRecord) return;
    SoundController.soundOn = currentRecord.soundOn;
    SoundController.musicOn = currentRecord.musicOn;
    SoundController.updateSoundButtons();
  }
  static updateSoundButtons(): void {
    SoundController.soundButton?.update();
    SoundController.musicButton?.update();
  }
  private static showAndSave(): void {
    SoundController.updateSoundButtons();
    if (!currentRecord) return;
    const { soundOn, musicOn } = SoundController;
    saveChange({ soundOn, musicOn });
  }
  static {
    define(this, 'com.brindlewick.sound::SoundController');
  }
}
