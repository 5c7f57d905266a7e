import { define, type uint } from '../../../../../../kernel/asc';
import { newLine } from '../../text';
import { BranchTarget, type IAction, isBranch } from './Action';

/** What is needed to print a list of instructions as assembler code: the labels and the constant pool. */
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

/** Returns the instructions with their index and their fields, one per line. */
export const dumpActions = (actions: readonly IAction[], indent: uint): string =>
  actions.map((action, i) => `${newLine(indent)}[${i}] ${action.toString(indent)}`).join('');

/**
 * Returns the instructions as assembler code with labels. `constants` is the constant pool at the start. It is copied,
 * because instructions can replace the pool.
 */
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
