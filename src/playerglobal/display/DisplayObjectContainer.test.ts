/*
 * Checks how display objects join, leave and change places in containers, and which events,
 * parents, stages and masks they have along the way. The tests build small trees of named sprites,
 * make one change and compare the result with the expected log, child order or error number.
 * Before each test a new fake stage replaces the shared one. The log is shared too, and a helper
 * empties it before a change. Several tests change the tree again from inside a listener, while
 * the outer change is still running.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import type { Event } from '../events/Event';
import { maskByLayer, setMaskingLayer } from '../native/display/masks';
import { setParent, setStage } from '../native/display/tree';
import type { DisplayObject } from './DisplayObject';
import type { DisplayObjectContainer } from './DisplayObjectContainer';
import { Sprite } from './Sprite';

const EVENT_TYPES = ['added', 'removed', 'addedToStage', 'removedFromStage'];
let stage: FakeStage;
let log: string[] = [];
beforeEach(() => {
  stage = FakeStage.start();
  stage.name = 'stage';
});
/**
 * Adds the children in the order given, so the first one ends up at index 0, the back of the
 * container.
 */
const named = (name: string, ...children: DisplayObject[]): Sprite => {
  const sprite = new Sprite();
  sprite.name = name;
  for (const child of children) sprite.addChild(child);
  return sprite;
};
/**
 * Joins the children's names from index 0 upwards. With one-letter names the string shows the
 * order directly: "dabc" means that d is at index 0.
 */
const names = (container: DisplayObjectContainer): string =>
  Array.from({ length: container.numChildren }, (_, i) => container.getChildAt(i)?.name).join('');
/**
 * Logs the events of the object: its name, the event's type, then the object's parent, and whether it is on the stage.
 */
const listen = (object: DisplayObject): void => {
  for (const type of EVENT_TYPES)
    object.addEventListener(type, (e: Event) => {
      // Reads parent and stage while the event is being dispatched, so the log holds the state
      // that a listener sees, not the state after the change.
      const { name, parent, stage } = e.target as DisplayObject;
      // Marks events that reach a listener on an ancestor. "child added at a" means that the event
      // bubbled from child up to a.
      const at = e.currentTarget === e.target ? '' : ` at ${(e.currentTarget as DisplayObject).name}`;
      log.push(`${name} ${e.type}${at}: ${parent?.name ?? '-'} ${stage ? 'on' : 'off'}`);
    });
};
/**
 * Returns whatever array `log` holds after the change. A change may therefore assign a new array
 * halfway to drop the events of its own preparation.
 */
const eventsDuring = (change: () => unknown): string[] => {
  log = [];
  change();
  return log;
};

test('objects that are added, moved or removed dispatch events with their parent and stage at that time', () => {
  const child = named('child', named('grandchild'));
  const [a, b, off] = [named('a'), named('b'), named('off')];
  stage.addChild(a);
  stage.addChild(b);
  // `off` gets no listener, so the expected lists have no "at off" lines, although the child is
  // added there twice.
  for (const o of [child, child.getChildAt(0)!, a, b]) listen(o);

  // The cases run in order on one tree, and each starts where the previous one ended. Adding the
  // child again to its present parent `b` expects no events.
  const cases: [() => unknown, string[]][] = [
    [() => off.addChild(child), ['child added: off off']],
    [
      () => a.addChild(child),
      [
        'child removed: off off',
        'child added: a on',
        'child added at a: a on',
        'child addedToStage: a on',
        'grandchild addedToStage: child on',
      ],
    ],
    [
      () => b.addChild(child),
      ['child removed: a on', 'child removed at a: a on', 'child added: b on', 'child added at b: b on'],
    ],
    [() => b.addChildAt(child, 0), []],
    [
      () => b.removeChild(child),
      [
        'child removed: b on',
        'child removed at b: b on',
        'child removedFromStage: b on',
        'grandchild removedFromStage: child on',
      ],
    ],
    [
      () => {
        // The previous case left the child without a parent, so it is first put back on the stage
        // and the log is emptied. In the move to `off`, "added" still sees the stage, and
        // "removedFromStage" already sees the new parent.
        a.addChild(child);
        log = [];
        off.addChild(child);
      },
      [
        'child removed: a on',
        'child removed at a: a on',
        'child added: off on',
        'child removedFromStage: off on',
        'grandchild removedFromStage: child on',
      ],
    ],
  ];
  for (const [change, expected] of cases) assert.deepEqual(eventsDuring(change), expected, String(change));
  assert.deepEqual([child.parent, child.stage, child.getChildAt(0)?.stage], [off, null, null]);
});

test('children are added, moved, swapped and removed by index; most invalid indexes are clamped or ignored', () => {
  const [a, b, c] = ['a', 'b', 'c'].map((name) => named(name)) as [Sprite, Sprite, Sprite];
  const list = named('list', a, b, c);
  // Each case continues with the order that the previous one left. The end index of
  // `removeChildren` is inclusive: from "aceb", the range 1 to 2 takes out c and e and leaves
  // "ab".
  const cases: [() => unknown, string][] = [
    [() => list.addChildAt(named('d'), -5), 'dabc'],
    [() => list.addChildAt(named('e'), 99), 'dabce'],
    [() => list.addChild(a), 'dbcea'],
    [() => list.setChildIndex(a, 1), 'dabce'],
    [() => list.setChildIndex(a, 99), 'dbcea'],
    [() => list.setChildIndex(named('x'), 0), 'dbcea'],
    [() => list.swapChildren(a, b), 'daceb'],
    [() => list.swapChildrenAt(0, 9), 'daceb'],
    [() => list.removeChild(named('x')), 'daceb'],
    [() => list.removeChildAt(-1), 'daceb'],
    [() => list.removeChildAt(0), 'aceb'],
    [() => list.removeChildren(1, 2), 'ab'],
    [() => list.removeChildren(5), 'ab'],
    [() => list.removeChildren(0, 2), ''],
    [() => list.removeChildren(), ''],
    [() => list.removeChildren(-1), ''],
  ];
  for (const [change, expected] of cases) {
    change();
    assert.equal(names(list), expected, String(change));
  }
  list.addChild(a);
  list.addChild(b);
  assert.deepEqual([list.getChildIndex(b), list.getChildIndex(c), list.getChildAt(7)], [1, -1, null]);
  assert.deepEqual([list.getChildByName('b'), list.getChildByName('z')], [b, null]);
  assert.ok(list.contains(list) && list.contains(a) && !list.contains(c));
  // The list holds two children here. An end index of 2 was accepted for two children above, but 3
  // is refused, as are a reversed range and a negative start.
  for (const range of [
    [1, 0],
    [-1, 1],
    [0, 3],
  ])
    assert.throws(() => list.removeChildren(...range), { errorID: 2006 });
  assert.throws(() => list.addChild(null!), { errorID: 2007, message: 'Parameter child must be non-null.' });
  assert.throws(() => list.swapChildren(a, null!), { message: 'Parameter child2 must be non-null.' });
});

test("an object can't be added to itself or to one of its descendants", () => {
  const inner = named('inner');
  const outer = named('outer', named('middle', inner));
  assert.throws(() => inner.addChild(outer), { errorID: 2150 });
  assert.throws(() => outer.addChild(outer), { errorID: 2024 });
  // A refused call must leave the tree as it was: `outer` still has only `middle`, and `inner` is
  // still empty.
  assert.deepEqual([inner.numChildren, outer.numChildren, outer.parent], [0, 1, null]);
});

test('a listener of "removed" can\'t add the old parent to the child that is being removed', () => {
  for (const type of ['removed', 'removedFromStage']) {
    const child = named('child');
    const parent = named('parent', child);
    stage.addChild(parent);
    let refusal: unknown = null;
    child.addEventListener(type, () => {
      try {
        // While these events run, the old parent still counts as an ancestor of the child, so
        // adding it would close a loop. The error is caught here to compare its number after the
        // removal has finished.
        child.addChild(parent);
      } catch (e) {
        refusal = (e as { errorID: number }).errorID;
      }
    });
    parent.removeChild(child);
    assert.deepEqual([refusal, child.numChildren, parent.parent], [2150, 0, stage], type);
  }
  const child = named('child');
  const [from, to] = [named('from', child), named('to')];
  stage.addChild(from);
  // Here the listener's own call succeeds, because `to` is not yet an ancestor. It makes the outer
  // `addChild` impossible, which then throws after the child has already left `from`.
  child.addEventListener('removed', () => child.addChild(to));
  assert.throws(() => to.addChild(child), { errorID: 2150 });
  assert.deepEqual([to.parent, child.parent, from.numChildren], [child, null, 0]);
  assert.deepEqual([to.stage, child.stage], [null, null]);
});

test('listeners of "added" and "removed" may change the tree, and all objects still get the right stage', () => {
  const leaves = named('leaves');
  // Removing itself moves `later` from index 1 to 0 while `group` is still notifying its children.
  // A plain walk by index would skip it.
  leaves.addEventListener('addedToStage', () => leaves.parent?.removeChild(leaves));
  const later = named('later', named('last'));
  const group = named('group', leaves, later);
  stage.addChild(group);
  assert.equal(leaves.stage, null);
  assert.ok(later.stage && later.getChildAt(0)?.stage, 'the next sibling is notified although its index has changed');

  const refused = named('refused');
  // This listener is registered before the logging one, so it runs first. The log therefore shows
  // "removed" before "added", and "added" already sees no parent. No stage events follow.
  refused.addEventListener('added', () => refused.parent?.removeChild(refused));
  assert.deepEqual(
    eventsDuring(() => {
      listen(refused);
      group.addChild(refused);
    }),
    ['refused removed: group on', 'refused added: - off'],
  );
  assert.deepEqual([refused.stage, refused.parent], [null, null]);

  const moves = named('moves');
  const target = named('target');
  stage.addChild(target);
  group.addChild(moves);
  // The outer `removeChild` must not undo the parent that this listener sets. The `contains` check
  // prevents a second move once `moves` is in `target`.
  moves.addEventListener('removed', () => target.contains(moves) || target.addChild(moves));
  group.removeChild(moves);
  assert.ok(moves.parent === target && moves.stage);

  const greedy = named('greedy');
  const second = named('second');
  greedy.addEventListener('addedToStage', () => group.addChildAt(second, 0));
  second.addChild(named('inSecond'));
  group.addChild(greedy);
  assert.ok(second.stage && second.getChildAt(0)?.stage);

  const [first, middle, last] = [named('first'), named('middle'), named('last')];
  const swapped = named('swapped', first, middle, last);
  // The swap happens at index 1 and brings `last` to index 0, which has already been visited. A
  // walk by index alone would visit `first` twice and miss `last`.
  middle.addEventListener('addedToStage', () => swapped.swapChildren(first, last));
  stage.addChild(swapped);
  assert.ok(last.stage, 'a child that was swapped to the index of a notified one is notified, too');

  const [hint, item] = [named('hint'), named('item')];
  const [slot, layer] = [named('slot', item), named('layer', hint)];
  for (const o of [slot, layer]) stage.addChild(o);
  // "removed" bubbles from `item` to `slot`, whose listener empties `layer` during the insertion.
  // An index of 1 computed beforehand would then lie past the end.
  slot.addEventListener('removed', () => layer.removeChild(hint));
  layer.addChild(item);
  assert.equal(names(layer), 'item');
  assert.ok(stage.validate(), 'the next frame is drawn');
});

test('a child that was added silently dispatches its events when the parent notifies it later', () => {
  const child = named('child');
  listen(child);
  assert.deepEqual(
    eventsDuring(() => stage.__addChildAt(child, 0, 'makeSymbol')),
    [],
  );
  assert.ok(child.stage);
  assert.deepEqual(
    eventsDuring(() => {
      setParent(child.__internal, stage);
      setStage(child.__internal, child.stage, false);
      // The repeated call must not dispatch "addedToStage" again, so the expected log has it once.
      setStage(child.__internal, child.stage, false);
    }),
    ['child added: stage on', 'child addedToStage: stage on'],
  );
});

test('removing the focused object from the stage clears the focus', () => {
  const field = named('field');
  const group = named('group', field);
  stage.addChild(group);
  stage.__focus = field;
  // The focused field is not removed itself but leaves the stage inside `group`, so descendants
  // must be covered as well.
  stage.removeChild(group);
  assert.equal(stage.__focus, null);
});

test('a child that is added directly above an object masked by a timeline gets the same mask', () => {
  const [layer, masked, free] = [named('layer'), named('masked'), named('free')];
  const group = named('group', free, layer, masked);
  setMaskingLayer(layer.__internal, true);
  maskByLayer(masked.__internal, layer.__internal);
  const [above, below] = [named('above'), named('below')];
  group.addChild(above);
  group.addChildAt(below, 1);
  // The order is now free, below, layer, masked, above. Only `above` lies directly over a masked
  // object and takes over its mask. The public `mask` still gives null, because it hides masks
  // that are layers.
  assert.deepEqual([above.__internal.__mask, below.__internal.__mask, above.mask], [layer.__internal, null, null]);
  // At index 1 `above` lies directly over `free`, which has no mask, so it loses the layer's mask.
  group.setChildIndex(above, 1);
  assert.equal(above.__internal.__mask, null);
  // A mask set by hand replaces the layer's mask, so `masked` must also disappear from the layer's
  // list of objects.
  masked.mask = free;
  assert.deepEqual([layer.__internal.__masking?.objects, masked.mask], [[], free]);
});
