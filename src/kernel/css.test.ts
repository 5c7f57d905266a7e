/*
 * Parses two small style sheets and compares the records, first in full and then by selector
 * alone, to fix how odd or unclosed input is treated.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { css } from './css';

test('a style sheet is parsed into rules', () => {
  // The quoted semicolon and braces must neither split the declaration nor end the block. `.open`
  // has no closing brace, so it yields no record.
  const rules = css.parse(
    '@import "a.css";\r\n.a { color: red }\n/* note */\n.b {\n font-size : 12px ;\n content: "x; {y}"; odd }\n' +
      '@media screen { .c { color: blue } } .open { color: red',
  );
  assert.deepEqual(rules, [
    { selector: '@imports', type: 'imports', styles: '@import "a.css";' },
    { selector: '.a', rules: [{ key: 'color', value: 'red' }] },
    {
      selector: '.b',
      comments: '/* note */',
      rules: [
        { key: 'font-size', value: '12px' },
        { key: 'content', value: '"x; {y}"' },
        { key: '', value: 'odd', defective: true },
      ],
    },
    {
      selector: '@media screen',
      type: 'media',
      children: [{ selector: '.c', rules: [{ key: 'color', value: 'blue' }] }],
    },
  ]);
  // Each `}` closes the nearest open `{`, which leaves the first brace without a partner.
  const selectors = css.parse('a { b: 1 c { d: 2 } e { f: 3 }').map(({ selector }) => selector);
  assert.deepEqual(selectors, ['a { b: 1 c', 'e'], 'an unclosed rule becomes part of the next selector');
});
