import { ASError, define, defineInterface, type int, is, type uint } from '../../../../../../kernel/asc';
import type { ByteArray } from '../../../../../utils/ByteArray';
import type { operations } from '../../layout';
import { SWFData } from '../../SWFData';
import { hex, newLine } from '../../text';
import { copyFields } from '../records';
import type { ActionExecutionContext } from './ActionExecutionContext';

/** One instruction of a film's old scripts. Nothing runs them. */
export interface IAction {
  readonly code: uint;
  /** Of its body. */
  readonly length: uint;
  readonly lengthWithHeader: uint;
  /** Where it stood in the film. */
  readonly pos: uint;
  /** For the branches that lead here. */
  lbl: string | null;
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): IAction;
  toString(indent?: uint): string;
  toBytecode(indent: uint, context: ActionExecutionContext): string;
}
export const IAction = defineInterface<IAction>('flash.__native.format.swf.data.actions::IAction');

export interface IActionBranch extends IAction {
  /** From its end to its target. */
  branchOffset: int;
  /** Where its target stands in the list, or one of `BranchTarget`. */
  branchIndex: int;
}
export const IActionBranch = defineInterface<IActionBranch>(
  'flash.__native.format.swf.data.actions::IActionBranch',
  IAction,
);
export const BranchTarget = { END: -1, UNRESOLVED: -2 } as const;
export const isBranch = (action: IAction): action is IActionBranch => is(action, IActionBranch);

/** What tells one kind of instruction from another. */
export interface ActionForm {
  readonly name: string;
  /** The fields of its body. */
  readonly row: ReturnType<typeof operations> | null;
  /** What follows the name in a dump. */
  readonly dump: ((action: never, indent: uint) => string) | null;
  /** The line of a listing. */
  readonly line: (action: never, indent: uint, context: ActionExecutionContext) => string;
}

/** Codes from here on are followed by a length and a body. */
export const FIRST_WITH_BODY = 0x80;

export class Action implements IAction {
  static readonly CODE: uint = 0;
  declare readonly __form: ActionForm | null;
  /** Fields that `resolveOffsets` fills, as they are in a copy. */
  declare readonly __unresolved: object | null;
  /** The instructions that it holds stand behind its body, not in it. */
  declare __codeBehind: boolean;
  /** What a film has in the body behind the fields. */
  __surplus: ByteArray | null = null;
  lbl: string | null = null;
  constructor(
    public code: uint = new.target.CODE,
    public length: uint = 0,
    public pos: uint = 0,
  ) {
    this.__form?.row?.start(this);
  }
  get lengthWithHeader(): uint {
    return this.length + (this.code < FIRST_WITH_BODY ? 1 : 3);
  }

  parse(data: SWFData): void {
    this.__form?.row?.read(this, data, data.position + this.length);
  }
  publish(data: SWFData): void {
    const body = new SWFData();
    this.__form?.row?.write(this, body);
    this.write(data, body);
  }
  write(data: SWFData, body: SWFData | null = null): void {
    data.writeUI8(this.code);
    this.length = 0;
    if (this.code < FIRST_WITH_BODY) return;
    const parts = [body, this.__surplus].filter((part) => part?.length) as ByteArray[];
    if (!parts.length && this.__form?.row) throw new ASError('Action body null or empty.');
    const length = parts.reduce((sum, part) => sum + part.length, 0);
    data.writeNumber(2, length);
    for (const part of parts) data.writeBytes(part);
    this.length = length;
  }
  /** Its branches are not resolved. */
  clone(): this {
    const copy = new (this.constructor as typeof Action)();
    return copyFields({ ...this, lbl: null, ...this.__unresolved }, copy) as this;
  }

  toString(indent: uint = 0): string {
    const form = this.__form;
    if (!form) return `[Action] Code: ${hex(this.code)}, Length: ${this.length}`;
    return `[${form.name}]${form.dump ? ` ${form.dump(this as never, indent)}` : ''}`;
  }
  toBytecode(indent: uint, context: ActionExecutionContext): string {
    const line = this.__form?.line(this as never, indent, context) ?? `unknown (0x${hex(this.code)})`;
    return this.toBytecodeLabel(indent) + line;
  }
  toBytecodeLabel(indent: uint): string {
    return this.lbl === null ? '  ' : `${this.lbl}:${newLine(indent + 2)}`;
  }

  /**
   * Finds the targets of a list's branches and labels them. `end` is where the list ended in the film: behind its last
   * instruction and the code that this one may have behind its body. Returns how many branches lead to an instruction.
   */
  static resolveOffsets(actions: readonly IAction[], end: uint = endOf(actions)): uint {
    const indexes = new Map(actions.map(({ pos }, i) => [pos, i]));
    const targets = new Set<IAction>();
    let count = 0;
    for (const action of actions) {
      if (!isBranch(action)) continue;
      const target = action.pos + action.lengthWithHeader + action.branchOffset;
      const index = indexes.get(target);
      action.branchIndex = index ?? (target === end ? BranchTarget.END : BranchTarget.UNRESOLVED);
      if (index === undefined) continue;
      targets.add(actions[index] as IAction);
      count++;
    }
    let label = 0;
    for (const action of actions) action.lbl = targets.has(action) ? `L${++label}` : null;
    return count;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::Action', {
      plain: true,
      implements: [IAction],
      defaults: { __form: null, __unresolved: null, __codeBehind: false },
    });
  }
}
function endOf(actions: readonly IAction[]): uint {
  const last = actions[actions.length - 1];
  return last ? last.pos + last.lengthWithHeader : 0;
}
