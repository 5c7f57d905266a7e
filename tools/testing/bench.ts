// Declares benchmarks. `bench` takes several functions that do the same work, ours first; tools/bench.mjs times them in
// turns.
type Work = () => unknown;
interface Bench {
  readonly name: string;
  readonly functions: Readonly<Record<string, Work>>;
  readonly aim: number | null;
  readonly waits: boolean;
}
const benches: Bench[] = [];
interface Size {
  readonly name: string;
  readonly count: number;
  readonly make: Work;
}
const sizes: Size[] = [];

/**
 * Declares a benchmark. `functions`: ours first, then others that do the same work per call. `aim`: the largest
 * acceptable ratio of our function's time to that of the second one.
 */
export function bench(name: string, functions: Readonly<Record<string, Work>>, aim: number | null = null): void {
  benches.push({ name, functions, aim, waits: false });
}
/**
 * Declares a benchmark that mostly waits, for the network or for frames. It is timed by the clock, not by processor
 * time.
 */
export function benchWaits(name: string, functions: Readonly<Record<string, Work>>, aim: number | null = null): void {
  benches.push({ name, functions, aim, waits: true });
}
/** Reports the memory per object. `make` returns `count` objects. */
export function size(name: string, count: number, make: Work): void {
  sizes.push({ name, count, make });
}
const figures: { readonly name: string; readonly find: () => Promise<string> }[] = [];
/** Reports the text that `find` returns. */
export function figure(name: string, find: () => Promise<string>): void {
  figures.push({ name, find });
}
const runs: { readonly name: string; readonly steps: AsyncGenerator<void> }[] = [];
/**
 * Reports the duration of a run's longest step. A step is the work between two `yield`s; the work before the first one
 * isn't counted.
 * All runs take place before the benchmarks, in a new page where the browser hasn't optimised the code yet, as for a
 * player.
 */
export function longest(name: string, run: () => AsyncGenerator<void>): void {
  runs.push({ name, steps: run() });
}
/** Receives the results of all functions. Otherwise, the browser could skip work whose result isn't used. */
export const sink: { value: unknown } = { value: null };

// tools/bench.mjs starts the browser with an exposed garbage collector and precise memory values
declare const gc: () => void;
declare const performance: Performance & { memory: { usedJSHeapSize: number } };
/** Measures the memory per object. */
function weigh({ name, count, make }: Size): string {
  sink.value = make(); // fills all caches, so that these aren't counted
  sink.value = null;
  for (let i = 0; i < 4; i++) gc();
  const before = performance.memory.usedJSHeapSize;
  sink.value = make();
  gc();
  return `${name}: ${((performance.memory.usedJSHeapSize - before) / count).toFixed(0)} bytes`;
}

Object.assign(globalThis, {
  __listBenches: () =>
    benches.map(({ name, functions, aim, waits }) => {
      return { name, keys: Object.keys(functions), aim, waits };
    }),
  /** Calls one function of a benchmark. If `key` is null, calls an empty function to measure the loop's own time. */
  async __runFunction(index: number, key: string | null, calls: number): Promise<void> {
    const { functions } = benches[index]!;
    const work = key === null ? () => null : functions[key]!;
    for (let i = 0; i < calls; i++) {
      const result = work();
      sink.value = result instanceof Promise ? await result : result;
    }
  },
  async __weighSizes(): Promise<string[]> {
    const lines = sizes.map(weigh);
    for (const { name, find } of figures) lines.push(`${name}: ${await find()}`);
    return lines;
  },
  __listRuns: () => runs.map(({ name }) => name),
  /** Continues a run up to its next `yield`. Returns true if the run has ended. */
  __takeStep: async (index: number) => (await runs[index]?.steps.next())?.done,
});
