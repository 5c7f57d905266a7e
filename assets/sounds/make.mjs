// Creates the MP3 files: `node make.mjs` for all, `node make.mjs coin tune2` for some.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { effects } from './effects.mjs';
import { finish, level } from './loudness.mjs';
import { encodeOnce, encodeRing, FRAME } from './mp3.mjs';
import { playOnce, playRing } from './score.mjs';
import { Sound } from './synth.mjs';
import { gameover, levelcomplete, tune1, tune2, tune3 } from './tunes.mjs';

const folder = new URL('./mp3/', import.meta.url);
mkdirSync(folder, { recursive: true });
const wanted = process.argv.slice(2);
async function save(id, make) {
  if (wanted.length === 0 || wanted.includes(id)) writeFileSync(new URL(`${id}.mp3`, folder), await make());
}

/**
 * Sounds that are heard often get further versions, such as "impact_2" and "impact_3". These use other random numbers
 * and a slightly different pitch.
 */
const often = JSON.parse(readFileSync(new URL('often.json', import.meta.url), 'utf8'));
const TAKES = [1, 0.96, 1.04];
for (const [id, build] of Object.entries(effects)) {
  for (const [i, pitch] of (often.includes(id) ? TAKES : [1]).entries()) {
    const take = i ? `${id}_${i + 1}` : id;
    await save(take, () => {
      const sound = new Sound(take);
      build(sound);
      return encodeOnce(finish(sound.speed(pitch).data, sound.loudness));
    });
  }
}
for (const [id, score] of Object.entries({ levelcomplete, gameover })) {
  await save(id, async () => encodeOnce(finish(await playOnce(score), score.loudness)));
}
for (const [id, score] of Object.entries({ tune1, tune2, tune3 })) {
  await save(id, async () => encodeRing(level(await playRing(score, FRAME), score.loudness, 8), 80));
}
await save('fix_sound_fix', () => encodeOnce(new Float64Array(FRAME)));
