// Each sound effect is a clip that is silent until it starts its sound on the frame `START`. The game finds the clip in
// SoundsClip by the sound's id.
import { START } from '../../../src/game/general/labels';
import often from '../../sounds/often.json';
import { clip, sprite, symbol } from '../format';
import { required } from '../required';

const clips = Object.entries(required).flatMap(([name, requirement]) => {
  const { sound } = requirement ?? {};
  return sound ? [{ name, sound }] : [];
});
for (const { name, sound } of clips) symbol(name, { frames: 6, sounds: { [START]: sound } });
/**
 * Sounds that are missing in required.json, by the names of their files: `farewell`, and the second and third variant
 * of each sound that plays often.
 */
const others = ['farewell', ...often.flatMap((id) => [`${id}_2`, `${id}_3`])];
symbol('SoundsClip', {
  frames: 2,
  layers: [
    clips.map(({ name, sound }) => clip(name, { name: sound })),
    others.map((id) => clip(sprite({ frames: 6, stops: [1], sounds: { [START]: id } }), { name: id })),
  ],
});
// Each tune starts on the frame of its label. The clip stops some frames later, so that the game can play the same label
// again.
symbol('MusicClip', {
  frames: 28,
  labels: { tune1: 2, tune2: 11, tune3: 20 },
  stops: [1, 10, 19, 28],
  sounds: Object.fromEntries([1, 2, 3].map((n) => [n * 9 - 7, { id: `tune${n}`, loops: 9999 }])),
});
symbol('fix_sound_fix', { sound: 'fix_sound_fix' }); // the game creates it as a sound, not as a clip
