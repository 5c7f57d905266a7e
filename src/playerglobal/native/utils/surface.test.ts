/*
 * Checks the classes that `surfaceClass`, `constants` and `addUnbacked` create, both by their
 * behaviour and by the record that reflection reads. Converters that push to a `seen` array show
 * which arguments were converted.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { className, define, In, recordOfMaker } from '../../../kernel/asc';
import { addUnbacked, constants, surfaceClass } from './surface';
import { flag, integer, readOnly, text } from './values';

test('surfaceClass creates classes whose constructor stores its arguments, those of the base class first', () => {
  const Table = surfaceClass('surface.test::Table', { parameters: [{ name: readOnly(text(null)) }] });
  const Column = surfaceClass('surface.test::Column', {
    base: Table,
    constants: { KINDS: 2 },
    parameters: [{ isKey: flag() }, { size: integer(8) }],
  });
  const column = new Column('id', true);
  // The setter of an `integer` property cuts off the fraction.
  column.size = 3.7;
  assert.deepEqual([column.name, column.isKey, column.size, Column.KINDS], ['id', true, 3, 2]);
  assert.deepEqual(In(column), []);
  assert.ok(column instanceof Table);
  assert.equal(className(column), 'surface.test::Column');
  const seen: unknown[] = [];
  const Index = surfaceClass('surface.test::Index', { base: Column, dropped: [(v) => seen.push(v)] });
  // The type of the constructor leaves out dropped parameters, so a cast is needed to pass a
  // fourth argument. `Index` takes three from its base classes, which puts "source" at the place
  // of the dropped one.
  const Loose = Index as unknown as new (...values: unknown[]) => InstanceType<typeof Column>;
  assert.deepEqual(
    [new Loose('id', true, 4, 'source').size, seen],
    [4, ['source']],
    'parameters that are not stored come last',
  );
  // The record lists the inherited parameter first, in the order in which the constructor takes
  // them.
  assert.deepEqual(recordOfMaker('surface.test::Column')?.fa?.tr.c, [{ t: 'String' }, { t: 'Boolean' }, { t: 'int' }]);
});

test('unsupported members do nothing or throw an error, and can be replaced', () => {
  const seen: unknown[] = [];
  // `declare` creates no fields. Real fields would be set on each instance and hide the members
  // that `addUnbacked` puts on the prototype.
  class Camera {
    declare readonly width: unknown;
    declare position: unknown;
    declare setMode: (...values: unknown[]) => unknown;
    declare open: () => unknown;
    static {
      addUnbacked(Camera.prototype, {
        fixed: { width: 0 },
        idle: { setMode: [[(v) => seen.push(v)], false] },
        absent: ['position'],
        failing: ['open'],
      });
      define(this, 'surface.test::Camera');
    }
  }
  const camera = new Camera();
  camera.position = 'front';
  // `setMode` has a single converter, so 5 is never converted, and `seen` holds only 4.
  assert.deepEqual([camera.width, camera.position, camera.setMode(4, 5), seen], [0, undefined, false, [4]]);
  assert.throws(() => camera.open, TypeError);
  // Assigning defines the method on this one object. The prototype keeps its getter, so a new
  // `Camera` still throws.
  camera.open = () => 'opened';
  assert.equal(camera.open(), 'opened');
  assert.throws(() => new Camera().open, TypeError);
});

test('constants creates a class that holds constants', () => {
  const Mode = constants('surface.test::Mode', { READ: 'read', COUNT: 2 });
  assert.deepEqual([Mode.READ, Mode.COUNT, String(Mode)], ['read', 2, '[class Mode]']);
});
