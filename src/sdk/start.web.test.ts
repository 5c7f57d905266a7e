/*
 * Runs the services in a page and checks their start, their game states and the reading of address
 * parameters. The first test loads `./main` and then uses the global `Velmora`. The second takes
 * that global without importing anything, so it must run after the first. The third only calls
 * `queryOf`.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { AdsManager } from './ads/AdsManager';
import { queryOf } from './api/urlCommands';
import { provider } from './portals/ProviderSelector';

interface Services {
  on(event: string, listener: (values: unknown[]) => void): void;
  initializeAsync(id: string): Promise<void>;
  startGameAsync(): Promise<void>;
  readonly ui: { animateTo(area: object, step: (progress: number, isLast?: boolean) => void): void };
  readonly game: { [step in 'start' | 'pause' | 'resume' | 'abandon']: () => void } & {
    getState(): string;
    endAsync(reason: string, score: number, level: number): Promise<void>;
  };
}

test('the services start without a portal, in a fixed order, and only once', async () => {
  await import('./main');
  const { Velmora } = globalThis as unknown as { Velmora: Services };
  const events: string[] = [];
  for (const name of ['sdk.inited', 'sdk.game.started', 'game.state.changed'])
    Velmora.on(name, () => events.push(name));
  const start = Velmora.initializeAsync('part.site.game');
  // Called before `start` is awaited, so a second call is refused even while the first is pending.
  await assert.rejects(Velmora.initializeAsync('part.site.game'));
  await start;
  await new Promise(requestAnimationFrame); // the loading screen is added in the page's first frame
  assert.ok(document.getElementById('sdk_loader_div'));
  const steps: unknown[][] = [];
  Velmora.ui.animateTo({ x: 0, y: 0, width: 320, height: 480 }, (...step) => steps.push(step));
  // If `instance` were null, the stub would land on a throwaway object and 'consent' would be
  // missing from `events`.
  Object.assign(AdsManager.instance ?? {}, { updateConsent: async () => events.push('consent') });
  await Velmora.startGameAsync();
  // The animation reports progress 1 twice, and only the final call passes `isLast`.
  assert.deepEqual(steps.slice(-2), [[1], [1, true]]);
  assert.deepEqual(events, ['game.state.changed', 'sdk.inited', 'game.state.changed', 'sdk.game.started', 'consent']);
  assert.equal(document.getElementById('sdk_loader_div'), null);
  await Velmora.game.endAsync('', 0, 0);
  const { game } = Velmora;
  const states = (['start', 'pause', 'resume', 'abandon'] as const).map((step) => {
    game[step]();
    return game.getState();
  });
  assert.deepEqual(states, ['play', 'pause', 'play', 'idle']);
  // Five events came from the start; `endAsync` and the four steps add five more.
  assert.equal(events.length, 10);
});

test('`startGameAsync` rejects if the portal refuses the start', async () => {
  const { Velmora } = globalThis as unknown as { Velmora: Services };
  // The replacement is not undone, so later tests in this process would also get the rejection.
  Object.assign(provider, { startGameAsync: () => Promise.reject(new Error('not now')) });
  await assert.rejects(Velmora.startGameAsync(), { message: 'not now' });
});

test('a parameter of the address counts only if it occurs exactly once', () => {
  // `%32` is an encoded 2. In `/?a?ui=1` the second question mark belongs to the parameter's name,
  // `a?ui`.
  const answers = ['/?a=1&ui=2', '/?ui=%32', '/?ui=1&ui=2', '/?a?ui=1', '/?ui', '/'].map((address) =>
    queryOf(address, 'ui'),
  );
  assert.deepEqual(answers, ['2', '2', null, null, null, null]);
});
