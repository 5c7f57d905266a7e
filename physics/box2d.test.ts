// Tests both builds of the physics module: the behaviour of Box2D 2.0 that players of the game would notice, and
// motions that were calculated by hand.

import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import test from 'node:test';
import { runInThisContext } from 'node:vm';
import * as b2 from './box2d';
import asm from './dist/box2d.asm.js';
import wasm from './dist/box2d.wasm';

let module: b2.Exports; // only needed to measure its memory
/** Where the blocks of a shot wall end up, as a hash. Both builds must give the same one. */
let fallen: string | undefined;
// Runs the script in the global scope, where it defines `box2dSecondBuild`. The list below reads
// that function at once, so this must come first.
runInThisContext(asm);
const builds: [string, b2.SecondBuild][] = [
  [
    'WebAssembly',
    (imports) =>
      new WebAssembly.Instance(new WebAssembly.Module(wasm as BufferSource), imports as WebAssembly.Imports)
        .exports as unknown as b2.Exports,
  ],
  ['asm.js', Reflect.get(globalThis, 'box2dSecondBuild')],
];

/** The game's time step in seconds (`DT`), the side of a block in metres (`S`), and half of that (`H`). */
const DT = 1 / 18;
const S = 40 / 35;
const H = S / 2;
const V = (x: number, y: number) => new b2.b2Vec2(x, y);
/**
 * The difference is absolute, not relative. By default, it only leaves room for rounding errors.
 */
const near = (a: number, b: number, by = 1e-9) => assert.ok(Math.abs(a - b) <= by, `${a} is not ${b}`);

/**
 * Counts what the world reports. For new contact points, it keeps the relative speed of the
 * shapes, the vertical velocity of the second body and the height, so that tests can check them
 * after the step.
 */
class Log extends b2.b2ContactListener {
  adds: { a: b2.b2Body; b: b2.b2Body; speed: number; fall: number; y: number }[] = [];
  persists = 0;
  removes = 0;
  impulse = 0;
  override Add(p: b2.b2ContactPoint) {
    const b = p.shape2.GetBody();
    this.adds.push({
      a: p.shape1.GetBody(),
      b,
      speed: p.velocity.Length(),
      fall: b.m_linearVelocity.y,
      y: p.position.y,
    });
  }
  override Persist() {
    this.persists++;
  }
  override Remove() {
    this.removes++;
  }
  override Result(r: b2.b2ContactResult) {
    this.impulse += r.normalImpulse;
  }
}

/**
 * Creates a world with helpers that belong to it, so that no test sees the bodies of another.
 * Gravity is positive by default, so y points down: floors have a positive y, and towers grow
 * towards negative values.
 */
function make(gravity = 15) {
  const bounds = new b2.b2AABB();
  bounds.lowerBound.Set(-150, -150);
  bounds.upperBound.Set(500, 150);
  const w = new b2.b2World(bounds, V(0, gravity), true);
  const log = new Log();
  w.SetContactListener(log);
  // A number as the shape means a square with that half side and a friction of 1. The density
  // replaces the one of the definition, and 0 makes the body static, as its calculated mass is
  // then 0.
  const add = (x: number, y: number, shape: b2.b2ShapeDef | number, density = 20, body: Partial<b2.b2BodyDef> = {}) => {
    const d = Object.assign(new b2.b2BodyDef(), body, { position: V(x, y) });
    if (typeof shape === 'number') {
      const s = new b2.b2PolygonDef();
      s.SetAsBox(shape, shape);
      s.friction = 1;
      shape = s;
    }
    shape.density = density;
    const b = w.CreateBody(d);
    b.CreateShape(shape);
    // The mass is calculated from the shapes that the body has at this moment, so the shape must
    // be created first.
    b.SetMassFromShapes();
    return b;
  };
  const box = (hx: number, hy: number, set: Partial<b2.b2ShapeDef> = {}) => {
    const s = new b2.b2PolygonDef();
    s.SetAsBox(hx, hy);
    return Object.assign(s, set);
  };
  const circle = (radius: number, set: Partial<b2.b2ShapeDef> = {}) =>
    Object.assign(new b2.b2CircleDef(), { radius }, set);
  // The joint sits in the centre of `a`. Without a limit, both angles are 0, so the bodies
  // shouldn't turn against each other at all; 0.3 lets them turn by 0.3 radians in both
  // directions.
  const join = (a: b2.b2Body, b: b2.b2Body, limit = 0) => {
    const d = new b2.b2RevoluteJointDef();
    d.Initialize(a, b, a.GetWorldCenter());
    d.enableLimit = true;
    d.lowerAngle = -limit;
    d.upperAngle = limit;
    return w.CreateJoint(d);
  };
  const run = (n: number, dt = DT) => {
    while (n--) w.Step(dt, 15);
  };
  // The floor's centre is half a metre below `H`, and so is its half height. Its upper side is
  // thus at `H`, where a block with its centre at y = 0 stands.
  return { w, log, add, box, circle, join, run, floor: () => add(0, H + 0.5, box(60, 0.5, { friction: 1 }), 0) };
}
/** Returns the ids of bodies as text. If bodies themselves were compared, a failed test would print whole worlds. */
const ids = (...l: (b2.b2Body | null)[]) => l.map((b) => b?.id).join();
/**
 * Checks that the linked list and `GetTouching` name the same bodies in the same order, then
 * returns their ids. The newest contact comes first.
 */
const others = (b: b2.b2Body) => {
  const l: b2.b2Body[] = [];
  for (let e = b.m_contactList; e; e = e.next) l.push(e.other);
  const same: b2.b2Body[] = [];
  assert.equal(b.GetTouching(same), l.length);
  assert.equal(ids(...same), ids(...l));
  return ids(...l);
};
const degrees = 180 / Math.PI;

for (const [name, start] of builds)
  test(name, async (t) => {
    await b2.startBox2D((imports) => {
      module = start(imports);
      return module;
    });

    await t.test('a fall, a landing, the mass, a slope and the momentum match calculated values', () => {
      {
        const { add, run } = make();
        const b = add(0, 0, 0.5);
        // 18 steps make one second. A step changes the velocity first and then moves the body with
        // the new one, so the distance is 15 / 18² times the sum of 1 to 18, which is 171. That is
        // 7.92 m, not the 7.5 m of a continuous fall.
        run(18);
        near(b.m_linearVelocity.y, 15);
        near(b.GetPosition().y, (15 / 324) * 171);
      }
      {
        // the falling box of the first example in Box2D's manual
        const { add, box, run } = make(-10);
        add(0, -10, box(50, 10), 0);
        const b = add(0, 4, box(1, 1, { friction: 0.3 }), 1);
        // The box falls freely for 44 steps, by 10 / 60² × 990 = 2.75 m, from 4 to 1.25. The
        // ground's upper side is at 0, so the box comes to rest at 1, its half height.
        run(44, 1 / 60);
        near(b.GetPosition().y, 1.25, 0.005);
        run(1, 1 / 60);
        near(b.GetPosition().y, 1.13, 0.005);
        run(15, 1 / 60);
        near(b.GetPosition().y, 1, 0.01);
      }
      {
        const { add } = make();
        const b = add(3, 4, H);
        // The block's area is (8/7)² = 1.3061 m², and the density is 20. A square's moment of
        // inertia about its centre is its mass times its side squared, divided by 6.
        near(b.GetMass(), 26.1224, 1e-4);
        near(b.GetInertia(), (b.GetMass() * S * S) / 6);
      }
      for (const [friction, slides] of [
        [0.45, true],
        [0.55, false],
      ] as const) {
        // on this slope, boxes slide if their friction is less than its tangent, which is 0.5
        const { add, box, run } = make();
        const a = Math.atan(0.5);
        const b = add(0, -0.5, box(0.5, 0.5, { friction }), 1);
        add(0, 0, 1, 0).SetXForm(V(0, 200), 0);
        const s = add(0, 0, box(40, 1, { friction }), 0);
        s.SetXForm(V(0, 0), a);
        // Puts the box onto the slope: 1.5 m from its centre, at a right angle to its surface,
        // which is the slope's half thickness of 1 plus the box's 0.5. This starts the box at x =
        // 0.67, so one that stays is still below the limit of 1 after 40 steps.
        b.SetXForm(V(1.5 * Math.sin(a), -1.5 * Math.cos(a)), a);
        run(40);
        assert.equal(b.GetPosition().x > 1, slides, `a box with friction ${friction} ${slides ? 'slides' : 'stays'}`);
      }
      {
        const { add, circle, run } = make(0);
        const a = add(0, 0, circle(0.5), 1);
        // The second circle is 0.2 m off the line of flight, so the hit is oblique. It rests at
        // first, so the whole momentum in x comes from `a`, and without gravity it must stay the
        // same.
        const b = add(3, 0.2, circle(0.5), 4);
        a.SetLinearVelocity(V(9, 0));
        run(18);
        assert.ok(b.m_linearVelocity.x > 1);
        near(a.GetMass() * a.m_linearVelocity.x + b.GetMass() * b.m_linearVelocity.x, 9 * a.GetMass(), 1e-9);
      }
    });

    await t.test('joints that allow no rotation still bend under long beams', () => {
      const beam = (length: number) => {
        const { add, join, run } = make();
        // The first block is static and holds the beam; `length` free blocks hang from it
        // sideways.
        const l = Array.from({ length: length + 1 }, (_, i) => add(i * S, 0, H, i ? 20 : 0));
        let twist = 0;
        for (let i = 0; i < length; i++) join(l[i]!, l[i + 1]!);
        for (let n = 0; n < 60; n++) {
          run(1);
          // Keeps the largest angle between two neighbours over all steps, as beams swing and the
          // last step needn't be the worst.
          for (let i = 0; i < length; i++)
            twist = Math.max(twist, Math.abs(l[i + 1]!.GetAngle() - l[i]!.GetAngle()) * degrees);
        }
        return twist;
      };
      const [two, four, six] = [beam(2), beam(4), beam(6)];
      // The bounds go both ways: joints that hold too firmly would fail as well, because four
      // blocks must bend by more than 8 degrees.
      assert.ok(
        two < 2 && four > 8 && four < 15 && six > 16,
        `joints of beams with 2, 4 and 6 free blocks bend by ${two}, ${four} and ${six} degrees`,
      );
      const { add, join, run } = make();
      // The free block swings down around the centre of the static one until the limit of 0.3
      // radians stops it.
      const hinge = join(add(0, 0, H, 0), add(S, 0, H), 0.3);
      run(60);
      near(hinge.GetJointAngle(), 0.3, 0.06);
    });

    await t.test("a body without mass doesn't move, but keeps its velocity", () => {
      const { add, run } = make();
      const b = add(0, 0, H);
      b.SetLinearVelocity(V(3, 0));
      // New mass data has a mass of 0, which makes the body static. Its velocity of 3 m/s is kept,
      // so once the mass is calculated again, the body moves 3 m in the 18 steps of a second.
      b.SetMass(new b2.b2MassData());
      run(5);
      assert.ok(b.IsStatic());
      assert.deepEqual([b.GetPosition().x, b.m_linearVelocity.x], [0, 3]);
      b.SetMassFromShapes();
      run(18);
      near(b.GetPosition().x, 3);
    });

    await t.test("blocks side by side don't push each other away, and towers soon fall asleep", () => {
      {
        const { add, run } = make(0);
        // The blocks of this 5 × 5 grid touch exactly. There is no gravity, so any movement would
        // come from the contacts.
        const l = Array.from({ length: 25 }, (_, i) => add((i % 5) * S, Math.floor(i / 5) * S, H));
        run(40);
        l.forEach((b, i) => {
          near(b.GetPosition().x, (i % 5) * S, 1e-6);
          near(b.GetPosition().y, Math.floor(i / 5) * S, 1e-6);
        });
      }
      const { add, join, run, floor } = make();
      const ground = floor();
      const l = Array.from({ length: 12 }, (_, i) => add((i % 3) * S, -Math.floor(i / 3) * S, H));
      // Joins each block to the one on its right, unless it is in the last of the 3 columns, and
      // to the one above, unless it is in the top row. The bottom row is joined to the ground.
      l.forEach((b, i) => {
        if (i % 3 < 2) join(b, l[i + 1]!);
        if (i < 9) join(b, l[i + 3]!);
        if (i < 3) join(b, ground);
      });
      // damps the blocks by their number of joints, like the game
      for (const b of l) {
        let n = 0;
        for (let e = b.m_jointList; e; e = e.next) n++;
        // A block at an upper corner has two joints and isn't damped, one at a lower corner has
        // three and gets 2, and one in the middle has four and gets 4.
        b.m_linearDamping = b.m_angularDamping = n > 3 ? 4 : n === 3 ? 2 : 0;
      }
      let n = 0;
      // Stops as soon as all blocks sleep, so `n` is the number of steps that this took. The limit
      // of 60 ends the loop if they never do.
      for (; n < 60 && l.some((b) => !b.IsSleeping()); n++) run(1);
      assert.ok(n <= 15, `the tower must sleep after 15 steps, but took ${n}`);
      l.forEach((b, i) => {
        near(b.GetPosition().x, (i % 3) * S, 0.02);
        near(b.GetAngle(), 0, 0.01);
      });
      for (const [w, h] of [
        [1, 10],
        [3, 5],
      ] as const) {
        // towers without joints
        const { add, run, floor } = make();
        floor();
        const l = Array.from({ length: w * h }, (_, i) => add((i % w) * S, -Math.floor(i / w) * S, H));
        run(54);
        l.forEach((b, i) => {
          near(b.GetPosition().x, (i % w) * S, 0.1);
          assert.ok(b.IsSleeping(), `a tower of ${w} x ${h} blocks sleeps`);
        });
      }
    });

    await t.test("adding a shape to a body doesn't change its mass until that is calculated again", () => {
      const { add, circle } = make();
      const b = add(0, 0, circle(0.2), 5);
      const m = b.GetMass();
      // A sensor's density counts towards the mass as well. The first circle has π × 0.2² × 5 =
      // 0.63, and this one adds π × 1.7² × 0.1 = 0.91, which more than doubles the mass once it is
      // calculated.
      b.CreateShape(circle(1.7, { density: 0.1, isSensor: true }));
      assert.equal(b.GetMass(), m);
      b.SetMassFromShapes();
      assert.ok(b.GetMass() > 2 * m);
    });

    await t.test('contact lists contain bodies whose boxes overlap, unless filters or joints exclude them', () => {
      const { add, circle, join, box, w } = make();
      const ball = add(0, 0, circle(1));
      // The corner of this block at (0.95, 0.95) is within the ball's bounding box, but 1.34 m
      // from its centre, so the shapes themselves don't touch. Contacts still exist for such
      // pairs.
      const corner = add(1.7, 1.7, 0.75);
      const side = add(0, -1 - H, H);
      const far = add(-1.5, 0, 0.45);
      // `corner` only overlaps the ball's bounding box, `side` touches that box, and `far` is 5 cm away from it
      assert.equal(others(ball), ids(side, corner));
      assert.equal(others(far), '');
      const a = add(20, 0, H, 0);
      const b = add(20 + S, 0, H, 0);
      assert.equal(others(a), ''); // static bodies don't collide with each other
      // With a density, `b` is no longer static, so its contact with `a` must appear at once,
      // without a step.
      b.m_shapeList!.m_density = 20;
      b.SetMassFromShapes();
      assert.equal(others(a), ids(b));
      const c = add(20, S, H);
      assert.equal(others(a), ids(c, b));
      // A joint ends the contact of the bodies that it connects. When it is destroyed, the contact
      // is created anew and is therefore first in the list again.
      const j = join(a, c);
      assert.equal(others(a), ids(b));
      w.DestroyJoint(j);
      assert.equal(others(a), ids(c, b));
      // Tells whether two overlapping boxes get a contact. Each list holds the category, the mask
      // and the group of one box. Both boxes are destroyed afterwards, so the next pair finds the
      // place empty.
      const pair = (f: number[], g: number[]) => {
        const d = (n: number[]) => {
          const s = box(1, 1);
          [s.filter.categoryBits, s.filter.maskBits, s.filter.groupIndex] = n as [number, number, number];
          return s;
        };
        const x = add(60, 0, d(f));
        const y = add(60, 1, d(g));
        const met = others(x) === ids(y);
        w.DestroyBody(x);
        w.DestroyBody(y);
        return met;
      };
      // All 16 category bits. In the cases below, both masks must allow the other's category,
      // which fails in the second. A shared positive group makes the boxes collide despite their
      // masks, and a shared negative one prevents it. In the last case the groups differ, so the
      // masks decide again.
      const all = 65535;
      assert.deepEqual(
        [
          [
            [1, all, 0],
            [1, all, 0],
          ],
          [
            [2, all, 0],
            [4, all & ~2, 0],
          ],
          [
            [2, all & ~4, 1],
            [4, all & ~2, 1],
          ],
          [
            [1, all, -1],
            [1, all, -1],
          ],
          [
            [1, all, -1],
            [1, all, -8],
          ],
        ].map(([f, g]) => pair(f!, g!)),
        [true, false, true, false, true],
      );
    });

    await t.test('sensors report contact points, but stop no body', () => {
      const { add, circle, run, log } = make(0);
      const s = add(5, 0, circle(1, { isSensor: true }), 0);
      const b = add(0, 0, circle(0.2));
      b.SetLinearVelocity(V(9, 0));
      // The ball passes through the whole sensor, from about x = 3.8 to 6.2, and arrives at 9
      // without losing speed. That makes one contact point that begins and ends.
      run(18);
      near(b.GetPosition().x, 9);
      assert.deepEqual([log.adds.length, log.removes, log.impulse], [1, 1, 0]);
      near(log.adds[0]!.speed, 9);
      // The order of the two shapes in a contact isn't part of what is tested.
      assert.ok([log.adds[0]!.a, log.adds[0]!.b].includes(s));
    });

    await t.test('`Add` is called once for each new contact point, before the impact changes the velocities', () => {
      const { add, run, log, floor, w } = make();
      floor();
      const b = add(0, -3, H);
      run(30);
      // The block lands flat, with one contact point at each of its two lower corners. It falls 3
      // m and so hits the floor at over 8 m/s; a listener called after the impact would see far
      // less.
      assert.equal(log.adds.length, 2);
      assert.ok(log.persists > 10 && log.impulse > 0);
      for (const p of log.adds) {
        assert.ok(p.speed > 8 && p.fall > 8, 'the velocity is the one before the impact');
        near(p.y, H, 0.05);
      }
      w.DestroyBody(b);
      // Destroying a body ends its contacts, which the listener hears of although no step is
      // running.
      assert.equal(log.removes, 2);
      // during a step, the listener can't change the world; `Step` throws the listener's errors
      const c = add(0, 0, H);
      w.SetContactListener(
        new (class extends b2.b2ContactListener {
          override Add() {
            w.DestroyBody(c);
            w.CreateBody(new b2.b2BodyDef());
          }
        })(),
      );
      assert.throws(() => run(1), /during a step/);
      // The body still has its address, so the call in the listener hasn't destroyed it.
      assert.ok(c.address);
      // The world must go on after the error. A second call of `Add` for the same contact would
      // throw again here.
      run(3);
      // contacts also end outside of steps, where the call that ends them throws the listener's errors
      w.SetContactListener(
        new (class extends b2.b2ContactListener {
          override Remove() {
            throw new Error('from the listener');
          }
        })(),
      );
      // Four ways to end the contact with the floor: destroying the body, destroying its shape,
      // moving it out of the world, and making it static. The body first stands for three steps,
      // so that there is a contact to end.
      for (const end of [
        (body: b2.b2Body) => w.DestroyBody(body),
        (body: b2.b2Body) => body.DestroyShape(body.m_shapeList!),
        (body: b2.b2Body) => body.SetXForm(V(9999, 0), 0),
        (body: b2.b2Body) => body.SetMass(new b2.b2MassData()),
      ]) {
        const body = add(5, 0, H);
        run(3);
        assert.throws(() => end(body), /from the listener/);
        run(1);
      }
    });

    await t.test("changing a shape's sensor flag or filter doesn't affect bodies that it touches already", () => {
      const { add, run, floor } = make();
      floor();
      const stands = add(0, 0, H);
      const filtered = add(5, 0, H);
      const air = add(10, -6, H);
      run(3);
      // The first block already stands on the floor and keeps its ordinary contact. The one in the
      // air has none yet, so its contact is created with the new flag and doesn't stop it.
      stands.m_shapeList!.m_isSensor = air.m_shapeList!.m_isSensor = true;
      // Removes the lowest bit, the category that shapes have by default and thus that of the
      // floor.
      filtered.m_shapeList!.m_filter.maskBits &= ~1;
      run(36);
      near(stands.GetPosition().y, 0, 0.02);
      near(filtered.GetPosition().y, 0, 0.02);
      assert.ok(air.GetPosition().y > 10, 'a block that becomes a sensor in the air falls through the floor');
    });

    await t.test('bodies are damped, fly at up to 200 m/s, and fast shots hit thin walls', () => {
      {
        const { add, run } = make(0);
        const b = add(0, 0, H);
        b.m_linearDamping = 4;
        b.SetLinearVelocity(V(9, 0));
        run(1);
        // One step takes away 4 / 18 of the velocity, so 9 becomes 7.
        near(b.m_linearVelocity.x, 9 * (1 - 4 * DT));
      }
      {
        const { add, run, circle } = make(0);
        const b = add(0, 0, circle(0.1));
        b.SetLinearVelocity(V(100, 0));
        run(18);
        near(b.GetPosition().x, 100);
        b.SetLinearVelocity(V(900, 0));
        run(1);
        near(b.m_linearVelocity.x, 200);
      }
      // Tests a fixed wall and a movable one. The shot flies 5.6 m per step and the wall is only
      // 0.2 m thick, so comparing positions after each step would miss it. Without a hit, it would
      // be at 66.7 m after 12 steps, beyond both limits: 31 m for the fixed wall and 61 m for the
      // other.
      for (const density of [0, 20]) {
        const { add, run, circle, box, log } = make(0);
        add(30, 0, box(0.1, 2), density);
        const b = add(0, 0, circle(0.14), 5, { isBullet: true });
        b.SetLinearVelocity(V(100, 0));
        run(12);
        assert.ok(
          log.adds.length === 1 && b.GetPosition().x < 31 + 30 * +!!density,
          `hits: ${log.adds.length}, x: ${b.GetPosition().x}`,
        );
        near(log.adds[0]!.speed, 100);
      }
    });

    await t.test('bodies are frozen once they leave the world, or while their flag is set', () => {
      const { add, run } = make();
      const out = add(0, 140, H);
      const held = add(0, 0, H);
      // Setting the flag by hand holds the body in its place, although gravity pulls at it. Once
      // the flag is cleared and the body is woken, a single step moves it.
      held.m_flags |= b2.b2Body.e_frozenFlag;
      run(40);
      // The world ends at y = 150. The body stops soon after it has crossed that line and can't be
      // moved back, as the next check shows.
      assert.ok(out.IsFrozen() && out.GetPosition().y > 150 && out.GetPosition().y < 155);
      assert.equal(out.SetXForm(V(0, 0), 0), false);
      assert.equal(held.GetPosition().y, 0);
      held.m_flags &= ~b2.b2Body.e_frozenFlag;
      held.WakeUp();
      run(1);
      assert.ok(held.GetPosition().y > 0);
    });

    await t.test('ray casts, point tests, lists of bodies and joints, and calls on destroyed bodies', () => {
      const { w, add, circle, join } = make();
      const a = add(3, 0, 0.5, 0);
      const b = add(6, 0, circle(0.5));
      const c = add(0, 0, 0.5);
      const hit: b2.b2Shape[] = [];
      const ray = new b2.b2Segment(V(0, 0), V(20, 0.1));
      // The ray starts inside `c`. With `true`, that shape counts as a hit too and comes first, as
      // hits are ordered by distance; with `false`, only `a` and `b` remain. The list is filled
      // anew by each call, so its length is 1 after the last one.
      assert.equal(w.Raycast(ray, hit, 25, true), 3);
      assert.equal(ids(...hit.map((s) => s.GetBody())), ids(c, a, b));
      assert.deepEqual([w.Raycast(ray, hit, 25, false), w.Raycast(ray, hit, 1, true), hit.length], [2, 1, 1]);
      // Turned by 45 degrees, the square reaches 0.71 m along the axes, so it contains the point
      // 0.6 m to the right of its centre, but no longer the one at (0.4, 0.4). Without the turn,
      // both answers would be reversed.
      a.SetXForm(V(3, 0), Math.PI / 4);
      const s = a.GetShapeList()!;
      assert.deepEqual(
        [V(3.6, 0), V(3.4, 0.4)].map((p) => s.TestPoint(a.m_xf, p)),
        [true, false],
      );
      // The point is tested against the transform that is passed, not the body's own, which is
      // turned and 6 m away.
      assert.ok(s.TestPoint(new b2.b2XForm(V(9, 0)), V(9.45, 0.45)));
      // Taken before `b` is destroyed. The check below shows that the vector can still be read
      // afterwards.
      const position = b.GetPosition();
      join(a, b);
      join(c, b);
      assert.equal(ids(b.m_jointList!.other, b.m_jointList!.next!.other), ids(c, a));
      assert.ok(a.IsConnected(b) && !a.IsConnected(c));
      w.DestroyBody(b);
      assert.ok(!a.m_jointList);
      assert.equal(ids(w.GetBodyList(), c.GetNext(), a.GetNext(), b.GetNext()), ids(c, a, null, null));
      // On a destroyed body, these calls do nothing, and destroying it twice is allowed. Only
      // `CreateShape` throws, because it would have to return a shape.
      b.ApplyImpulse(V(1, 0), V(0, 0));
      b.SetMassFromShapes();
      b.WakeUp();
      w.DestroyBody(b);
      add(7, 7, 1); // has the same id as `b`, but doesn't affect it
      assert.deepEqual([position.x, b.GetAngle(), b.m_contactList], [6, 0, null]);
      assert.throws(() => b.CreateShape(circle(1)), /destroyed/);
    });

    await t.test('the same shot always makes a wall fall in the same way', () => {
      const battle = () => {
        const { add, circle, join, run, floor } = make();
        floor();
        const wall = Array.from({ length: 48 }, (_, n) => add((n % 6) * S, -Math.floor(n / 6) * S, H));
        // The wall has 8 rows of 6 blocks. Even numbers are in columns 0, 2 and 4, so these
        // columns are joined from bottom to top and the others stand loose.
        for (let n = 0; n < 42; n += 2) join(wall[n]!, wall[n + 6]!);
        const shot = add(-8, -3 * S, circle(0.5), 60, { isBullet: true });
        shot.SetLinearVelocity(V(40, 0));
        run(100);
        assert.ok(
          wall.some((b) => Math.abs(b.GetAngle()) > 0.5),
          'a block of the wall has tilted',
        );
        const places = wall.flatMap((b) => [b.GetPosition().x, b.GetPosition().y, b.GetAngle()]);
        // The hash covers the exact bits of 144 numbers, so even a difference in the last digit of
        // one of them is noticed.
        return createHash('sha1').update(Float64Array.from(places)).digest('hex');
      };
      const first = battle();
      assert.equal(battle(), first);
      // The first build stores its hash here, and the second one is compared with it.
      fallen ??= first;
      assert.equal(first, fallen, 'both builds give the same result');
    });

    await t.test("ten further battles don't increase the memory use, and steps leave no garbage", () => {
      const battle = (i: number) => {
        const { w, add, join, run, floor } = make();
        floor();
        const l = Array.from({ length: 400 }, (_, n) => add(Math.floor(n / 10) * S - 45, -(n % 10) * S, H));
        for (let n = 0; n < 390; n += 2) join(l[n]!, l[n + 10]!);
        run(2);
        // Half of the battles free the whole world at once, the others one body after the other,
        // so both ways are checked for leaks.
        if (i % 2) w.Destroy();
        else for (let b = w.GetBodyList(); b; b = w.GetBodyList()) w.DestroyBody(b);
      };
      const used = () => {
        // Node.js only has this function if it is started with `--expose-gc`. Otherwise, the
        // number includes garbage.
        globalThis.gc?.();
        return process.memoryUsage().heapUsed;
      };
      // The first battles let the memory grow to the size that it needs. It can't shrink again, so
      // an equal size later means that nothing more was needed.
      for (let i = 0; i < 4; i++) battle(i);
      const size = module.memory.buffer.byteLength;
      const heap = used();
      for (let i = 0; i < 10; i++) battle(i);
      assert.equal(module.memory.buffer.byteLength, size);
      assert.ok(used() - heap < 1e6, `the heap has grown by ${used() - heap} bytes`);
      const { w, add, run, floor } = make();
      w.SetContactListener(
        new (class extends b2.b2ContactListener {
          n = 0;
          override Add() {
            this.n++;
          }
        })(),
      );
      floor();
      // The rows are 2 m apart, more than a block's side, so the blocks fall onto each other and
      // keep creating contacts.
      for (let n = 0; n < 200; n++) add((n % 20) * S, -Math.floor(n / 20) * 2, H);
      run(150);
      const now = used();
      run(150);
      // The heap is read without collecting garbage first, so that what the steps leave behind
      // counts. The limit comes to about 1,300 bytes per step.
      if (name === 'WebAssembly')
        assert.ok(
          process.memoryUsage().heapUsed - now < 2e5,
          `${process.memoryUsage().heapUsed - now} bytes in 150 steps`,
        );
    });
  });
