import { define, type int } from '../../kernel/asc';

/**
 * Lists the properties of an object in a loop over indexes. The constructor receives the functions that find and read
 * the properties. Their indexes are 1, 3, 5 and so on; index 0 means the start and the end of the loop.
 */
export class PropertyEnumHelper {
  m_propertyNames: string[] | null = null;
  readonly m_enumPropertiesClosure: (callback: (name: string) => void) => void;
  readonly m_getPropertyClosure: (name: string) => unknown;
  constructor(enumerate: (callback: (name: string) => void) => void, read: (name: string) => unknown) {
    this.m_enumPropertiesClosure = enumerate;
    this.m_getPropertyClosure = read;
  }
  /** Returns the next index, or 0 if there are no more names or they can't be read. */
  nextNameIndex(index: int): int {
    if (index === 0) this.m_propertyNames = this.__collect();
    const next = index === 0 ? 0 : 1 + (index >> 1);
    return next < (this.m_propertyNames?.length ?? 0) ? 2 * next + 1 : 0;
  }
  __collect(): string[] | null {
    const names: string[] = [];
    try {
      this.m_enumPropertiesClosure((name) => void names.push(name));
    } catch {
      return null;
    }
    return names.length ? names : null;
  }
  nextName(index: int): string | null {
    return this.m_propertyNames?.[index >> 1] ?? null;
  }
  nextValue(index: int): unknown {
    const name = this.nextName(index);
    return name === null ? undefined : this.m_getPropertyClosure(name);
  }
  static {
    define(this, 'flash.html.script::PropertyEnumHelper');
  }
}
