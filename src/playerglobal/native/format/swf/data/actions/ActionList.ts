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

/** Definitions of functions. The last two bytes of their body are the size of the function's own code behind it. */
const FUNCTIONS: readonly uint[] = [0x8e, 0x9b];

/**
 * The instructions of a tag or record. Nothing runs them, so they stay the bytes that the film has until somebody asks
 * for them, and are written as they came until somebody could have changed them.
 */
export class ActionList {
  /** The film up to the end of the list, its position at the first instruction. */
  private stored: SWFData | null = null;
  private read: IAction[] | null = null;
  private labels: uint = 0;

  /** All up to `end`. */
  parse(data: SWFData, end: uint): void {
    this.stored = new SWFData(data, 0, Math.min(end, data.length));
    this.stored.position = data.position;
    data.position = end;
  }
  /** Up to the end code, or up to `declaredEnd` where a damaged list goes on behind it. */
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
      for (const action of this.look()) action.publish(data);
      data.writeUI8(0);
    }
  }
  clone(): ActionList {
    const copy = new ActionList();
    copy.stored = this.stored;
    if (!this.stored) copy.read = this.look().map((action) => action.clone());
    return copy;
  }

  get actions(): IAction[] {
    const actions = this.look();
    this.stored = null;
    return actions;
  }
  set actions(value: IAction[]) {
    this.stored = null;
    this.read = value;
    this.labels = 0;
  }
  get labelCount(): uint {
    this.look();
    return this.labels;
  }
  set labelCount(value: uint) {
    this.look();
    this.labels = value;
  }
  private look(): IAction[] {
    const { stored } = this;
    if (!this.read && stored) {
      const start = stored.position;
      const actions = readActions(stored, stored.length, true);
      this.labels = Action.resolveOffsets(actions, stored.position);
      this.read = actions;
      stored.position = start;
    }
    this.read ??= [];
    return this.read;
  }
  get length(): uint {
    return this.look().length;
  }
  /** A dump or, where the flags ask for it, a listing; each form has its own indent. */
  __text(flags: uint, dump: uint, listing: uint, endLabel: uint): string {
    const actions = this.look();
    return flags & AVM1_BYTECODE
      ? listActions(actions, this.labels, [], listing, endLabel)
      : dumpActions(actions, dump);
  }
  static {
    define(this, 'flash.__native.format.swf.data.actions::ActionList', { plain: true });
  }
}

/** Moves behind the end code. Code that functions have behind them may hold zeros. */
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
  /** How many of their branches lead to an instruction. */
  labelCount: uint;
}
/** Gives a class the members of its list. */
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
