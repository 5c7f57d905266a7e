/*
 * Checks that children which a timeline removes and later places again come back as the same
 * objects in their starting state. Two clips play one film with eight characters of different
 * kinds. The children of the first clip get a new value, from `chosen` or `another`, for each
 * property that `settable` finds in the class records. That clip then goes to frame 2 and back to
 * frame 1, and `read` turns its children and those of the untouched clip into plain values to
 * compare. The records must be in `classInfo` before `settable` runs.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import records from 'class-records';
import { clip, film, place, remove, square, startFrames } from '../../../../tools/testing/fakes/timelines';
import { classInfo, className, getClassInfo } from '../../../kernel/asc';
import { AccessibilityProperties } from '../../accessibility/accessibility';
import { BitmapData } from '../../display/BitmapData';
import { DisplayObject } from '../../display/DisplayObject';
import { Shader } from '../../display/Shader';
import { SimpleButton } from '../../display/SimpleButton';
import { BlurFilter } from '../../filters/BlurFilter';
import { Rectangle } from '../../geom/Rectangle';
import { SoundTransform } from '../../media/SoundTransform';
import { StyleSheet } from '../../text/StyleSheet';
import { TextFormat } from '../../text/TextFormat';
import { ContextMenu } from '../../ui/ContextMenu';
import { SWFShape } from '../format/swf/data/SWFShape';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { TagDefineButton2 } from '../format/swf/tags/TagDefineButton2';
import { TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import { TagDefineText } from '../format/swf/tags/TagDefineText';
import { TagDefineVideoStream } from '../format/swf/tags/TagDefineVideoStream';
import './FilmBitmap';
import './DynamicText';
import './FilmMorphShape';
import { FilmMovieClip } from './FilmMovieClip';
import './FilmShape';
import './FilmSimpleButton';
import './FilmStaticText';
import './FilmVideo';

type Properties = Record<string, unknown>;

/** Values for the properties to which not every value of their type can be assigned. */
const chosen: Readonly<Properties> = {
  accessibilityImplementation: null,
  accessibilityProperties: new AccessibilityProperties(),
  autoSize: 'center',
  blendMode: 'add',
  contextMenu: Object.create(ContextMenu.prototype),
  filters: [new BlurFilter()],
  pixelSnapping: 'never',
  type: 'input',
};
/** For each type, a function that returns a value other than the present one. */
const another: Readonly<Record<string, (old: unknown) => unknown>> = {
  '*': () => 'x',
  // Depends on the old value, because a fixed `true` would change nothing where the property is
  // already true, and a missing reset would go unnoticed.
  Boolean: (old) => !old,
  Number: () => 7,
  Object: () => ({}),
  String: () => 'x',
  int: () => 7,
  uint: () => 7,
  'flash.display::BitmapData': () => new BitmapData(3, 3),
  'flash.display::DisplayObject': () => new FilmMovieClip(),
  'flash.display::Shader': () => new Shader(),
  'flash.display::Sprite': () => new FilmMovieClip(),
  'flash.geom::Rectangle': () => new Rectangle(1, 2, 3, 4),
  'flash.media::SoundTransform': () => new SoundTransform(0.5),
  'flash.text::StyleSheet': () => new StyleSheet(),
  'flash.text::TextFormat': () => new TextFormat('x', 30),
};

/** Returns the public properties that a program can set, with their types. */
function settable(object: object): Map<string, string> {
  // Filled from the object's own class upwards. The first entry for a name stays, so a derived
  // class takes precedence over its bases.
  const found = new Map<string, string>();
  for (let c: object | null = object.constructor; c && className(c); c = Object.getPrototypeOf(c)) {
    // A class without a record adds nothing and raises no error, so without the records the test
    // would compare empty lists and pass.
    const { v = [], a = [] } = getClassInfo(className(c)!)?.fa?.tr ?? {};
    // An entry without a type counts as `*`, for which `another` has a value.
    for (const { n, t = '*', a: access } of [...v, ...a]) if (access !== 'readonly' && !found.has(n)) found.set(n, t);
  }
  found.delete('name'); // programs can't rename the children of a timeline
  found.delete('transform'); // other properties have the same values
  return found;
}
/**
 * Reads the current value of each settable property. Display objects are replaced by their class
 * names, because the two clips own different objects and a deep comparison would descend into
 * everything these refer to. A null object makes `settable` throw, so a missing child fails the
 * test.
 */
function read(object: DisplayObject | null): Properties {
  const values: Properties = {};
  for (const name of settable(object!).keys()) {
    const value = (object as unknown as Properties)[name];
    values[name] = value instanceof DisplayObject ? className(value) : value;
  }
  return values;
}

test('a child that returns has none of the settings that game code has made', () => {
  for (const [name, record] of Object.entries(records)) classInfo.set(name, record);
  const stage = startFrames();
  const edges = new SWFShape();
  // The ids 1 to 8 follow the order of this list and replace the ids that the definitions had
  // before.
  const definitions = [
    square(0),
    clip(0),
    new TagDefineBitsLossless(),
    new TagDefineButton2(),
    new TagDefineEditText(),
    Object.assign(new TagDefineMorphShape(), { startEdges: edges, endEdges: edges }),
    new TagDefineText(),
    new TagDefineVideoStream(),
  ].map((tag, i) => Object.assign(tag, { characterId: i + 1 }));
  const ids = definitions.map((_, i) => i + 1);
  // Each id is used for both arguments of `place` and again for `remove`, so frame 2 takes away
  // exactly what frame 1 has placed, and the child at index i shows character i + 1.
  const swf = film(definitions, [ids.map((id) => place(id, id)), ids.map(remove)]);
  // Both clips stop before they are added to the stage, so that neither moves on to frame 2 by
  // itself. The second one stays on frame 1 and supplies the expected values.
  const [root, unchanged] = [0, 1].map(() => {
    const playing = new FilmMovieClip();
    playing.constructFromTag(swf);
    playing.stop();
    stage.addChild(playing);
    return playing;
  }) as [FilmMovieClip, FilmMovieClip];
  // Taken before the clip leaves frame 1, so that the identity of the children can be checked
  // after they return.
  const children = ids.map((_, i) => root.getChildAt(i)!);
  for (const child of children) {
    const properties = child as unknown as Properties;
    for (const [name, type] of settable(child)) {
      // A property of a type without a test value fails here instead of being skipped, so new
      // kinds of properties can't escape the test. A value in `chosen` goes by name and takes
      // precedence over the one for the type.
      assert.ok(name in chosen || type in another, `the test has no value for ${name}`);
      properties[name] = name in chosen ? chosen[name] : another[type]?.(properties[name]);
    }
  }
  // These two flags belong to the internal object, which `settable` doesn't reach. `renewObject`
  // keeps that object and resets it through `__renew`, so they need a check of their own.
  const button = children.find((child) => child instanceof SimpleButton)!;
  button.__internal.__ignoreEvent = button.__internal.__scrolls = true;
  root.gotoAndStop(2);
  root.gotoAndStop(1);
  for (const [i, child] of children.entries()) {
    // Without this check, a newly created child would pass the comparison below, although nothing
    // had been reset.
    assert.equal(root.getChildAt(i), child);
    assert.deepEqual(read(child), read(unchanged.getChildAt(i)), className(child.constructor)!);
  }
  assert.deepEqual([button.__internal.__ignoreEvent, button.__internal.__scrolls], [false, false]);
});
