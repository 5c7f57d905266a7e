import assert from 'node:assert/strict';
import { test } from 'node:test';

interface Services {
  on(event: string, listener: (values: unknown[]) => void): void;
  initializeAsync(id: string): Promise<void>;
  startGameAsync(): Promise<void>;
  readonly game: { getState(): string; endAsync(reason: string, score: number, level: number): Promise<void> };
}

test('the services start alone, in order, and once', async () => {
  await import('./main');
  const { Velmora } = globalThis as unknown as { Velmora: Services };
  const events: string[] = [];
  for (const name of ['sdk.inited', 'sdk.game.started', 'game.state.changed'])
    Velmora.on(name, () => events.push(name));
  const start = Velmora.initializeAsync('part.site.game');
  await assert.rejects(Velmora.initializeAsync('part.site.game'));
  await start;
  assert.ok(document.getElementById('sdk_loader_div'));
  await Velmora.startGameAsync();
  assert.deepEqual(events, ['game.state.changed', 'sdk.inited', 'game.state.changed', 'sdk.game.started']);
  assert.equal(document.getElementById('sdk_loader_div'), null);
  await Velmora.game.endAsync('', 0, 0);
  assert.equal(Velmora.game.getState(), 'idle');
});
