// Instructions without a body, grouped by the version of the format that introduced them.
import { actionOf } from './actionOf';

/**
 * The calls in this list pass a name and a code but no fields. Whatever operands such an
 * instruction needs come from the stack at run time. The code identifies the instruction in the
 * film, so it must stay unique and unchanged.
 */
export const ActionNextFrame = actionOf('flash.__native.format.swf.data.actions.swf3::ActionNextFrame', 0x04);
export const ActionPreviousFrame = actionOf('flash.__native.format.swf.data.actions.swf3::ActionPreviousFrame', 0x05);
export const ActionPlay = actionOf('flash.__native.format.swf.data.actions.swf3::ActionPlay', 0x06);
export const ActionStop = actionOf('flash.__native.format.swf.data.actions.swf3::ActionStop', 0x07);
export const ActionToggleQuality = actionOf('flash.__native.format.swf.data.actions.swf3::ActionToggleQuality', 0x08);
export const ActionStopSounds = actionOf('flash.__native.format.swf.data.actions.swf3::ActionStopSounds', 0x09);

/**
 * Adds numbers only. `ActionAdd2` is the one that joins its operands if one of them is a string.
 */
export const ActionAdd = actionOf('flash.__native.format.swf.data.actions.swf4::ActionAdd', 0x0a);
/**
 * The order of operands matters: the top of the stack is subtracted from the value below it.
 * Pushing 7 and then 3 gives 4. `ActionDivide` and `ActionLess` use the same order.
 */
export const ActionSubtract = actionOf('flash.__native.format.swf.data.actions.swf4::ActionSubtract', 0x0b);
export const ActionMultiply = actionOf('flash.__native.format.swf.data.actions.swf4::ActionMultiply', 0x0c);
export const ActionDivide = actionOf('flash.__native.format.swf.data.actions.swf4::ActionDivide', 0x0d);
/**
 * Compares the operands as numbers. `ActionStringEquals` compares them as text, and
 * `ActionEquals2` takes their types into account.
 */
export const ActionEquals = actionOf('flash.__native.format.swf.data.actions.swf4::ActionEquals', 0x0e);
export const ActionLess = actionOf('flash.__native.format.swf.data.actions.swf4::ActionLess', 0x0f);
export const ActionAnd = actionOf('flash.__native.format.swf.data.actions.swf4::ActionAnd', 0x10);
export const ActionOr = actionOf('flash.__native.format.swf.data.actions.swf4::ActionOr', 0x11);
export const ActionNot = actionOf('flash.__native.format.swf.data.actions.swf4::ActionNot', 0x12);
export const ActionStringEquals = actionOf('flash.__native.format.swf.data.actions.swf4::ActionStringEquals', 0x13);
export const ActionStringLength = actionOf('flash.__native.format.swf.data.actions.swf4::ActionStringLength', 0x14);
/**
 * Takes the count from the top, then the index, then the string. The index starts at 1: "hello", 2
 * and 3 give "ell".
 */
export const ActionStringExtract = actionOf('flash.__native.format.swf.data.actions.swf4::ActionStringExtract', 0x15);
export const ActionPop = actionOf('flash.__native.format.swf.data.actions.swf4::ActionPop', 0x17);
/**
 * Drops the fraction and doesn't round down: -3.7 becomes -3.
 */
export const ActionToInteger = actionOf('flash.__native.format.swf.data.actions.swf4::ActionToInteger', 0x18);
export const ActionGetVariable = actionOf('flash.__native.format.swf.data.actions.swf4::ActionGetVariable', 0x1c);
/**
 * The value is on top of the stack and the name of the variable below it.
 */
export const ActionSetVariable = actionOf('flash.__native.format.swf.data.actions.swf4::ActionSetVariable', 0x1d);
/**
 * Takes the target from the stack, whereas `ActionSetTarget` has it in its body.
 */
export const ActionSetTarget2 = actionOf('flash.__native.format.swf.data.actions.swf4::ActionSetTarget2', 0x20);
export const ActionStringAdd = actionOf('flash.__native.format.swf.data.actions.swf4::ActionStringAdd', 0x21);
export const ActionGetProperty = actionOf('flash.__native.format.swf.data.actions.swf4::ActionGetProperty', 0x22);
export const ActionSetProperty = actionOf('flash.__native.format.swf.data.actions.swf4::ActionSetProperty', 0x23);
export const ActionCloneSprite = actionOf('flash.__native.format.swf.data.actions.swf4::ActionCloneSprite', 0x24);
export const ActionRemoveSprite = actionOf('flash.__native.format.swf.data.actions.swf4::ActionRemoveSprite', 0x25);
export const ActionTrace = actionOf('flash.__native.format.swf.data.actions.swf4::ActionTrace', 0x26);
/**
 * Takes a varying number of operands: the four edges of the rectangle are on the stack only if the
 * operand that asks for a constraint is set.
 */
export const ActionStartDrag = actionOf('flash.__native.format.swf.data.actions.swf4::ActionStartDrag', 0x27);
export const ActionEndDrag = actionOf('flash.__native.format.swf.data.actions.swf4::ActionEndDrag', 0x28);
export const ActionStringLess = actionOf('flash.__native.format.swf.data.actions.swf4::ActionStringLess', 0x29);
/**
 * The operand is an exclusive limit: 6 gives a number from 0 to 5.
 */
export const ActionRandomNumber = actionOf('flash.__native.format.swf.data.actions.swf4::ActionRandomNumber', 0x30);
/**
 * The instructions with `MB` in their names are the multi-byte versions of those without it, and
 * work on characters instead of bytes.
 */
export const ActionMBStringLength = actionOf('flash.__native.format.swf.data.actions.swf4::ActionMBStringLength', 0x31);
export const ActionCharToAscii = actionOf('flash.__native.format.swf.data.actions.swf4::ActionCharToAscii', 0x32);
export const ActionAsciiToChar = actionOf('flash.__native.format.swf.data.actions.swf4::ActionAsciiToChar', 0x33);
export const ActionGetTime = actionOf('flash.__native.format.swf.data.actions.swf4::ActionGetTime', 0x34);
export const ActionMBStringExtract = actionOf(
  'flash.__native.format.swf.data.actions.swf4::ActionMBStringExtract',
  0x35,
);
export const ActionMBCharToAscii = actionOf('flash.__native.format.swf.data.actions.swf4::ActionMBCharToAscii', 0x36);
export const ActionMBAsciiToChar = actionOf('flash.__native.format.swf.data.actions.swf4::ActionMBAsciiToChar', 0x37);
/**
 * Has no operands in its body, but its code is 0x80 or higher. In this format such a code is
 * followed by a length field, which is 0 here, while the lower codes in this list take up a single
 * byte.
 */
export const ActionCall = actionOf('flash.__native.format.swf.data.actions.swf4::ActionCall', 0x9e);

/**
 * Takes a property name and the object below it. `ActionDelete2` takes just a name and looks it up
 * in the scope.
 */
export const ActionDelete = actionOf('flash.__native.format.swf.data.actions.swf5::ActionDelete', 0x3a);
export const ActionDelete2 = actionOf('flash.__native.format.swf.data.actions.swf5::ActionDelete2', 0x3b);
/**
 * Takes a value and the name below it. `ActionDefineLocal2` takes the name alone and declares the
 * variable without a value.
 */
export const ActionDefineLocal = actionOf('flash.__native.format.swf.data.actions.swf5::ActionDefineLocal', 0x3c);
/**
 * Takes the name of the function, then the number of arguments, then that many arguments. A wrong
 * number leaves the stack unbalanced for the instructions that follow.
 */
export const ActionCallFunction = actionOf('flash.__native.format.swf.data.actions.swf5::ActionCallFunction', 0x3d);
export const ActionReturn = actionOf('flash.__native.format.swf.data.actions.swf5::ActionReturn', 0x3e);
export const ActionModulo = actionOf('flash.__native.format.swf.data.actions.swf5::ActionModulo', 0x3f);
export const ActionNewObject = actionOf('flash.__native.format.swf.data.actions.swf5::ActionNewObject', 0x40);
export const ActionDefineLocal2 = actionOf('flash.__native.format.swf.data.actions.swf5::ActionDefineLocal2', 0x41);
/**
 * The number of elements is on top, followed by the elements. `ActionInitObject` counts pairs
 * instead, so a count of 2 takes four more operands.
 */
export const ActionInitArray = actionOf('flash.__native.format.swf.data.actions.swf5::ActionInitArray', 0x42);
export const ActionInitObject = actionOf('flash.__native.format.swf.data.actions.swf5::ActionInitObject', 0x43);
export const ActionTypeOf = actionOf('flash.__native.format.swf.data.actions.swf5::ActionTypeOf', 0x44);
export const ActionTargetPath = actionOf('flash.__native.format.swf.data.actions.swf5::ActionTargetPath', 0x45);
/**
 * Takes the name of a variable, whereas `ActionEnumerate2` takes the object itself. Both push null
 * before the property names, so a loop that pops names can stop at null.
 */
export const ActionEnumerate = actionOf('flash.__native.format.swf.data.actions.swf5::ActionEnumerate', 0x46);
export const ActionAdd2 = actionOf('flash.__native.format.swf.data.actions.swf5::ActionAdd2', 0x47);
export const ActionLess2 = actionOf('flash.__native.format.swf.data.actions.swf5::ActionLess2', 0x48);
export const ActionEquals2 = actionOf('flash.__native.format.swf.data.actions.swf5::ActionEquals2', 0x49);
export const ActionToNumber = actionOf('flash.__native.format.swf.data.actions.swf5::ActionToNumber', 0x4a);
export const ActionToString = actionOf('flash.__native.format.swf.data.actions.swf5::ActionToString', 0x4b);
export const ActionPushDuplicate = actionOf('flash.__native.format.swf.data.actions.swf5::ActionPushDuplicate', 0x4c);
/**
 * Exchanges the two topmost values, which helps when operands were pushed in the wrong order for
 * an instruction such as `ActionSubtract`.
 */
export const ActionStackSwap = actionOf('flash.__native.format.swf.data.actions.swf5::ActionStackSwap', 0x4d);
export const ActionGetMember = actionOf('flash.__native.format.swf.data.actions.swf5::ActionGetMember', 0x4e);
export const ActionSetMember = actionOf('flash.__native.format.swf.data.actions.swf5::ActionSetMember', 0x4f);
export const ActionIncrement = actionOf('flash.__native.format.swf.data.actions.swf5::ActionIncrement', 0x50);
export const ActionDecrement = actionOf('flash.__native.format.swf.data.actions.swf5::ActionDecrement', 0x51);
/**
 * Takes the method name, the object, the number of arguments and the arguments. If the name is
 * empty or undefined, the object itself is called as a function.
 */
export const ActionCallMethod = actionOf('flash.__native.format.swf.data.actions.swf5::ActionCallMethod', 0x52);
export const ActionNewMethod = actionOf('flash.__native.format.swf.data.actions.swf5::ActionNewMethod', 0x53);
export const ActionBitAnd = actionOf('flash.__native.format.swf.data.actions.swf5::ActionBitAnd', 0x60);
export const ActionBitOr = actionOf('flash.__native.format.swf.data.actions.swf5::ActionBitOr', 0x61);
export const ActionBitXor = actionOf('flash.__native.format.swf.data.actions.swf5::ActionBitXor', 0x62);
/**
 * The number of bits is on top, the value below it: pushing 1 and then 4 gives 16.
 */
export const ActionBitLShift = actionOf('flash.__native.format.swf.data.actions.swf5::ActionBitLShift', 0x63);
/**
 * Keeps the sign: -8 shifted by 1 is -4.
 */
export const ActionBitRShift = actionOf('flash.__native.format.swf.data.actions.swf5::ActionBitRShift', 0x64);
/**
 * Fills with zeros instead of the sign: -1 shifted by 28 is 15.
 */
export const ActionBitURShift = actionOf('flash.__native.format.swf.data.actions.swf5::ActionBitURShift', 0x65);

export const ActionInstanceOf = actionOf('flash.__native.format.swf.data.actions.swf6::ActionInstanceOf', 0x54);
export const ActionEnumerate2 = actionOf('flash.__native.format.swf.data.actions.swf6::ActionEnumerate2', 0x55);
/**
 * Doesn't convert types: the number 1 and the string "1" differ here but are equal for
 * `ActionEquals2`.
 */
export const ActionStrictEquals = actionOf('flash.__native.format.swf.data.actions.swf6::ActionStrictEquals', 0x66);
export const ActionGreater = actionOf('flash.__native.format.swf.data.actions.swf6::ActionGreater', 0x67);
export const ActionStringGreater = actionOf('flash.__native.format.swf.data.actions.swf6::ActionStringGreater', 0x68);

/**
 * Introduced late in spite of its low code: the version in the name decides the group, not the
 * code. The thrown value is what `ActionTry` stores in its variable or register.
 */
export const ActionThrow = actionOf('flash.__native.format.swf.data.actions.swf7::ActionThrow', 0x2a);
/**
 * Gives the object itself if it is an instance of the class, otherwise null.
 */
export const ActionCastOp = actionOf('flash.__native.format.swf.data.actions.swf7::ActionCastOp', 0x2b);
export const ActionImplementsOp = actionOf('flash.__native.format.swf.data.actions.swf7::ActionImplementsOp', 0x2c);
/**
 * Takes the superclass from the top and the subclass below it, and pushes no result.
 */
export const ActionExtends = actionOf('flash.__native.format.swf.data.actions.swf7::ActionExtends', 0x69);
