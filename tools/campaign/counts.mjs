// Counts the objects, memory and other resources of a page, and reports what has grown.
import { execFileSync } from 'node:child_process';

/** Classes that have grown by this number of objects or fewer aren't reported. */
const FEW = 20;

/**
 * Returns two functions. `count` passes a report to `say`: the page's use of memory, textures, listeners and the like,
 * and the classes with more objects than at the first count on the same screen. `forget` must be called when the page
 * is loaded again.
 */
export async function makeCounter({ page, cdp, browserCdp, address, say }) {
  await cdp.send('Performance.enable');
  /** For each screen, the number of objects by class at the first count since the page was loaded. */
  let firstObjects = new Map();
  let chunks = [];
  cdp.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => chunks.push(chunk));
  /** Returns the number of objects in the page's memory, by class. */
  async function countObjects() {
    chunks = [];
    await cdp.send('HeapProfiler.takeHeapSnapshot', { reportProgress: false });
    const { snapshot, nodes, strings } = JSON.parse(chunks.join(''));
    chunks = [];
    const { node_fields: fields, node_types: types } = snapshot.meta;
    const objects = new Map();
    for (let i = 0; i < nodes.length; i += fields.length) {
      if (!['object', 'native'].includes(types[0][nodes[i]])) continue;
      const name = strings[nodes[i + 1]].replace(/^_/, '');
      objects.set(name, (objects.get(name) ?? 0) + 1);
    }
    return objects;
  }
  async function count(screen) {
    const objects = await countObjects();
    await cdp.send('HeapProfiler.collectGarbage');
    const { usedSize, backingStorageSize } = await cdp.send('Runtime.getHeapUsage');
    const { metrics } = await cdp.send('Performance.getMetrics');
    const metric = (name) => metrics.find((one) => one.name === name)?.value;
    const counts = {
      ...(await page.evaluate(() => globalThis.__gpuCounts())),
      worlds: objects.get('b2World') ?? 0,
      bodies: objects.get('b2Body') ?? 0,
      timers: objects.get('DOMTimer') ?? 0,
      heapMB: usedSize / 1e6,
      arraysMB: (backingStorageSize ?? 0) / 1e6,
      nodes: metric('Nodes'),
      listeners: metric('JSEventListeners'),
      audio: metric('AudioHandlers'),
      storedKB: (await cdp.send('Storage.getUsageAndQuota', { origin: new URL(address).origin })).usage / 1e3,
    };
    const { processInfo } = await browserCdp.send('SystemInfo.getProcessInfo');
    for (const type of ['renderer', 'GPU']) {
      const ids = processInfo.filter((one) => one.type === type).map(({ id }) => id);
      const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids.join()], { encoding: 'utf8' }).trim().split('\n');
      counts[`${type}MB`] = Math.max(...sizes.map(Number)) / 1e3;
    }
    const list = (pairs) => pairs.map(([name, value]) => `${name} ${Math.round(10 * value) / 10}`).join(', ');
    say(`${screen}: ${list(Object.entries(counts))}`);
    const first = firstObjects.get(screen);
    if (!first) {
      firstObjects.set(screen, objects);
      return;
    }
    const more = [...objects].map(([name, value]) => [name, value - (first.get(name) ?? 0)]);
    const most = more.filter(([, value]) => value > FEW).sort(([, one], [, other]) => other - one);
    say(`  more than at first: ${list(most.slice(0, 20))}`);
  }
  const forget = () => {
    firstObjects = new Map();
  };
  return { count, forget };
}
