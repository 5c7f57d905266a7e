/*
 * Feeds AVM1 scripts, written as hex strings, through a tag and compares the field dump, the
 * assembler listing and the bytes written back. The helpers at the top build the input, parse it
 * and strip the tag's own line from the output. An `ActionList` returns its stored bytes until
 * `actions` is read, so the tests have to touch that property, often by cloning, to make the
 * instructions themselves be encoded. The later tests cover nested code, damaged input and event
 * handlers.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { className } from '../../../../../../kernel/asc';
import { SWFActionFactory } from '../../factories/SWFActionFactory';
import { SWF } from '../../SWF';
import { SWFData } from '../../SWFData';
import { TagDoAction } from '../../tags/TagDoAction';
import { TagPlaceObject2 } from '../../tags/TagPlaceObject2';
import { SWFActionValue } from '../SWFActionValue';
import type { Action } from './Action';
import type { ActionDefineFunction2 } from './functions';
import { ActionPush } from './operands';

/**
 * Converts pairs of hex digits to bytes; spaces between pairs are ignored. `start` bytes of filler
 * come first, so that instruction positions don't begin at 0.
 */
const dataOf = (stored: string, start = 0): SWFData => {
  const data = new SWFData();
  for (let i = 0; i < start; i++) data.writeUI8(0xff);
  for (const byte of stored.match(/[0-9a-f]{2}/gi) ?? []) data.writeUI8(Number.parseInt(byte, 16));
  data.position = start;
  return data;
};
const hexOf = (data: SWFData): string => data.fromArray(data);
const read = (stored: string, start = 0): TagDoAction => {
  const data = dataOf(stored, start);
  const tag = new TagDoAction();
  tag.parse(data, data.length - start);
  // The tag must use up all its bytes, even if its script is damaged or ends early.
  assert.equal(data.position, data.length);
  return tag;
};
/**
 * Returns only the tag's body as hex, without a header, so that it can be compared with the input
 * of `read`.
 */
const write = (tag: TagDoAction): string => {
  const data = new SWFData();
  tag.__publishBody(data);
  return hexOf(data);
};
/**
 * Makes a tag from cloned instructions. Reading `tag.actions` also makes the original tag's list
 * give up its stored bytes, so from then on both tags are encoded from their instructions.
 */
const copyOf = (tag: TagDoAction): TagDoAction =>
  Object.assign(new TagDoAction(), { actions: tag.actions.map((action) => action.clone()) });
/**
 * Removes the first line, which describes the tag and not its instructions.
 */
const lines = (text: string): string => text.split('\n').slice(1).join('\n');
const dump = (tag: TagDoAction): string => lines(tag.toString());
const listing = (tag: TagDoAction): string => lines(tag.toString(0, SWF.TOSTRING_FLAG_AVM1_BYTECODE));
/**
 * The hex form of a string as films store it: its bytes and a zero at the end.
 */
const text = (value: string): string => `${Buffer.from(value).toString('hex')}00`;

test('each of the 99 known codes has a class, which belongs to the version that introduced the code', () => {
  const versions: Record<string, number> = {};
  for (let code = 0; code < 256; code++) {
    // Nothing is parsed here, so `toString` below also has to work with the initial values of the
    // fields.
    const action = SWFActionFactory.create(code, 2, 40);
    assert.deepEqual([action.code, action.length, action.pos, action.lbl], [code, 2, 40, null]);
    const name = className(action.constructor as typeof Action)!;
    const version = name.match(/swf\d/)?.[0] ?? 'unknown';
    versions[version] = (versions[version] ?? 0) + 1;
    if (version !== 'unknown') assert.ok(action.toString().startsWith(`[${name.split('::')[1]}]`), name);
  }
  // The known codes add up to 11 + 41 + 36 + 5 + 6 = 99, and the other 157 fall back to the class
  // for unknown instructions.
  assert.deepEqual(versions, { unknown: 157, swf3: 11, swf4: 41, swf5: 36, swf6: 5, swf7: 6 });
});

test('branches lead to labels or to the end of their list', () => {
  const stored = '9602000501 9d02000100 07 06 990200f4ff 9902000000 00'.replace(/ /g, '');
  const tag = read(stored, 100);
  // Offsets count from the end of the branch. The "if" at 105 is 5 bytes long, so offset 1 leads
  // to 111, the "play" with index 3. The first jump leads to 112 + 5 - 12 = 105, and the last to
  // 117 + 5 = 122, the end of the list.
  assert.equal(
    dump(tag),
    `  [0] [ActionPush] true (boolean)
  [1] [ActionIf] BranchOffset: 1 [3]
  [2] [ActionStop]
  [3] [ActionPlay]
  [4] [ActionJump] BranchOffset: -12 [1]
  [5] [ActionJump] BranchOffset: 0 [EOB]`,
  );
  assert.equal(
    listing(tag),
    `    push true
  L1:
    if L2
    stop
  L2:
    play
    jump L1
    jump L3
    L3:`,
  );
  // L3 stands after the last instruction, so its branch isn't counted.
  assert.equal(tag.labelCount, 2);
  assert.deepEqual(
    tag.actions.map(({ pos }) => pos),
    [100, 105, 110, 111, 112, 117],
  );
  // `actions` was read just above, so this compares newly encoded instructions and not the stored
  // bytes.
  assert.equal(write(tag), stored);
  const copy = tag.actions[1]?.clone();
  // A copy keeps its offset but loses its label and its target until the offsets are resolved
  // again.
  assert.deepEqual([copy?.lbl, String(copy)], [null, '[ActionIf] BranchOffset: 1 [???]']);

  // branches into the middle of an instruction, to a place before the film, to themselves, and to the end of the list
  const others = read('9902000100 99020000809902 00fbff 9902000900 9b0500 00 0000 0100 06 00'.replace(/ /g, ''));
  // The fourth jump leads to 15 + 5 + 9 = 29. The function at 20 has 8 bytes of header and body
  // and 1 byte of code, so the list ends at 29 only if that code is counted. The last text comes
  // from the function's nested instruction.
  assert.deepEqual(
    others.actions.map((action) => String(action).match(/\[([^[]*)\]$/)?.[1]),
    ['???', '???', '2', 'EOB', 'ActionPlay'],
  );
});

test('instructions with a body are read, printed with fields and as assembler code, and written unchanged', () => {
  // Flag bytes are read from the highest bit down: 0xc6 is 11 0001 1 0, which gives method 3,
  // reserved 1, target true and variables false. Bodies longer than their fields, such as the
  // second `81` entry, must keep the surplus byte when written.
  const cases: [stored: string, dump: string, line: string][] = [
    ['8102000500', '[ActionGotoFrame] Frame: 5', 'gotoFrame 5'],
    [`830400${text('u')}${text('t')}`, '[ActionGetURL] URL: u, Target: t', 'getURL "u", "t"'],
    ['8a0300050000', '[ActionWaitForFrame] Frame: 5, SkipCount: 0', 'waitForFrame 5'],
    ['8a0300050002', '[ActionWaitForFrame] Frame: 5, SkipCount: 2', 'waitForFrame 5, 2'],
    [`8b0200${text('a')}`, '[ActionSetTarget] TargetName: a', 'setTarget "a"'],
    [`8c0200${text('a')}`, '[ActionGotoLabel] Label: a', 'gotoLabel "a"'],
    ['8d010000', '[ActionWaitForFrame2] SkipCount: 0', 'waitForFrame2 (0)'],
    [
      '9a010081',
      '[ActionGetURL2] SendVarsMethod: 2 (POST), Reserved: 0, LoadTargetFlag: false, LoadVariablesFlag: true',
      'getUrl2 (method: POST, target: window, variables: yes)',
    ],
    [
      '9a0100c6',
      '[ActionGetURL2] SendVarsMethod: 3 (3), Reserved: 1, LoadTargetFlag: true, LoadVariablesFlag: false',
      'getUrl2 (method: 3, target: sprite, variables: no)',
    ],
    [
      '9f0300030700',
      '[ActionGotoFrame2] PlayFlag: true, SceneBiasFlag: true, 7',
      'gotoFrame2 (gotoAndPlay, sceneBias: 7)',
    ],
    ['9f010000', '[ActionGotoFrame2] PlayFlag: false, SceneBiasFlag: false', 'gotoFrame2 (gotoAndStop)'],
    ['87010003', '[ActionStoreRegister] RegisterNumber: 3', 'store $3'],
    ['9e0000', '[ActionCall]', 'call'],
    ['9e02000102', '[ActionCall]', 'call'], // the two bytes of the body aren't instructions
    ['810300050006', '[ActionGotoFrame] Frame: 5', 'gotoFrame 5'],
    ['16', '[????] Code: 16, Length: 0', 'unknown (0x16)'],
    ['a00300010203', '[????] Code: a0, Length: 3', 'unknown (0xa0)'],
    ['a00000', '[????] Code: a0, Length: 0', 'unknown (0xa0)'],
  ];
  for (const [stored, inDump, inListing] of cases) {
    // The added "play" and end code show that the instruction before them took exactly its own
    // bytes.
    const tag = read(`${stored}0600`);
    assert.equal(dump(tag), `  [0] ${inDump}\n  [1] [ActionPlay]`);
    assert.equal(listing(tag), `    ${inListing}\n    play`);
    // The array is built before the loop starts, so `copyOf` has already read `tag.actions` when
    // the first tag is written. Both rounds therefore test the encoding.
    for (const written of [tag, copyOf(tag)]) assert.equal(write(written), `${stored}0600`);
  }
});

test('pushed values have ten types, and constants are printed from the latest constant pool', () => {
  const pool = (...texts: string[]) => {
    // The count and the length are 16-bit numbers with the low byte first. Only the low byte is
    // filled in, so a pool can have at most 9 strings and 255 bytes.
    const body = `0${texts.length}00${texts.map(text).join('')}`;
    return `88${(body.length / 2).toString(16).padStart(2, '0')}00${body}`;
  };
  // The first byte is the type. The double has its high half first: `0000f03f` and then `00000000`
  // is 1. The integer is printed unsigned.
  const values: [stored: string, dump: string, line: string][] = [
    [`00${text('a\nb')}`, 'a\\nb (string)', '"a\\nb"'],
    ['010000c03f', '1.5 (float)', '1.5'],
    ['01cdcccc3d', '0.10000000149011612 (float)', '0.10000000149011612'],
    ['02', 'null', 'null'],
    ['03', 'undefined', 'undefined'],
    ['0400', '0 (register)', '$0'],
    ['0501', 'true (boolean)', 'true'],
    ['060000f03f00000000', '1 (double)', '1.0'],
    ['07ffffffff', '4294967295 (integer)', '4294967295'],
    ['0801', '1 (constant8)', '"y"'],
    ['090000', '0 (constant16)', '"x"'],
  ];
  const body = values.map(([stored]) => stored).join('');
  // The length isn't padded, so the body needs at least 16 bytes to give two hex digits. Here it
  // has 40, which is `28`.
  const push = `96${(body.length / 2).toString(16)}00${body}`;
  const stored = `${pool('x', 'y')}${push}${pool('z')}960400080008010000`.slice(0, -2);
  const tag = read(stored);
  assert.equal(
    dump(tag),
    `  [0] [ActionConstantPool] Values: 2
      0: x
      1: y
  [1] [ActionPush] ${values.map(([, inDump]) => inDump).join(', ')}
  [2] [ActionConstantPool] Values: 1
      0: z
  [3] [ActionPush] 0 (constant8), 1 (constant8)`,
  );
  // A single push is listed as one line per value. Constants are looked up in the pool that is
  // current at that point: index 0 is "x" at first and "z" after the second pool, which has no
  // index 1, so that number is printed instead.
  assert.equal(
    listing(tag),
    `    constantPool
      0: x
      1: y
${values.map(([, , line]) => `    push ${line}`).join('\n')}
    constantPool
      0: z
    push "z"
    push constant 1`,
  );
  for (const written of [tag, copyOf(tag)]) assert.equal(write(written), stored);
  assert.throws(() => new SWFActionValue(dataOf('0a')), { message: 'Unknown ActionValueType: 10' });
  // A push without values has an empty body, which `write` rejects for instructions that have
  // fields.
  assert.throws(() => new ActionPush().publish(new SWFData()), { message: 'Action body null or empty.' });
});

test('the instructions of functions and blocks are part of the body or follow it', () => {
  const sum = '9b0c00 73756d00 0200 61006200 0200 47 3e';
  const f = '8e0f00 6600 0200 03 2900 017800 027900 0100 3e';
  const tryBlocks = '07 010001000100 01 2a 4c 3e';
  // The paired lengths describe the same code in both forms. The "with" has 2 bytes of fields and
  // 1 of code, so its length is 3 or 2; the "try" has 8 and 3, so it is 11 or 8. In the last case,
  // the function's pool must not replace the outer one: the final push still prints "a".
  const cases: [stored: string, dump: string, listing: string][] = [
    ...['0300', '0200'].map((length): [string, string, string] => [
      `${sum} 4c 94${length} 0100 4e 00`,
      `  [0] [ActionDefineFunction] sum(a, b)
      [0] [ActionAdd2]
      [1] [ActionReturn]
  [1] [ActionPushDuplicate]
  [2] [ActionWith]
      [0] [ActionGetMember]`,
      `    defineFunction sum(a, b) {
        add2
        return
    }
    pushDuplicate
    with {
        getMember
    }`,
    ]),
    ...['0b00', '0800'].map((length): [string, string, string] => [
      `${f} 8f${length} ${tryBlocks} 00`,
      `  [0] [ActionDefineFunction2] f($1:x, $2:y), Flags: preloadThis,suppressSuper,suppressArguments
      [0] [ActionReturn]
  [1] [ActionTry] Register: 1
    Try:
      [0] [ActionThrow]
    Catch:
      [0] [ActionPushDuplicate]
    Finally:
      [0] [ActionReturn]`,
      `    defineFunction2 f($1:x, $2:y) {
      // preload: this
      // suppress: super, arguments
        return
    }
    try {
        throw
    }
    catch($1) {
        pushDuplicate
    }
    finally {
        return
    }`,
    ]),
    [
      '8e0800 00 0000 00 0000 0000 8f0900 00 000000000000 6500 00',
      `  [0] [ActionDefineFunction2] <anonymous>(), Flags: none
  [1] [ActionTry] Name: e`,
      `    defineFunction2 () {
    }
  `,
    ],
    [
      // a function with constants and labels of its own
      '880400 0100 6100 9b0500 00 0000 1100 880400 0100 6200 96020008 00 990200f6ff 960200 0800 00',
      `  [0] [ActionConstantPool] Values: 1
      0: a
  [1] [ActionDefineFunction] <anonymous>()
      [0] [ActionConstantPool] Values: 1
          0: b
      [1] [ActionPush] 0 (constant8)
      [2] [ActionJump] BranchOffset: -10 [1]
  [2] [ActionPush] 0 (constant8)`,
      `    constantPool
      0: a
    defineFunction () {
        constantPool
          0: b
      L1:
        push "b"
        jump L1
    }
    push "a"`,
    ],
  ];
  for (const [spaced, inDump, inListing] of cases) {
    const stored = spaced.replace(/ /g, '');
    const tag = read(stored);
    assert.equal(dump(tag), inDump);
    assert.equal(listing(tag), inListing);
    // Each form must come back as it was read, from the copy too, so the length may not change
    // between 3 and 2.
    for (const written of [tag, copyOf(tag)]) assert.equal(write(written), stored);
  }
  const [original] = read(f.replace(/ /g, '')).actions as [ActionDefineFunction2];
  const copy = original.clone();
  assert.deepEqual([copy.labelCount, copy.registerCount], [0, 3]);
  // The copy has its own list of parameters, but the entries are shared, so changing an entry
  // would affect both functions.
  assert.notEqual(copy.functionParams, original.functionParams);
  assert.equal(copy.functionParams[0], original.functionParams[0]);
});

test('damaged instructions do not affect the others and are written unchanged', () => {
  // The stated length still decides where the next instruction starts: in the third case, the body
  // has 1 byte where a frame number needs 2, yet both "play" instructions are found. Lengths
  // beyond the data are cut to what is left, so 0x7fff becomes 2. A zero within a function's code
  // doesn't end the outer list.
  const cases: [stored: string, dump: string][] = [
    ['9602000a0006', '  [0] [????] Code: 96, Length: 2\n  [1] [ActionPlay]'], // a value of unknown type
    ['960200070006', '  [0] [????] Code: 96, Length: 2\n  [1] [ActionPlay]'], // a value cut short
    ['81010005060600', '  [0] [????] Code: 81, Length: 1\n  [1] [ActionPlay]\n  [2] [ActionPlay]'],
    ['0696', '  [0] [ActionPlay]\n  [1] [????] Code: 96, Length: 0'],
    ['96ff7f0501', '  [0] [????] Code: 96, Length: 2'],
    ['9b050000000000ff06', '  [0] [ActionDefineFunction] <anonymous>()\n      [0] [ActionPlay]'],
    [
      '9b0500000000020000060600',
      '  [0] [ActionDefineFunction] <anonymous>()\n      [0] [????] Code: 0, Length: 0\n      [1] [ActionPlay]\n  [1] [ActionPlay]',
    ],
    ['0600ffff', '  [0] [ActionPlay]'],
  ];
  for (const [stored, inDump] of cases) {
    const tag = read(stored);
    assert.equal(dump(tag), inDump, stored);
    // Nothing has read `actions`, so the stored bytes are expected. Encoding `0696` anew would add
    // an end code.
    assert.equal(write(tag), stored);
  }

  let nested = '';
  // Each round wraps the previous code in a function with an 8-byte header, so the size grows by
  // 8: 0, 8, 16 and so on. This gives 8190 levels, and the largest size, 65512, still fits into 16
  // bits.
  for (let size = 0; size < 0xfff0; size += 8)
    nested = `9b0500000000${[size & 255, size >> 8].map((byte) => byte.toString(16).padStart(2, '0')).join('')}${nested}`;
  assert.equal(write(copyOf(read(`${nested}00`))), `${nested}00`, 'deeply nested functions are written unchanged');

  // an instruction whose stated length reaches beyond the film, or into the next event handler
  for (const length of ['ff7f', '0800']) {
    // The first handler has 3 bytes of code, just enough for the push's code and length. A length
    // of 8 would cover exactly the flags and the size of the second handler.
    const handlers = `01000000 03000000 96${length} 02000000 02000000 0600`;
    const clip = dataOf(`82 0100 0500 0000 03000000 ${handlers} 00000000`.replace(/ /g, ''));
    const place = new TagPlaceObject2();
    place.parse(clip, clip.length, 6);
    assert.deepEqual([place.depth, place.characterId, clip.position], [1, 5, clip.length]);
    // The second handler must still be found at its own place, with its single instruction.
    assert.equal(String(place.clipActions?.records[1]?.actions), '[ActionPlay]');
  }
});
