import { define, type uint } from '../../../../../../kernel/asc';
import { newLine } from '../../text';
import { BranchTarget, type IAction, isBranch } from './Action';

/** Where the listing of a list of instructions stands. */
export class ActionExecutionContext {
  /** For branches to the end of the list, if there are any. */
  endLabel: string | null;
  constructor(
    readonly actions: readonly IAction[],
    /** The constants that instructions refer to by their number. */
    readonly cpool: string[],
    public labelCount: uint,
  ) {
    const leadsToEnd = actions.some((action) => isBranch(action) && action.branchIndex === BranchTarget.END);
    this.endLabel = leadsToEnd ? `L${labelCount + 1}` : null;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::ActionExecutionContext', { plain: true });
  }
}

export const dumpActions = (actions: readonly IAction[], indent: uint): string =>
  actions.map((action, i) => `${newLine(indent)}[${i}] ${action.toString(indent)}`).join('');

/** With the constants in force before the list; what it does to them stays in it. */
export function listActions(
  actions: readonly IAction[],
  labelCount: uint,
  constants: readonly string[],
  indent: uint,
  endIndent = indent,
): string {
  const context = new ActionExecutionContext(actions, [...constants], labelCount);
  const lines = actions.map((action) => newLine(indent) + action.toBytecode(indent, context));
  if (context.endLabel) lines.push(`${newLine(endIndent)}${context.endLabel}:`);
  return lines.join('');
}
