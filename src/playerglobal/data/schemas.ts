// Classes that describe the tables, indexes and views of a database. The runtime never fills them, because there is no
// database engine.
import { strict } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';
import { flag, number, readOnly, text, unsigned, value } from '../native/utils/values';

const string = <N extends string>(name: N) => readOnly(text(name, null));
/**
 * Describes a property that holds an array. The constructor stores the given array without a copy; the default is a new
 * empty array.
 */
const list = <N extends string>(name: N) => ({
  ...readOnly(value('Array', (v) => (strict(v, Array) as unknown[] | null) ?? [])(name, [])),
  initial: (): unknown[] => [],
});

export const SQLSchema = surfaceClass('flash.data::SQLSchema', {
  values: [string('database'), string('name'), string('sql')],
});
export const SQLIndexSchema = surfaceClass('flash.data::SQLIndexSchema', {
  base: SQLSchema,
  values: [string('table')],
});
export const SQLTriggerSchema = surfaceClass('flash.data::SQLTriggerSchema', {
  base: SQLSchema,
  values: [string('table')],
});
export const SQLTableSchema = surfaceClass('flash.data::SQLTableSchema', {
  base: SQLSchema,
  values: [list('columns')],
});
export const SQLViewSchema = surfaceClass('flash.data::SQLViewSchema', { base: SQLTableSchema });
export const SQLColumnSchema = surfaceClass('flash.data::SQLColumnSchema', {
  values: [
    string('name'),
    readOnly(flag('primaryKey')),
    readOnly(flag('allowNull')),
    readOnly(flag('autoIncrement')),
    string('dataType'),
    string('defaultCollationType'),
  ],
});
export const SQLSchemaResult = surfaceClass('flash.data::SQLSchemaResult', {
  values: [list('tables'), list('views'), list('indices'), list('triggers')],
});
export const SQLResult = surfaceClass('flash.data::SQLResult', {
  values: [
    readOnly(value('Array', (v) => strict(v, Array) as unknown[] | null)('data', null)),
    readOnly(unsigned('rowsAffected', 0)),
    readOnly(value('Boolean', Boolean)('complete', true)),
    readOnly(number('lastInsertRowID', 0)),
  ],
});
