// Instructions whose body is a fixed list of fields.
import { define, type int, type uint } from '../../../../../../kernel/asc';
import { StringUtils } from '../../../../utils/StringUtils';
import { SWFActionFactory } from '../../factories/SWFActionFactory';
import { type Field, UI8 as STRICT_UI8, UI16 as STRICT_UI16, STRING } from '../../layout';
import { SWFData } from '../../SWFData';
import { newLine } from '../../text';
import { flagsOf, setFlags } from '../records';
import { SWFActionValue } from '../SWFActionValue';
import { Action, type ActionFormat, BranchTarget, IActionBranch } from './Action';
import { actionOf, formatOf } from './actionOf';

// These types of fields truncate numbers that are too large, unlike those of `layout.ts`, which throw an error.
const UI8: Field<uint> = { ...STRICT_UI8, write: (data, value) => data.writeUI8(value) };
const UI16: Field<uint> = { ...STRICT_UI16, write: (data, value) => data.writeUI16(value) };
/**
 * Only reading differs from `UI16`. Writing keeps the low 16 bits, which is enough for negative
 * numbers: -5 is stored as 0xfffb and read back as -5.
 */
const SI16: Field<number> = { ...UI16, read: (data) => data.readSI16() };
/**
 * A field narrower than a byte. Neighbouring fields of this kind share bytes, so their order and
 * widths decide which bits each one gets.
 */
const bits = (count: uint): Field<uint> => ({
  ...UI8,
  read: (data) => data.readUB(count),
  write: (data, value) => data.writeUB(count, value),
});
const FLAG: Field<boolean> = {
  initial: () => false,
  read: (data) => data.readUB(1) === 1,
  write: (data, value) => data.writeUB(1, value ? 1 : 0),
  copy: (value) => value,
};

/**
 * The first entry lists the fields of the body, the second builds the texts: `dump` the
 * descriptive one, `line` the assembler one. Frame 4 gives `Frame: 4` and `gotoFrame 4`.
 */
export const ActionGotoFrame = actionOf(
  'flash.__native.format.swf.data.actions.swf3::ActionGotoFrame',
  0x81,
  { frame: UI16 },
  { dump: ({ frame }) => `Frame: ${frame}`, line: ({ frame }) => `gotoFrame ${frame}` },
);
export const ActionGetURL = actionOf(
  'flash.__native.format.swf.data.actions.swf3::ActionGetURL',
  0x83,
  { urlString: STRING, targetString: STRING },
  {
    dump: ({ urlString, targetString }) => `URL: ${urlString}, Target: ${targetString}`,
    line: ({ urlString, targetString }) => `getURL "${urlString}", "${targetString}"`,
  },
);
export const ActionWaitForFrame = actionOf(
  'flash.__native.format.swf.data.actions.swf3::ActionWaitForFrame',
  0x8a,
  { frame: UI16, skipCount: UI8 },
  {
    dump: ({ frame, skipCount }) => `Frame: ${frame}, SkipCount: ${skipCount}`,
    // A count of 0 is left out: frame 5 gives `waitForFrame 5`, and with a count of 2
    // `waitForFrame 5, 2`.
    line: ({ frame, skipCount }) => `waitForFrame ${frame}${skipCount ? `, ${skipCount}` : ''}`,
  },
);
export const ActionSetTarget = actionOf(
  'flash.__native.format.swf.data.actions.swf3::ActionSetTarget',
  0x8b,
  { targetName: STRING },
  { dump: ({ targetName }) => `TargetName: ${targetName}`, line: ({ targetName }) => `setTarget "${targetName}"` },
);
export const ActionGotoLabel = actionOf(
  'flash.__native.format.swf.data.actions.swf3::ActionGotoLabel',
  0x8c,
  { label: STRING },
  { dump: ({ label }) => `Label: ${label}`, line: ({ label }) => `gotoLabel "${label}"` },
);
export const ActionWaitForFrame2 = actionOf(
  'flash.__native.format.swf.data.actions.swf4::ActionWaitForFrame2',
  0x8d,
  { skipCount: UI8 },
  { dump: ({ skipCount }) => `SkipCount: ${skipCount}`, line: ({ skipCount }) => `waitForFrame2 (${skipCount})` },
);
/**
 * The assembler text marks registers with `$`, as `catch` does in `ActionTry`: register 3 gives
 * `store $3`.
 */
export const ActionStoreRegister = actionOf(
  'flash.__native.format.swf.data.actions.swf5::ActionStoreRegister',
  0x87,
  { registerNumber: UI8 },
  { dump: (r) => `RegisterNumber: ${r.registerNumber}`, line: (r) => `store $${r.registerNumber}` },
);

/**
 * The film stores no number of values. They simply fill the body, which is why `read` needs `end`.
 */
const VALUES: Field<SWFActionValue[]> = {
  initial: () => [],
  read(data, end) {
    const values: SWFActionValue[] = [];
    // Ends because each constructed value moves `data.position` forward. An empty body gives an
    // empty list.
    while (data.position < end) values.push(new SWFActionValue(data));
    return values;
  },
  write(data, values) {
    for (const value of values) value.publish(data);
  },
  // Values are objects, so they are cloned one by one. Copying just the array would let a change
  // to a value show up in both instructions.
  copy: (values) => values.map((value) => value.clone()),
};
export const ActionPush = actionOf(
  'flash.__native.format.swf.data.actions.swf4::ActionPush',
  0x96,
  { values: VALUES },
  {
    dump: ({ values }) => values.join(', '),
    // One instruction with several values becomes one `push` line per value. The first line
    // continues the current one, so line breaks stand between values only. Without values, the
    // joined text is empty and a bare `push` remains.
    line: ({ values }, indent, { cpool }) =>
      values.map((value) => `push ${value.toBytecodeString(cpool)}`).join(newLine(indent + 2)) || 'push',
  },
);

/**
 * Unlike `VALUES`, this list starts with its length in two bytes, so `read` doesn't need `end`.
 */
const TEXTS: Field<string[]> = {
  initial: () => [],
  read: (data) => data.readList(data.readUI16(), () => data.readString()),
  write(data, texts) {
    data.writeNumber(2, texts.length);
    for (const text of texts) data.writeString(text);
  },
  copy: (texts) => [...texts],
};
/**
 * The numbers start at 0, so each is the index of the string in the pool.
 */
const numbered = (texts: readonly string[], indent: uint): string =>
  texts.map((text, i) => `${newLine(indent + 4)}${i}: ${StringUtils.simpleEscape(text)}`).join('');
export const ActionConstantPool = actionOf(
  'flash.__native.format.swf.data.actions.swf5::ActionConstantPool',
  0x88,
  { constants: TEXTS },
  {
    dump: ({ constants }, indent) => `Values: ${constants.length}${numbered(constants, indent)}`,
    line({ constants }, indent, { cpool }) {
      // Listing has a side effect: it makes these constants the current pool, which the `push`
      // lines that come later use. Instructions must therefore be listed in order. The array is
      // changed in place, because it is shared through the context, also with nested blocks. A new
      // array would not reach them.
      cpool.splice(0, cpool.length, ...constants);
      return `constantPool${numbered(constants, indent)}`;
    },
  },
);

/**
 * The index of the instruction to which a branch leads. It isn't stored in the film, but computed by
 * `Action.resolveOffsets`.
 */
const INDEX: Field<int> = {
  initial: () => BranchTarget.UNRESOLVED,
  // Consumes no bytes, just as `write` produces none, so the body holds nothing but the two bytes
  // of `branchOffset`.
  read: () => BranchTarget.UNRESOLVED,
  write: () => {},
  copy: (value) => value,
};
/**
 * Builds the branch instructions, which differ in name, code and mnemonic. The texts depend on
 * `branchIndex`, so the target has to be resolved before they are useful.
 */
const branchOf = (name: string, code: uint, mnemonic: string) =>
  actionOf(
    name,
    code,
    { branchOffset: SI16, branchIndex: INDEX },
    {
      dump({ branchOffset, branchIndex: index }) {
        // `END` is a marker and not a position in the list, so it is tested before the sign. Other
        // negative values print `???`, and an index of 7 prints `7`.
        const target = index === BranchTarget.END ? 'EOB' : index < 0 ? '???' : index;
        return `BranchOffset: ${branchOffset} [${target}]`;
      },
      line({ branchIndex: index }, _indent, { actions, labelCount }) {
        // No instruction stands at the end of the block to carry a label, so its label gets the
        // number after the last one: `L4` if `labelCount` is 3. An index outside the list, or a
        // target without a label, ends up as `ILLEGAL BRANCH`.
        const label = index === BranchTarget.END ? `L${labelCount + 1}` : actions[index]?.lbl;
        return `${mnemonic} ${label ?? 'ILLEGAL BRANCH'}`;
      },
    },
    { as: IActionBranch, __unresolved: { branchIndex: BranchTarget.UNRESOLVED } },
  );
export const ActionJump = branchOf('flash.__native.format.swf.data.actions.swf4::ActionJump', 0x99, 'jump');
export const ActionIf = branchOf('flash.__native.format.swf.data.actions.swf4::ActionIf', 0x9d, 'if');

const JUMP_FLAGS = {
  playFlag: 0x01,
  sceneBiasFlag: 0x02,
};
/**
 * The position is the stored number. The field has two bits, so 3 is possible too, and has no name
 * here.
 */
const METHODS = ['None', 'GET', 'POST'];
export class ActionGetURL2 extends Action {
  static override readonly CODE: uint = 0x9a;
  /**
   * `declare` gives the types without creating properties. The fields themselves are described by
   * `__format` below.
   */
  declare sendVarsMethod: uint;
  /**
   * Kept as a field so that these four bits are written back as they were read.
   */
  declare reserved: uint;
  declare loadTargetFlag: boolean;
  declare loadVariablesFlag: boolean;

  /** Returns the name of the HTTP method, or its number if it is unknown. */
  sendVarsMethodToString(): string {
    return METHODS[this.sendVarsMethod] ?? String(this.sendVarsMethod);
  }
  static {
    // The widths add up to one byte: 2 + 4 + 1 + 1 bits, the highest bits first. A byte of 0x41
    // means method 1 and `loadVariablesFlag`, which gives `getUrl2 (method: GET, target: window,
    // variables: yes)`.
    const __format = formatOf(
      'ActionGetURL2',
      { sendVarsMethod: bits(2), reserved: bits(4), loadTargetFlag: FLAG, loadVariablesFlag: FLAG },
      {
        dump: (a: ActionGetURL2) =>
          `SendVarsMethod: ${a.sendVarsMethod} (${a.sendVarsMethodToString()}), Reserved: ${a.reserved}, ` +
          `LoadTargetFlag: ${a.loadTargetFlag}, LoadVariablesFlag: ${a.loadVariablesFlag}`,
        line: (a: ActionGetURL2) =>
          `getUrl2 (method: ${a.sendVarsMethodToString()}, target: ${a.loadTargetFlag ? 'sprite' : 'window'}, ` +
          `variables: ${a.loadVariablesFlag ? 'yes' : 'no'})`,
      },
    );
    define(this, 'flash.__native.format.swf.data.actions.swf4::ActionGetURL2', { plain: true, defaults: { __format } });
    SWFActionFactory.register(this);
  }
}

/**
 * The body has one byte or three, depending on a flag, so this class reads and writes it itself.
 */
export class ActionGotoFrame2 extends Action {
  static override readonly CODE: uint = 0x9f;
  playFlag = false;
  sceneBiasFlag = false;
  /** A number that is added to the frame number. It is stored only if `sceneBiasFlag` is set. */
  sceneBias: uint = 0;

  override parse(data: SWFData): void {
    // The flags have to be set first, because they decide whether a number follows.
    setFlags(this, JUMP_FLAGS, data.readUI8());
    if (this.sceneBiasFlag) this.sceneBias = data.readUI16();
  }
  override publish(data: SWFData): void {
    const body = new SWFData();
    body.writeUI8(flagsOf(this, JUMP_FLAGS));
    // Must test the same flag as `parse`. Otherwise a reader would expect two bytes that are
    // missing, or leave two unread.
    if (this.sceneBiasFlag) body.writeUI16(this.sceneBias);
    this.write(data, body);
  }
  static {
    // Supplies just the texts, since `parse` and `publish` are overridden above. With both flags
    // set and a bias of 10, `line` gives `gotoFrame2 (gotoAndPlay, sceneBias: 10)`.
    const __format: ActionFormat = {
      name: 'ActionGotoFrame2',
      row: null,
      dump: ({ playFlag, sceneBiasFlag, sceneBias }: ActionGotoFrame2) =>
        `PlayFlag: ${playFlag}, SceneBiasFlag: ${sceneBiasFlag}${sceneBiasFlag ? `, ${sceneBias}` : ''}`,
      line: ({ playFlag, sceneBiasFlag, sceneBias }: ActionGotoFrame2) =>
        `gotoFrame2 (${playFlag ? 'gotoAndPlay' : 'gotoAndStop'}${sceneBiasFlag ? `, sceneBias: ${sceneBias}` : ''})`,
    };
    define(this, 'flash.__native.format.swf.data.actions.swf4::ActionGotoFrame2', {
      plain: true,
      defaults: { __format },
    });
    SWFActionFactory.register(this);
  }
}
