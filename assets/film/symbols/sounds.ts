// Sounds need no drawing. Each effect is a clip, silent on frame 1, whose sound starts on 2; the game finds it in its holder by the sound's id.
import often from '../../sounds/often.json';
import { clip, sprite, symbol } from '../format';
import { required } from '../required';

const clips = Object.entries(required).flatMap(([name, requirement]) => {
  const { sound } = requirement ?? {};
  return sound ? [{ name, sound }] : [];
});
for (const { name, sound } of clips) symbol(name, { frames: 6, sounds: { 2: sound } });
/** Effects that have no class, by their files; with them the further takes of what is heard often. */
const others = ['farewell', ...often.flatMap((id) => [`${id}_2`, `${id}_3`])];
symbol('SoundsClip', {
  frames: 2,
  layers: [
    clips.map(({ name, sound }) => clip(name, { name: sound })),
    others.map((id) => clip(sprite({ frames: 6, stops: [1], sounds: { 2: id } }), { name: id })),
  ],
});
// Each tune starts on its label and the clip rests later (10, 19, 28), so the label can be sent again.
symbol('MusicClip', {
  frames: 28,
  labels: { tune1: 2, tune2: 11, tune3: 20 },
  sounds: Object.fromEntries([1, 2, 3].map((n) => [n * 9 - 7, { id: `tune${n}`, loops: 9999 }])),
});
symbol('fix_sound_fix', { sound: 'fix_sound_fix' }); // code makes and plays it as a sound, not as a clip
