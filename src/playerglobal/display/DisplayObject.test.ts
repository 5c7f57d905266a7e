import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { Event } from '../events/Event';
import type { BitmapFilter } from '../filters/BitmapFilter';
import { BlurFilter } from '../filters/BlurFilter';
import { ColorMatrixFilter } from '../filters/ColorMatrixFilter';
import { GradientBevelFilter } from '../filters/GradientBevelFilter';
import { GradientGlowFilter } from '../filters/GradientGlowFilter';
import { ColorTransform } from '../geom/ColorTransform';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { Dirty } from '../native/display/changes';
import { construct } from '../native/display/construct';
import { Placement } from '../native/display/Placement';
import { drawObject } from '../native/display/painting';
import { hooks } from '../native/hooks';
import { DisplayObject } from './DisplayObject';
import { Shader } from './Shader';
import { Shape } from './Shape';
import { Sprite } from './Sprite';

let stage: FakeStage;
beforeEach(() => {
  stage = FakeStage.start();
});
const shape = (width = 50, height = 20): Shape => {
  const s = new Shape();
  s.graphics.beginFill(0);
  s.graphics.drawRect(0, 0, width, height);
  s.__internal._dirty = Dirty.NONE;
  return s;
};
const matrixOf = (o: DisplayObject): number[] => {
  const { a, b, c, d, tx, ty } = o.transform._matrix;
  return [a, b, c, d, tx, ty].map((v) => Math.round(v * 1000) / 1000 + 0);
};
/** Runs `change` and returns the `Dirty` flags that it sets. */
const marks = (o: DisplayObject, change: () => void): number => {
  o.__internal._dirty = Dirty.NONE;
  change();
  return o.__internal._dirty;
};

test('positions are truncated to twentieths of a pixel; NaN and infinity become 0', () => {
  const s = shape();
  const cases: [number, number][] = [
    [0.123, 0.1],
    [-0.07, -0.05],
    [Number.NaN, 0],
    [3, 3],
    [Number.NEGATIVE_INFINITY, 0],
    [1e9, -73741824],
    [Number.POSITIVE_INFINITY, 0],
  ];
  for (const [given, kept] of cases) {
    s.x = given;
    s.y = given;
    assert.deepEqual([s.x, s.y], [kept, kept]);
  }
  assert.deepEqual([marks(s, () => (s.x = 5)), marks(s, () => (s.x = 5.04))], [Dirty.MATRIX, 0]);
});

test('scaleX, scaleY and rotation are converted to a matrix; invalid numbers become 0', () => {
  const s = shape();
  for (let degrees = -180; degrees <= 180; degrees += 0.7) {
    s.rotation = degrees;
    const { a, b, c, d } = s.transform.matrix!;
    const angle = (degrees * Math.PI) / 180;
    const off = Math.max(Math.abs(a - Math.cos(angle)), Math.abs(b - Math.sin(angle)));
    assert.ok(off < 1e-15 && c === -b && d === a, `${degrees}: ${off}`);
  }
  s.rotation = 540;
  assert.equal(s.rotation, 180);
  s.rotation = 900;
  assert.deepEqual([s.rotation, matrixOf(s)], [540, [-1, 0, 0, -1, 0, 0]]);
  s.rotation = 90;
  s.scaleX = 2;
  s.scaleY = 3;
  assert.deepEqual(matrixOf(s), [0, 2, -3, 0, 0, 0]);
  for (const bad of [Number.NEGATIVE_INFINITY, Number.NaN, Number.POSITIVE_INFINITY]) {
    s.rotation = bad;
    s.scaleX = bad;
    assert.deepEqual([s.rotation, s.scaleX, matrixOf(s)], [0, 0, [0, 0, 0, 3, 0, 0]]);
  }
  assert.equal(
    marks(s, () => (s.scaleY = 3)),
    0,
  );
  s.transform.matrix = new Matrix(1, 0, 1, 2);
  s.scaleX = 5;
  assert.deepEqual(matrixOf(s), [5, 0, 1, 2, 0, 0], 'scaleX keeps the skew of the matrix');
});

test('assigning the transform of another object copies its matrix and colours', () => {
  const [a, b] = [shape(), shape()];
  Object.assign(a, { x: 5, scaleX: 3, alpha: 0.5 });
  assert.notEqual(
    marks(b, () => (b.transform = a.transform)),
    0,
  );
  a.x = 9;
  assert.deepEqual([b.x, b.scaleX, b.alpha, a.x], [5, 3, 0.5, 9]);
  assert.throws(() => (b.transform = null!), { errorID: 2007 });
});

test('width and height scale the object, and a mirrored object stays mirrored', () => {
  const s = shape();
  s.width = 100;
  assert.deepEqual([s.scaleX, s.scaleY, s.width, s.height], [2, 1, 100, 20]);
  for (const ignored of [-5, Number.NaN, Number.POSITIVE_INFINITY]) s.width = ignored;
  assert.equal(s.scaleX, 2);
  s.scaleX = -1;
  s.height = 40;
  s.width = 25;
  assert.deepEqual([s.scaleX, s.scaleY], [-0.5, 2]);
  s.rotation = 90;
  s.width = 80;
  assert.deepEqual(
    matrixOf(s).slice(0, 4),
    [0, -4, -0.5, 0],
    'width sets scaleX even if the object is rotated by 90 degrees',
  );
  const empty = new Shape();
  assert.equal(
    marks(empty, () => (empty.width = 100)),
    0,
  );
  const line = shape(50, 0);
  line.graphics.lineStyle();
  line.width = 100;
  assert.equal(line.scaleY, 1);

  const placed = shape();
  placed.transform.__place(new Matrix(1, 0, 0, -1));
  assert.equal(placed.scaleY, 1, 'scaleY stays positive if a timeline has mirrored the object');
  placed.scaleY = 2;
  assert.deepEqual([placed.scaleY, matrixOf(placed)], [2, [1, 0, 0, -2, 0, 0]]);
  placed.height = 60;
  assert.deepEqual(matrixOf(placed), [1, 0, 0, -3, 0, 0]);
});

test('alpha, visible, blendMode and other settings mark the object as changed only if their value changes', () => {
  const s = shape();
  const after = (change: () => void) => [marks(s, change), s.__internal.__isDrawn()];
  assert.deepEqual(
    after(() => (s.alpha = 0.005)),
    [Dirty.COLOR, false],
  );
  assert.deepEqual(
    after(() => (s.alpha = 0.004)),
    [Dirty.COLOR, false],
  );
  assert.deepEqual(
    after(() => (s.alpha = 1)),
    [Dirty.COLOR, true],
  );
  assert.deepEqual(
    after(() => (s.visible = false)),
    [Dirty.COLOR, false],
  );
  assert.deepEqual(
    after(() => (s.visible = false)),
    [0, false],
  );
  assert.throws(() => (s.blendMode = 'dodge'), { errorID: 2008 });
  assert.equal(
    marks(s, () => (s.blendMode = 'normal')),
    0,
  );
  s.blendMode = 'multiply';
  assert.deepEqual([s.blendMode, s.__internal.__needsCache()], ['multiply', true]);
  s.blendShader = new Shader();
  assert.equal(s.blendMode, 'shader');
  s.blendMode = 'add';
  assert.equal(s.__internal.__blendShader, null);
  s.blendMode = 'layer';
  assert.equal(s.__internal.__needsCache(), false);
  s.scrollRect = new Rectangle(1, 2, 3, 4);
  assert.equal(
    marks(s, () => (s.scrollRect = new Rectangle(1, 2, 3, 4))),
    0,
  );
  assert.deepEqual([s.__internal.__needsCache(), String(s.scrollRect)], [true, '(x=1, y=2, w=3, h=4)']);
  assert.equal(
    marks(s, () => (s.scale9Grid = null)),
    0,
  );
  s.transform.colorTransform = new ColorTransform(1, 1, 1, 0.5);
  assert.equal(s.alpha, 0.5);
});

test('filters are copied when they are set, and setting equal ones again changes nothing', () => {
  const s = shape();
  s.filters = [new ColorMatrixFilter()];
  assert.deepEqual([s.filters.length, s.__internal.__needsCache()], [1, false]);
  const glow = new GradientGlowFilter();
  const marksOf = (...filters: BitmapFilter[]) => marks(s, () => (s.filters = filters));
  assert.notEqual(marksOf(new BlurFilter(4.2), glow), 0);
  assert.ok(s.__internal.__needsCache());
  assert.equal(marksOf(new BlurFilter(4.4), new GradientGlowFilter()), 0);
  assert.notEqual(
    marksOf(new BlurFilter(), new GradientBevelFilter()),
    0,
    'a filter of another class is a change, even with equal settings',
  );
  const [blur] = s.filters as [BlurFilter];
  blur.blurX = 9;
  assert.notEqual(marksOf(blur, glow), 0, 'setting a copy again after changing it is a change');
  assert.throws(() => (s.filters = [blur, null!]), { errorID: 2005, message: /^Parameter 1 is/ });
  assert.equal(s.filters.length, 2);
  s.filters = null;
  assert.deepEqual([s.filters, s.__internal.__needsCache()], [[], false]);
});

test('a mask masks only the last object that it was assigned to', () => {
  const [a, b, mask] = [shape(), shape(), shape()];
  a.mask = mask;
  b.mask = mask;
  assert.deepEqual([a.mask, b.mask, mask.__internal.__isDrawn()], [null, mask, false]);
  mask.mask = null;
  assert.deepEqual([b.mask, mask.__internal.__isDrawn(), b.__internal.__needsCache()], [null, true, false]);
  a.mask = b;
  a.mask = a;
  assert.deepEqual([a.mask, b.__internal.__isDrawn()], [null, true], "an object can't be its own mask");
});

test('an object without a name gets a generated one; the names of objects in timelines are read-only', () => {
  const [a, b] = [shape(), shape()];
  const first = Number(a.name?.slice('instance'.length));
  assert.deepEqual([b.name, a.name], [`instance${first + 1}`, `instance${first}`]);
  a.name = '';
  assert.equal(a.name, `instance${first + 2}`);
  assert.throws(() => (a.name = null), { errorID: 2007 });
  a.__internal.__placement = new Placement(null);
  assert.throws(() => (a.name = 'x'), { errorID: 2078 });
});

test("running an object's constructor again resets its own fields, but keeps its position and parent", () => {
  class Coin extends Sprite {
    value = 5;
  }
  const coin = new Coin();
  coin.x = 30;
  stage.addChild(coin);
  coin.value = 9;
  const { __internal } = coin;
  construct(coin);
  assert.deepEqual([coin.value, coin.x, coin.parent, coin.__internal], [5, 30, stage, __internal]);
});

test('an event visits the ancestors from the stage down, then its target, then the ancestors up to the stage', () => {
  const parent = new Sprite();
  const child = new Sprite();
  stage.addChild(parent);
  parent.addChild(child);
  let log: string[] = [];
  const all = { stage, parent, child } as Record<string, DisplayObject>;
  let stopAt = '';
  for (const [name, object] of Object.entries(all))
    for (const isCapture of [true, false])
      object.addEventListener(
        'go',
        (e: Event) => {
          const step = `${name} ${e.eventPhase}`;
          log.push(step);
          assert.equal(e.target, child);
          if (step === stopAt) e.stopPropagation();
          if (`${step}!` === stopAt) throw new Error('on purpose');
        },
        isCapture,
      );
  const send = (stop = '', bubbles = true) => {
    log = [];
    stopAt = stop;
    return [child.dispatchEvent(new Event('go', bubbles)), ...log];
  };
  const down = ['stage 1', 'parent 1', 'child 2'];
  assert.deepEqual(send(), [true, ...down, 'parent 3', 'stage 3']);
  assert.deepEqual(send('', false), [true, ...down]);
  assert.deepEqual(send('stage 1'), [true, 'stage 1']);
  assert.deepEqual(send('child 2'), [true, ...down]);
  const { reportError } = hooks;
  hooks.reportError = () => true;
  assert.deepEqual(send('child 2!'), [false, ...down]);
  hooks.reportError = reportError;
  const event = new Event('go', true);
  stopAt = 'parent 1';
  assert.equal(child.__dispatch(event), false);
  assert.ok(child.willTrigger('go') && !child.willTrigger('gone'));

  const moved = new Sprite();
  child.addEventListener('up', () => moved.addChild(child));
  moved.addEventListener('up', () => log.push('the new parent'));
  parent.addEventListener('up', () => log.push('the old parent'));
  log = [];
  child.dispatchEvent(new Event('up', true));
  assert.deepEqual(log, ['the new parent']);
});

test('an object with "enterFrame" listeners is in the broadcast list once, until its last listener is removed', () => {
  const list = DisplayObject.sBroadcastEvents.get('enterFrame') ?? [];
  const before = list.length;
  const [a, b] = [shape(), shape()];
  const nothing = () => {};
  a.addEventListener('enterFrame', nothing);
  a.addEventListener('enterFrame', () => {}, false, 99);
  b.addEventListener('enterFrame', nothing, false, 5);
  assert.deepEqual(
    list.slice(-2 - before).map((record) => record.getListener()),
    [b, a],
  );
  a.removeEventListener('enterFrame', nothing);
  assert.equal(list.length, before + 2);
  a.removeEventListeners = () => assert.fail('the engine must not call this method, because games override it');
  a.__internal.__stopAllMovieClips(true, -1);
  b.removeEventListener('enterFrame', nothing);
  assert.equal(list.length, before);
  assert.throws(() => a.addEventListener('enterFrame', null!), { errorID: 2007 });
  assert.equal(list.length, before);
});

test('the broadcast list is searched without dereferencing weak references, and drops collected objects', async (t) => {
  const list = DisplayObject.sBroadcastEvents.get('enterFrame') ?? [];
  const before = list.length;
  const nothing = () => {};
  const deref = t.mock.method(WeakRef.prototype, 'deref');
  const joinAndLeave = () => {
    const objects = Array.from({ length: 100 }, shape);
    for (const o of objects) o.addEventListener('enterFrame', nothing);
    for (const o of objects.slice(50)) o.removeEventListener('enterFrame', nothing);
  };
  joinAndLeave();
  assert.deepEqual([list.length, deref.mock.callCount()], [before + 50, 0]);
  for (let i = 0; i < 50 && list.length > before; i++) {
    await new Promise((ok) => setTimeout(ok, 2));
    gc?.();
  }
  assert.ok(list.length <= before);
});

test('points and bounds are converted between the coordinates of objects, stage and canvas', () => {
  stage.transform.__place(new Matrix(2, 0, 0, 2, 10)); // a stage pixel is two canvas pixels wide
  stage.__transform__invert.__place(new Matrix(0.5, 0, 0, 0.5, -5));
  stage.__setDirty(Dirty.MATRIX);
  const outer = new Sprite();
  const inner = new Sprite();
  const s = shape();
  stage.addChild(outer);
  outer.addChild(inner);
  inner.addChild(s);
  s.x = 7;
  assert.equal(String(s.localToGlobal(new Point(1, 1))), '(x=8, y=1)');
  outer.transform.matrix = new Matrix(0, 1, -1, 0, 100, 0);
  assert.equal(
    String(s.localToGlobal(new Point(1, 1))),
    '(x=99, y=8)',
    'a new matrix of an ancestor takes effect at once',
  );
  assert.equal(String(s.globalToLocal(new Point(99, 8))), '(x=1, y=1)');
  assert.equal(String(s.transform.concatenatedMatrix?.transformPoint(new Point(1, 1))), '(x=208, y=16)');
  stage.__stageMouse.__setTo(99, 8);
  assert.deepEqual([s.mouseX, s.mouseY], [1, 1]);
  assert.equal(String(s.getBounds(outer)), '(x=7, y=0, w=50, h=20)');
  assert.equal(String(s.getBounds(null)), String(s.getBounds(s)));
  assert.equal(String(outer.getBounds(stage)), '(x=80, y=7, w=20, h=50)');

  inner.scrollRect = new Rectangle(5, 0, 20, 10);
  assert.equal(
    String(s.localToGlobal(new Point(1, 1))),
    '(x=99, y=3)',
    'the scroll rectangle of the parent moves the object',
  );
  assert.deepEqual(
    [inner.__internal.__getWorldTransform(), inner.__internal.__getRenderTransform()].map((m) => m.ty),
    [0, -10],
    'only the render transform includes the scroll offset',
  );
  assert.equal(String(inner.getBounds(null)), '(x=0, y=0, w=20, h=10)');
  assert.equal(
    String(inner.getBounds(stage)),
    '(x=90, y=0, w=10, h=20)',
    'the bounds of a scrolled object are its visible area',
  );
  inner.scrollRect = null;
  assert.equal(String(s.localToGlobal(new Point(1, 1))), '(x=99, y=8)');
  for (const way of ['localToGlobal', 'globalToLocal'] as const) assert.throws(() => s[way](null!), { errorID: 2007 });
  stage.removeChild(outer);
  assert.equal(
    String(s.localToGlobal(new Point(1, 1))),
    '(x=99, y=8)',
    'removing the object from the stage does not change its coordinates',
  );
  assert.equal(String(s.globalToLocal(new Point(99, 8))), '(x=1, y=1)');
  assert.ok(outer.hitTestPoint(99, 8));
});

test('a symbol and its ancestors count as unchanged until game code changes its content', () => {
  const child = shape();
  const symbol = new Sprite();
  const above = new Sprite();
  above.addChild(symbol);
  symbol.addChild(child);
  const unchanged = () => [above, symbol, child].map((o) => Number(o.__internal.__staticContent)).join('');
  const change = (change: () => void) => {
    for (const o of [above, symbol, child]) o.__internal.__staticContent = true;
    change();
    return unchanged();
  };
  assert.equal(
    change(() => drawObject(stage.context, child, null)),
    '111',
  );
  assert.equal(
    change(() => (symbol.scale9Grid = null)),
    '111',
    'setting null again is no change',
  );
  assert.equal(
    change(() => (child.x += 1)),
    '001',
  );
  assert.equal(
    change(() => child.graphics.lineTo(99, 99)),
    '000',
  );
  assert.equal(
    change(() => (symbol.scaleX = 2)),
    '011',
  );
  change(() => {});
  assert.equal(symbol.width, 198);
  child.__internal._graphics = shape(500).graphics;
  assert.equal(symbol.width, 198, 'the width of an unchanged symbol is cached');
  change(() => (child.y = 3));
  assert.equal(symbol.width, 1000);
});
