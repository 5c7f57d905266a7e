// Benchmarks: `bench` names a piece of work and the ways to do it, ours first; all are timed in turns, in one page and one run.
type Work = () => unknown;
interface Bench {
  name: string;
  ways: Record<string, Work>;
  aim?: number;
  settle?: Work;
}
const benches: Bench[] = [];
interface Size {
  name: string;
  count: number;
  make: Work;
}
const sizes: Size[] = [];

/**
 * `aim` is the largest wanted ratio of our time to the fastest peer's. Each way does the same amount of work per call.
 * `settle` runs between calls and isn't timed: it waits for what they left behind, as the queue of the GPU.
 */
export function bench(name: string, ways: Record<string, Work>, aim?: number, settle?: Work): void {
  benches.push({ name, ways, aim, settle });
}
/** The memory that each of `count` things takes which `make` returns. */
export function size(name: string, count: number, make: Work): void {
  sizes.push({ name, count, make });
}
/** What benchmarks write their results to, so that no work is optimised away. */
export const sink: { value: unknown } = { value: null };

const ROUND_MS = 25;
const ROUNDS = 12;

async function run({ name, ways, aim, settle }: Bench): Promise<string> {
  const entries = Object.entries(ways).map(([key, work]) => ({ key, work, calls: 1, best: Number.POSITIVE_INFINITY }));
  const time = async (e: (typeof entries)[number]): Promise<number> => {
    let start = performance.now();
    for (let i = 0; i < e.calls; i++) {
      const result = e.work();
      sink.value = result instanceof Promise ? await result : result;
      if (!settle) continue;
      const pause = performance.now();
      settle();
      start += performance.now() - pause;
    }
    return performance.now() - start;
  };
  for (const e of entries) await e.work(); // the first call may make what the others use
  for (const e of entries) while ((await time(e)) < ROUND_MS && e.calls < 1 << 24) e.calls *= 2;
  for (let round = 0; round < ROUNDS; round++)
    for (const e of entries) e.best = Math.min(e.best, (await time(e)) / e.calls);
  const [ours, ...peers] = entries;
  const text = (ms: number) => (ms < 0.001 ? `${(ms * 1e6).toFixed(0)} ns` : `${ms.toPrecision(3)} ms`);
  const ratios = peers.map((p) => `${((ours?.best ?? 0) / p.best).toFixed(2)} × ${p.key} (${text(p.best)})`);
  return `${name}: ${text(ours?.best ?? 0)}${ratios.length ? ` = ${ratios.join(', ')}` : ''}${aim ? `; aim: at most ${aim}` : ''}`;
}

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
  async __runBenches(): Promise<string[]> {
    const lines: string[] = [];
    for (const b of benches) lines.push(await run(b));
    for (const s of sizes) lines.push(weigh(s));
    return lines;
  },
});
