/*
 * Plays scenes on one small canvas and asserts that a picture built up over many frames, with
 * whatever the renderer reuses, equals the same scene drawn from scratch. The reference comes from
 * marking the whole tree as changed and drawing one more frame on the same canvas, so no stored
 * pictures are needed. Scenes come either from seeded random changes or from short scripted
 * sequences. Other tests count draw or update calls, since a renderer that reused nothing would
 * also pass the picture comparison. All of them share the stage and the drawing context, so a test
 * that replaces a method of the context has to keep its effect in mind for the next one.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Screen } from '../../../../tools/testing/screen';
import { Bitmap } from '../../display/Bitmap';
import { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { Shape } from '../../display/Shape';
import { Sprite } from '../../display/Sprite';
import { GlowFilter } from '../../filters/GlowFilter';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { TextField } from '../../text/TextField';
import { TextFormat } from '../../text/TextFormat';
import dejaVu from '../codec/fixtures/DejaVu.ttf';
import { startCodec } from '../codec/startCodec';
import { DrawnBranches } from '../renderer/DrawnBranches';
import { WebGLContext2D } from '../renderer/WebGLContext2D';
import { GlyphView } from '../text/glyphDrawing';
import { addFont } from '../text/loadFonts';
import { Random } from '../utils/Random';
import { Dirty } from './changes';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

const SIZE = 128;
const screen = new Screen(SIZE);
const stage = screen.stage as unknown as Sprite;
// Only the stage is emptied between tests. The canvas size and whatever the renderer has kept
// carry over, so a test that needs a settled state has to draw some frames first.
beforeEach(() => stage.removeChildren());

/**
 * Lists the object itself first, then its children depth first. It follows `_children` only, so a
 * mask whose parent isn't below the stage is not reached.
 */
const withDescendants = (o: DisplayObjectInternal): DisplayObjectInternal[] =>
  o instanceof DisplayObjectContainerInternal ? [o, ...o._children.flatMap(withDescendants)] : [o];
/** Marks everything as changed. Film symbols still count as their film defines them. */
const changeAll = () => {
  const all = withDescendants(screen.stage.__internal);
  // The symbols have to be collected before the loop below, because marking an object as changed
  // clears `__staticContent`, on ancestors too. Afterwards nobody could tell which objects had it.
  const symbols = all.filter((o) => o.__staticContent);
  for (const o of all) {
    // An object leaves its content cache before it is marked, so that the next frame has to draw
    // it from its own parts.
    o._contentCache?.leave(o);
    o.__setDirty(Dirty.MATRIX | Dirty.COLOR | Dirty.CONTENT);
  }
  // Without this, film clips would count as altered from here on, and the rest of a scene would
  // run without content caches.
  for (const o of symbols) o.__staticContent = true;
};
/** The largest accepted difference of a color channel. Smoothed pictures vary with their place in the atlas. */
const TOLERANCE = 1;
/** The same for scenes with filters, because each filter rounds the colors once more. */
const FILTER_TOLERANCE = 2;
/** Draws frames until nothing changes any more, and compares the canvas with the same scene drawn anew. */
const checkRest = (when: string, tolerance = TOLERANCE) => {
  for (let i = 0; i < 3; i++) screen.draw();
  checkPicture(when, tolerance);
};
const checkPicture = (when: string, tolerance = TOLERANCE) => {
  // The canvas has to be read before the redraw below replaces its pixels.
  const kept = screen.read();
  const { ctx } = screen;
  // A group with a blend mode counts as visible until it moves, even if its children have left the canvas. So a frame may
  // use the back buffer without need. Its edges aren't smoothed then, so the second frame must use it, too.
  const hadBackBuffer = ctx.__frameTarget !== null;
  // An own property hides the method of the prototype for one frame. The frame uses the back
  // buffer if it needs it or if the frame before had one, so both pictures have the same edge
  // smoothing.
  ctx.enter = (isNeeded) => WebGLContext2D.prototype.enter.call(ctx, isNeeded || hadBackBuffer);
  changeAll();
  screen.draw();
  // Removing the own property brings the method of the prototype back into effect for later
  // frames.
  Reflect.deleteProperty(ctx, 'enter');
  const anew = screen.read();
  // Finds the first channel that differs by more than the tolerance, or gives -1 if the pictures
  // match.
  const at = anew.findIndex((v, i) => Math.abs(v - kept[i]!) > tolerance);
  // Turns a channel index into a pixel, with four channels each. Index 1030 belongs to pixel 257,
  // which is x = 1, y = 2 on a canvas 128 pixels wide.
  const [x, y] = [(at >> 2) % SIZE, Math.floor((at >> 2) / SIZE)];
  assert.equal(at, -1, `${when}: ${kept[at]} in place of ${anew[at]} at ${x}, ${y}`);
};

const BLEND_MODES = ['normal', 'layer', 'multiply', 'add', 'subtract', 'invert', 'alpha', 'erase', 'overlay'];

/**
 * Keeps the first implementation, so that repeated calls of `allowSimilarLetters` wrap this one
 * and not each other's wrappers.
 */
const { of } = GlyphView;
/** `isAllowed`: whether texts are drawn with similar letters, not the exact ones, in frames that turn or scale them. */
const allowSimilarLetters = (isAllowed: boolean) => {
  // With `isAllowed` false, each request looks like one from a frame without turning or scaling.
  // The replacement stays in force after the scene or test ends, until the next call.
  GlyphView.of = (font, size, matrix, isChanging, ...others) =>
    of(font, size, matrix, isAllowed && isChanging, ...others);
};

/**
 * Options of a random scene. Missing ones take the defaults in `playScene`: no scrolling, 128
 * pixels wide, 5 changes between comparisons, no changing looks and no film clips.
 */
interface Play {
  /** True if the whole scene moves in each frame. */
  readonly scrolls?: boolean;
  /** The width of the scene in pixels. The canvas shows its middle. */
  readonly width?: number;
  /** The number of changes between two comparisons. */
  readonly changes?: number;
  /** True if filters, colours, blend modes and groups change, too. */
  readonly looks?: boolean;
  /** True if the scene also contains clips of film symbols, which have content caches until their parts change. */
  readonly films?: boolean;
}
/** Changes a scene at random, and regularly compares the canvas with the same scene drawn anew. */
const playScene = (seed: number, steps: number, play: Play = {}) => {
  const { scrolls = false, width = SIZE, changes: count = 5, looks = false, films = false } = play;
  // `beforeEach` runs once per test, but one test plays several scenes, so each scene clears the
  // stage itself.
  stage.removeChildren();
  allowSimilarLetters(!scrolls); // a scrolling scene is compared in the frame of its last change
  const world = new Sprite();
  stage.addChild(world);
  const scroll = () => {
    // Jumps to one of seven places, from -96 to 96 in steps of 32, so objects enter and leave the
    // canvas at both sides. In contrast, y drifts by one pixel per frame.
    world.x = ((below(7) - 3) * SIZE) / 4;
    world.y += 2 * below(2) - 1; // never 0, so that the scene counts as moving
    screen.draw();
  };
  // All choices come from this one seeded sequence, so a seed replays the same scene. One more or
  // one less random call anywhere shifts all later choices, and the fixed seeds below would then
  // play different scenes.
  Random.seed(seed);
  const below = Random.value;
  const shape = () => {
    const s = new Shape();
    s.graphics.beginFill(below(0xffffff));
    if (below(2)) s.graphics.drawRect(0, 0, 5 + below(20), 5 + below(20));
    else s.graphics.drawCircle(8, 8, 4 + below(8));
    return s;
  };
  // `world` is the first group, so objects can lie directly in it. It isn't in `objects`, so the
  // random changes don't hide, move or detach the root of the scene.
  const groups: Sprite[] = [world];
  const objects: DisplayObject[] = [];
  // Spreads places evenly around the canvas. For a width of 512 the values run from -192 to 319,
  // with the canvas at 0 to 127 in the middle; for the default width they run from 0 to 127.
  const anywhere = () => below(width) - (width - SIZE) / 2;
  // Puts an object at a random place into a random group, and makes it a candidate for later
  // changes.
  const place = (o: DisplayObject) => {
    o.x = anywhere();
    o.y = anywhere();
    objects.push(o);
    groups[below(groups.length)]!.addChild(o);
    return o;
  };
  // A sprite gets its parent before it joins `groups` itself, so it can't be chosen as its own
  // parent. Later sprites may land in earlier ones, which gives trees of varying depth.
  for (let i = 0; i < 12; i++) groups.push(place(new Sprite()) as Sprite);
  // Three pictures shared by all bitmaps, so that one changed picture affects many objects at
  // once. Each is half transparent with an opaque corner block. The alpha is added and not
  // combined with `|`, which would give a negative number in JavaScript.
  const pictures = [3, 8, 20].map((size) => {
    const picture = new BitmapData(size, size + 1, true, 0x80000000 + below(0xffffff));
    picture.fillRect(new Rectangle(1, 1, size / 2, size / 2), 0xff000000 + below(0xffffff));
    return picture;
  });
  const write = (field: TextField) => {
    // Cuts off up to seven letters from the front: 5 leaves 'AV', and 7 leaves an empty text,
    // which is thereby covered, too.
    field.text = 'Towi AV'.slice(below(8));
    field.textColor = below(0xffffff);
    // Where a slanted line leaves a bitmap, the GPU's rounding depends on the size of that bitmap. This size may differ
    // for filters, because a bitmap holds only the part of its object near the canvas.
    field.border = below(4) === 0 && !looks;
  };
  const text = () => {
    const field = new TextField();
    field.defaultTextFormat = new TextFormat(null, 8 + below(20));
    write(field);
    return field;
  };
  const bitmap = () => new Bitmap(pictures[below(pictures.length)], 'auto', below(2) > 0);
  for (let i = 0; i < 40; i++) place(shape());
  for (let i = 0; i < 40; i++) place(bitmap());
  for (let i = 0; i < 20; i++) place(text());
  // Sprites with a single bitmap inside. The bitmap isn't in `objects`, so random changes reach it
  // only through its clip or its picture.
  const clips = Array.from({ length: 10 }, () => {
    const clip = new Sprite();
    clip.addChild(bitmap());
    return place(clip);
  });
  // three clips for each of three symbols; `__staticContent` is set last, because building the clips resets it
  for (let i = 0; films && i < 9; i++) {
    const clip = new Sprite();
    for (let j = 0; j < 12; j++) {
      const [group, part] = [new Sprite(), new Shape()];
      part.graphics.beginFill(0x123456 * (j + 1));
      // Lays the twelve parts out in four columns and three rows: part 6 is at x = 12, y = 4. The
      // height depends only on `i % 3`, so clips of one symbol have equal content, as sharing a
      // cache requires.
      part.graphics.drawRect(6 * (j % 4), 4 * (j >> 2), 5, 2 + (i % 3));
      group.addChild(part);
      clip.addChild(group);
      // Makes the parts themselves subject to random changes, so that a clip can come to differ
      // from the others of its symbol.
      objects.push(part);
      group.__internal.__staticContent = part.__internal.__staticContent = true;
    }
    // Clips with equal ids count as instances of one symbol, here `i % 3`.
    Object.assign(clip.__internal, { __swfUID: 1, __swfTagUID: i % 3, __staticContent: true });
    place(clip);
  }
  // May return the object that is just being changed, or one that is off the stage at the moment.
  const other = () => objects[below(objects.length)]!;
  // One entry is picked per frame. Entries that ignore their argument change many objects at once,
  // or add new ones. Entries for a certain class do nothing for other objects, but a frame is
  // still drawn.
  const changes: ((o: DisplayObject) => void)[] = [
    (o) => (o.x = anywhere()),
    (o) => (o.x = 9999),
    () => {
      for (const o of objects) if (o instanceof Bitmap) o.x += below(5);
    },
    () => {
      for (const o of clips) Object.assign(o, { x: o.x + below(5), rotation: 90 * below(4) });
    },
    (o) => o instanceof Sprite || Object.assign(o, { rotation: below(360) }),
    (o) => (o.visible = !o.visible),
    (o) => (o.alpha = below(3) / 2),
    (o) => o.parent?.setChildIndex(o, below(9)),
    (o) => o.parent?.removeChild(o),
    (o) => {
      const target = groups[below(groups.length)]!;
      // Only detached objects are put back. A sprite can't go into itself or into one of its own
      // descendants, because that would make the tree a cycle.
      if (!o.parent && !(o instanceof Sprite && o.contains(target))) target.addChild(o);
    },
    (o) => o instanceof Shape && o.graphics.drawRect(below(30), 0, 5, 5),
    () => place(shape()),
    () => place(bitmap()),
    () => place(text()),
    (o) => o instanceof TextField && write(o),
    () => {
      for (const o of objects) if (o instanceof TextField) write(o);
    },
    (o) => (o.scaleX = o instanceof Sprite ? below(3) : below(4) / 2),
    (o) => o instanceof Bitmap && Object.assign(o, { bitmapData: pictures[below(pictures.length)] }),
    () => pictures[below(pictures.length)]?.fillRect(new Rectangle(0, 0, 2, 2), 0xff000000 + below(0xffffff)),
    () => {
      // Undoes hiding, fading and blending for all objects, because these changes would otherwise
      // add up and leave less and less to compare.
      for (const o of objects) Object.assign(o, { visible: true, alpha: 1, blendMode: 'normal' });
    },
    (o) => (o.mask = below(2) ? other() : null),
    (o) => (o.scrollRect = below(2) ? new Rectangle(below(9), below(9), 20, 20) : null),
    (o) => (o.blendMode = ['normal', 'layer', 'erase'][below(3)]!),
    () => {
      const scale = [0.5, 1, 2][below(3)];
      // The bitmap is thrown away. What matters is that drawing a group elsewhere, at half, equal
      // or double scale, leaves the canvas and what is kept for it as they were.
      new BitmapData(SIZE, SIZE, true, 0).draw(groups[below(groups.length)]!, new Matrix(scale, 0, 0, scale));
    },
  ];
  // Skips index 0, so that `world` keeps its own look: with 13 groups the index runs from 1 to 12.
  const group = () => groups[1 + below(groups.length - 1)]!;
  const changeLook: ((o: DisplayObject) => void)[] = [
    (o) => (o.blendMode = BLEND_MODES[below(BLEND_MODES.length)]!),
    (o) => (o.filters = below(2) ? [new GlowFilter(below(0xffffff), 1, 2 + below(6), 2 + below(6))] : []),
    (o) => (o.cacheAsBitmap = below(2) > 0),
    (o) => (o.transform.colorTransform = new ColorTransform(below(3) / 2, 1, below(3) / 2, 1, 0, 60 * below(2))),
    (o) => (o.visible = !o.visible),
    (o) => (o.mask = below(2) ? other() : null),
    (o) => (o.scrollRect = below(2) ? new Rectangle(below(9), below(9), 40, 40) : null),
    // Only whole pixels, because bitmap caches don't change when their object moves by a fraction of a pixel.
    (o) => Object.assign(o, { rotation: 90 * below(4), scaleX: 1 + below(2), scaleY: 1 + below(3) }),
    (o) => o instanceof Sprite && o.graphics.drawRect(below(30), 0, below(40), 5),
    (o) => {
      const target = group();
      // Unlike the similar change above, this also moves objects that still have a parent, from
      // one group to another.
      if (!(o instanceof Sprite && o.contains(target))) target.addChild(o);
    },
  ];
  // Each look is added twice, once for a random object and once for a random group. The group is
  // chosen when the change runs, not here.
  if (looks) for (const change of changeLook) changes.push(change, () => change(group()));
  if (scrolls) scroll();
  for (let step = 0; step < steps; step++) {
    for (let i = 0; i < count; i++) {
      // Each change gets a frame of its own, so that a wrong reuse isn't covered up by the next
      // change.
      changes[below(changes.length)]?.(other());
      if (scrolls) scroll();
      else screen.draw();
    }
    // Seed and options are enough to replay a failing scene, and the step tells how far to play
    // it.
    const when = `seed ${seed}, step ${step}, ${JSON.stringify(play)}`;
    const tolerance = looks ? FILTER_TOLERANCE : TOLERANCE;
    // A scrolling scene must not come to rest before the comparison, so it is compared right in
    // its last frame instead of after three still ones.
    if (!scrolls) checkRest(when, tolerance);
    else {
      world.__internal.__moved(); // so that the scene still counts as moving and keeps its smoothing
      checkPicture(when, tolerance);
    }
  }
};

test('after random changes, reused quads look like newly drawn ones', async () => {
  await startCodec();
  addFont('device|regular::Segoe UI', dejaVu);
  let [repeated, shifted] = [0, 0];
  const { branches } = screen.ctx;
  const { repeat, shift } = DrawnBranches.prototype;
  // Counts only the calls that report success. The result is passed on unchanged, so the renderer
  // works as without the counter.
  branches.repeat = (first, last) => {
    const done = repeat.call(branches, first, last);
    if (done) repeated++;
    return done;
  };
  branches.shift = (...args) => {
    const done = shift.apply(branches, args);
    if (done) shifted++;
    return done;
  };
  playScene(7, 60);
  playScene(44, 40);
  playScene(48, 13);
  playScene(20, 40, { scrolls: true });
  playScene(3, 40, { looks: true });
  playScene(5, 20, { films: true });
  // The comparisons would also pass if each frame were drawn anew. These minimum numbers prove
  // that both kinds of reuse took place in the scenes.
  assert.ok(repeated > 200 && shifted > 200, `${repeated} repeats, ${shifted} shifts`);
});

/**
 * Without the variable this is NaN, which is falsy like 0, so the long test isn't even registered.
 * A value of 5 plays 5 seeds with each of the 8 option sets, 40 scenes in all.
 */
const moreScenes = Number(process.env.SCENES);
if (moreScenes)
  test(`the same holds for ${moreScenes} new scenes of each kind`, () => {
    const plays: Play[] = [
      {},
      { scrolls: true },
      { looks: true },
      { scrolls: true, looks: true },
      { films: true },
      { scrolls: true, width: 4 * SIZE },
      { changes: 1 },
      { changes: 15 },
    ];
    // Gives other seeds in each run. The seed is part of the failure message, so a scene can be
    // repeated with a fixed number afterwards.
    const first = Date.now() % 1e9;
    for (let i = 0; i < moreScenes; i++) for (const play of plays) playScene(first + i, 30, play);
  });

// Each case builds a scene and ends with its decisive step not yet drawn to the canvas. The loop
// at the end then draws it and compares. The name of a case serves as the failure message.
test('after certain changes of caches, masks and bitmaps, the canvas looks as if drawn anew', () => {
  const box = (color: number, x: number) => {
    const bitmap = new Bitmap(new BitmapData(20, 20, false, color));
    bitmap.x = x;
    return bitmap;
  };
  /** A disc that isn't at whole pixels. */
  const disc = () => {
    const shape = new Shape();
    shape.graphics.beginFill(0xff0000);
    shape.graphics.drawCircle(10, 10, 9);
    shape.x = shape.y = 0.4;
    return shape;
  };
  // Four frames without a change let the scene settle, so that the next change meets a picture
  // that is being reused.
  const draw = () => {
    for (let i = 0; i < 4; i++) screen.draw();
  };
  const cases: Record<string, () => void> = {
    'a bitmap becomes the mask of an object above it': () => {
      const [mask, masked, container] = [box(0xff0000, 10), box(0x00ff00, 60), new Sprite()];
      stage.addChild(container);
      container.addChild(mask);
      stage.addChild(masked);
      draw();
      // The mask covers 10 to 30 and the green box 60 to 80, so neither may stay visible, although
      // the mask was drawn as a normal bitmap before.
      masked.mask = mask;
    },
    'a cached container moves, while a mask outside of it clips its child': () => {
      const [mask, masked, container] = [box(0xff0000, 10), box(0x00ff00, 0), new Sprite()];
      stage.addChild(mask);
      stage.addChild(container);
      container.addChild(masked);
      masked.mask = mask;
      container.scrollRect = new Rectangle(0, 0, 50, 50);
      draw();
      // The child now covers 5 to 25, but the mask stays at 10 to 30, so 10 to 25 is visible.
      // Merely shifting the former picture of 10 to 20 would give 15 to 25.
      container.x = 5;
    },
    'a rotated bitmap is cached before it is in the atlas': () => {
      const turned = box(0xff0000, 50);
      turned.bitmapData?.setPixel(1, 1, 0xffffff);
      turned.smoothing = true;
      turned.rotation = 30;
      turned.scrollRect = new Rectangle(5, 5, 20, 20);
      stage.addChild(turned);
    },
    'a cached object changes while it is hidden': () => {
      const hidden = box(0xff0000, 50);
      hidden.scrollRect = new Rectangle(0, 0, 10, 10);
      stage.addChild(hidden);
      draw();
      hidden.visible = false;
      draw();
      // The cache made for a width of 10 is outdated now, but no frame shows the object. It must
      // not come back when the object reappears with a width of 18.
      hidden.scrollRect = new Rectangle(0, 0, 18, 18);
      draw();
      hidden.visible = true;
    },
    'a container with a hidden child loses its cache': () => {
      const [hidden, container] = [box(0x00ff00, 30), new Sprite()];
      container.addChild(box(0xff0000, 0));
      container.addChild(hidden);
      stage.addChild(container);
      // `addChild` returns the added box, so the alpha applies to the box and not to the stage.
      for (const x of [60, 80]) stage.addChild(box(0x0000ff, x)).alpha = 0.5;
      draw();
      hidden.visible = false;
      draw();
      // Setting the scroll rectangle and removing it again makes the container gain and lose its
      // cache, while the green box has to stay hidden.
      container.scrollRect = new Rectangle(0, 0, 50, 50);
      draw();
      container.scrollRect = null;
    },
    'a child appears outside the canvas, and then its cached container moves it into view': () => {
      const [part, container] = [box(0xff0000, SIZE + 10), new Sprite()];
      container.addChild(box(0x00ff00, 0));
      container.addChild(part);
      container.scrollRect = new Rectangle(0, 0, 2 * SIZE, 50);
      stage.addChild(container);
      part.visible = false;
      draw();
      part.visible = true;
      draw();
      // Takes the part from x = 138 to x = 10. It appeared when it lay outside the canvas but
      // inside the scroll rectangle, which is 256 wide.
      container.x = -SIZE;
    },
    'a shape deep inside a cached container stops moving': () => {
      const [part, clip, container] = [disc(), new Sprite(), new Sprite()];
      stage.addChild(container);
      container.addChild(clip);
      clip.addChild(part);
      container.scrollRect = new Rectangle(0, 0, 60, 60);
      // Draws the disc at 0.4, 4.4 and so on up to 16.4. The last step to 20.4 is drawn by
      // `checkRest`, where the disc then stays put.
      for (; part.x < 20; part.x += 4) screen.draw();
    },
    'the content of a layer moves into view and stops': () => {
      const [clip, layer, container] = [new Sprite(), new Sprite(), new Sprite()];
      stage.addChild(container);
      container.addChild(layer);
      layer.addChild(clip);
      clip.addChild(disc());
      layer.blendMode = 'layer';
      for (container.x = -40; container.x < 20; container.x += 4) screen.draw();
    },
    'a mask changes while the masked object is hidden': () => {
      const [mask, masked] = [box(0xff0000, 50), box(0x00ff00, 50)];
      stage.addChild(masked);
      stage.addChild(mask);
      masked.mask = mask;
      draw();
      masked.visible = false;
      draw();
      // Halves the mask to 50 to 60 while nothing shows it, so the box must return with half its
      // width.
      mask.scaleX = 0.5;
      draw();
      masked.visible = true;
    },
    'a text with a scroll rectangle moves': () => {
      const text = new TextField();
      text.text = 'Towi';
      stage.addChild(text);
      draw();
      text.scrollRect = new Rectangle(2, 2, 20, 20);
      draw();
      text.x = 300;
      draw();
      text.x = 3;
    },
    'a clip leaves a half transparent container': () => {
      const [clip, container] = [new Sprite(), new Sprite()];
      clip.addChild(box(0xff0000, 50));
      container.addChild(clip);
      container.alpha = 0.5;
      stage.addChild(container);
      draw();
      stage.addChild(clip);
    },
    'a text just below the canvas gets a glow filter': () => {
      const text = new TextField();
      text.text = 'Towi';
      text.y = SIZE - 2;
      stage.addChild(text);
      draw();
      text.filters = [new GlowFilter()];
    },
    'a text that is a mask becomes empty': () => {
      const [mask, masked] = [new TextField(), box(0x00ff00, 5)];
      mask.text = 'Towi';
      stage.addChild(masked);
      // The mask hangs in a sprite that isn't on the stage, so only the masked box leads to it.
      new Sprite().addChild(mask);
      masked.mask = mask;
      draw();
      mask.text = '';
    },
    'a drawing in a clip loses a mask that hid all of it': () => {
      const [clip, mask] = [new Sprite(), box(0, 100)];
      clip.graphics.beginFill(0xff0000);
      clip.graphics.drawRect(10, 0, 20, 20);
      for (const o of [clip, mask]) stage.addChild(o);
      draw();
      clip.mask = mask;
      draw();
      clip.mask = null;
    },
    'a mask that hid all of a clip moves over it': () => {
      const [clip, mask] = [new Sprite(), box(0, 100)];
      clip.addChild(box(0xff0000, 10));
      for (const o of [clip, mask]) stage.addChild(o);
      clip.mask = mask;
      draw();
      // The mask moves from 100 to 15 and now covers 15 to 35, so the red box at 10 to 30 has to
      // appear from 15 to 30.
      mask.x = 15;
    },
    'a clip loses a mask that hid all of it': () => {
      const [clip, mask] = [new Sprite(), box(0, 100)];
      clip.addChild(box(0xff0000, 10));
      for (const o of [clip, box(0x00ff00, 50), mask]) stage.addChild(o);
      draw();
      clip.mask = mask;
      // Only one frame here, so the mask is removed before the scene has settled with it.
      screen.draw();
      clip.mask = null;
    },
    'a picture changes, and another object that shows it is drawn into a bitmap': () => {
      const shown = box(0xff0000, 50);
      stage.addChild(shown);
      draw();
      shown.bitmapData?.fillRect(new Rectangle(0, 0, 9, 9), 0xff00ff00);
      // Another bitmap uses the changed picture first. The one on the stage must still notice the
      // change in its next frame.
      new BitmapData(SIZE, SIZE).draw(new Bitmap(shown.bitmapData));
    },
    'the bitmap fill of a cached drawing changes while the drawing is off the stage': () => {
      const [fill, drawing] = [new BitmapData(20, 20, false, 0xff0000), new Shape()];
      drawing.graphics.beginBitmapFill(fill);
      drawing.graphics.drawRect(0, 0, 20, 20);
      drawing.scrollRect = new Rectangle(0, 0, 15, 15);
      stage.addChild(drawing);
      draw();
      stage.removeChild(drawing);
      fill.fillRect(new Rectangle(0, 0, 9, 9), 0xff00ff00);
      // Frames pass while the drawing is away, so its cache has to be found outdated on its
      // return, not at the moment of the change.
      draw();
      stage.addChild(drawing);
    },
    'a cached shape that has turned is drawn into a bitmap at another scale': () => {
      const turned = disc();
      turned.scrollRect = new Rectangle(0, 0, 15, 15);
      stage.addChild(turned);
      draw();
      turned.rotation = 30;
      draw();
      new BitmapData(SIZE, SIZE).draw(turned, new Matrix(2, 0, 0, 2));
    },
    'the mask of a mask changes': () => {
      const [outer, mask, masked] = [box(0, 50), box(0, 50), box(0x00ff00, 50)];
      for (const o of [outer, mask, masked]) stage.addChild(o);
      mask.mask = outer;
      masked.mask = mask;
      draw();
      // The change passes through two masks: `outer` shrinks to 50 to 60, so `mask` does as well,
      // and with it the visible part of the green box.
      outer.scaleX = 0.5;
    },
    'a shape in the mask of a mask stops moving': () => {
      const [part, outer, mask, masked] = [disc(), new Sprite(), box(0, 0), box(0x00ff00, 0)];
      outer.addChild(part);
      for (const o of [outer, mask, masked]) stage.addChild(o);
      mask.mask = outer;
      masked.mask = mask;
      for (; part.x < 20; part.x += 4) screen.draw();
    },
    'a child of a mask becomes the mask of another object': () => {
      const [part, mask, masked, other] = [box(0, 50), new Sprite(), box(0x00ff00, 50), box(0xff0000, 0)];
      mask.addChild(part);
      for (const o of [masked, mask, other]) stage.addChild(o);
      masked.mask = mask;
      draw();
      other.mask = part;
    },
    'a scaled container with a scroll rectangle moves, and ends exactly between two pixels': () => {
      const [world, container] = [new Sprite(), new Sprite()];
      stage.addChild(world);
      world.addChild(container);
      container.addChild(box(0xff0000, 0));
      container.scrollRect = new Rectangle(0, 0, 9, 9);
      world.scaleX = 0.9;
      container.x = 36;
      draw();
      // The left edge comes to 0.9 * 36 - 32 = 0.4, and the right edge to 0.4 + 0.9 * 9 = 8.5. A
      // tiny rounding difference there decides which pixel the edge belongs to.
      world.x = -32;
    },
    'a part of a film clip is hidden, after the clip was drawn from the content cache of another one': () => {
      const container = new Sprite();
      container.scrollRect = new Rectangle(0, 0, 99, 99);
      stage.addChild(container);
      // Takes the first part of the second clip, the one at y = 0. The clip at y = 50 is made and
      // drawn first, so its content exists when the second one appears.
      const [, hidden] = [50, 0].map((y) => {
        const clip = new Sprite();
        const parts = Array.from({ length: 12 }, (_, i) => {
          const [group, part] = [new Sprite(), new Shape()];
          part.graphics.beginFill(0xff0000);
          part.graphics.drawRect(9 * i, 0, 5, 5);
          group.addChild(part);
          clip.addChild(group);
          group.__internal.__staticContent = part.__internal.__staticContent = true;
          return part;
        });
        Object.assign(clip.__internal, { __swfUID: 1, __swfTagUID: 9, __staticContent: true });
        clip.y = y;
        container.addChild(clip);
        screen.draw();
        return parts[0];
      });
      // Only the clip at y = 0 may lose its first square. The other one shares the symbol, but has
      // to keep all of its parts.
      if (hidden) hidden.visible = false;
    },
    'a child of a mask is hidden': () => {
      const [part, mask, masked] = [box(0, 50), new Sprite(), box(0x00ff00, 50)];
      mask.addChild(part);
      stage.addChild(masked);
      stage.addChild(mask);
      masked.mask = mask;
      draw();
      part.visible = false;
    },
  };
  for (const [name, change] of Object.entries(cases)) {
    // The canvas isn't renewed between the cases, so each also starts with what the renderer kept
    // from the one before.
    stage.removeChildren();
    change();
    checkRest(name);
  }
});

test('quads are reused for objects that move, turn or fade, and for neighbours of appearing objects', () => {
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawCircle(10, 10, 10);
  const picture = new Bitmap(new BitmapData(8, 8, false, 0x00ff00));
  const neighbour = new Bitmap(new BitmapData(8, 8, false, 0x0000ff));
  const part = new Bitmap(neighbour.bitmapData);
  const [clip, other] = [new Sprite(), new Sprite()];
  clip.addChild(shape);
  clip.addChild(picture);
  other.addChild(part);
  for (const o of [clip, other, neighbour]) stage.addChild(o);
  other.y = neighbour.y = 100;
  neighbour.x = 50;
  const changes: Record<string, (i: number) => void> = {
    moves: (i) => Object.assign(clip, { x: 3 * i }),
    turns: (i) => Object.assign(shape, { rotation: 5 * i, x: 30 }),
    fades: (i) => Object.assign(picture, { alpha: 1 - i / 20 }),
    'comes and goes': (i) => Object.assign(part, { visible: i % 2 === 0 }),
  };
  const drawn: string[] = [];
  for (const [name, change] of Object.entries(changes)) {
    for (let i = 0; i < 6; i++) screen.draw();
    for (let i = 1; i < 10; i++) {
      change(i);
      // The first four changes give the renderer time to adapt and aren't counted. Of the frames 5
      // to 9, `part` is visible in 6 and 8, hence the two expected draws.
      if (i > 4)
        screen.ctx.drawImage = (...image) => {
          drawn.push(name);
          return WebGLContext2D.prototype.drawImage.apply(screen.ctx, image);
        };
      screen.draw();
    }
    // Stops the recording, so that the frames before the next kind of change aren't counted under
    // this name.
    Reflect.deleteProperty(screen.ctx, 'drawImage');
  }
  // only `part` itself is drawn, each time it appears again
  assert.deepEqual(drawn, ['comes and goes', 'comes and goes']);
  checkRest('afterwards');
});

test('a moving line thinner than a pixel looks as if drawn anew, also with a blend mode that reads the canvas', () => {
  const rule = new Shape();
  rule.graphics.beginFill(0xff0000);
  rule.graphics.drawRect(0, 0, 50, 0.5);
  stage.addChild(rule);
  const shade = new Shape();
  shade.graphics.beginFill(0xff);
  shade.graphics.drawRect(100, 100, 10, 10);
  // The shape doesn't touch the line, but its blend mode brings the whole frame into the back
  // buffer, where edges are smoothed differently.
  shade.blendMode = 'multiply';
  stage.addChild(shade);
  // At 2.3 the line lies within one pixel row, from 2.3 to 2.8. At 2.6 it reaches from 2.6 to 3.1
  // and touches two rows.
  for (const y of [2, 2.3, 2.6, 2.9]) {
    checkRest(`before ${y}`);
    rule.y = y;
    screen.draw();
    checkPicture(`at ${y}`);
  }
});

test('a frame is drawn into a back buffer only while it shows a blend mode that reads the pixels below', () => {
  const [group, shade] = [new Sprite(), new Bitmap(new BitmapData(9, 9, false, 0x808080))];
  // Ways to end the need for a back buffer. Each takes true to end it and false to undo that, so
  // they can be combined in any order.
  const ends: ((isOver: boolean) => void)[] = [
    (isOver) => (shade.blendMode = isOver ? 'normal' : 'multiply'),
    (isOver) => (shade.visible = !isOver),
    (isOver) => (isOver ? group.removeChild(shade) : group.addChild(shade)),
    (isOver) => (shade.x = isOver ? 9999 : 0),
    (isOver) => (group.x = isOver ? 9999 : 0),
    (isOver) => (group.scrollRect = isOver ? new Rectangle(0, 0, 5, 5) : null), // the group gets a bitmap of its own
  ];
  stage.addChild(group);
  group.addChild(new Bitmap(shade.bitmapData));
  group.addChild(shade);
  const draw = () => {
    for (let i = 0; i < 3; i++) screen.draw();
    return screen.ctx.__frameTarget !== null;
  };
  assert.equal(draw(), false);
  for (const change of ends) {
    // Undoes all of them first, so that the one change below is the only reason for the back
    // buffer to go.
    for (const end of ends) end(false);
    assert.equal(draw(), true, `before ${change}`);
    change(true);
    assert.equal(draw(), false, `after ${change}`);
  }
});

test("on a phone, a glow drawn into a bitmap has its nominal width, and the glow on the canvas doesn't change", () => {
  const ratio = Object.getOwnPropertyDescriptor(globalThis, 'devicePixelRatio')!;
  // The property has to stay configurable, because `finally` defines it once more to restore the
  // former ratio for later tests.
  Object.defineProperty(globalThis, 'devicePixelRatio', { configurable: true, value: 3 });
  const holder = new Sprite();
  const box = new Shape();
  box.graphics.beginFill(0xff);
  box.graphics.drawRect(0, 0, 20, 20);
  box.filters = [new GlowFilter(0xff0000, 1, 8, 8, 4)];
  box.x = box.y = 50;
  holder.addChild(box);
  stage.addChild(holder);
  screen.draw();
  const shown = screen.read();
  const sideIn = (scale: number) => {
    const b = new BitmapData(300, 300, true, 0);
    b.draw(holder, new Matrix(scale, 0, 0, scale));
    // Measures the width of the area whose alpha isn't 0, which is the box with its glow.
    return b.getColorBoundsRect(0xff000000, 0, false).width;
  };
  try {
    // A blur of 8 reaches 4 pixels to each side. At scale 3 both the box and its glow are three
    // times as large, 84 instead of 28, regardless of the pixel ratio.
    assert.deepEqual([sideIn(1), sideIn(3)], [4 + 20 + 4, 12 + 60 + 12]);
    screen.draw();
    assert.deepEqual(screen.read(), shown);
  } finally {
    Object.defineProperty(globalThis, 'devicePixelRatio', ratio);
  }
});

test('in a scrolling container, neither unchanged objects nor bitmaps that only move are updated one by one', () => {
  const layer = new Sprite();
  stage.addChild(layer);
  const bitmaps = Array.from({ length: 10 }, (_, i) => {
    const shape = new Shape();
    shape.graphics.beginFill(0x0000ff);
    shape.graphics.drawCircle(6, 6, 6);
    shape.x = 12 * i;
    const clip = new Sprite();
    clip.addChild(shape);
    layer.addChild(clip);
    return layer.addChild(new Bitmap(new BitmapData(8, 8, false, 0xff0000), 'auto', i % 2 > 0));
  });
  /** The number of objects that were updated one by one, for each frame. */
  const updates: number[] = [];
  const { branches } = screen.ctx;
  for (let frame = 0; frame < 12; frame++) {
    layer.x = 1.5 * frame;
    // Half of the bitmaps also move on their own, while the clips and the other bitmaps only
    // follow the layer.
    for (const [i, bitmap] of bitmaps.slice(0, 5).entries()) bitmap.y = 3 * frame + 5 * i;
    let count = 0;
    branches.move = (...picture) => {
      count++;
      return DrawnBranches.prototype.move.apply(branches, picture);
    };
    screen.draw();
    updates.push(count);
  }
  Reflect.deleteProperty(branches, 'move');
  // Proves that the counter sees updates in an early frame. Otherwise the zeros below could also
  // mean that it isn't called at all.
  assert.ok(updates[2]);
  assert.deepEqual(updates.slice(-4), [0, 0, 0, 0]);
  checkRest('afterwards');
});

test('an object far outside the canvas is visible once its container scrolls it into view', () => {
  const world = stage.addChild(new Sprite()) as Sprite;
  const group = world.addChild(new Sprite()) as Sprite;
  group.x = 1000;
  const box = group.addChild(new Shape()) as Shape;
  box.graphics.beginFill(0xff0000);
  box.graphics.drawRect(0, 0, 20, 20);
  const scrollTo = (x: number) => {
    while (world.x > x) {
      world.x -= 10;
      screen.draw();
    }
  };
  // Reads the green channel in the top row. It is 255 on the empty canvas and 0 on the red box.
  const greenAt = (x: number) => screen.read()[4 * x + 1];
  // The box is at 150 now, still to the right of the canvas. At -880 it covers 120 to 140, and so
  // pixel 125.
  scrollTo(-850);
  assert.equal(greenAt(127), 255);
  scrollTo(-880);
  assert.equal(greenAt(125), 0);
});

test('an object outside the canvas is visible once it moves into view', () => {
  const world = stage.addChild(new Sprite()) as Sprite;
  const walker = world.addChild(new Sprite()) as Sprite;
  for (const y of [0, 10]) {
    const limb = walker.addChild(new Shape()) as Shape;
    limb.graphics.beginFill(0xff0000);
    limb.graphics.drawRect(0, 0, 20, 10);
    limb.y = y;
  }
  // The last frame is drawn at 100, where the walker covers 100 to 120 and thus pixel 110.
  for (walker.x = 400; walker.x >= 100; walker.x -= 25) screen.draw();
  assert.deepEqual([...screen.read().slice(4 * 110, 4 * 110 + 3)], [255, 0, 0]);
});

test("a container's own drawing is visible even if it comes into view later than the child", () => {
  const world = stage.addChild(new Sprite()) as Sprite;
  const clip = world.addChild(new Sprite()) as Sprite;
  clip.graphics.beginFill(0xff0000);
  clip.graphics.drawCircle(-20, 20, 10);
  clip.addChild(new Bitmap(new BitmapData(8, 8, false, 0x00ff00)));
  // The disc reaches from -30 to -10 in the clip. At 1 and 2 only the child is on the canvas; at
  // 40 the disc is there, too, from 10 to 30.
  for (const x of [1, 2, 40]) {
    world.x = x;
    checkRest(`at ${x}`);
  }
});

test('a clip that appears outside the canvas is visible once its formerly empty group moves into view', () => {
  const picture = new BitmapData(9, 9, false, 0xff0000);
  const world = stage.addChild(new Sprite()) as Sprite;
  world.addChild(new Bitmap(picture));
  const group = world.addChild(new Sprite()) as Sprite;
  const clip = group.addChild(new Sprite()) as Sprite;
  clip.addChild(new Bitmap(picture));
  Object.assign(clip, { x: 70, y: 90, visible: false });
  for (const x of [0, 20, 40, 300]) {
    world.x = x;
    screen.draw();
  }
  clip.visible = true;
  // The clip lies 70 to the right of `world`, so it is at 160 and 130, both outside, and enters
  // the canvas only in the last frame, at 100.
  for (const x of [90, 60, 30]) {
    world.x = x;
    screen.draw();
  }
  checkPicture('while it scrolls');
});

test('a canvas that grows shows objects that lay outside, also if they were hidden at that moment', () => {
  for (const isHidden of [false, true]) {
    stage.removeChildren();
    const world = stage.addChild(new Sprite()) as Sprite;
    const box = world.addChild(new Shape()) as Shape;
    box.x = 100;
    box.graphics.beginFill(0xff0000);
    box.graphics.drawCircle(10, 0, 10);
    // The canvas is 32 pixels wide for the first six frames, so the disc at about 100 lies
    // outside. The last frame widens it to 128, which later tests rely on.
    for (const x of [1, 1, 2, 2, 3, 3, 4]) {
      const grows = x === 4;
      screen.ctx.configureBackBuffer(grows ? SIZE : SIZE / 4, SIZE);
      // The scene is hidden only in the frame in which the canvas grows, and only in the second
      // round.
      Object.assign(world, { x, visible: !grows || !isHidden });
      screen.draw();
    }
    world.visible = true;
    screen.draw();
    assert.deepEqual([...screen.read().slice(4 * 110, 4 * 110 + 3)], [255, 0, 0], `hidden: ${isHidden}`);
  }
});

test('the glow of an object just outside the canvas reaches into it', () => {
  const [group, part] = [new Sprite(), new Bitmap(new BitmapData(20, 20, false, 0x00ff00))];
  group.addChild(part);
  group.x = SIZE + 1;
  stage.addChild(group);
  for (let i = 0; i < 4; i++) screen.draw();
  group.filters = [new GlowFilter()];
  screen.draw();
  // The green channel of the pixel at the right edge in row 10, beside the box that starts at 129.
  // The empty canvas has 255 there, and the red glow lowers it.
  const green = screen.read()[4 * (10 * SIZE + SIZE - 1) + 1]!;
  assert.ok(green < 200, `${green}`);
  group.x = 0;
  screen.draw();
  part.x = SIZE + 1;
  checkRest('after a part of the group left the canvas');
});

test('an object outside the canvas that is no longer a mask comes into view with its own color', () => {
  const world = stage.addChild(new Sprite()) as Sprite;
  const masked = world.addChild(new Bitmap(new BitmapData(20, 20, false, 0xff0000))) as Bitmap;
  const mask = world.addChild(new Shape()) as Shape;
  mask.graphics.beginFill(0x00ff00);
  mask.graphics.drawRect(0, 0, 10, 10);
  masked.mask = mask;
  for (let i = 0; i < 4; i++) screen.draw();
  // The former mask moves to 138 and stops being a mask in the same frame, so it becomes an
  // ordinary object when it is outside the canvas.
  mask.x = SIZE + 10;
  masked.mask = null;
  for (; world.x > -100; world.x -= 20) screen.draw();
  checkRest('afterwards');
});

test('a bitmap that becomes a mask outside the canvas stays invisible when it comes into view', () => {
  const picture = new BitmapData(9, 9, false, 0xff0000);
  const world = stage.addChild(new Sprite()) as Sprite;
  const [mask, masked] = [SIZE + 9, 0].map((x) => {
    const bitmap = world.addChild(new Bitmap(picture)) as Bitmap;
    bitmap.x = x;
    return bitmap;
  }) as [Bitmap, Bitmap];
  for (; world.x < 3; world.x++) screen.draw();
  // The mask is at 137 in `world` and the other bitmap at 0 to 9. They don't overlap, so nothing
  // may be visible from now on, not even the mask when it scrolls in.
  masked.mask = mask;
  for (; world.x > -40; world.x -= 10) screen.draw();
  checkPicture('while it scrolls');
});

test('a text keeps its place on the canvas after its container was drawn into a bitmap', () => {
  const world = stage.addChild(new Sprite()) as Sprite;
  const group = world.addChild(new Sprite()) as Sprite;
  const text = group.addChild(new TextField()) as TextField;
  text.text = 'Towi';
  group.addChild(new Bitmap(new BitmapData(8, 8))).x = 9999;
  group.x = 3 * SIZE;
  // Both offsets cancel out, so the text is at 0 on the canvas. Drawing `world` into a bitmap
  // ignores its own position, which puts the text at 384 there. This place must not remain for the
  // canvas.
  world.x = -group.x;
  for (let i = 0; i < 4; i++) screen.draw();
  new BitmapData(SIZE, SIZE, true, 0).draw(world);
  checkRest('afterwards');
});

test('a bitmap shows a moving text with exact letters, and drawing it leaves the next frame as sharp as before', () => {
  allowSimilarLetters(true);
  const write = () => {
    const field = new TextField();
    field.defaultTextFormat = new TextFormat(null, 17);
    field.text = 'Towi AV';
    return field;
  };
  const inBitmap = (field: TextField) => {
    const picture = new BitmapData(SIZE, SIZE, true, 0);
    picture.draw(field, new Matrix(1.3, 0, 0, 1.3));
    return picture;
  };
  const move = (field: TextField, frame: number) => Object.assign(field, { x: 5 * frame });
  const grow = (field: TextField, frame: number) => Object.assign(field, { scaleX: 1 + frame / 9, scaleY: 1.2 });
  /** Returns the last of several frames in which the field changes. `draws`: also draws it into a bitmap before. */
  const play = (change: typeof move, draws: boolean) => {
    stage.removeChildren();
    const field = stage.addChild(write()) as TextField;
    for (let frame = 1; frame < 6; frame++) {
      // Compares with a new text that was never on the stage. `draw` ignores the position and
      // scale of the field itself, so both bitmaps have to be equal, for which `compare` returns
      // 0.
      if (draws) assert.equal(inBitmap(field).compare(inBitmap(write())), 0, `frame ${frame}`);
      change(field, frame);
      screen.draw();
    }
    return screen.read();
  };
  // Demands equal pixels without any tolerance, because both plays draw the same frames and differ
  // only in the bitmaps drawn in between.
  for (const change of [move, grow]) assert.deepEqual(play(change, true), play(change, false), change.name);
});
