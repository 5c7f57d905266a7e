// The names that the game services use for events, states and so on. Games read them as `Velmora.Event.PAUSE`, for
// example.
import { define } from '../kernel/asc';

export class Events {
  readonly PAUSE = 'pause';
  readonly RESUME = 'resume';
  readonly MUTE = 'mute';
  readonly UNMUTE = 'unmute';
  readonly QUIT = 'quit';
  readonly SIGNED_IN = 'signed.in';
  readonly SIGNED_OUT = 'signed.out';
  readonly STORE_READY = 'store.ready';
  static {
    define(this, 'com.velmorakit.__.events::Events');
  }
}

export class States {
  readonly LOAD = 'load';
  readonly IDLE = 'idle';
  readonly PLAY = 'play';
  readonly PAUSE = 'pause';
  static {
    define(this, 'com.velmorakit.__.game::States');
  }
}

/** The websites on which the game can run, as `getServiceProvider` names them. */
export class Providers {
  /** The website of the game's publisher, Quillmarsh. The services call it "velmora". */
  readonly QUILLMARSH = 'velmora';
  readonly DUNMERRY = 'dunmerry';
  readonly FACEBOOK_INSTANT = 'fbinstant';
  readonly MSN = 'msn';
  readonly AOL = 'aol';
  readonly GAME_HOUSE = 'gamehouse';
  readonly ZYLOM = 'zylom';
  readonly IWIN = 'iwin';
  readonly IPLAY = 'iplay';
  readonly WILD_TANGENT = 'wildtangent';
  readonly HYVES_GAMES = 'hyvesgames';
  readonly OTHER = 'other';
  static {
    define(this, 'com.velmorakit.__.provider::Providers');
  }
}

export class DevicePlatforms {
  readonly WINDOWS = 'windows';
  readonly MACOS = 'macos';
  readonly IOS = 'ios';
  readonly ANDROID = 'android';
  readonly LINUX = 'linux';
  readonly UNKNOWN = 'unknown';
  static {
    define(this, 'com.velmorakit.__.system::DevicePlatforms');
  }
}

export class UIElementsEnum {
  readonly MORE_GAMES = 'moregames';
  readonly LOGO = 'logo';
  static {
    define(this, 'com.velmorakit.__.ui::UIElementsEnum');
  }
}

export class Themes {
  readonly DARK = 'dark';
  readonly LIGHT = 'light';
  static {
    define(this, 'com.velmorakit.__.ui::Themes');
  }
}
