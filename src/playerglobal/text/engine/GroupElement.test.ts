/*
 * Checks that groups, their elements and text blocks stay consistent while content is edited. Most
 * checks compare a short string from `tree`, which walks a group recursively and also verifies
 * each element's link to its group. The tests cover successful edits, rejected edits that must
 * leave everything as it was, lookup by character index, and the effect of changes on lines
 * already created.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { vectorOf } from '../../vec/Vector';
import { ContentElement } from './ContentElement';
import { ElementFormat } from './ElementFormat';
import { GraphicElement } from './GraphicElement';
import { GroupElement } from './GroupElement';
import { TextBlock } from './TextBlock';
import { TextElement } from './TextElement';

const vector = (...elements: ContentElement[]) =>
  vectorOf<ContentElement>('flash.text.engine::ContentElement').create(...elements);
const texts = (letters: string) => [...letters].map((letter) => new TextElement(letter));
const groupOf = (letters: string) => new GroupElement(vector(...texts(letters)));

/**
 * Returns the structure of a group, such as "a,(b,c,)d," for a text, a group of two texts, and a text. Fails if an
 * element doesn't refer to its group.
 */
function tree(group: GroupElement): string {
  const parts: string[] = [];
  for (let i = 0; i < group.elementCount; i++) {
    const element = group.getElementAt(i);
    assert.equal(element.groupElement, group);
    // The comma follows even an empty text, so a graphic shows up as a lone "," and an empty group
    // as "()".
    parts.push(element instanceof GroupElement ? `(${tree(element)})` : `${element.text},`);
  }
  return parts.join('');
}

test('grouping, merging, splitting and replacing elements keeps all texts in order', () => {
  const group = groupOf('abcd');
  // The end index is exclusive: 1 to 3 takes "b" and "c".
  const inner = group.groupElements(1, 3);
  assert.equal(tree(group), 'a,(b,c,)d,');
  group.ungroupElements(1);
  assert.deepEqual([tree(group), inner.groupElement], ['a,b,c,d,', null]);
  // Merging keeps the first element and returns it with the joined text "abc".
  assert.equal(group.mergeTextElements(0, 3), group.getElementAt(0));
  assert.equal(tree(group), 'abc,d,');
  // Splitting at 2 leaves "ab" in the old element and returns a new one with "c".
  assert.equal(group.splitTextElement(0, 2).text, 'c');
  assert.equal(tree(group), 'ab,c,d,');
  const removed = group.replaceElements(0, 2, vector(...texts('xy')));
  assert.deepEqual([removed?.length, removed?.[0]?.groupElement, tree(group)], [2, null, 'x,y,d,']);
  // The new element is added behind the existing ones, so "z" ends up after "d". The empty range 1
  // to 1 then inserts an empty group at index 1.
  group.setElements(vector(...texts('z')));
  group.groupElements(1, 1);
  assert.equal(tree(group), 'x,()y,d,z,');
  assert.equal(new GroupElement().replaceElements(0, 0, null), null);
});

test('an invalid change of a group throws an error and has no effect', () => {
  const group = new GroupElement(vector(...texts('ab'), new GraphicElement()));
  const taken = groupOf('x');
  const inBlock = new TextElement('y');
  const block = new TextBlock(inBlock);
  // From here on `group` has an owner, which is why the last case can't put it into another group.
  const outer = new GroupElement(vector(group));
  // The group has three elements and the raw length 3, so an end of 4 and the character index 3
  // are both just out of range. Error 2004 occurs under two names, so name and id are both
  // compared. The empty range 0 to 0 is refused, although 1 to 1 is accepted in the test above.
  for (const [name, id, edit] of [
    ['RangeError', 2006, () => group.groupElements(0, 0)],
    ['RangeError', 2006, () => group.groupElements(2, 1)],
    ['RangeError', 2006, () => group.replaceElements(0, 4, null)],
    ['RangeError', 2006, () => group.mergeTextElements(1, 1)],
    ['RangeError', 2006, () => group.getElementAtCharIndex(3)],
    ['RangeError', 2004, () => group.ungroupElements(0)],
    ['ArgumentError', 2004, () => group.mergeTextElements(0, 3)],
    ['ArgumentError', 2004, () => group.splitTextElement(2, 0)],
    ['ArgumentError', 2004, () => group.replaceElements(0, 1, vector(taken.getElementAt(0)))],
    ['RangeError', 2004, () => group.setElements(vector(inBlock))],
    ['RangeError', 2004, () => group.setElements(vector(outer))], // the group would contain itself
    ['ArgumentError', 2004, () => new GroupElement(vector(group))],
  ] as const)
    assert.throws(edit, { name, id }, String(edit));
  assert.deepEqual([tree(group), block.content], ['a,b,,', inBlock]);
});

test('elements are found by the index of a character, and parts of a text can be replaced', () => {
  const graphic = new GraphicElement();
  // "ab" covers the character indices 0 and 1, and the empty text covers none, so index 2 belongs
  // to the graphic.
  const group = new GroupElement(vector(new TextElement('ab'), new TextElement(), graphic, new TextElement('c')));
  assert.deepEqual([group.rawText, group.text], ['ab\ufdefc', 'abc']);
  assert.deepEqual([group.getElementAtCharIndex(2), group.getElementIndex(graphic)], [graphic, 2]);
  const element = new TextElement('abcdef');
  // Each case continues with the result of the one before. The results equal `slice(0, begin)`,
  // the new text and `slice(end)` joined: for "aX" with 0 and -1, that is "" and "X". Indices
  // beyond the end are cut to the length.
  for (const [begin, end, text, result] of [
    [1, 3, 'XY', 'aXYdef'],
    [2, 100, null, 'aX'],
    [0, -1, '', 'X'],
    [5, 9, '!', 'X!'],
  ] as const) {
    element.replaceText(begin, end, text);
    assert.equal(element.text, result);
  }
});

test('a change of an element makes the lines of its block invalid; removed elements belong to no block', () => {
  const format = new ElementFormat();
  const element = new TextElement('ab', format);
  const group = new GroupElement(vector(element));
  const block = new TextBlock(group);
  const line = block.createTextLine();
  // Assigning the same format again returns early in the setter, so the line stays valid. Only the
  // new text below invalidates it.
  element.elementFormat = format;
  assert.equal(line?.validity, 'valid');
  element.text = 'abc';
  assert.deepEqual([line?.validity, block.firstInvalidLine], ['invalid', line]);
  group.groupElements(0, 1);
  assert.equal(element.textBlock, null);
  block.content = null;
  assert.equal(group.textBlock, null);
  // The cast gets past the compiler's ban on creating an abstract class, so that the check of
  // `new.target` at run time is reached.
  assert.throws(() => new (ContentElement as unknown as new () => ContentElement)(), { id: 2012 });
});
