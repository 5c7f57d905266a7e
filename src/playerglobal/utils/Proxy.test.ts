/*
 * Tests how property access on a proxy object is split between declared members and the
 * overridable methods. `Bag` keeps undeclared properties in a map, so ordinary reads, writes,
 * `in`, deletion and loops all end up there. A plain `ASProxy` shows which error each method
 * throws if it isn't overridden.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define, In, is, of } from '../../kernel/asc';
import type { QName } from '../xml/QName';
import { Dictionary } from './Dictionary';
import { IDataInput } from './IDataInput';
import { ASProxy } from './Proxy';

class Bag extends ASProxy {
  declare items: Map<string, unknown>;
  constructor() {
    super();
    // `items` must count as declared. Otherwise this assignment would call `setProperty`, which
    // reads `items` itself and would never reach the map.
    this.items = new Map();
  }
  override getProperty(name: QName): unknown {
    if (name._isAttribute) return `attribute ${name}`;
    if (!this.items.has(name.localName)) throw new Error(`There is no ${name}`);
    return this.items.get(name.localName);
  }
  override setProperty(name: QName, value: unknown): void {
    assert.equal(name.uri, '');
    this.items.set(name.localName, value);
  }
  override hasProperty(name: string): boolean {
    return this.items.has(name);
  }
  override deleteProperty(name: string): boolean {
    return this.items.delete(name);
  }
  override nextNameIndex(index: number): number {
    // Indexes start at 1 because 0 ends the loop. Two items give 1, 2 and then 0.
    return index < this.items.size ? index + 1 : 0;
  }
  override nextName(index: number): string {
    return [...this.items.keys()][index - 1]!;
  }
  override nextValue(index: number): unknown {
    return this.items.get(this.nextName(index));
  }
  size(): number {
    return this.items.size;
  }
  static {
    define(this, 'test.proxy::Bag', { defaults: { items: undefined } });
  }
}

test('a subclass handles access to properties that it does not declare', () => {
  const bag = new Bag() as Bag & Record<string, unknown>;
  bag.apple = 1;
  bag.pear = 2;
  assert.deepEqual([bag.apple, bag['@id'], bag.size()], [1, 'attribute id', 2]);
  // `size` is found without `hasProperty`, as the class declares it.
  assert.ok('apple' in bag && !('plum' in bag) && 'size' in bag);
  assert.deepEqual(
    [In(bag), of(bag)],
    [
      ['apple', 'pear'],
      [1, 2],
    ],
  );
  assert.ok(Reflect.deleteProperty(bag, 'apple') && !('apple' in bag));
  // Declared members can't be deleted. `Reflect.deleteProperty` reports this as false, where the
  // `delete` operator would throw in strict mode.
  assert.ok(!Reflect.deleteProperty(bag, 'size') && bag.size() === 1);
  const { size } = bag;
  assert.equal(size(), 1);
  const weak = new Dictionary(true);
  // Using the bag as a key must not read an undeclared property, since `getProperty` throws for
  // unknown names.
  weak.__set(bag, 'a key like others');
  assert.ok(weak.__has(bag));
});

test('methods that a subclass does not override throw their errors', () => {
  const plain = new ASProxy() as ASProxy & Record<string, unknown>;
  // Must return false without calling `hasProperty`, which would throw error 2091 here.
  assert.equal(is(plain, IDataInput), false);
  const failures: [work: () => unknown, id: number][] = [
    [() => plain.x, 2088],
    [() => Object.assign(plain, { x: 1 }), 2089],
    [() => plain.callProperty('x'), 2090],
    [() => 'x' in plain, 2091],
    [() => Reflect.deleteProperty(plain, 'x'), 2092],
    [() => plain.__descendants('x'), 2093],
    [() => In(plain), 2105],
    [() => plain.__filter(null), 1123],
  ];
  for (const [work, id] of failures) assert.throws(work, { id });
  // The message names the subclass, not the base class.
  assert.throws(() => new Bag().__filter(null), { message: 'Filter operator not supported on type test.proxy::Bag.' });
});
