/*
 * Runs small HTML snippets through `HTMLParser` and compares the result with tables of expected
 * values. `read` reduces the parser's output to the plain text and one string for each range, so a
 * row only states what differs from `base`. Each row's HTML is also the assertion message, which
 * shows the row that failed. The last test also checks `StyleSheet` directly.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { StyleSheet } from '../../text/StyleSheet';
import { TextFormat } from '../../text/TextFormat';
import { HTMLParser } from './HTMLParser';

const base = new TextFormat('Base', 10, 0x111111);
interface Options {
  css?: string;
  multiline?: boolean;
  condenseWhite?: boolean;
  applyColors?: boolean;
}
/** Returns the plain text, and for each range its text and the properties of its format that differ from `base`. */
function read(html: string, { css = '', multiline = true, condenseWhite = false, applyColors = true }: Options = {}) {
  const styles = new StyleSheet();
  styles.parseCSS(css);
  // Without CSS the parser gets null instead of an empty sheet.
  const options = { styleSheet: css ? styles : null, multiline, condenseWhite, applyColors };
  const { text, ranges } = HTMLParser.parse(html, base, options);
  const parts = ranges.map(({ _format, _start, _end }) => {
    // The names in `_FIELDS` start with an underscore, which `slice(1)` removes to get the public
    // property.
    const says = TextFormat._FIELDS.filter((field) => _format[field] !== base[field]);
    const changes = says.map((field) => `${field.slice(1)}=${_format[field.slice(1) as 'font']}`);
    return [text.slice(_start, _end), ...changes].join(' ');
  });
  return { text, parts };
}

test('tags set the format of the text inside them', () => {
  // A signed size is added to the enclosing one, so `+2` inside 20 gives 22. Values that can't be
  // read, such as `big` or `red`, leave the format as it was.
  for (const [html, ...parts] of [
    ['<b>a</b>b', 'a bold=true', 'b'],
    [
      '<font size="20" face="A" color="#ff0000">x<font size="+2">y</font></font>',
      'x font=A size=20 color=16711680',
      'y font=A size=22 color=16711680',
    ],
    ['<FONT SIZE=\'12.5\' LETTERSPACING="-1">x</FONT>', 'x size=12.5 letterSpacing=-1'],
    ['<font size="big" color="red">x</font>', 'x'],
    ['<a href="a?b=1&amp;c=2"><u>x</u></a><i/>y', 'x underline=true url=a?b=1&c=2', 'y'],
    ['<textformat blockindent="3" indent="4" leftmargin="5">x', 'x leftMargin=5 indent=4'],
    ['<constructor><b>x</b></constructor>', 'x bold=true'],
    ['<font\n  size="20">x</font>', 'x size=20'],
  ] as const)
    assert.deepEqual(read(html).parts, parts, html);
  assert.deepEqual(read('<font color="#ff0000">x</font>', { applyColors: false }).parts, ['x']);
});

test('invalid tags and single "<" or ">" characters remove no text', () => {
  // `< y, 3 >` is split off like a tag, but a space follows the `<`, so its name is empty and it
  // is added as text. Entities are decoded once: `&amp;lt;` becomes `&lt;`.
  for (const [html, text] of [
    ['a&lt;b&gt;c&amp;d', 'a<b>c&d'],
    ['&amp;lt;&quot;&nbsp;&apos;', '&lt;"\u00a0\''],
    ['x < y, 3 > 2 < 5 <b>z</b>', 'x < y, 3 > 2 < 5 z'],
    ['<b>x</i>y</b>z', 'xyz'],
    ['x</>y<', 'xy<'],
    ['<font size="1" title="size=\'9\'">size="5"</font>', 'size="5"'],
    ['', ''],
  ] as const)
    assert.equal(read(html).text, text, html);
  // Even empty input gives one range.
  assert.deepEqual(read('').parts, ['']);
});

test('paragraphs, `<br>` and list items create line breaks if the field is multiline', () => {
  const item = (text: string): string => `      \u2022     ${text}`;
  // The third column is the text with `multiline` off. Line breaks in the source remain there,
  // because only `condenseWhite` drops them.
  for (const [html, text, inOneLine] of [
    ['<p>one</p><p>two</p>', 'one\ntwo\n', 'onetwo'],
    ['a<br>b<BR/>c<sbr />d', 'a\nb\nc\nd', 'abcd'],
    ['a\nb', 'a\nb', 'a\nb'],
    ['text<li>a</li><li>b</li>', `text\n${item('a')}\n${item('b')}\n`, 'textab'],
  ] as const) {
    assert.equal(read(html).text, text, html);
    assert.equal(read(html, { multiline: false }).text, inOneLine, html);
  }
  assert.equal(read('a\r\n b<br>c', { condenseWhite: true }).text, 'a b\nc');
  // The line break that ends a paragraph has the paragraph's format, hence the second range.
  assert.deepEqual(read('<p align="CENTER">x</p>').parts, ['x align=center', '\n align=center']);
});

test('styles of a style sheet override those of tags, and turn unknown tags into paragraphs', () => {
  const css = `P { font-size: 14px; color: #0000ff } h1, h2 { font-weight: bold }
    title { font-family: "A B"; letterSpacing: 2.5px; text-align: right }
    constructor { font-style: italic } @media all { b { font-size: 99px } }`;
  assert.deepEqual(read('<p>x', { css }).parts, ['x size=14 color=255']);
  const style = 'font=A B align=right letterSpacing=2.5';
  assert.deepEqual(read('<title>T</title>U', { css }).parts, [`T ${style}`, `\n ${style}`, 'U']);
  // The selector `h1, h2` is stored as a single name, so `<h1>` finds no style and adds no line
  // break.
  assert.deepEqual(read('<constructor>x</constructor><h1>y</h1><b>z', { css }).parts, [
    'x italic=true',
    '\n italic=true',
    'y',
    'z bold=true',
  ]);
  const sheet = new StyleSheet();
  sheet.parseCSS(css);
  sheet.setStyle('7', { fontSize: 12, color: 0x10 });
  // The name `7` is set last but comes first, as a number.
  assert.deepEqual(sheet.styleNames, [7, 'p', 'h1, h2', 'title', 'constructor']);
  assert.deepEqual(
    { ...sheet.getStyle('TITLE') },
    { 'font-family': 'A B', letterSpacing: '2.5px', 'text-align': 'right' },
  );
  // Short colours aren't expanded: `#F00` is read as the number 0xf00.
  assert.deepEqual(
    [sheet.transform({ fontSize: 12, color: '#F00' })?.size, sheet.transform({ color: '#F00' })?.color],
    [12, 0xf00],
  );
  // Names inherited from `Object.prototype` must not count as styles.
  assert.equal(sheet.getStyle('toString'), null);
});
