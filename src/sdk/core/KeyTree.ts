type Node = Map<string, unknown>;

/** Strings, numbers and booleans under dotted keys such as "user.name". */
export class KeyTree {
  private root: Node = new Map();

  /** Returns the value of a key, or `initial` if that is missing, 0, "" or false. */
  getValue<T>(key: string, initial: T): T {
    return (this.find(key) || initial) as T;
  }
  getInt(key: string, initial = 0): number {
    const value = Number.parseInt(String(this.getValue(key, initial)), 10);
    return Number.isNaN(value) ? initial : value;
  }
  /** Returns the stored value, even if it is 0, "" or false. A branch is returned as an object. */
  find(key: string): unknown {
    let at: unknown = this.root;
    for (const name of key.split('.')) at = at instanceof Map ? at.get(name) : undefined;
    return at instanceof Map ? asObject(at) : at;
  }
  /**
   * Stores a value, and creates missing branches. A plain value where a branch is needed, as in damaged data, is
   * replaced.
   */
  set(key: string, value: unknown): void {
    const names = key.split('.');
    const last = names.pop()!;
    let at = this.root;
    for (const name of names) {
      const known = at.get(name);
      const next = known instanceof Map ? known : asTree(isObject(known) ? known : {});
      at.set(name, next);
      at = next;
    }
    at.set(last, value);
  }
  toJson(): string {
    return JSON.stringify(asObject(this.root));
  }
  /** Replaces the tree by parsed JSON. Returns false and changes nothing if the text isn't a JSON object. */
  read(text: string): boolean {
    try {
      return this.replace(JSON.parse(text));
    } catch {
      return false;
    }
  }
  replace(tree: unknown): boolean {
    if (!isObject(tree)) return false;
    this.root = asTree(tree);
    return true;
  }
}

const isObject = (v: unknown): v is object => typeof v === 'object' && v !== null && !Array.isArray(v);
const asTree = (o: object): Node => new Map(Object.entries(o).map(([k, v]) => [k, isObject(v) ? asTree(v) : v]));
const asObject = (tree: Node): object =>
  Object.fromEntries([...tree].map(([k, v]) => [k, v instanceof Map ? asObject(v) : v]));
