import { ASError, e2e, logError, type uint } from '../../../../../../kernel/asc';
import { EOFError } from '../../../../../errors/errors';
import { SWFActionFactory } from '../../factories/SWFActionFactory';
import type { SWFData } from '../../SWFData';
import { hex } from '../../text';
import { Action, FIRST_WITH_BODY } from './Action';
import { ActionUnknown } from './ActionUnknown';

/** The codes of instructions that contain others. See `functions.ts`. */
const WITH_CODE: readonly uint[] = [0x8e, 0x8f, 0x94, 0x9b];
/**
 * The deepest nesting of instructions that is decoded, far more than real scripts have. Deeper ones become
 * `ActionUnknown`.
 */
const MAX_DEPTH = 64;
let depth = 0;

/**
 * Reads instructions up to `end`, or up to the end code if `hasEndCode` is set. Instructions that can't be read become
 * `ActionUnknown`.
 */
export function readActions(data: SWFData, end: uint, hasEndCode = false): Action[] {
  const actions: Action[] = [];
  depth++;
  while (data.position < end) {
    const action = readAction(data);
    if (hasEndCode && !action.code) {
      data.position--;
      break;
    }
    actions.push(action);
  }
  depth--;
  return actions;
}
/**
 * Reads nested instructions from the next `size` bytes, or from what is left of the data. `labelCount` is the number of
 * branches that lead from one of them to another.
 */
export function readBlock(data: SWFData, size: uint): [actions: Action[], labelCount: uint] {
  const actions = readActions(data, Math.min(data.position + size, data.length));
  return [actions, Action.resolveOffsets(actions, data.position)];
}

function readAction(data: SWFData): Action {
  const pos = data.position;
  const code = data.readUI8();
  if (code < FIRST_WITH_BODY) return SWFActionFactory.create(code, 0, pos);
  const left = data.length - data.position;
  const length = left < 2 ? left : data.readUI16();
  const start = data.position;
  const end = Math.min(start + length, data.length);
  let action: Action;
  try {
    if (left < 2) throw new EOFError('End of file was encountered.');
    const holdsCode = WITH_CODE.includes(code);
    if (holdsCode && depth > MAX_DEPTH) throw new ASError('Too many levels');
    action = SWFActionFactory.create(code, length, pos);
    action.parse(data);
    if (data.position > end && !holdsCode) throw new ASError('Its fields are longer than its body');
  } catch (e) {
    logError(`WARNING: parse error: ${e2e(e).message}, Action: 0x${hex(code)}, Position: ${pos}`);
    data.position = start;
    action = new ActionUnknown(code, end - start, pos);
    action.parse(data);
  }
  if (data.position < end && !action.__codeFollowsBody) action.__surplus = data.readView(end - data.position);
  return action;
}
