// Benchmarks: `bench` names a piece of work and the ways to do it, ours first. tools/bench.mjs times them in turns, in one page.
type Work = () => unknown;
interface Bench {
  readonly name: string;
  readonly ways: Readonly<Record<string, Work>>;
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

/** `aim` is the largest wanted ratio of our time to the first peer's. Each way does the same amount of work per call. */
export function bench(name: string, ways: Readonly<Record<string, Work>>, aim: number | null = null): void {
  benches.push({ name, ways, aim, waits: false });
}
/** What mostly waits, for the network or for frames: timed by the clock. */
export function benchWaits(name: string, ways: Readonly<Record<string, Work>>, aim: number | null = null): void {
  benches.push({ name, ways, aim, waits: true });
}
/** The memory that each of `count` things takes which `make` returns. */
export function size(name: string, count: number, make: Work): void {
  sizes.push({ name, count, make });
}
const figures: { readonly name: string; readonly find: () => Promise<string> }[] = [];
/** What is told as it was found. */
export function figure(name: string, find: () => Promise<string>): void {
  figures.push({ name, find });
}
const runs: { readonly name: string; readonly steps: AsyncGenerator<void> }[] = [];
/**
 * The longest step of a run: what happens after one `yield` and up to the next. What comes before the first isn't counted.
 * Runs take place before all benchmarks, in a page that is as new to the work as a player's.
 */
export function longest(name: string, run: () => AsyncGenerator<void>): void {
  runs.push({ name, steps: run() });
}
/** What benchmarks write their results to, so that no work is optimised away. */
export const sink: { value: unknown } = { value: null };

/** The page's browser runs with an open garbage collector and exact figures. */
declare const gc: () => void;
declare const performance: Performance & { memory: { usedJSHeapSize: number } };
function weigh({ name, count, make }: Size): string {
  sink.value = make(); // whatever is made once
  sink.value = null;
  for (let i = 0; i < 4; i++) gc();
  const before = performance.memory.usedJSHeapSize;
  sink.value = make();
  gc();
  return `${name}: ${((performance.memory.usedJSHeapSize - before) / count).toFixed(0)} bytes`;
}

Object.assign(globalThis, {
  __listBenches: () =>
    benches.map(({ name, ways, aim, waits }) => {
      return { name, keys: Object.keys(ways), aim, waits };
    }),
  /** Without a way: what the loop itself takes. */
  async __runWay(index: number, key: string | null, calls: number): Promise<void> {
    const { ways } = benches[index] as Bench;
    const work = key === null ? () => null : (ways[key] as Work);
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
  /** Whether the run is over. */
  __takeStep: async (index: number) => (await runs[index]?.steps.next())?.done,
});
