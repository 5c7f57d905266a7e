/*
 * Maps the code of an instruction to the class that represents it. A class is found only once it
 * has been registered, so its module must be loaded before scripts are read.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { Action } from '../data/actions/Action';
import { ActionUnknown } from '../data/actions/ActionUnknown';

interface ActionClass {
  new (code: uint, length: uint, pos: uint): Action;
  readonly CODE: uint;
}

/** Creates instructions of old (AVM1) scripts by their code. Each instruction class registers itself. */
export class SWFActionFactory {
  static readonly sCodeToClass = new Map<uint, ActionClass>();

  static register(c: ActionClass): void {
    // A second class with the same code replaces the first.
    SWFActionFactory.sCodeToClass.set(c.CODE, c);
  }
  static create(code: uint, length: uint, pos: uint): Action {
    // A code without a class gives an `ActionUnknown`, which receives the same three arguments, so
    // unfamiliar instructions don't throw.
    return new (SWFActionFactory.sCodeToClass.get(code) ?? ActionUnknown)(code, length, pos);
  }
  static {
    define(this, 'flash.__native.format.swf.factories::SWFActionFactory', { plain: true });
  }
}
