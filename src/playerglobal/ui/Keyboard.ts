/*
 * Defines codes and names of keys, and turns a browser's keyboard event into a key code and a
 * character code. The key code is the browser's own, apart from a few that are evened out for
 * Firefox. The character code comes from the typed character, or else from the constants
 * themselves: the DOM's name of the key is looked up among the static fields. Names and values of
 * these fields are therefore part of the logic, and `isSilent` has to stop keys whose field holds
 * a code but no character. Questions about the state of the keyboard get fixed answers, except for
 * the one about a virtual keyboard.
 */
import { define, type uint } from '../../kernel/asc';
import { getMaxTouchPoints, host } from '../../kernel/host';

/**
 * Kept apart from `Keyboard.PAUSE`, which is a key of remote controls with the value 0x1000008. If
 * `isSilent` didn't know this code, the key named "Pause" would find that field and get 16777224
 * as its character code.
 */
const PAUSE_KEY = 19;

/**
 * Converts key codes that only Firefox uses for some characters. Must not be used for keys that write no character: for
 * these, the same codes have other meanings, such as "mute".
 */
const FIREFOX_CODES: Readonly<Record<number, uint>> = { 59: 186, 61: 187, 171: 187, 173: 189 };

/**
 * Adding or renaming a numeric field can change what `__getCharCode` returns, since any key whose
 * upper-cased DOM name equals a field's name finds it there.
 */
export class Keyboard {
  /**
   * Codes of digits equal the codes of their characters: 48 is also the character "0".
   */
  static readonly NUMBER_0 = 48;
  static readonly NUMBER_1 = 49;
  static readonly NUMBER_2 = 50;
  static readonly NUMBER_3 = 51;
  static readonly NUMBER_4 = 52;
  static readonly NUMBER_5 = 53;
  static readonly NUMBER_6 = 54;
  static readonly NUMBER_7 = 55;
  static readonly NUMBER_8 = 56;
  static readonly NUMBER_9 = 57;
  /**
   * Codes of letters equal the upper-case characters, whether or not Shift is held. Typing "a"
   * gives key code 65 but character code 97.
   */
  static readonly A = 65;
  static readonly B = 66;
  static readonly C = 67;
  static readonly D = 68;
  static readonly E = 69;
  static readonly F = 70;
  static readonly G = 71;
  static readonly H = 72;
  static readonly I = 73;
  static readonly J = 74;
  static readonly K = 75;
  static readonly L = 76;
  static readonly M = 77;
  static readonly N = 78;
  static readonly O = 79;
  static readonly P = 80;
  static readonly Q = 81;
  static readonly R = 82;
  static readonly S = 83;
  static readonly T = 84;
  static readonly U = 85;
  static readonly V = 86;
  static readonly W = 87;
  static readonly X = 88;
  static readonly Y = 89;
  static readonly Z = 90;
  /**
   * F1 to F15 must stay consecutive, from 112 to 126, because `isSilent` tests them as one range.
   */
  static readonly F1 = 112;
  static readonly F2 = 113;
  static readonly F3 = 114;
  static readonly F4 = 115;
  static readonly F5 = 116;
  static readonly F6 = 117;
  static readonly F7 = 118;
  static readonly F8 = 119;
  static readonly F9 = 120;
  static readonly F10 = 121;
  static readonly F11 = 122;
  static readonly F12 = 123;
  static readonly F13 = 124;
  static readonly F14 = 125;
  static readonly F15 = 126;
  /**
   * Digits of the number pad have key codes of their own, 48 above those of the main row. The
   * character code doesn't tell them apart: a 5 typed here has key code 101 and character code 53,
   * like any other 5.
   */
  static readonly NUMPAD_0 = 96;
  static readonly NUMPAD_1 = 97;
  static readonly NUMPAD_2 = 98;
  static readonly NUMPAD_3 = 99;
  static readonly NUMPAD_4 = 100;
  static readonly NUMPAD_5 = 101;
  static readonly NUMPAD_6 = 102;
  static readonly NUMPAD_7 = 103;
  static readonly NUMPAD_8 = 104;
  static readonly NUMPAD_9 = 105;
  static readonly NUMPAD_MULTIPLY = 106;
  static readonly NUMPAD_ADD = 107;
  static readonly NUMPAD_ENTER = 108;
  static readonly NUMPAD_SUBTRACT = 109;
  static readonly NUMPAD_DECIMAL = 110;
  static readonly NUMPAD_DIVIDE = 111;
  static readonly NUMPAD = 21;
  /**
   * `FIREFOX_CODES` leads to three of the codes in this group: 186, 187 and 189.
   */
  static readonly SEMICOLON = 186;
  static readonly EQUAL = 187;
  static readonly COMMA = 188;
  static readonly MINUS = 189;
  static readonly PERIOD = 190;
  static readonly SLASH = 191;
  static readonly BACKQUOTE = 192;
  static readonly LEFTBRACKET = 219;
  static readonly BACKSLASH = 220;
  static readonly RIGHTBRACKET = 221;
  static readonly QUOTE = 222;
  /**
   * Backspace, Tab, Enter and Escape have control characters whose codes equal their key codes.
   * `__getCharCode` finds them by these field names.
   */
  static readonly BACKSPACE = 8;
  static readonly TAB = 9;
  static readonly LF = 10;
  static readonly ENTER = 13;
  static readonly CR = 13;
  static readonly COMMAND = 15;
  /**
   * Shift, Control and Alternate must stay consecutive, from 16 to 18, for the range test in
   * `isSilent`.
   */
  static readonly SHIFT = 16;
  static readonly CONTROL = 17;
  static readonly ALTERNATE = 18;
  static readonly CAPS_LOCK = 20;
  static readonly ESCAPE = 27;
  static readonly SPACE = 32;
  /**
   * The eight codes from here to `DOWN`, 33 to 40, form another range that `isSilent` relies on.
   */
  static readonly PAGE_UP = 33;
  static readonly PAGE_DOWN = 34;
  static readonly END = 35;
  static readonly HOME = 36;
  static readonly LEFT = 37;
  static readonly UP = 38;
  static readonly RIGHT = 39;
  static readonly DOWN = 40;
  /**
   * Lies outside the range of navigation keys, so `isSilent` names it separately.
   */
  static readonly INSERT = 45;
  /**
   * Equals the character code of a full stop, so `__getCharCode` treats this key before any
   * lookup.
   */
  static readonly DELETE = 46;

  // keys of remote controls
  static readonly RED = 0x1000000;
  /**
   * These codes count up from 0x1000000. A character code read by `charCodeAt` is at most 0xffff,
   * so the two can't be confused.
   */
  static readonly GREEN = 0x1000001;
  static readonly YELLOW = 0x1000002;
  static readonly BLUE = 0x1000003;
  static readonly CHANNEL_UP = 0x1000004;
  static readonly CHANNEL_DOWN = 0x1000005;
  static readonly RECORD = 0x1000006;
  static readonly PLAY = 0x1000007;
  static readonly PAUSE = 0x1000008;
  static readonly STOP = 0x1000009;
  static readonly FAST_FORWARD = 0x100000a;
  static readonly REWIND = 0x100000b;
  static readonly SKIP_FORWARD = 0x100000c;
  static readonly SKIP_BACKWARD = 0x100000d;
  static readonly NEXT = 0x100000e;
  static readonly PREVIOUS = 0x100000f;
  static readonly LIVE = 0x1000010;
  static readonly LAST = 0x1000011;
  static readonly MENU = 0x1000012;
  static readonly INFO = 0x1000013;
  static readonly GUIDE = 0x1000014;
  static readonly EXIT = 0x1000015;
  static readonly BACK = 0x1000016;
  static readonly AUDIO = 0x1000017;
  static readonly SUBTITLE = 0x1000018;
  static readonly DVR = 0x1000019;
  static readonly VOD = 0x100001a;
  static readonly INPUT = 0x100001b;
  static readonly SETUP = 0x100001c;
  static readonly HELP = 0x100001d;
  static readonly MASTER_SHELL = 0x100001e;
  static readonly SEARCH = 0x100001f;

  /**
   * The names must stand above `CharCodeStrings`: static fields are initialized from top to
   * bottom, and its filter sees only those that exist by then. It keeps their order, so "Up" has
   * index 0 and "ModeSw" index 71.
   */
  static readonly KEYNAME_UPARROW = 'Up';
  static readonly KEYNAME_DOWNARROW = 'Down';
  static readonly KEYNAME_LEFTARROW = 'Left';
  static readonly KEYNAME_RIGHTARROW = 'Right';
  static readonly KEYNAME_F1 = 'F1';
  static readonly KEYNAME_F2 = 'F2';
  static readonly KEYNAME_F3 = 'F3';
  static readonly KEYNAME_F4 = 'F4';
  static readonly KEYNAME_F5 = 'F5';
  static readonly KEYNAME_F6 = 'F6';
  static readonly KEYNAME_F7 = 'F7';
  static readonly KEYNAME_F8 = 'F8';
  static readonly KEYNAME_F9 = 'F9';
  static readonly KEYNAME_F10 = 'F10';
  static readonly KEYNAME_F11 = 'F11';
  static readonly KEYNAME_F12 = 'F12';
  static readonly KEYNAME_F13 = 'F13';
  static readonly KEYNAME_F14 = 'F14';
  static readonly KEYNAME_F15 = 'F15';
  static readonly KEYNAME_F16 = 'F16';
  static readonly KEYNAME_F17 = 'F17';
  static readonly KEYNAME_F18 = 'F18';
  static readonly KEYNAME_F19 = 'F19';
  static readonly KEYNAME_F20 = 'F20';
  static readonly KEYNAME_F21 = 'F21';
  static readonly KEYNAME_F22 = 'F22';
  static readonly KEYNAME_F23 = 'F23';
  static readonly KEYNAME_F24 = 'F24';
  static readonly KEYNAME_F25 = 'F25';
  static readonly KEYNAME_F26 = 'F26';
  static readonly KEYNAME_F27 = 'F27';
  static readonly KEYNAME_F28 = 'F28';
  static readonly KEYNAME_F29 = 'F29';
  static readonly KEYNAME_F30 = 'F30';
  static readonly KEYNAME_F31 = 'F31';
  static readonly KEYNAME_F32 = 'F32';
  static readonly KEYNAME_F33 = 'F33';
  static readonly KEYNAME_F34 = 'F34';
  static readonly KEYNAME_F35 = 'F35';
  static readonly KEYNAME_INSERT = 'Insert';
  static readonly KEYNAME_DELETE = 'Delete';
  static readonly KEYNAME_HOME = 'Home';
  static readonly KEYNAME_BEGIN = 'Begin';
  static readonly KEYNAME_END = 'End';
  static readonly KEYNAME_PAGEUP = 'PgUp';
  static readonly KEYNAME_PAGEDOWN = 'PgDn';
  static readonly KEYNAME_PRINTSCREEN = 'PrntScrn';
  static readonly KEYNAME_SCROLLLOCK = 'ScrlLck';
  static readonly KEYNAME_PAUSE = 'Pause';
  static readonly KEYNAME_SYSREQ = 'SysReq';
  static readonly KEYNAME_BREAK = 'Break';
  static readonly KEYNAME_RESET = 'Reset';
  static readonly KEYNAME_STOP = 'Stop';
  static readonly KEYNAME_MENU = 'Menu';
  static readonly KEYNAME_USER = 'User';
  static readonly KEYNAME_SYSTEM = 'Sys';
  static readonly KEYNAME_PRINT = 'Print';
  static readonly KEYNAME_CLEARLINE = 'ClrLn';
  static readonly KEYNAME_CLEARDISPLAY = 'ClrDsp';
  static readonly KEYNAME_INSERTLINE = 'InsLn';
  static readonly KEYNAME_DELETELINE = 'DelLn';
  static readonly KEYNAME_INSERTCHAR = 'InsChr';
  static readonly KEYNAME_DELETECHAR = 'DelChr';
  static readonly KEYNAME_PREV = 'Prev';
  static readonly KEYNAME_NEXT = 'Next';
  static readonly KEYNAME_SELECT = 'Select';
  static readonly KEYNAME_EXECUTE = 'Exec';
  static readonly KEYNAME_UNDO = 'Undo';
  static readonly KEYNAME_REDO = 'Redo';
  static readonly KEYNAME_FIND = 'Find';
  static readonly KEYNAME_HELP = 'Help';
  static readonly KEYNAME_MODESWITCH = 'ModeSw';

  // characters that stand for keys without a character, from a range that Unicode reserves for such use
  static readonly STRING_UPARROW = '\u{F700}';
  /**
   * These characters run parallel to the names above: the character 0xF700 + n belongs to the name
   * at index n of `CharCodeStrings`. F1, for example, has index 4 and the character F704. Insert
   * new entries in both groups at the same place.
   */
  static readonly STRING_DOWNARROW = '\u{F701}';
  static readonly STRING_LEFTARROW = '\u{F702}';
  static readonly STRING_RIGHTARROW = '\u{F703}';
  static readonly STRING_F1 = '\u{F704}';
  static readonly STRING_F2 = '\u{F705}';
  static readonly STRING_F3 = '\u{F706}';
  static readonly STRING_F4 = '\u{F707}';
  static readonly STRING_F5 = '\u{F708}';
  static readonly STRING_F6 = '\u{F709}';
  static readonly STRING_F7 = '\u{F70A}';
  static readonly STRING_F8 = '\u{F70B}';
  static readonly STRING_F9 = '\u{F70C}';
  static readonly STRING_F10 = '\u{F70D}';
  static readonly STRING_F11 = '\u{F70E}';
  static readonly STRING_F12 = '\u{F70F}';
  static readonly STRING_F13 = '\u{F710}';
  static readonly STRING_F14 = '\u{F711}';
  static readonly STRING_F15 = '\u{F712}';
  static readonly STRING_F16 = '\u{F713}';
  static readonly STRING_F17 = '\u{F714}';
  static readonly STRING_F18 = '\u{F715}';
  static readonly STRING_F19 = '\u{F716}';
  static readonly STRING_F20 = '\u{F717}';
  static readonly STRING_F21 = '\u{F718}';
  static readonly STRING_F22 = '\u{F719}';
  static readonly STRING_F23 = '\u{F71A}';
  static readonly STRING_F24 = '\u{F71B}';
  static readonly STRING_F25 = '\u{F71C}';
  static readonly STRING_F26 = '\u{F71D}';
  static readonly STRING_F27 = '\u{F71E}';
  static readonly STRING_F28 = '\u{F71F}';
  static readonly STRING_F29 = '\u{F720}';
  static readonly STRING_F30 = '\u{F721}';
  static readonly STRING_F31 = '\u{F722}';
  static readonly STRING_F32 = '\u{F723}';
  static readonly STRING_F33 = '\u{F724}';
  static readonly STRING_F34 = '\u{F725}';
  static readonly STRING_F35 = '\u{F726}';
  /**
   * Continues the count after the function keys: "Insert" has index 39, which is 0x27, hence F727.
   */
  static readonly STRING_INSERT = '\u{F727}';
  static readonly STRING_DELETE = '\u{F728}';
  static readonly STRING_HOME = '\u{F729}';
  static readonly STRING_BEGIN = '\u{F72A}';
  static readonly STRING_END = '\u{F72B}';
  static readonly STRING_PAGEUP = '\u{F72C}';
  static readonly STRING_PAGEDOWN = '\u{F72D}';
  static readonly STRING_PRINTSCREEN = '\u{F72E}';
  static readonly STRING_SCROLLLOCK = '\u{F72F}';
  static readonly STRING_PAUSE = '\u{F730}';
  static readonly STRING_SYSREQ = '\u{F731}';
  static readonly STRING_BREAK = '\u{F732}';
  static readonly STRING_RESET = '\u{F733}';
  static readonly STRING_STOP = '\u{F734}';
  static readonly STRING_MENU = '\u{F735}';
  static readonly STRING_USER = '\u{F736}';
  static readonly STRING_SYSTEM = '\u{F737}';
  static readonly STRING_PRINT = '\u{F738}';
  static readonly STRING_CLEARLINE = '\u{F739}';
  static readonly STRING_CLEARDISPLAY = '\u{F73A}';
  static readonly STRING_INSERTLINE = '\u{F73B}';
  static readonly STRING_DELETELINE = '\u{F73C}';
  static readonly STRING_INSERTCHAR = '\u{F73D}';
  static readonly STRING_DELETECHAR = '\u{F73E}';
  static readonly STRING_PREV = '\u{F73F}';
  static readonly STRING_NEXT = '\u{F740}';
  static readonly STRING_SELECT = '\u{F741}';
  static readonly STRING_EXECUTE = '\u{F742}';
  static readonly STRING_UNDO = '\u{F743}';
  static readonly STRING_REDO = '\u{F744}';
  static readonly STRING_FIND = '\u{F745}';
  static readonly STRING_HELP = '\u{F746}';
  static readonly STRING_MODESWITCH = '\u{F747}';

  /** The values of all constants whose name starts with `KEYNAME_`. */
  static readonly CharCodeStrings: readonly string[] = Object.entries(Keyboard)
    .filter(([name]) => name.startsWith('KEYNAME_'))
    .map(([, text]) => text as string);

  /**
   * Browsers reveal the state of lock keys only through a keyboard event, by `getModifierState`.
   * This getter has no event to ask.
   */
  static get capsLock(): boolean {
    return false;
  }
  static get numLock(): boolean {
    return false;
  }
  /**
   * Touch points alone don't suffice: a device with a touch screen for which `host.mobile` is
   * false counts as having a real keyboard only.
   */
  static get hasVirtualKeyboard(): boolean {
    return host.mobile && getMaxTouchPoints() > 0;
  }
  /**
   * Null leaves the kind of keyboard open, whereas `KeyboardType.NONE` would state that there is
   * none.
   */
  static get physicalKeyboardType(): string | null {
    return null;
  }
  static isAccessible(): boolean {
    return false;
  }

  /**
   * A `key` of one character means that the key writes something, so only then is the table used.
   * In Firefox, "-" with code 173 becomes 189, while a key with the same code and a longer name
   * keeps 173. Codes missing in the table, such as 65, pass through unchanged.
   */
  static __getKeyCode({ key, keyCode }: KeyboardEvent): uint {
    return (key?.length === 1 && FIREFOX_CODES[keyCode]) || keyCode;
  }
  /** Returns the code of the character that a pressed key writes. Returns 0 if it writes none. */
  static __getCharCode(event: KeyboardEvent | null): uint {
    if (!event) return 0;
    // The default keeps the steps below working for events that carry no `key`.
    const { key = '', keyCode } = event;
    // Takes the character as typed, with Shift and layout applied: "a" gives 97 and "A" gives 65.
    // Characters made of two UTF-16 units have length 2, so they pass on and match no field.
    if (key.length === 1) return key.charCodeAt(0);
    // Delete has the control character 127. The lookup below would find the key code 46 instead,
    // which is a full stop.
    if (keyCode === Keyboard.DELETE) return 127;
    // Must precede the lookup, which would take key codes for characters: "Home" would give 36, a
    // dollar sign, and "F1" would give 112, the letter "p".
    if (isSilent(keyCode)) return 0;
    // Finds the control characters: "Enter" becomes ENTER and gives 13, "Escape" gives 27. The
    // cast is needed because TypeScript doesn't let a class be indexed by any string.
    const code = (Keyboard as unknown as Record<string, unknown>)[key.toUpperCase()];
    // A name without a field, such as "Unidentified", yields undefined and thus 0.
    return typeof code === 'number' ? code : 0;
  }
  static {
    define(this, 'flash.ui::Keyboard', { final: true, plain: true });
  }
}

/** Returns true for keys that write no character. */
function isSilent(keyCode: number): boolean {
  // Keys from F16 on needn't be covered: the class has no field of such a name, so the lookup
  // gives 0 for them anyway.
  const isFunctionKey = keyCode >= Keyboard.F1 && keyCode <= Keyboard.F15;
  const isNavigation = keyCode >= Keyboard.PAGE_UP && keyCode <= Keyboard.DOWN;
  // Without this test, "Shift" and "Control" would find their fields and return 16 and 17 as
  // characters.
  const isModifier = keyCode >= Keyboard.SHIFT && keyCode <= Keyboard.ALTERNATE;
  // The remaining keys belong to no range. Insert, for one, would otherwise give 45, the code of a
  // hyphen.
  return (
    isFunctionKey ||
    isNavigation ||
    isModifier ||
    keyCode === Keyboard.INSERT ||
    keyCode === Keyboard.CAPS_LOCK ||
    keyCode === PAUSE_KEY
  );
}
