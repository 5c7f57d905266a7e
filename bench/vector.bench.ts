// Compares typed vectors with plain arrays, which don't convert their values.
import { Vector$int, Vector$Number, Vector$String } from '../src/playerglobal/vec/Vector';
import { bench } from '../tools/testing/bench';

/**
 * The part of vectors and arrays that the functions below use, so that both run through the same
 * code.
 */
type List = { [index: number]: number; length: number; push(value: number): number; pop(): number | undefined };
const COUNT = 1000;
const make = { Vector: () => new Vector$Number() as List, Array: () => [] as List };
// uses other types of vectors first; otherwise, the browser would optimise the shared code for `Vector$Number` alone
for (const type of [Vector$int, Vector$String]) type.create(1, 2, 3).slice(1).concat(type.create(4)).pop();

function push(list: List): List {
  // Halves aren't integers, so the browser can't store the array as one of small integers.
  for (let i = 0; i < COUNT; i++) list.push(i + 0.5);
  return list;
}
function sum(list: List): number {
  let total = 0;
  for (let i = 0; i < list.length; i++) total += list[i]!;
  return total;
}
/**
 * Takes off each number right after adding it, so the list ends as long as it began, and `stacks`
 * can be used again in each round. The sum is 499,500 for an empty list.
 */
function stack(list: List): number {
  let total = 0;
  for (let i = 0; i < COUNT; i++) {
    list.push(i);
    total += list.pop()!;
  }
  return total;
}
/**
 * These two are shared by the benchmarks that sum, slice, map and splice, so their length has to
 * stay the same.
 */
const vector = push(make.Vector()) as Vector$Number;
const array = push(make.Array()) as number[];
const filled = (): number[] => [...array];
const stacks = { vector: make.Vector(), array: make.Array() };

bench('push 1000 numbers', { Vector: () => push(make.Vector()), Array: () => push(make.Array()) }, 2);
bench('sum 1000 numbers', { Vector: () => sum(vector), Array: () => sum(array) }, 1.2);
bench('push and pop', { Vector: () => stack(stacks.vector), Array: () => stack(stacks.array) });
bench('slice 1000', { Vector: () => vector.slice(), Array: () => array.slice() });
bench('map 1000', { Vector: () => vector.map((x) => x * 2), Array: () => array.map((x) => x * 2) }, 2);
// Removes two numbers and inserts two, so the length stays 1000 in all rounds.
bench('splice in the middle of 1000', {
  Vector: () => vector.splice(500, 2, 1.5, 2.5),
  Array: () => array.splice(500, 2, 1.5, 2.5),
});
// `from` gets a new copy in each round. The second entry measures that copy alone, so the
// difference is the cost of `from`.
bench('from an array of 1000', { Vector: () => Vector$Number.from(filled()), 'copying it': filled });
