// Instructions that contain other instructions: functions, "with" and "try".
import { define, type uint } from '../../../../../../kernel/asc';
import { SWFActionFactory } from '../../factories/SWFActionFactory';
import { SWFData } from '../../SWFData';
import { newLine } from '../../text';
import { SWFRegisterParam } from '../names';
import { activeFlags, flagsOf, setFlags } from '../records';
import { Action, type IAction } from './Action';
import { type ActionExecutionContext, dumpActions, listActions } from './ActionExecutionContext';
import { readBlock } from './readActions';

/**
 * Turns instructions into bytes in a buffer of their own, so that the size of a nested block is
 * known before the size field is written. An empty list gives a buffer of length 0.
 */
function toBytes(actions: readonly IAction[]): SWFData {
  const code = new SWFData();
  for (const action of actions) action.publish(code);
  return code;
}
/** Writes an instruction with its nested code, which is part of the body or follows it (see `__codeFollowsBody`). */
function publishWithCode(action: Action, data: SWFData, body: SWFData, code: readonly SWFData[]): void {
  const { __codeFollowsBody } = action;
  // Blocks that belong to the body must be appended before `write` receives it, or they would be
  // missing from the instruction.
  if (!__codeFollowsBody) for (const block of code) body.writeBytes(block);
  action.write(data, body);
  // Here the blocks lie behind the finished instruction, and the size fields in the body tell a
  // reader how far they reach.
  if (__codeFollowsBody) for (const block of code) data.writeBytes(block);
}
/** Returns nested instructions as assembler code in braces. The opening brace continues the current line. */
const braced = (
  actions: readonly IAction[],
  labelCount: uint,
  indent: uint,
  { cpool }: ActionExecutionContext,
): string => `{${listActions(actions, labelCount, cpool, indent + 4)}${newLine(indent + 2)}}`;

/**
 * Reads and writes what both function instructions share: name, number of parameters, options,
 * parameters, size of the code, code. Subclasses supply the options and the format of a parameter.
 * `parse` and `publish` must keep the same order of fields.
 */
abstract class ActionFunction<P extends { toString(): string }> extends Action {
  /** The name of the function. Null or empty: the function is anonymous. */
  functionName: string | null = null;
  functionParams: P[] = [];
  functionBody: IAction[] = [];
  /**
   * Comes from `readBlock` together with the body and is passed on for the assembler text.
   * `publish` doesn't store it.
   */
  labelCount: uint = 0;

  /**
   * Reads the fields between the number of parameters and the parameters. Only `ActionDefineFunction2` has such fields,
   * and overrides this.
   */
  __parseOptions(_data: SWFData): void {}
  /**
   * Counterpart of `__parseOptions`. An override must write the same fields in the same order,
   * because the parameters follow directly.
   */
  __publishOptions(_data: SWFData): void {}
  /**
   * Must consume exactly one parameter. The size of the code is read right after the last one, so
   * a wrong step here would shift everything behind it.
   */
  abstract __parseParam(data: SWFData): P;
  abstract __publishParam(data: SWFData, param: P): void;

  override parse(data: SWFData): void {
    this.functionName = data.readString();
    const count = data.readUI16();
    this.__parseOptions(data);
    this.functionParams = data.readList(count, () => this.__parseParam(data));
    // The size is read while the arguments are evaluated, so `data` already stands at the first
    // nested instruction when `readBlock` starts.
    [this.functionBody, this.labelCount] = readBlock(data, data.readUI16());
  }
  override publish(data: SWFData): void {
    const body = new SWFData();
    const code = toBytes(this.functionBody);
    body.writeString(this.functionName);
    body.writeNumber(2, this.functionParams.length);
    this.__publishOptions(body);
    for (const param of this.functionParams) this.__publishParam(body, param);
    // Two bytes hold the size, as `parse` expects, so nested code can take up at most 65535 bytes.
    body.writeNumber(2, code.length);
    publishWithCode(this, data, body, [code]);
  }
  /** Returns a copy. It has its own array of parameters, but shares the parameters in it. */
  override clone(): this {
    const copy = super.clone();
    copy.functionParams = [...this.functionParams];
    return copy;
  }
  /**
   * Null and an empty name both select `anonymous`. With parameters a and b, an unnamed function
   * gives `<anonymous>(a, b)` in `toString` and `(a, b)` in `toBytecode`.
   */
  __signature(anonymous: string): string {
    return `${this.functionName || anonymous}(${this.functionParams.join(', ')})`;
  }
}

export class ActionDefineFunction extends ActionFunction<string> {
  static override readonly CODE: uint = 0x9b;
  __parseParam(data: SWFData): string {
    return data.readString();
  }
  __publishParam(data: SWFData, param: string): void {
    data.writeString(param);
  }
  override toString(indent: uint = 0): string {
    return `[ActionDefineFunction] ${this.__signature('<anonymous>')}${dumpActions(this.functionBody, indent + 4)}`;
  }
  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    const block = braced(this.functionBody, this.labelCount, indent, context);
    return `${this.toBytecodeLabel(indent)}defineFunction ${this.__signature('')} ${block}`;
  }
  static {
    // `__codeFollowsBody` must be preset here: `parse` of a function doesn't compute it, unlike
    // `ActionWith` and `ActionTry`, and `publishWithCode` depends on it.
    define(this, 'flash.__native.format.swf.data.actions.swf5::ActionDefineFunction', {
      plain: true,
      defaults: { __codeFollowsBody: true, __unresolved: { labelCount: 0 } },
    });
    SWFActionFactory.register(this);
  }
}

/** The bits of the flags word, in the order in which `toString` lists them. */
const FUNCTION_FLAGS = {
  preloadParent: 0x80,
  preloadRoot: 0x40,
  preloadSuper: 0x10,
  preloadArguments: 0x04,
  preloadThis: 0x01,
  preloadGlobal: 0x100,
  suppressSuper: 0x20,
  suppressArguments: 0x08,
  suppressThis: 0x02,
};

/** A function with local registers. */
export class ActionDefineFunction2 extends ActionFunction<SWFRegisterParam> {
  static override readonly CODE: uint = 0x8e;
  registerCount: uint = 0;
  /**
   * The names of these nine flags must match the keys of `FUNCTION_FLAGS`, which connect them to
   * bits. A word of 0x2a, for example, stands for `suppressSuper` (0x20), `suppressArguments`
   * (0x08) and `suppressThis` (0x02).
   */
  preloadParent = false;
  preloadRoot = false;
  preloadSuper = false;
  preloadArguments = false;
  preloadThis = false;
  preloadGlobal = false;
  suppressSuper = false;
  suppressArguments = false;
  suppressThis = false;

  override __parseOptions(data: SWFData): void {
    this.registerCount = data.readUI8();
    setFlags(this, FUNCTION_FLAGS, data.readUI16());
  }
  override __publishOptions(data: SWFData): void {
    data.writeUI8(this.registerCount);
    data.writeUI16(flagsOf(this, FUNCTION_FLAGS));
  }
  __parseParam(data: SWFData): SWFRegisterParam {
    return new SWFRegisterParam(data);
  }
  __publishParam(data: SWFData, param: SWFRegisterParam): void {
    param.publish(data);
  }
  override toString(indent: uint = 0): string {
    const flags = activeFlags(this, FUNCTION_FLAGS).join(',') || 'none';
    const head = `[ActionDefineFunction2] ${this.__signature('<anonymous>')}, Flags: ${flags}`;
    return head + dumpActions(this.functionBody, indent + 4);
  }
  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    // Shows the flags as comment lines at the top of the block, one line for each kind that has
    // active flags. With `preloadThis`, `preloadGlobal` and `suppressThis` set, the lines are `//
    // preload: this, global` and `// suppress: this`.
    const comments = ['preload', 'suppress'].map((kind) => {
      const flags = activeFlags(this, FUNCTION_FLAGS).filter((name) => name.startsWith(kind));
      const names = flags.map((name) => name.slice(kind.length).toLowerCase());
      return names.length ? `${newLine(indent + 4)}// ${kind}: ${names.join(', ')}` : '';
    });
    // `braced` returns text that starts with a brace. It is cut off here and written again below,
    // so that the comment lines fit between the brace and the first instruction.
    const block = braced(this.functionBody, this.labelCount, indent, context).slice(1);
    return `${this.toBytecodeLabel(indent)}defineFunction2 ${this.__signature('')} {${comments.join('')}${block}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions.swf7::ActionDefineFunction2', {
      plain: true,
      defaults: { __codeFollowsBody: true, __unresolved: { labelCount: 0 } },
    });
    SWFActionFactory.register(this);
  }
}

export class ActionWith extends Action {
  static override readonly CODE: uint = 0x94;
  withBody: IAction[] = [];
  labelCount: uint = 0;

  override parse(data: SWFData): void {
    // Must be taken before any field is read, since reading moves `data.position`.
    const end = data.position + this.length;
    const size = data.readUI16();
    // Finds out whether the length of the instruction covers the nested code. If the body starts
    // at 100 and the size is 10, a length of 2 gives 112 > 102, so the code follows the body. A
    // length of 12 gives 112 > 112, which is false, so the code is inside. `publish` repeats the
    // layout found here.
    this.__codeFollowsBody = data.position + size > end;
    [this.withBody, this.labelCount] = readBlock(data, size);
  }
  override publish(data: SWFData): void {
    const code = toBytes(this.withBody);
    const body = new SWFData();
    body.writeNumber(2, code.length);
    publishWithCode(this, data, body, [code]);
  }
  override toString(indent: uint = 0): string {
    return `[ActionWith]${dumpActions(this.withBody, indent + 4)}`;
  }
  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    return `${this.toBytecodeLabel(indent)}with ${braced(this.withBody, this.labelCount, indent, context)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions.swf5::ActionWith', {
      plain: true,
      defaults: { __unresolved: { labelCount: 0 } },
    });
    SWFActionFactory.register(this);
  }
}

/**
 * The keys must match the flag fields of `ActionTry`. A byte of 0x05 sets `catchInRegisterFlag`
 * and `catchBlockFlag`.
 */
const TRY_FLAGS = {
  catchInRegisterFlag: 0x04,
  finallyBlockFlag: 0x02,
  catchBlockFlag: 0x01,
};

export class ActionTry extends Action {
  static override readonly CODE: uint = 0x8f;
  // `finallyBlockFlag` and `catchBlockFlag` are stored, but have no effect: a block exists if it has instructions.
  catchInRegisterFlag = false;
  finallyBlockFlag = false;
  catchBlockFlag = false;
  /** The caught value is stored in this variable, or in a register if `catchInRegisterFlag` is set. */
  catchName: string | null = null;
  /**
   * Shares its place in the body with `catchName`: `parse` reads one of the two, and the other
   * keeps its value.
   */
  catchRegister: uint = 0;
  tryBody: IAction[] = [];
  catchBody: IAction[] = [];
  finallyBody: IAction[] = [];
  /**
   * Each block has its own count, because `toBytecode` lists the three blocks separately.
   */
  labelCountTry: uint = 0;
  labelCountCatch: uint = 0;
  labelCountFinally: uint = 0;

  override parse(data: SWFData): void {
    const end = data.position + this.length;
    setFlags(this, TRY_FLAGS, data.readUI8());
    // Elements of an array literal are evaluated from left to right, so the sizes are read in the
    // order in which they are stored.
    const [trySize, catchSize, finallySize] = [data.readUI16(), data.readUI16(), data.readUI16()];
    if (this.catchInRegisterFlag) this.catchRegister = data.readUI8();
    else this.catchName = data.readString();
    // Must come after the name or register, because the blocks start at this position. With a
    // register the fields take 8 bytes: if they start at 200 and the length is 8, sizes of 10, 5
    // and 0 give 223 > 208, so the code follows the body.
    this.__codeFollowsBody = data.position + trySize + catchSize + finallySize > end;
    [this.tryBody, this.labelCountTry] = readBlock(data, trySize);
    [this.catchBody, this.labelCountCatch] = readBlock(data, catchSize);
    [this.finallyBody, this.labelCountFinally] = readBlock(data, finallySize);
  }
  override publish(data: SWFData): void {
    const code = [this.tryBody, this.catchBody, this.finallyBody].map(toBytes);
    const body = new SWFData();
    body.writeUI8(flagsOf(this, TRY_FLAGS));
    // An empty block still writes its size, 0, because a reader expects three sizes.
    for (const block of code) body.writeNumber(2, block.length);
    if (this.catchInRegisterFlag) body.writeUI8(this.catchRegister);
    else body.writeString(this.catchName);
    publishWithCode(this, data, body, code);
  }
  override toString(indent: uint = 0): string {
    const target = this.catchInRegisterFlag ? `Register: ${this.catchRegister}` : `Name: ${this.catchName}`;
    const block = (title: string, actions: readonly IAction[]): string =>
      actions.length ? `${newLine(indent + 2)}${title}:${dumpActions(actions, indent + 4)}` : '';
    const { tryBody, catchBody, finallyBody } = this;
    return `[ActionTry] ${target}${block('Try', tryBody)}${block('Catch', catchBody)}${block('Finally', finallyBody)}`;
  }
  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    const target = this.catchInRegisterFlag ? `$${this.catchRegister}` : this.catchName;
    const blocks = [
      ['try', this.tryBody, this.labelCountTry],
      [`catch(${target})`, this.catchBody, this.labelCountCatch],
      ['finally', this.finallyBody, this.labelCountFinally],
    ] as const;
    // Blocks without instructions are dropped together with their heads, so a missing `catch`
    // leaves `try` directly followed by `finally`.
    const texts = blocks
      .filter(([, actions]) => actions.length)
      .map(([head, actions, labelCount]) => `${head} ${braced(actions, labelCount, indent, context)}`);
    if (texts.length) return this.toBytecodeLabel(indent) + texts.join(newLine(indent + 2));
    // Without any block there is no text to print, but a branch may still lead here. The label is
    // therefore kept on a line of its own.
    return this.lbl === null ? '' : `${this.lbl}:\n`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions.swf7::ActionTry', {
      plain: true,
      defaults: { __unresolved: { labelCountTry: 0, labelCountCatch: 0, labelCountFinally: 0 } },
    });
    SWFActionFactory.register(this);
  }
}
