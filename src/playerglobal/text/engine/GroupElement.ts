import { define, type int, strict, toNumber } from '../../../kernel/asc';
import type { EventDispatcher } from '../../events/EventDispatcher';
import { ErrorManager } from '../../native/errors/ErrorManager';
import { type Vector$any, vectorOf } from '../../vec/Vector';
import { ContentElement } from './ContentElement';
import type { ElementFormat } from './ElementFormat';
import type { TextBlock } from './TextBlock';
import { TextElement } from './TextElement';

type Elements = Vector$any<ContentElement | null>;
const ElementVector = vectorOf<ContentElement>('flash.text.engine::ContentElement');
const INVALID = 'One of the parameters is invalid.';

/**
 * A group of parts of a text. Each part can only belong to one group. Lines that were created before a change of the
 * group keep their text.
 */
export class GroupElement extends ContentElement {
  private elements: ContentElement[] = [];
  constructor(
    elements: Elements | null = null,
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string | null = 'rotate0',
  ) {
    super(elementFormat, eventMirror, textRotation);
    const given = strict(elements, ElementVector);
    if (!this.__checkElements(given)) ErrorManager.argumentError(INVALID, 2004);
    this.__setElements(given);
  }
  get text(): string {
    return this.elements.map((element) => element.text ?? '').join('');
  }
  get rawText(): string {
    return this.elements.map((element) => element.rawText ?? '').join('');
  }
  get elementCount(): int {
    return this.elements.length;
  }
  getElementAt(index: int): ContentElement {
    return this.elements[toNumber(index) | 0] ?? outOfBounds();
  }
  getElementIndex(element: ContentElement | null): int {
    return this.elements.indexOf(strict(element, ContentElement)!);
  }
  /** Returns the child that contains the character. */
  getElementAtCharIndex(charIndex: int): ContentElement {
    let rest = toNumber(charIndex) | 0;
    if (rest < 0) outOfBounds();
    for (const element of this.elements) {
      const length = element.rawText?.length ?? 0;
      if (rest < length) return element;
      rest -= length;
    }
    return outOfBounds();
  }
  /** Adds elements at the end. Despite its name, it doesn't remove the existing ones. */
  setElements(elements: Elements | null): void {
    const given = strict(elements, ElementVector);
    if (!this.__checkElements(given)) ErrorManager.rangeError(INVALID, 2004);
    this.__setElements(given);
  }
  /** Moves the elements from `beginIndex` to `endIndex` (exclusive) into a new group. */
  groupElements(beginIndex: int, endIndex: int): GroupElement {
    const [begin, end] = this.checkRange(beginIndex, endIndex, 1);
    const moved = this.replace(begin, end, []);
    for (const element of moved) element.__setTextBlock(null);
    const group = new GroupElement(ElementVector.create(...moved));
    this.replace(begin, begin, [group]);
    return group;
  }
  /** Replaces a group by its children. */
  ungroupElements(groupIndex: int): void {
    const index = toNumber(groupIndex) | 0;
    const group = this.getElementAt(index);
    if (group instanceof GroupElement) this.replace(index, index + 1, group.elements);
    else ErrorManager.rangeError(INVALID, 2004);
  }
  mergeTextElements(beginIndex: int, endIndex: int): TextElement {
    const [begin, end] = this.checkRange(beginIndex, endIndex, 1);
    if (begin === end) outOfBounds();
    const [first, ...others] = this.elements.slice(begin, end).map(requireText);
    for (const other of others) first!.__merge(other);
    this.replace(begin + 1, end, []);
    return first!;
  }
  splitTextElement(elementIndex: int, splitIndex: int): TextElement {
    const index = toNumber(elementIndex) | 0;
    const rest = requireText(this.getElementAt(index)).__split(toNumber(splitIndex) | 0);
    this.replace(index + 1, index + 1, [rest]);
    return rest;
  }
  /** Replaces a range of elements. Returns the old ones, or null if the group was empty. */
  replaceElements(beginIndex: int, endIndex: int, newElements: Elements | null): Elements | null {
    const [begin, end] = this.checkRange(beginIndex, endIndex, 0);
    const given = strict(newElements, ElementVector);
    if (!this.__checkElements(given)) ErrorManager.argumentError(INVALID, 2004);
    const wasEmpty = !this.elements.length;
    const removed = this.replace(begin, end, (given ?? []) as ContentElement[]);
    return wasEmpty ? null : ElementVector.create(...removed);
  }
  override toString(): string {
    return '[object GroupElement]';
  }

  /** Returns true if all of these elements can be added, because none of them is used elsewhere. */
  __checkElements(elements: Elements | null): boolean {
    return (elements ?? []).every(
      (element) =>
        element instanceof ContentElement && !element.groupElement && !element.textBlock && !this.isWithin(element),
    );
  }
  __setElements(elements: Elements | null): void {
    this.replace(this.elements.length, this.elements.length, (elements ?? []) as ContentElement[]);
  }
  override __setTextBlock(block: TextBlock | null): void {
    super.__setTextBlock(block);
    for (const element of this.elements) element.__setTextBlock(block);
  }
  get __children(): readonly ContentElement[] {
    return this.elements;
  }

  private isWithin(element: ContentElement): boolean {
    for (let group: GroupElement | null = this; group; group = group.groupElement) if (group === element) return true;
    return false;
  }
  /**
   * Replaces a range of elements and returns the removed ones. Creates a new array for the group, because the caller
   * may be iterating over the old one.
   */
  private replace(begin: int, end: int, elements: readonly ContentElement[]): ContentElement[] {
    const removed = this.elements.slice(begin, end);
    for (const element of removed) element.__setGroupElement(null);
    for (const element of elements) element.__setGroupElement(this);
    this.elements = [...this.elements.slice(0, begin), ...elements, ...this.elements.slice(end)];
    return removed;
  }
  /**
   * Throws an error if the range is invalid. `least`: 1 if it must start at an existing element, 0 if it can also start
   * behind the last one.
   */
  private checkRange(beginIndex: int, endIndex: int, least: 0 | 1): [begin: int, end: int] {
    const begin = toNumber(beginIndex) | 0;
    const end = toNumber(endIndex) | 0;
    const count = this.elements.length;
    if (begin < 0 || begin > count - least || end < least || end > count || begin > end) outOfBounds();
    return [begin, end];
  }
  static {
    define(this, 'flash.text.engine::GroupElement', { final: true });
  }
}

const outOfBounds = (): never => ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
function requireText(element: ContentElement): TextElement {
  return element instanceof TextElement ? element : ErrorManager.argumentError(INVALID, 2004);
}
