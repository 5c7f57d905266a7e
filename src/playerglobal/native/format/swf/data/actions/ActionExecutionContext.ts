import { define, type uint } from '../../../../../../kernel/asc';
import { newLine } from '../../text';
import { BranchTarget, type IAction, isBranch } from './Action';

/** Holds what is needed to print a list of instructions: the labels and the constant pool. */
export class ActionExecutionContext {
  /** The label after the last instruction, or null if no branch leads there. */
  endLabel: string | null;
  constructor(
    readonly actions: readonly IAction[],
    /** The constant pool: strings that instructions refer to by index. */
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

/** Returns a listing of the instructions. They use a copy of `constants`, so the caller's array isn't changed. */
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
