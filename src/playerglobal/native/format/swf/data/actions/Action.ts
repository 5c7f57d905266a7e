import { ASError, define, defineInterface, type int, is, type uint } from '../../../../../../kernel/asc';
import type { ByteArray } from '../../../../../utils/ByteArray';
import type { operations } from '../../layout';
import { SWFData } from '../../SWFData';
import { hex, newLine } from '../../text';
import { copyFields } from '../records';
import type { ActionExecutionContext } from './ActionExecutionContext';

/** An instruction of an old (AVM1) script. Scripts are read and written, but never run. */
export interface IAction {
  readonly code: uint;
  /** The length of the body in bytes. */
  readonly length: uint;
  readonly lengthWithHeader: uint;
  /** The position of the instruction in the film's bytes. */
  readonly pos: uint;
  /** The label of this instruction, such as "L1", or null if no branch leads to it. */
  lbl: string | null;
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): IAction;
  toString(indent?: uint): string;
  toBytecode(indent: uint, context: ActionExecutionContext): string;
}
export const IAction = defineInterface<IAction>('flash.__native.format.swf.data.actions::IAction');

export interface IActionBranch extends IAction {
  /** The distance in bytes from the end of this instruction to the target of the branch. */
  branchOffset: int;
  /** The index of the branch's target in the list of instructions, or a value of `BranchTarget`. */
  branchIndex: int;
}
export const IActionBranch = defineInterface<IActionBranch>(
  'flash.__native.format.swf.data.actions::IActionBranch',
  IAction,
);
/**
 * Values of `branchIndex` for branches that don't lead to an instruction. END: the branch leads to the end of the list.
 * UNRESOLVED: the target isn't known yet, or there is no instruction at that position.
 */
export const BranchTarget = { END: -1, UNRESOLVED: -2 } as const;
export const isBranch = (action: IAction): action is IActionBranch => is(action, IActionBranch);

/** How one type of instruction is stored and printed. */
export interface ActionFormat {
  readonly name: string;
  /** Functions that read, write and copy the fields of the body, or null if the body isn't a fixed list of fields. */
  readonly row: ReturnType<typeof operations> | null;
  /** Returns the text that follows the name in `toString`. null: no text follows. */
  readonly dump: ((action: never, indent: uint) => string) | null;
  /** Returns the instruction as assembler code. */
  readonly line: (action: never, indent: uint, context: ActionExecutionContext) => string;
}

/** Instructions with this code or a higher one have a length and a body. */
export const FIRST_WITH_BODY = 0x80;

export class Action implements IAction {
  static readonly CODE: uint = 0;
  declare readonly __format: ActionFormat | null;
  /**
   * The initial values of all properties that are computed from branches, such as `branchIndex`. `clone` gives them to
   * the copy, because `resolveOffsets` must compute these properties anew for the copied instructions.
   */
  declare readonly __unresolved: object | null;
  /**
   * True if the nested instructions are stored after the `length` bytes of this instruction instead of within them.
   * Films contain both forms of "with" and "try". Each instruction is written in the form in which it was read.
   */
  declare __codeFollowsBody: boolean;
  /** The bytes at the end of the body that don't belong to any known field. */
  __surplus: ByteArray | null = null;
  lbl: string | null = null;
  constructor(
    public code: uint = new.target.CODE,
    public length: uint = 0,
    public pos: uint = 0,
  ) {
    this.__format?.row?.initialise(this);
  }
  get lengthWithHeader(): uint {
    return this.length + (this.code < FIRST_WITH_BODY ? 1 : 3);
  }

  parse(data: SWFData): void {
    this.__format?.row?.read(this, data, data.position + this.length);
  }
  publish(data: SWFData): void {
    const body = new SWFData();
    this.__format?.row?.write(this, body);
    this.write(data, body);
  }
  write(data: SWFData, body: SWFData | null = null): void {
    data.writeUI8(this.code);
    this.length = 0;
    if (this.code < FIRST_WITH_BODY) return;
    const parts = [body, this.__surplus].filter((part) => part?.length) as ByteArray[];
    if (!parts.length && this.__format?.row) throw new ASError('Action body null or empty.');
    const length = parts.reduce((sum, part) => sum + part.length, 0);
    data.writeNumber(2, length);
    for (const part of parts) data.writeBytes(part);
    this.length = length;
  }
  /** Returns a copy. The targets of its branches have to be found again with `resolveOffsets`. */
  clone(): this {
    const copy = new (this.constructor as typeof Action)();
    return copyFields({ ...this, lbl: null, ...this.__unresolved }, copy) as this;
  }

  toString(indent: uint = 0): string {
    const format = this.__format;
    if (!format) return `[Action] Code: ${hex(this.code)}, Length: ${this.length}`;
    return `[${format.name}]${format.dump ? ` ${format.dump(this as never, indent)}` : ''}`;
  }
  toBytecode(indent: uint, context: ActionExecutionContext): string {
    const line = this.__format?.line(this as never, indent, context) ?? `unknown (0x${hex(this.code)})`;
    return this.toBytecodeLabel(indent) + line;
  }
  toBytecodeLabel(indent: uint): string {
    return this.lbl === null ? '  ' : `${this.lbl}:${newLine(indent + 2)}`;
  }

  /**
   * Finds the targets of all branches in a list of instructions, and labels them. Returns the number of branches whose
   * target is an instruction of the list, so branches to the end of the list aren't counted. `end` is the position
   * after the last instruction, including any nested code that follows its body.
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
      targets.add(actions[index]!);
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
      defaults: { __format: null, __unresolved: null, __codeFollowsBody: false },
    });
  }
}
function endOf(actions: readonly IAction[]): uint {
  const last = actions[actions.length - 1];
  return last ? last.pos + last.lengthWithHeader : 0;
}
