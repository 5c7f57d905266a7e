// The sound effects. Those with a clear pitch only use D, E, G and A, which fit every tune.
import { BAR, GLASS, METAL, STONE, WOOD } from './synth.mjs';

/**
 * The names and frequencies (in hertz) are matched by position alone, so a new note needs its name
 * and its number at the same place in both lists.
 */
const [D4, A4, D5, E5, G5, A5, D6, E6, A6] = [293.66, 440, 587.33, 659.26, 783.99, 880, 1174.66, 1318.51, 1760];

/**
 * Each effect sets `s.loudness` first and then adds its layers to the same `s`. Layers without
 * `at` belong to the start of the sound. A string such as '210 0.05:82' is a glide: it begins at
 * 210 and arrives at 82 at time 0.05. Further time:value pairs continue it, so their times must
 * rise.
 */
export const effects = {
  // Hits and breaking things
  impact(s) {
    s.loudness = -23;
    s.noise({ pass: 'high', cut: 2600, decay: 0.008, gain: 0.9 });
    s.noise({ cut: '2000 0.03:900', q: 0.7, decay: 0.045, gain: 1.3 });
    s.noise({ cut: '720 0.08:430', q: 1.3, decay: 0.12, gain: 1.4 });
    s.tone({ pitch: '210 0.05:82', hold: 0.006, decay: 0.11, gain: 0.4 });
    s.strike({ body: WOOD, pitch: 610, decay: 0.06, gain: 0.3 });
    s.drive(1.3).room(0.14, 0.14);
  },

  blockbreaksound(s) {
    s.loudness = -18;
    // two snaps and the impact, then splinters of wood and falling stones
    s.noise({ pass: 'high', cut: 2200, decay: 0.01, gain: 1.5 });
    // This second snap and the stone strike below share the time 0.042, so that they are heard as
    // one event. Move them together.
    s.noise({ at: 0.042, pass: 'high', cut: 1600, decay: 0.014, gain: 1.2 });
    s.noise({ cut: '3400 0.05:900', decay: 0.09, gain: 1.3 });
    s.strike({ body: WOOD, pitch: 392, decay: 0.12, gain: 0.9 });
    s.strike({ at: 0.042, body: STONE, pitch: 460, decay: 0.12, gain: 0.6 });
    s.tone({ pitch: '170 0.12:58', hold: 0.015, decay: 0.3, gain: 0.55 });
    s.scatter({ at: 0.07, span: 0.55, count: 17 }, (at, fade) => {
      // The power of 4 spreads the pieces evenly by musical interval rather than by hertz: random
      // values of 0, 0.5 and 1 give 480, 960 and 1920, an octave between each.
      const pitch = 480 * 4 ** s.random();
      const body = s.random() < 0.55 ? WOOD : STONE;
      s.strike({ at, body, pitch, decay: 0.05, gain: 0.42 * fade });
      // The noise follows the pitch of its own piece, an octave higher: a strike at 960 gets noise
      // at 1920. Both are scaled by `fade`, so their balance stays the same throughout the
      // scatter.
      s.noise({ at, cut: pitch * 2, decay: 0.02, gain: 0.55 * fade });
    });
    s.drive(1.4).room(0.26, 0.18, 1.2);
  },

  explosion(s) {
    // This is the highest loudness of all the effects; the lowest is -31, for `keyclick`.
    s.loudness = -14;
    // a crack, the fireball and a falling low tone, then rumbling and debris
    s.noise({ pass: 'high', cut: 1800, decay: 0.016, gain: 1.6 });
    s.noise({ pass: 'low', cut: 6000, decay: 0.06, gain: 1.1 });
    s.noise({ cut: '1500 0.1:620 0.8:260', q: 0.6, rough: 0.4, attack: 0.002, hold: 0.07, decay: 0.9, gain: 1.9 });
    s.tone({ pitch: '150 0.08:78 0.6:40', hold: 0.05, decay: 0.8, gain: 0.5 });
    s.noise({ at: 0.06, pass: 'low', cut: '420 1.2:130', rough: 0.9, attack: 0.05, hold: 0.12, decay: 1.3, gain: 0.6 });
    // The debris has no strikes, just short noises whose cut lies between 600 and 2400; a random
    // value of 0.5 gives 1200.
    s.scatter({ at: 0.22, span: 0.8, count: 22 }, (at, fade) =>
      s.noise({ at, cut: 600 * 4 ** s.random(), q: 1.8, decay: 0.045, gain: 0.55 * fade }),
    );
    s.drive(1.7).pass('low', 6500).room(0.7, 0.22, 2);
  },

  explosion_quiet(s) {
    s.loudness = -23;
    s.noise({ cut: '800 0.5:350', q: 0.6, rough: 0.5, attack: 0.012, hold: 0.04, decay: 0.55 });
    s.tone({ wave: 'triangle', pitch: '290 0.2:130', attack: 0.008, decay: 0.35, gain: 0.4 });
    s.drive(1.6).pass('low', 1900).pass('high', 180).room(0.5, 0.4, 2);
  },

  // Differs from `explosion_quiet` mainly in its second layer: instead of a falling tone there is
  // another burst of noise at 0.15, so it has two puffs and no pitch.
  explosion_quiet2(s) {
    s.loudness = -23;
    s.noise({ cut: '620 0.5:330', q: 0.6, rough: 0.6, attack: 0.018, hold: 0.05, decay: 0.5 });
    s.noise({ at: 0.15, cut: '750 0.4:380', q: 0.7, attack: 0.012, decay: 0.4, gain: 0.7 });
    s.drive(1.6).pass('low', 1700).pass('high', 180).room(0.5, 0.4, 2.2);
  },

  // Weapons
  genshootsound(s) {
    s.loudness = -21;
    // a crack, a thump and their echo
    s.noise({ pass: 'high', cut: 2600, decay: 0.012, gain: 1.7 });
    s.noise({ cut: '2800 0.04:800', q: 0.7, decay: 0.07, gain: 1.5 });
    s.tone({ pitch: '260 0.035:96 0.12:60', hold: 0.012, decay: 0.15, gain: 0.5 });
    // The echo begins at 0.018, later than the crack and the thump, and its slower attack keeps it
    // from blurring them.
    s.noise({ at: 0.018, cut: '1100 0.3:340', q: 0.6, rough: 0.4, attack: 0.006, decay: 0.34, gain: 0.5 });
    s.drive(1.5).room(0.3, 0.2, 1.7);
  },

  missilesound(s) {
    s.loudness = -19;
    s.noise({ pass: 'low', cut: 2200, decay: 0.07, gain: 1 });
    s.noise({ cut: '600 0.16:1700 0.7:600', q: 1.1, rough: 0.5, attack: 0.07, hold: 0.1, decay: 0.5, gain: 1.5 });
    s.tone({ wave: 'saw', pitch: '180 0.2:330 0.7:200', wobble: [37, 0.04], attack: 0.05, decay: 0.5, gain: 0.3 });
    s.drive(1.3).pass('low', 5200).room(0.25, 0.15);
  },

  popsound(s) {
    s.loudness = -21;
    s.tone({ pitch: '360 0.045:960', attack: 0.002, hold: 0.02, decay: 0.06 });
    s.noise({ cut: 1700, decay: 0.02, gain: 0.7 });
    s.noise({ at: 0.035, cut: '1300 0.15:600', attack: 0.012, decay: 0.16, gain: 0.6 });
    s.room(0.1, 0.15);
  },

  laserfire(s) {
    s.loudness = -21;
    s.tone({
      wave: 'triangle',
      pitch: '1900 0.07:880 0.22:420',
      fm: [1.5, '0.25 0.2:0.04'],
      attack: 0.002,
      hold: 0.03,
      decay: 0.2,
    });
    s.tone({ pitch: '2500 0.06:1180 0.2:620', decay: 0.14, gain: 0.35 });
    s.noise({ cut: 2600, decay: 0.025, gain: 0.6 });
    s.pass('low', 3400).room(0.18, 0.18);
  },

  teslaWarmUp(s) {
    s.loudness = -21;
    s.voice({
      pitch: '147 0.75:293.7',
      vowels: '420/900/1900 0.75:1150/2500/3900',
      breath: 0.1,
      growl: 0.3,
      attack: 0.4,
      hold: 0.3,
      decay: 0.2,
      gain: 0.8,
    });
    // This tone takes over where the voice ends: it starts at 293.7, an octave above the voice's
    // 147. Both glides arrive at 0.75, where the tone is at 880, three times the voice's pitch.
    // Change the times together.
    s.tone({
      wave: 'triangle',
      pitch: '293.7 0.75:880',
      wobble: [23, 0.012],
      attack: 0.55,
      hold: 0.15,
      decay: 0.2,
      gain: 0.25,
    });
    // The scatter is mirrored in time: a crackle that is handed `at` 0.1 sounds at 0.65, so `fade`
    // also runs backwards, and crackles that would die away build up towards 0.75 instead. The
    // span must stay below 0.75, or a start time could become negative.
    s.scatter({ span: 0.7, count: 24 }, (at, fade) =>
      s.noise({ at: 0.75 - at, cut: 1900 + 2000 * s.random(), q: 1.5, decay: 0.02, gain: 1.3 * fade }),
    );
    s.pass('high', 220).room(0.2, 0.15);
  },

  teslaFire(s) {
    s.loudness = -18;
    // The counterpart of `teslaWarmUp`: pitch and vowels fall within 0.35 instead of rising over
    // 0.75, and the attack is almost immediate. The crackles further down run forwards, so they
    // start with the shot.
    s.voice({
      pitch: '131 0.35:98',
      vowels: '1150/2300/3600 0.35:750/1700/3000',
      breath: 0.25,
      growl: 0.7,
      attack: 0.002,
      hold: 0.13,
      decay: 0.22,
      gain: 1.4,
    });
    s.noise({ pass: 'high', cut: 1500, decay: 0.02, gain: 0.8 });
    s.scatter({ span: 0.3, count: 14 }, (at, fade) =>
      s.noise({ at, cut: 1500 + 2500 * s.random(), q: 1.5, decay: 0.025, gain: 1.2 * fade }),
    );
    s.pass('low', 5000).drive(1.5).room(0.16, 0.18);
  },

  // Voices and creatures
  hurtsound(s) {
    s.loudness = -19;
    s.voice({
      pitch: '205 0.05:235 0.28:120',
      vowels: '560/1050/2450 0.12:720/1180/2500 0.28:420/800/2300',
      attack: 0.012,
      hold: 0.07,
      decay: 0.26,
    });
    s.noise({ cut: '900 0.05:400', decay: 0.07, gain: 0.35 });
    s.room(0.12, 0.12);
  },

  farewell(s) {
    s.loudness = -18;
    // a muffled drum and a horn that falls by a fifth; they start late, after the cry of the dying soldier
    s.tone({ at: 0.2, pitch: '150 0.12:88', hold: 0.02, decay: 0.4, gain: 0.4 });
    s.noise({ at: 0.2, cut: '520 0.1:260', decay: 0.12, gain: 0.7 });
    // Each row holds start, pitch, hold and decay. With its attack of 0.05, the first note is held
    // until 0.49 and is still decaying when the second starts at 0.56, so the horn sounds
    // connected.
    for (const [at, pitch, hold, decay] of [
      [0.24, A4, 0.2, 0.16],
      [0.56, D4, 0.42, 0.75],
    ]) {
      s.tone({ at, wave: 'saw', pitch, wobble: [5, 0.004], attack: 0.05, hold, decay, gain: 0.32 });
      // The triangle wave and the bar double the horn an octave higher: 880 above A4, then 587.32
      // above D4.
      s.tone({ at, wave: 'triangle', pitch: pitch * 2, attack: 0.07, hold, decay, gain: 0.2 });
      s.strike({ at, body: BAR, pitch: pitch * 2, decay: 0.5, gain: 0.22 });
    }
    s.pass('low', 2600).room(0.5, 0.3, 1.6);
  },

  yay(s) {
    s.loudness = -18;
    // Three voices make a small crowd. They start at 0, 0.023 and 0.046, because voices that start
    // at exactly the same time tend to merge into one.
    for (const [n, ratio] of [1, 1.19, 0.75].entries()) {
      // All points of the glide are multiplied by the same ratio, so the voices keep their
      // intervals while they move. With 0.75, for example, the glide starts at 187.5 and reaches
      // 294 at 0.14.
      const pitch = `${250 * ratio} 0.14:${392 * ratio} 0.34:${415 * ratio} 0.62:${330 * ratio}`;
      const vowels = '310/2150/2900 0.12:560/1850/2600 0.36:520/1950/2650 0.55:360/2200/2900';
      s.voice({ at: 0.023 * n, pitch, vowels, breath: 0.12, attack: 0.03, hold: 0.3, decay: 0.3 });
    }
    s.strike({ at: 0.02, body: BAR, pitch: A5, decay: 0.2, gain: 0.5 });
    s.strike({ at: 0.14, body: BAR, pitch: D6, decay: 0.4, gain: 0.5 });
    s.room(0.25, 0.2);
  },

  aliendeathsound(s) {
    s.loudness = -19;
    s.voice({
      pitch: '520 0.06:690 0.4:190',
      growl: 0.5,
      breath: 0.3,
      vowels: '800/1700/3100 0.15:950/2100/3300 0.4:420/900/2300',
      attack: 0.006,
      hold: 0.12,
      decay: 0.3,
    });
    // Seven short chirps, each rising by an octave: a random value of 0.5 gives a glide from 550
    // to 1100.
    s.scatter({ at: 0.1, span: 0.2, count: 7 }, (at, fade) => {
      const pitch = 300 + 500 * s.random();
      s.tone({ at, pitch: `${pitch} 0.035:${pitch * 2}`, attack: 0.004, decay: 0.045, gain: 0.5 * fade });
    });
    s.room(0.16, 0.16);
  },

  wormattacksound(s) {
    s.loudness = -17;
    s.voice({
      pitch: '72 0.2:118 0.5:84',
      growl: 1,
      breath: 0.5,
      vowels: '330/700/1900 0.22:760/1400/2700 0.5:450/850/2100',
      attack: 0.06,
      hold: 0.2,
      decay: 0.28,
      gain: 1.2,
    });
    // The noise and the wooden strike share the time 0.34 to form one snap, which falls while the
    // vowels move from their 0.22 values to those at 0.5.
    s.noise({ at: 0.34, cut: '2600 0.04:900', decay: 0.06, gain: 0.9 });
    s.strike({ at: 0.34, body: WOOD, pitch: 370, decay: 0.09, gain: 0.6 });
    s.drive(1.7).room(0.2, 0.18);
  },

  // Machines
  dropshipland(s) {
    s.loudness = -20;
    // two turbines, slightly out of tune with each other, that slow down, and the noise of the air
    for (const [pitch, gain] of [
      ['196 1.5:98', 0.5],
      ['199.5 1.5:100.5', 0.5],
      ['294 1.5:147', 0.25],
    ])
      s.tone({ wave: 'saw', pitch, attack: 0.3, hold: 0.75, decay: 0.7, gain });
    // The two main turbine tones are 3.5 Hz apart at first and 2.5 Hz at the end, so their beating
    // slows down with them. This filter call stands between the saw tones and the remaining
    // layers, unlike the `pass` calls that close other effects; keep it in this place.
    s.pass('low', 2400, 1.1);
    // Half the pitch of the first turbine from start to end, over the same 1.5, so it stays
    // exactly an octave below.
    s.tone({ pitch: '98 1.5:49', attack: 0.3, hold: 0.8, decay: 0.6, gain: 0.2 });
    s.tone({
      wave: 'triangle',
      pitch: '1174.7 1.4:440',
      wobble: [9, 0.005],
      attack: 0.3,
      hold: 0.6,
      decay: 0.6,
      gain: 0.1,
    });
    s.noise({ cut: '420 0.6:1100 1.5:300', q: 0.9, rough: 1.1, attack: 0.4, hold: 0.6, decay: 0.7, gain: 1.1 });
    s.drive(1.2).room(0.4, 0.16, 1.6);
  },

  dropshiplanded(s) {
    s.loudness = -18;
    s.strike({ body: METAL, pitch: 349, decay: 0.3, gain: 0.6 });
    s.tone({ wave: 'triangle', pitch: '360 0.1:165', decay: 0.2, gain: 0.9 });
    s.noise({ cut: '1900 0.05:800', decay: 0.1, gain: 1.6 });
    // The hiss starts at 0.09, after the metallic blow, and its long decay outlasts it.
    s.noise({ at: 0.09, cut: '3400 0.6:2100', q: 0.6, attack: 0.05, hold: 0.1, decay: 0.55, gain: 0.5 });
    s.drive(1.5).pass('high', 180).room(0.25, 0.18, 1.4);
  },

  selectmechsound(s) {
    s.loudness = -20;
    s.voice({
      pitch: '220 0.13:330',
      vowels: '600/1300/2400 0.13:900/1900/3000',
      breath: 0.05,
      attack: 0.012,
      hold: 0.09,
      decay: 0.05,
      gain: 0.6,
    });
    // The clank waits until the voice has finished its rise to 330 at 0.13. The noise starts with
    // it, and the tone follows 0.01 later.
    s.strike({ at: 0.15, body: METAL, pitch: D5, decay: 0.18, gain: 0.5 });
    s.noise({ at: 0.15, cut: 1900, decay: 0.03, gain: 0.9 });
    s.tone({ at: 0.16, wave: 'triangle', pitch: A4, attack: 0.004, decay: 0.22, gain: 0.45 });
    s.pass('low', 4500).room(0.14, 0.15);
  },

  teleportsound(s) {
    s.loudness = -21;
    for (const [n, pitch] of [D5, A5, E6, A6].entries()) {
      // Higher notes are quieter, so that they don't stand out: the gains are about 0.5, 0.36,
      // 0.28 and 0.23.
      const gain = 0.5 / (1 + 0.4 * n);
      // Each note slides up by a fourth into its pitch, D5 from about 440 to 587. The wobble's
      // first number grows from 13 to 16, so the overlapping notes don't waver in step.
      s.tone({
        at: 0.05 * n,
        pitch: `${pitch * 0.75} 0.12:${pitch}`,
        wobble: [13 + n, 0.012],
        attack: 0.06,
        hold: 0.08,
        decay: 0.38,
        gain,
      });
    }
    s.noise({ cut: '700 0.35:3800', q: 1.6, attack: 0.22, decay: 0.25, gain: 0.6 });
    s.room(0.4, 0.35, 1.5);
  },

  // User interface and rewards
  select(s) {
    s.loudness = -23;
    // A rising fifth, D5 to A5, played so quickly that it is heard as one gesture.
    s.strike({ body: BAR, pitch: D5, decay: 0.12 });
    s.strike({ at: 0.05, body: BAR, pitch: A5, decay: 0.16 });
    s.noise({ cut: 1800, decay: 0.012, gain: 0.25 });
    s.room(0.12, 0.12);
  },

  keyclick(s) {
    s.loudness = -31;
    s.strike({ body: WOOD, pitch: 940, decay: 0.03 });
    s.noise({ cut: 2100, decay: 0.014, gain: 0.7 });
  },

  ticksound(s) {
    s.loudness = -27;
    s.strike({ body: WOOD, pitch: 1240, decay: 0.06 });
    // Half the pitch of the strike above, which gives the tick some body an octave lower.
    s.strike({ body: WOOD, pitch: 620, decay: 0.05, gain: 0.6 });
    s.noise({ cut: 2600, decay: 0.01, gain: 0.4 });
  },

  coin(s) {
    s.loudness = -22;
    // The notes start at 0, 0.032 and 0.064, and later ones ring longer: 0.2, 0.26 and 0.32.
    for (const [n, pitch] of [G5, D6, A6].entries())
      s.strike({ at: 0.032 * n, body: GLASS, pitch, decay: 0.2 + 0.06 * n });
    s.room(0.2, 0.15);
  },

  notify(s) {
    s.loudness = -21;
    s.strike({ body: BAR, pitch: G5, decay: 0.2 });
    s.strike({ at: 0.13, body: BAR, pitch: E5, decay: 0.3 });
    // Each triangle tone supports the bar strike of the same pitch, so its `at` must match that
    // strike's: 0 for G5 and 0.13 for E5.
    s.tone({ wave: 'triangle', pitch: G5, attack: 0.006, decay: 0.13, gain: 0.3 });
    s.tone({ at: 0.13, wave: 'triangle', pitch: E5, attack: 0.006, decay: 0.24, gain: 0.3 });
    s.room(0.16, 0.15);
  },

  award(s) {
    s.loudness = -19;
    for (const [n, pitch] of [D5, G5, A5, D6].entries()) {
      // The first three notes come at 0, 0.08 and 0.16. The last would follow at 0.24, but is held
      // back to 0.27 and rings longer, which makes it the goal of the run.
      const at = n === 3 ? 0.27 : 0.08 * n;
      const decay = n === 3 ? 0.4 : 0.14;
      s.strike({ at, body: BAR, pitch, decay });
      // The saw tone plays an octave below the bar, so D5 is backed by about 294 Hz.
      s.tone({ at, wave: 'saw', pitch: pitch / 2, wobble: [6, 0.004], attack: 0.012, decay, gain: 0.22 });
    }
    s.pass('low', 5000).room(0.25, 0.2);
  },
};
