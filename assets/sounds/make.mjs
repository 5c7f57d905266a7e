// Creates the MP3 files: `node make.mjs` for all, `node make.mjs coin tune2` for some.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { effects } from './effects.mjs';
import { finish, level } from './loudness.mjs';
import { encodeLoop, encodeOnce, FRAME } from './mp3.mjs';
import { playLoop, playOnce } from './score.mjs';
import { Sound } from './synth.mjs';
import { gameover, levelcomplete, tune1, tune2, tune3 } from './tunes.mjs';

const folder = new URL('./mp3/', import.meta.url);
mkdirSync(folder, { recursive: true });
const wanted = process.argv.slice(2);
async function save(id, make) {
  if (wanted.length === 0 || wanted.includes(id)) writeFileSync(new URL(`${id}.mp3`, folder), await make());
}

/**
 * The ids of sounds that are heard often. They get further versions, such as "impact_2" and "impact_3", with other
 * random numbers and a slightly different pitch.
 */
const often = JSON.parse(readFileSync(new URL('often.json', import.meta.url), 'utf8'));
/** The pitch of each version of a sound, relative to the first. */
const PITCHES = [1, 0.96, 1.04];
for (const [id, build] of Object.entries(effects)) {
  for (const [i, pitch] of (often.includes(id) ? PITCHES : [1]).entries()) {
    const version = i ? `${id}_${i + 1}` : id;
    await save(version, () => {
      const sound = new Sound(version);
      build(sound);
      return encodeOnce(finish(sound.speed(pitch).data, sound.loudness));
    });
  }
}
for (const [id, score] of Object.entries({ levelcomplete, gameover })) {
  await save(id, async () => encodeOnce(finish(await playOnce(score), score.loudness)));
}
for (const [id, score] of Object.entries({ tune1, tune2, tune3 })) {
  await save(id, async () => encodeLoop(level(await playLoop(score, FRAME), score.loudness, 8), 80));
}
// Silence. The game plays it at the start, because phones allow other sounds only after a first one.
await save('fix_sound_fix', () => encodeOnce(new Float64Array(FRAME)));
