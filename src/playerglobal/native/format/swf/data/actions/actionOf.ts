import { define, type Interface, type uint } from '../../../../../../kernel/asc';
import { SWFActionFactory } from '../../factories/SWFActionFactory';
import { type Fields, operations, type Row } from '../../layout';
import { Action, type ActionFormat } from './Action';
import type { ActionExecutionContext } from './ActionExecutionContext';

export interface Texts<T> {
  /** Returns the text that follows the name in `toString`. */
  dump(action: T, indent: uint): string;
  /** Returns the instruction as assembler code. */
  line(action: T, indent: uint, context: ActionExecutionContext): string;
}
type ActionMaker<R extends Row> = (new (
  code?: uint,
  length?: uint,
  pos?: uint,
) => Action & Fields<R>) & {
  readonly CODE: uint;
};

/** Converts a class name to the instruction's name in assembler code: "ActionMBStringLength" to "mbStringLength". */
const mnemonicOf = (name: string): string =>
  name.slice('Action'.length).replace(/^(MB|.)/, (start) => start.toLowerCase());

export const formatOf = <R extends Row>(name: string, row: R, texts: Texts<Fields<R>>): ActionFormat => ({
  name,
  row: operations(row),
  ...texts,
});

/** Defines a class of instructions whose body is a fixed list of fields. Without `row`, the body is empty. */
export function actionOf<R extends Row = Record<never, never>>(
  qualifiedName: string,
  code: uint,
  row?: R,
  texts?: Texts<Fields<R>>,
  { as, ...defaults }: { as?: Interface<never>; __unresolved?: object } = {},
): ActionMaker<R> {
  const c = class extends Action {
    static override readonly CODE = code;
  };
  const name = qualifiedName.slice(qualifiedName.indexOf('::') + 2);
  const __format =
    row && texts ? formatOf(name, row, texts) : { name, row: null, dump: null, line: () => mnemonicOf(name) };
  define(c, qualifiedName, {
    plain: true,
    implements: as ? [as as Interface<Action>] : [],
    defaults: { ...defaults, __format },
  });
  SWFActionFactory.register(c);
  return c as unknown as ActionMaker<R>;
}
