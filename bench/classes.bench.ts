/*
 * Measures method calls, method reads, constructions and whole-number conversions on classes
 * registered with `define`, each beside plain code for the same work. `times` turns one operation
 * into a function that runs it 1,000 times. `plain`, `own` and `pooled` are created once and
 * shared by the cases, so their state carries over from run to run, while most construction cases
 * create new objects.
 */
import { define, int } from '../src/kernel/asc';
import { construct, existingOr } from '../src/playerglobal/native/display/construct';
import { bench, sink } from '../tools/testing/bench';

class Plain {
  life = 3;
  speed = 1.5;
  hits = 0;
  hit(n: number): number {
    this.life -= n;
    return this.life;
  }
}
class PlainHeavy extends Plain {
  kind = 1;
}

class Own {
  life = 3;
  speed = 1.5;
  hits = 0;
  /**
   * Forwards to `__hit`, so the public case pays for one call more than the engine case.
   */
  hit(n: number): number {
    return this.__hit(n);
  }
  __hit(n: number): number {
    this.life -= n;
    return this.life;
  }
  static {
    define(this, 'bench::Own');
  }
}
class OwnHeavy extends Own {
  kind = 1;
  static {
    define(this, 'bench::OwnHeavy');
  }
}

class Shown {
  declare tag: number;
  /**
   * An object returned here replaces `this` in derived constructors, so the field initialisers of
   * `Clip` and `HeavyClip` then write to that object.
   */
  constructor() {
    // biome-ignore lint/correctness/noConstructorReturn: derived constructors receive the returned object as `this`
    return existingOr(this, new.target);
  }
  static {
    define(this, 'bench::Shown', { defaults: { tag: 0 } });
  }
}
class Clip extends Shown {
  life = 3;
  speed = 1.5;
  hits = 0;
  static {
    define(this, 'bench::Clip');
  }
}
class HeavyClip extends Clip {
  kind = 1;
  static {
    define(this, 'bench::HeavyClip');
  }
}

const N = 1000;
const times = (work: (i: number) => unknown) => () => {
  // Storing each result keeps it in use, so the browser can't drop the work as dead code.
  for (let i = 0; i < N; i++) sink.value = work(i);
};
const plain = new Plain();
const own = new Own();
const pooled = new HeavyClip();

bench(
  '1000 calls of an engine member',
  {
    ours: times((i) => own.__hit(i & 1)),
    'plain class': times((i) => plain.hit(i & 1)),
  },
  1.1,
);
bench('1000 calls of a public method', {
  ours: times((i) => own.hit(i & 1)),
  'plain class': times((i) => plain.hit(i & 1)),
});
// `plain.hit` alone would lose its `this`, so the plain case has to create a bound function at
// each read.
bench('1000 methods read as values', {
  ours: times(() => own.hit),
  'plain class, bind': times(() => plain.hit.bind(plain)),
});
bench(
  '1000 constructions',
  {
    ours: times(() => new OwnHeavy()),
    'plain class': times(() => new PlainHeavy()),
  },
  1.1,
);
bench('1000 constructions of display objects', {
  ours: times(() => new HeavyClip()),
  'plain class': times(() => new PlainHeavy()),
});
// Hands the same object to `construct` each time, while the plain case allocates a new one.
bench('1000 pooled constructions', {
  ours: times(() => construct(pooled)),
  'plain class': times(() => new PlainHeavy()),
});
/** Calls `int` eight times in one function. This is only fast if the browser can inline all of these calls. */
bench(
  '8000 conversions to whole numbers',
  {
    ours: times(
      (i) => int(i) ^ int(i + 1) ^ int(i + 2) ^ int(i + 3) ^ int(i + 4) ^ int(i + 5) ^ int(i + 6) ^ int(i + 7),
    ),
    'bit operators': times(
      (i) =>
        (i | 0) ^
        ((i + 1) | 0) ^
        ((i + 2) | 0) ^
        ((i + 3) | 0) ^
        ((i + 4) | 0) ^
        ((i + 5) | 0) ^
        ((i + 6) | 0) ^
        ((i + 7) | 0),
    ),
  },
  1.5,
);
