import { define, logError, type uint } from '../../../../../../kernel/asc';
import { EOFError } from '../../../../../errors/errors';
import { SWFData } from '../../SWFData';
import { AVM1_BYTECODE } from '../../text';
import { Action, FIRST_WITH_BODY, type IAction } from './Action';
import { dumpActions, listActions } from './ActionExecutionContext';
import './functions';
import './operands';
import './plain';
import { readActions } from './readActions';

/** The codes of function definitions. Their body ends with the size of the function's code, which follows the body. */
const FUNCTIONS: readonly uint[] = [0x8e, 0x9b];

/**
 * The instructions of an old (AVM1) script. Scripts never run, so they are decoded only on demand. `publish` writes the
 * original bytes until `actions` is accessed, because the caller may change that array.
 */
export class ActionList {
  /**
   * The film's bytes up to the end of the list, with the position at the first instruction. null once `actions` was
   * accessed.
   */
  private stored: SWFData | null = null;
  private decoded: IAction[] | null = null;
  private labels: uint = 0;

  /** Keeps the bytes from the position of `data` up to `end`. They are decoded to instructions on first use. */
  parse(data: SWFData, end: uint): void {
    this.stored = new SWFData(data, 0, Math.min(end, data.length));
    this.stored.position = data.position;
    data.position = end;
  }
  /**
   * Keeps the bytes from the position of `data` up to and including the end code, a zero byte. If there is none before
   * `declaredEnd`, keeps all bytes up to there.
   */
  parseToEndCode(data: SWFData, declaredEnd: uint): void {
    const isPossible = declaredEnd > data.position && declaredEnd <= data.length;
    const list = new SWFData(data, 0, isPossible ? declaredEnd : data.length);
    list.position = data.position;
    try {
      skipActions(list);
    } catch (e) {
      if (!(e instanceof EOFError)) throw e;
      logError(`WARNING: parse error: ${e.message}, Actions at: ${data.position}`);
      list.position = list.length;
    }
    this.parse(data, list.position);
  }
  publish(data: SWFData): void {
    const { stored } = this;
    if (stored) data.writeBytes(stored, stored.position);
    else {
      for (const action of this.decode()) action.publish(data);
      data.writeUI8(0);
    }
  }
  clone(): ActionList {
    const copy = new ActionList();
    copy.stored = this.stored;
    if (!this.stored) copy.decoded = this.decode().map((action) => action.clone());
    return copy;
  }

  get actions(): IAction[] {
    const actions = this.decode();
    this.stored = null;
    return actions;
  }
  set actions(value: IAction[]) {
    this.stored = null;
    this.decoded = value;
    this.labels = 0;
  }
  get labelCount(): uint {
    this.decode();
    return this.labels;
  }
  set labelCount(value: uint) {
    this.decode();
    this.labels = value;
  }
  private decode(): IAction[] {
    const { stored } = this;
    if (!this.decoded && stored) {
      const start = stored.position;
      const actions = readActions(stored, stored.length, true);
      this.labels = Action.resolveOffsets(actions, stored.position);
      this.decoded = actions;
      stored.position = start;
    }
    this.decoded ??= [];
    return this.decoded;
  }
  get length(): uint {
    return this.decode().length;
  }
  /**
   * Returns the instructions as text. If `flags` contains `AVM1_BYTECODE`, this is assembler code, indented by
   * `codeIndent`, whose last label is indented by `endLabelIndent`. Otherwise, it lists the instructions with their
   * fields, indented by `dumpIndent`.
   */
  __text(flags: uint, dumpIndent: uint, codeIndent: uint, endLabelIndent: uint): string {
    const actions = this.decode();
    return flags & AVM1_BYTECODE
      ? listActions(actions, this.labels, [], codeIndent, endLabelIndent)
      : dumpActions(actions, dumpIndent);
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::ActionList', { plain: true });
  }
}

/**
 * Moves past the end code, a zero byte. The code of functions is skipped as a whole, because it may contain zeros that
 * don't end the list.
 */
function skipActions(data: SWFData): void {
  for (let code = data.readUI8(); code; code = data.readUI8()) {
    if (code < FIRST_WITH_BODY) continue;
    data.skipBytes(data.readUI16());
    if (!FUNCTIONS.includes(code)) continue;
    data.position -= 2;
    data.skipBytes(data.readUI16());
  }
}

export interface ActionOwner {
  readonly __code: ActionList;
  actions: IAction[];
  /** The number of branches whose target is an instruction in `actions`. Branches to the end aren't counted. */
  labelCount: uint;
}
/** Adds the accessors `actions` and `labelCount` to a class. They forward to the `ActionList` in `__code`. */
export function addActions(owner: { readonly prototype: ActionOwner }): void {
  for (const key of ['actions', 'labelCount'] as const)
    Object.defineProperty(owner.prototype, key, {
      configurable: true,
      get(this: ActionOwner) {
        return this.__code[key];
      },
      set(this: ActionOwner, value: never) {
        this.__code[key] = value;
      },
    });
}
