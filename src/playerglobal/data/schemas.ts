// Classes that describe the tables, indexes and views of a database. The runtime never fills them, because there is no
// database engine.
import { strict } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';
import { flag, number, readOnly, text, unsigned, value } from '../native/utils/values';

const string = readOnly(text(null));
/**
 * Describes a property that holds an array. The constructor stores the given array without a copy; the default is a new
 * empty array.
 */
const list = {
  ...readOnly(value('Array', (v) => (strict(v, Array) as unknown[] | null) ?? [])([])),
  initial: (): unknown[] => [],
};

export const SQLSchema = surfaceClass('flash.data::SQLSchema', {
  parameters: [{ database: string }, { name: string }, { sql: string }],
});
export const SQLIndexSchema = surfaceClass('flash.data::SQLIndexSchema', {
  base: SQLSchema,
  parameters: [{ table: string }],
});
export const SQLTriggerSchema = surfaceClass('flash.data::SQLTriggerSchema', {
  base: SQLSchema,
  parameters: [{ table: string }],
});
export const SQLTableSchema = surfaceClass('flash.data::SQLTableSchema', {
  base: SQLSchema,
  parameters: [{ columns: list }],
});
export const SQLViewSchema = surfaceClass('flash.data::SQLViewSchema', { base: SQLTableSchema });
export const SQLColumnSchema = surfaceClass('flash.data::SQLColumnSchema', {
  parameters: [
    { name: string },
    { primaryKey: readOnly(flag()) },
    { allowNull: readOnly(flag()) },
    { autoIncrement: readOnly(flag()) },
    { dataType: string },
    { defaultCollationType: string },
  ],
});
export const SQLSchemaResult = surfaceClass('flash.data::SQLSchemaResult', {
  parameters: [{ tables: list }, { views: list }, { indices: list }, { triggers: list }],
});
export const SQLResult = surfaceClass('flash.data::SQLResult', {
  parameters: [
    { data: readOnly(value('Array', (v) => strict(v, Array) as unknown[] | null)(null)) },
    { rowsAffected: readOnly(unsigned(0)) },
    { complete: readOnly(value('Boolean', Boolean)(true)) },
    { lastInsertRowID: readOnly(number(0)) },
  ],
});
