// A small synthesiser for sound effects. Layers are added to one mono buffer, which is then processed as a whole. Times
// are in seconds, frequencies in Hz.

/** Samples per second. */
export const RATE = 44100;

/** Creates a generator of random numbers from 0 to 1. The same text gives the same sequence. */
export function randomFrom(text) {
  let state = 2166136261;
  for (const letter of text) state = Math.imul(state ^ letter.charCodeAt(0), 16777619);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

/**
 * Returns a function that gives the value of a curve at a time. `curve` is a constant number, or points such as
 * "900 0.1:300" (900 at first, 300 after 0.1 seconds). The value changes exponentially between them. A point can have
 * several values, as in "420/900/1900"; `part` is the index of the one that is used.
 */
function over(curve, part = 0) {
  if (typeof curve === 'number') return () => curve;
  const points = curve.split(' ').map((point) => {
    const [values, time = 0] = point.split(':').reverse();
    return [Number(time), Number(values.split('/')[part])];
  });
  return (time) => {
    const next = points.findIndex(([at]) => at > time);
    if (next < 0) return points[points.length - 1][1];
    const [[t0, a], [t1, b]] = points.slice(next - 1);
    return a * (b / a) ** ((time - t0) / (t1 - t0));
  };
}

/**
 * Returns a two-pole filter, a function of the sample and the cutoff frequency, which can change with every sample.
 * `kind` is "low", "band" or "high", and `q` the resonance.
 */
export function filter(kind, q = Math.SQRT1_2) {
  let s1 = 0;
  let s2 = 0;
  const damping = 1 / q;
  return (input, frequency) => {
    const g = Math.tan((Math.PI * Math.min(frequency, 18000)) / RATE);
    const band = (s1 + g * (input - s2)) / (1 + g * (g + damping));
    const low = s2 + g * band;
    s1 = 2 * band - s1;
    s2 = 2 * low - s2;
    if (kind === 'low') return low;
    return kind === 'band' ? damping * band : input - damping * band - low;
  };
}

// Materials that can be struck, as lists of partial tones: [ratio to the pitch, level, ratio to the decay time].
export const WOOD = [
  [1, 1, 1],
  [2.57, 0.45, 0.5],
  [4.95, 0.2, 0.3],
];
export const STONE = [
  [1, 1, 1],
  [1.71, 0.8, 0.8],
  [2.38, 0.6, 0.6],
  [3.63, 0.4, 0.5],
];
export const METAL = [
  [1, 1, 1],
  [1.47, 0.7, 0.9],
  [2.09, 0.6, 0.8],
  [2.91, 0.4, 0.6],
  [4.13, 0.25, 0.4],
];
export const GLASS = [
  [1, 1, 1],
  [2.01, 0.3, 0.7],
  [2.74, 0.35, 0.6],
  [5.19, 0.14, 0.35],
];
/** The partial tones of a marimba's wooden bar, in the same format as those of the materials above. */
export const BAR = [
  [1, 1, 1],
  [3.98, 0.28, 0.35],
  [9.6, 0.06, 0.15],
];

const WAVES = {
  sine: (phase) => Math.sin(2 * Math.PI * phase),
  triangle: (phase) => 1 - 4 * Math.abs(((phase + 0.25) % 1) - 0.5),
  // The jump is rounded over one sample, which avoids aliasing at high pitches.
  saw: (phase, step) => {
    const ramp = 2 * phase - 1;
    if (phase < step) return ramp + (1 - phase / step) ** 2;
    if (phase > 1 - step) return ramp - (1 - (1 - phase) / step) ** 2;
    return ramp;
  },
};

export class Sound {
  /** `seed` is a text that determines the random numbers of this sound. */
  constructor(seed, seconds = 4) {
    this.random = randomFrom(seed);
    /** The loudness of the finished sound, in dB. */
    this.loudness = -20;
    this.data = new Float64Array(seconds * RATE);
  }

  /**
   * Adds one layer, whose samples are the results of `sample(time)`. From the time `at` on, its volume rises for
   * `attack` seconds, stays for `hold` seconds, and then decays by 60 dB in `decay` seconds.
   */
  layer({ at = 0, attack = 0.001, hold = 0, decay = 0.1, gain = 1 }, sample) {
    const start = Math.round(at * RATE);
    const end = Math.min(this.data.length, start + Math.round((attack + hold + decay) * RATE));
    const level = over(gain);
    for (let i = start; i < end; i++) {
      const time = (i - start) / RATE;
      const rise = time < attack ? Math.sin((Math.PI * time) / attack / 2) ** 2 : 1;
      const fall = Math.exp((-6.9 * Math.max(0, time - attack - hold)) / decay);
      this.data[i] += rise * fall * level(time) * sample(time);
    }
    return this;
  }

  /**
   * Adds filtered noise. `pass` is the kind of filter ("low", "band" or "high"), and `cut` its frequency over time.
   * `rough` makes the volume flutter.
   */
  noise({ pass = 'band', cut, q = 0.8, rough = 0, ...envelope }) {
    const move = over(cut);
    const shape = filter(pass, q);
    const flutter = filter('low');
    return this.layer(envelope, (time) => {
      const hiss = shape(this.random() * 2 - 1, move(time));
      return rough ? hiss * (1 + rough * 25 * flutter(this.random() * 2 - 1, 45)) : hiss;
    });
  }

  /**
   * Adds a tone. `wobble` is the vibrato: how often per second the pitch changes, and by which share of itself. `fm` is
   * the frequency modulation: the ratio of the modulating frequency to the pitch, and its strength.
   */
  tone({ wave = 'sine', pitch, wobble = [0, 0], fm = [0, 0], ...envelope }) {
    const move = over(pitch);
    const bend = over(fm[1]);
    let phase = 0;
    let inner = 0;
    return this.layer(envelope, (time) => {
      const step = (move(time) * (1 + wobble[1] * Math.sin(2 * Math.PI * wobble[0] * time))) / RATE;
      phase = (phase + step) % 1;
      inner = (inner + step * fm[0]) % 1;
      const shifted = fm[0] ? phase + bend(time) * Math.sin(2 * Math.PI * inner) : phase;
      return WAVES[wave](((shifted % 1) + 1) % 1, step);
    });
  }

  /** Adds the sound of a struck object. `body` is its material, such as `WOOD`. */
  strike({ body, pitch, decay, gain = 1, ...rest }) {
    for (const [ratio, level, ring] of body) {
      if (pitch * ratio < 15000) this.tone({ ...rest, pitch: pitch * ratio, decay: decay * ring, gain: gain * level });
    }
    return this;
  }

  /**
   * Calls `make(time, fade)` to add each of `count` small sounds. Over `span` seconds, they become rarer, and `fade`,
   * the factor for their volume, goes from 1 to 0.2.
   */
  scatter({ at = 0, span, count }, make) {
    for (let i = 0; i < count; i++) {
      const place = this.random() ** 1.7;
      make(at + place * span, 1 - 0.8 * place);
    }
    return this;
  }

  /**
   * Adds a voice: a buzz with some noise for the breath, filtered by three resonances. `vowels` has their frequencies
   * over time. `growl` (0 to 1) makes the voice rougher.
   */
  voice({ pitch, vowels, breath = 0.15, growl = 0, ...envelope }) {
    const move = over(pitch);
    const throat = [0, 1, 2].map((n) => ({
      shape: filter('band', 3 + 3 * n),
      place: over(vowels, n),
      level: [0.8, 1.4, 1][n],
    }));
    const flutter = filter('low');
    let phase = 0;
    return this.layer(envelope, (time) => {
      const shake = 1 + 0.25 * flutter(this.random() * 2 - 1, 30) * (1 + 8 * growl);
      const step = (move(time) * shake) / RATE;
      phase = (phase + step) % 1;
      const buzz = WAVES.saw(phase, step) * (1 - growl * 0.6 * Math.sin(Math.PI * 2 * 31 * time) ** 2);
      const air = buzz + breath * (this.random() * 2 - 1);
      return throat.reduce((sum, { shape, place, level }) => sum + level * shape(air, place(time)), 0);
    });
  }

  /** Distorts the sound softly. This adds overtones that small speakers can play. */
  drive(amount) {
    const top = this.data.reduce((most, x) => Math.max(most, Math.abs(x)), 1e-9);
    this.data = this.data.map((x) => Math.tanh((x / top) * amount));
    return this;
  }

  /** Filters the whole sound. */
  pass(kind, frequency, q) {
    const shape = filter(kind, q);
    this.data = this.data.map((x) => shape(x, frequency));
    return this;
  }

  /** Changes the speed and thereby the pitch. A ratio above 1 makes the sound faster and higher. */
  speed(ratio) {
    if (ratio === 1) return this;
    const at = (i) => this.data[i] ?? 0;
    this.data = this.data.map((_, i) => {
      const place = Math.floor(i * ratio);
      const part = i * ratio - place;
      const [a, b, c, d] = [at(place - 1), at(place), at(place + 1), at(place + 2)];
      return b + 0.5 * part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a)));
    });
    return this;
  }

  /**
   * Adds the echo of a room, from four damped delay lines that feed each other. `ring` is the time in which the echo
   * decays by 60 dB, `wet` its volume, and `size` the size of the room.
   */
  room(ring, wet, size = 1) {
    const lines = [0.0113, 0.0149, 0.0191, 0.0233].map((delay) => {
      const length = Math.round(delay * size * RATE);
      return { line: new Float64Array(length), keep: 10 ** ((-3 * delay * size) / ring), soft: 0 };
    });
    this.data = this.data.map((dry, i) => {
      const heard = lines.map(({ line }) => line[i % line.length]);
      const sum = heard.reduce((a, b) => a + b, 0);
      lines.forEach((echo, n) => {
        echo.soft += 0.55 * (echo.keep * (heard[n] - sum / 2) - echo.soft);
        echo.line[i % echo.line.length] = dry + echo.soft;
      });
      return dry + (wet * sum) / 2;
    });
    return this;
  }
}
