/*
 * Checks what `define` and its helpers do to real classes. `Vec`, `Shown` and `Crate` are
 * registered as the module loads and are shared by several tests; the others are registered inside
 * the test that uses them. `define` throws on a name that is already taken, so every call here
 * needs a qualified name of its own. Tests may change instances, but a change to a shared
 * prototype would reach later tests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  className,
  define,
  defineInterface,
  equality__F,
  frameScripts,
  type int,
  is,
  packages,
  registered,
} from './asc';

class Vec {
  constructor(
    public x = 0,
    public y = 0,
  ) {}
  plus(v: Vec): Vec {
    return new Vec(this.x + v.x, this.y + v.y);
  }
  __length(): number {
    return Math.hypot(this.x, this.y);
  }
  /**
   * `between` reads this through `this`, so a detached `between` works only if it is bound to the
   * class.
   */
  static __unit = 1;
  static between(a: Vec, b: Vec): number {
    return Math.hypot(a.x - b.x, a.y - b.y) / this.__unit;
  }
  static {
    define(this, 'test.geom::Vec');
  }
}

interface ITarget {
  hit(n: int): void;
}
const ITarget = defineInterface<ITarget>('test::ITarget');
interface IArmoured extends ITarget {
  armour: int;
}
const IArmoured = defineInterface<IArmoured>('test::IArmoured', ITarget);

class Shown {
  /**
   * `declare` emits no field. An ordinary field would become an own property of each instance and
   * hide the default on the prototype.
   */
  declare name: string | null;
  declare __parent: Shown | null;
  get x(): number {
    return this.__x;
  }
  set x(v: number) {
    this.__x = v;
  }
  declare __x: number;
  stop(): void {}
  static {
    define(this, 'test::Shown', { defaults: { name: null, __parent: null, __x: 0 } });
  }
}
class Crate extends Shown implements IArmoured {
  declare body: Shown | null;
  declare armour: int;
  life: int = 3;
  hit(n: int): void {
    this.life -= n;
  }
  static {
    define(this, 'test::Crate', {
      implements: [IArmoured],
      defaults: { body: null, armour: 1 },
      frames: { 1: 'stop' },
    });
  }
}

test('a method read as a value keeps its object, and two reads are the same method', () => {
  const v = new Vec(1, 2);
  const plus = v.plus;
  assert.equal(plus(new Vec(1, 1)).x, 2);
  // The getter on the prototype binds anew on each read, so `===` fails. `equality__F` compares
  // the target function and the receiver instead.
  assert.notEqual(v.plus, v.plus);
  assert.ok(equality__F(v.plus, v.plus));
  assert.ok(!equality__F(v.plus, new Vec().plus));
  assert.equal(v.__length, v.__length, 'methods whose names begin with "__" aren’t bound');
  const between = Vec.between;
  assert.equal(between(new Vec(), new Vec(3, 4)), 5);
  // The accessor's setter stores the replacement on `v` itself. The prototype stays as it was,
  // which the new `Vec` below confirms: 1 + 1 = 2.
  v.plus = () => new Vec(9, 9);
  assert.equal(v.plus(v).x, 9, 'a method can be replaced for a single object');
  assert.equal(new Vec(1).plus(new Vec(1)).x, 2);
  assert.deepEqual([plus.length, between.length], [1, 2], 'bound methods keep their number of parameters');
});

test('methods of an unregistered base class are bound like the derived class’s own', () => {
  // `Timed` is never registered; `define` for `Fuse` puts the binding getters on `Timed.prototype`
  // itself.
  abstract class Timed {
    ticks = 0;
    tick(): number {
      return ++this.ticks;
    }
    end(): string {
      return 'base';
    }
  }
  class Fuse extends Timed {
    override end(): string {
      return `${super.end()} ${this.ticks}`;
    }
    static {
      define(this, 'test::Fuse');
    }
  }
  const { tick, end } = new Fuse();
  assert.deepEqual([tick(), tick(), end()], [1, 2, 'base 2']);

  abstract class Muffled extends Timed {}
  // An accessor's descriptor has no `value`, so `bindMethods` leaves this getter alone, and it
  // stays nearer to `Dud` than the `end` of `Timed`.
  Object.defineProperty(Muffled.prototype, 'end', { get: () => 'silence' });
  class Dud extends Muffled {
    static {
      define(this, 'test::Dud');
    }
  }
  assert.equal(new Dud().end, 'silence', 'the getter of the nearest base class overrides the method');
});

test('a static field whose value is a class isn’t bound like a method, even if it is inherited', () => {
  class List {
    /**
     * Static fields are enumerable and static methods aren't, which is how `bindMethods` tells
     * them apart. A bound copy of this class would lack `size`.
     */
    static readonly Entry = class {
      static readonly size = 8;
    };
    static {
      define(this, 'test::List');
    }
  }
  class Queue extends List {
    static {
      define(this, 'test::Queue');
    }
  }
  assert.ok(List.Entry.size === 8 && Queue.Entry === List.Entry);
});

test('plain classes bind only the methods listed in `closures`', () => {
  class Fast {
    n = 1;
    step(): number {
      return this.n;
    }
    onFrame(): number {
      return this.n;
    }
    static {
      define(this, 'test::Fast', { plain: true, closures: ['onFrame'] });
    }
  }
  const f = new Fast();
  // `step` isn't in `closures`, so both reads return the one function on the prototype.
  assert.equal(f.step, f.step);
  const { onFrame } = f;
  assert.equal(onFrame(), 1);
});

test('methods and properties can be overridden and call `super`, also in unregistered classes', () => {
  class Heavy extends Crate {
    override hit(n: int): void {
      super.hit(n / 2);
    }
    static {
      define(this, 'test::Heavy');
    }
  }
  class Unregistered extends Heavy {
    override hit(n: int): void {
      super.hit(n * 4);
    }
  }
  const u = new Unregistered();
  // The 1 becomes 4 here, `Heavy` halves it to 2, and `Crate` takes that from 3, leaving 1. Each
  // `super.hit` reads a getter that binds to `u`.
  u.hit(1);
  assert.equal(u.life, 1);
  assert.equal(className(u), 'test::Heavy');
  class Shy extends Shown {
    override get x(): number {
      return super.x * 10;
    }
    static {
      define(this, 'test::Shy');
    }
  }
  const s: Shown = new Shy();
  // In plain JavaScript a lone getter hides the inherited setter, and this assignment would throw.
  // `define` copies the setter: 4 is stored and read back as 40.
  s.x = 4;
  assert.equal(s.x, 40, 'overriding only the getter keeps the inherited setter');
});

test('static fields are initialised once, on first use, after those of the base class', () => {
  const log: string[] = [];
  class A {
    declare static readonly one: string;
    static {
      define(this, 'test.statics::A', { statics: { one: () => String(log.push('A') && 'one') } });
    }
  }
  class B extends A {
    declare static readonly two: string;
    declare static readonly itself: unknown;
    static {
      // `itself` reads its own field while it is being initialised. `statics` is set to null
      // before the initialisers run, so the read gives undefined instead of recursing.
      define(this, 'test.statics::B', {
        statics: { two: () => String(log.push('B') && 'two'), itself: () => B.itself },
      });
    }
  }
  assert.deepEqual(log, []);
  // This first read initialises `A`, then `B`. The reads after it add nothing to the log.
  assert.equal(B.two, 'two');
  assert.equal(A.one, 'one');
  assert.equal(B.itself, undefined);
  assert.deepEqual(log, ['A', 'B']);
});

test('reading a class from its package table initialises its static fields', () => {
  let touched = 0;
  class Late {
    declare static readonly made: int;
    static {
      define(this, 'test.tables::Late', { statics: { made: () => ++touched } });
    }
  }
  assert.equal(touched, 0);
  const tables = (packages.test as typeof packages).tables as typeof packages;
  // The table holds a getter until this read, which initialises the static fields and then leaves
  // the class as a plain value.
  assert.equal(tables.Late, Late);
  assert.equal(touched, 1);
  assert.equal(registered('test.tables::Late'), Late);
  assert.equal(String(Late), '[class Late]');
});

test('`is` recognises interfaces, including those that an interface extends', () => {
  const c = new Crate();
  // `Crate` lists only `IArmoured`; `markImplemented` follows `__bases` and adds the mark of
  // `ITarget` too.
  assert.ok(is(c, ITarget) && is(c, IArmoured) && 'implements_test_ITarget' in c);
  assert.ok(!is(new Shown(), ITarget) && !is(null, ITarget));
  // biome-ignore lint/suspicious/noPrototypeBuiltins: that member is what this tests
  assert.ok(c.hasOwnProperty('hit'), '`hasOwnProperty` also finds inherited members');
});

test('the frame scripts of a class include those of its base classes', () => {
  class Barrel extends Crate {
    burn(): void {}
    static {
      define(this, 'test::Barrel', { frames: { 2: 'burn' } });
    }
  }
  // The walk goes from the class up to its bases, so the order is by class and not by frame
  // number.
  assert.deepEqual(
    [...frameScripts(Barrel)],
    [
      [2, 'burn'],
      [1, 'stop'],
    ],
  );
});

test('wrong options of `define` are compile errors', () => {
  class T extends Crate {
    turn(_degrees: number): void {}
    static {
      // @ts-expect-error not a Shown
      define(this, 'test::T1', { defaults: { body: 5 } });
      // @ts-expect-error no such field
      define(this, 'test::T2', { defaults: { bodi: null } });
      // @ts-expect-error no such method
      define(this, 'test::T3', { frames: { 1: 'stopp' } });
      // @ts-expect-error needs an argument
      define(this, 'test::T4', { frames: { 1: 'turn' } });
    }
  }
  assert.ok(T);
});
