import { define } from '../../kernel/asc';

/** Metadata of a sound file. The runtime doesn't read any. */
export class ID3Info {
  songName: string | null = null;
  artist: string | null = null;
  album: string | null = null;
  year: string | null = null;
  comment: string | null = null;
  genre: string | null = null;
  track: string | null = null;
  static {
    define(this, 'flash.media::ID3Info', { dynamic: true, final: true });
  }
}
