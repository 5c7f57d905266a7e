// Counts the objects, memory and other resources of a page, and what has grown.
import { execFileSync } from 'node:child_process';

/** Returns the memory of processes, in KB. */
function memoryOf(ids) {
  const [program, ...args] =
    process.platform === 'win32'
      ? ['powershell', '-NoProfile', '-Command', `Get-Process -Id ${ids} | ForEach-Object { $_.WorkingSet64 / 1KB }`]
      : ['ps', '-o', 'rss=', '-p', `${ids}`];
  return execFileSync(program, args, { encoding: 'utf8' }).trim().split(/\s+/).map(Number);
}

/** Classes that have grown by this number of objects or fewer aren't reported. */
const FEW = 20;

const inWords = (pairs) => pairs.map(([name, value]) => `${name} ${Math.round(10 * value) / 10}`).join(', ');

export class Counter {
  /** For each screen, the number of objects by class at the first count since the page was loaded. */
  #first = new Map();

  constructor(page, cdp, browserCdp) {
    this.page = page;
    this.cdp = cdp;
    this.browserCdp = browserCdp;
    page.on('load', () => this.#first.clear());
  }

  /**
   * Returns two lines: the page's use of memory, textures, listeners and the like, and the classes with more objects than
   * at the first count on the same screen.
   */
  async count(screen) {
    const objects = await this.#countObjects();
    const lines = [`${screen}: ${inWords(Object.entries(await this.#countResources(objects)))}`];
    const first = this.#first.get(screen);
    if (first) {
      const more = [...objects].map(([name, value]) => [name, value - (first.get(name) ?? 0)]);
      const most = more.filter(([, value]) => value > FEW).sort(([, one], [, other]) => other - one);
      lines.push(`  more than at first: ${inWords(most.slice(0, 20))}`);
    } else this.#first.set(screen, objects);
    return lines.join('\n');
  }

  /** Returns the number of objects in the page's memory, by class. */
  async #countObjects() {
    const chunks = [];
    const add = ({ chunk }) => chunks.push(chunk);
    this.cdp.on('HeapProfiler.addHeapSnapshotChunk', add);
    await this.cdp.send('HeapProfiler.takeHeapSnapshot', { reportProgress: false });
    this.cdp.off('HeapProfiler.addHeapSnapshotChunk', add);
    const { snapshot, nodes, strings } = JSON.parse(chunks.join(''));
    const { node_fields: fields, node_types: types } = snapshot.meta;
    const objects = new Map();
    for (let i = 0; i < nodes.length; i += fields.length) {
      if (!['object', 'native'].includes(types[0][nodes[i]])) continue;
      const name = strings[nodes[i + 1]].replace(/^_/, '');
      objects.set(name, (objects.get(name) ?? 0) + 1);
    }
    return objects;
  }

  async #countResources(objects) {
    const { page, cdp, browserCdp } = this;
    await cdp.send('HeapProfiler.collectGarbage');
    const { usedSize, backingStorageSize } = await cdp.send('Runtime.getHeapUsage');
    await cdp.send('Performance.enable');
    const { metrics } = await cdp.send('Performance.getMetrics');
    const metric = (name) => metrics.find((one) => one.name === name)?.value;
    const { processInfo } = await browserCdp.send('SystemInfo.getProcessInfo');
    /** Returns the memory of the largest process of a type, in MB. */
    const largest = (type) => {
      const ids = processInfo.filter((one) => one.type === type).map(({ id }) => id);
      return Math.max(...memoryOf(ids)) / 1e3;
    };
    return {
      ...(await page.evaluate(() => globalThis.__gpuCounts())),
      worlds: objects.get('b2World') ?? 0,
      bodies: objects.get('b2Body') ?? 0,
      timers: objects.get('DOMTimer') ?? 0,
      heapMB: usedSize / 1e6,
      arraysMB: (backingStorageSize ?? 0) / 1e6,
      nodes: metric('Nodes'),
      listeners: metric('JSEventListeners'),
      audio: metric('AudioHandlers'),
      storedKB: (await cdp.send('Storage.getUsageAndQuota', { origin: new URL(page.url()).origin })).usage / 1e3,
      rendererMB: largest('renderer'),
      GPUMB: largest('GPU'),
    };
  }
}
