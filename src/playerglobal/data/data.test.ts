/*
 * Checks the data classes and some neighbouring ones (printing, automation, `getSize`) where no
 * database engine exists. `failureOf` reduces a call to an error number, so that a table of calls
 * can be compared with a list of numbers. A 0 mostly marks a call that passed its checks and then
 * met the missing engine. Where a test needs to get further, `back` supplies the engine's members
 * on a single object.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { MouseAutomationAction, StageCaptureEvent } from '../automation/automation';
import { PrintJob } from '../printing/printing';
import { getSize } from '../sampler/sampler';
import { ByteArray } from '../utils/ByteArray';
import { Dictionary } from '../utils/Dictionary';
import { EncryptedLocalStore } from './EncryptedLocalStore';
import { SQLConnection } from './SQLConnection';
import { SQLStatement } from './SQLStatement';
import { SQLColumnSchema, SQLResult, SQLSchemaResult, SQLTableSchema, SQLViewSchema } from './schemas';

/** Returns the number of the error that the call throws. 0: an error without a number. null: no error. */
function failureOf(call: () => unknown): number | null {
  try {
    call();
    return null;
  } catch (e) {
    return (e as { errorID?: number }).errorID ?? 0;
  }
}
const key = (length: number) => new ByteArray().__fromArrayBuffer(new Uint8Array(length));

test('a connection checks its arguments, then throws because there is no database engine', () => {
  const c = new SQLConnection();
  // Neighbouring rows differ in one argument to show which check fails: a key of 15 bytes gives
  // 3140, while one of 16 bytes gets past that check and fails with 3141 on the null reference.
  // `begin('often')` gives 3104 here because the missing connection is noticed before the bad
  // option.
  const calls: [call: () => unknown, id: number | null][] = [
    [() => c.open(null, 'create', false, 1024, key(15)), 3140],
    [() => c.open(null, 'create', false, 1024, key(16)), 3141],
    [() => c.open('x', 'create', false, 1024, key(16)), 0],
    [() => c.attach(''), 3102],
    [() => c.attach('a'), 3104],
    [() => c.reencrypt(null), 3104],
    [() => c.begin('often'), 3104],
    [() => c.close(), 0],
    [() => c.addEventListener('open', () => {}), null],
    [() => c.addEventListener('update', () => {}), 0],
  ];
  // `String(call)` is the source of the arrow function, so a failed assertion shows which row it
  // was.
  for (const [call, id] of calls) assert.equal(failureOf(call), id, String(call));
  assert.deepEqual([c.columnNameStyle, c.lastInsertRowID, c.connected], ['default', 0, undefined]);
});

test('a connection sends the SQL of transactions and savepoints to the database engine', () => {
  const said: unknown[] = [];
  // Records the member's name with the text it receives. A null text therefore shows up as 'commit
  // null'.
  const engine = (name: string) => (text: unknown) => said.push(`${name} ${text}`);
  const c = back(new SQLConnection(), {
    connected: true,
    internalBegin: engine('begin'),
    internalCommit: engine('commit'),
    internalSetSavepoint: engine('set'),
    internalReleaseSavepoint: engine('release'),
  });
  // With a connection, the bad option is now reached and gives 3112. Neither call leaves an entry
  // in `said`, whose first entry comes from the valid `begin` below.
  assert.deepEqual([failureOf(() => c.commit()), failureOf(() => c.begin('often'))], [3105, 3112]);
  c.begin();
  // Savepoints without a name are numbered from 0. Releasing without a name takes the latest,
  // number 1; quotes inside a given name are doubled; and after the commit the numbering starts at
  // 0 again.
  c.setSavepoint();
  c.setSavepoint();
  c.releaseSavepoint();
  c.setSavepoint('my "own"');
  c.commit();
  c.setSavepoint();
  assert.deepEqual(said, [
    'begin begin ;',
    'set savepoint "$air_sp$0";',
    'set savepoint "$air_sp$1";',
    'release release savepoint "$air_sp$1";',
    'set savepoint "my ""own""";',
    'commit null',
    'set savepoint "$air_sp$0";',
  ]);
});

test('a statement checks its text and connection before it is executed', () => {
  const s = new SQLStatement();
  // Equals the initial text, so the setter returns before it asks whether the statement is
  // executing. The different text below gets that far and throws an error without a number.
  s.text = '';
  assert.equal(
    failureOf(() => {
      s.text = 'select 1';
    }),
    0,
  );
  // The text is still empty, so `execute` reports 3108 although the connection is null as well.
  // Once there is a text, the connection's 3109 appears.
  const ready = back(new SQLStatement(), { isExecuting: () => false, sqlConnection: null });
  assert.equal(
    failureOf(() => ready.execute()),
    3108,
  );
  ready.text = 'a\r\nb';
  assert.deepEqual(
    [ready.text, failureOf(() => ready.execute()), failureOf(() => ready.next())],
    ['a\n\nb', 3109, 3107],
  );
});

test('schemas and results convert and store the arguments of their constructors', () => {
  // The flags are converted to booleans: 'yes' becomes true, 0 and null become false.
  const columns = [new SQLColumnSchema('id', 'yes' as never, 0 as never, null!, 'INTEGER')];
  const view = new SQLViewSchema('main', 7 as never, null, columns);
  assert.ok(view instanceof SQLTableSchema);
  assert.deepEqual([view.name, view.sql, view.columns === columns], ['7', null, true]);
  assert.deepEqual([columns[0]?.primaryKey, columns[0]?.allowNull, columns[0]?.autoIncrement], [true, false, false]);
  // Two tables must not share one default array, or adding a column to one would change the other.
  assert.notEqual(new SQLTableSchema().columns, new SQLTableSchema().columns);
  const views = [view];
  assert.equal(new SQLSchemaResult([], views).views, views);
  // -1 wraps around to 4294967295 as an unsigned 32-bit integer.
  const result = new SQLResult(null, -1);
  assert.deepEqual(
    [result.data, result.rowsAffected, result.complete, result.lastInsertRowID],
    [null, 2 ** 32 - 1, true, 0],
  );
});

test('the encrypted store checks its arguments, then throws because it is unsupported', () => {
  // The functions are called without their class, so they must not depend on `this`.
  const { setItem, getItem, processErrorCode } = EncryptedLocalStore;
  const ids = [
    () => setItem(null!, null!),
    () => setItem('', key(1)),
    () => setItem('a', null!),
    () => setItem('a', key(1)),
    () => getItem(''),
    () => processErrorCode(2 ** 32),
  ].map(failureOf);
  assert.deepEqual(ids, [2007, 2085, 2007, 0, 2085, null]);
  assert.throws(() => processErrorCode(9), { message: 'EncryptedLocalStore version mismatch' });
  assert.throws(() => processErrorCode(-1), { message: 'general internal error' });
});

test('printing and automation do nothing, but convert and store their arguments', () => {
  const job = new PrintJob();
  assert.deepEqual([PrintJob.isSupported, job.start(), job.paperWidth], [false, false, undefined]);
  // The text '12' becomes the number 12, and -2.9 is cut towards zero to -2.
  const action = new MouseAutomationAction('mouseDown', '12' as never, 0, -2.9);
  assert.deepEqual([action.type, action.stageX, action.delta], ['mouseDown', 12, -2]);
  const event = new StageCaptureEvent('capture', false, false, 'a', 1, 12.5);
  const copy = event.clone() as typeof event;
  assert.deepEqual([copy.url, copy.checksum, copy.pts], ['a', 1, 0]);
});

test('getSize adds up the memory of a value and all that it refers to', () => {
  const loop: unknown[] = [1];
  loop.push(loop, { text: 'ab' });
  const dictionary = new Dictionary();
  dictionary.__set('a', 1);
  const shared = { text: 'abc' };
  const twice = { shared, inner: [shared, 1] };
  // A number counts 8 bytes, a character 2 and a boolean 4; containers and keys add nothing. So
  // `loop` is 8 + 4 = 12, its reference to itself adding 0. `twice` is 6 + 6 + 8 = 20, because
  // `shared` is reached by two paths outside a cycle and counts both times.
  const sizes = [null, 3.5, 'abc', true, [1, 'ab', false], {}, () => {}, loop, dictionary, twice].map(getSize);
  assert.deepEqual(sizes, [0, 8, 6, 4, 16, 0, 0, 12, 8, 20]);

  // A grid 50 tiles wide whose neighbours refer to each other. Following every path separately
  // would take far too long.
  const tiles = Array.from({ length: 2500 }, (_, x) => ({ x, near: [] as object[] }));
  for (const { x, near } of tiles) near.push(...tiles.filter((tile) => [1, 50].includes(Math.abs(tile.x - x))));
  assert.equal(getSize(tiles), 8 * 2500, 'in a cycle, each object is counted once');
  let list: object | null = null;
  // A chain this deep would exhaust the call stack if each link took a nested call.
  for (let x = 0; x < 50_000; x++) list = { x, list };
  assert.equal(getSize(list), 8 * 50_000);
});
