/*
 * Resolves a dotted name one property at a time. Each read asks the application domain for a
 * definition and, if there is none, continues with a child package whose name is one part longer.
 * A misspelt name therefore yields another package, and the mistake shows only when that name is
 * called. Full names are put together from the parents' names and kept in each package that has a
 * parent.
 */
import { ArgumentError, as, define, type int, strict } from '../../kernel/asc';
import { addUnbacked } from '../native/utils/surface';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { ASProxy } from '../utils/Proxy';

/**
 * Gives scripts of a page access to classes by their full name: `flash.display.Sprite` first reads the package `flash`,
 * then `flash.display`, then the class.
 */
export class Package extends ASProxy {
  declare static readonly nativeConstruct: (parent: Package, name: string, domain: ApplicationDomain) => Package;
  declare readonly throwNonFunctionException: (name: string) => never;
  declare m_parent: Package | null;
  /** The full name of the package. Null for the root. */
  declare m_packageName: string | null;
  declare m_fullyQualifiedName: string | null;
  declare m_appDomain: ApplicationDomain;
  constructor(parent: Package | null, name: string | null, domain: ApplicationDomain) {
    super();
    this.m_parent = strict(parent, Package);
    // Without a parent the name becomes null whatever was passed, so the check below concerns only
    // child packages.
    this.m_packageName = this.m_parent && as(name, String);
    this.m_appDomain = strict(domain, ApplicationDomain)!;
    if (this.m_parent && this.m_packageName === null)
      throw new ArgumentError('Only the root package may have null name.');
  }
  getFullyQualifiedPackageName(): string | null {
    // The root keeps null, which leaves top-level names without a leading dot: `flash` stays
    // "flash", and `display` inside it becomes "flash.display".
    if (this.m_parent) this.m_fullyQualifiedName ??= this.m_parent.getFullyQualifiedName(this.m_packageName!);
    return this.m_fullyQualifiedName;
  }
  getFullyQualifiedName(name: string): string {
    const own = this.getFullyQualifiedPackageName();
    return own === null ? name : `${own}.${name}`;
  }
  doLookup(name: string): unknown {
    try {
      return this.m_appDomain.getDefinition(this.getFullyQualifiedName(name));
    } catch {
      return null; // for unknown names, `currentDomain` throws an error, while all other domains return null
    }
  }
  override hasProperty(_name: unknown): boolean {
    // Whether a name is a class or a package can't be told in advance, so no name is denied here.
    return true;
  }
  override getProperty(name: unknown): unknown {
    const text = String(name);
    // The new package isn't stored, so reading the same unknown name twice constructs two
    // packages.
    return this.doLookup(text) ?? Package.nativeConstruct(this, text, this.m_appDomain);
  }
  override callProperty(name: unknown, ...values: unknown[]): unknown {
    const text = String(name);
    try {
      // For an unknown name the lookup gives null, and calling null throws, which leads to the
      // error below with the full name.
      return (this.doLookup(text) as (...values: unknown[]) => unknown)(...values);
    } catch {
      return this.throwNonFunctionException(this.getFullyQualifiedName(text));
    }
  }
  override nextNameIndex(_index: int): int {
    // Zero ends an enumeration at once, so a loop over the properties of a package visits nothing.
    return 0;
  }
  static {
    addUnbacked(Package, { failing: ['nativeConstruct'] });
    addUnbacked(Package.prototype, { failing: ['throwNonFunctionException'] });
    define(this, 'flash.html.script::Package', {
      final: true,
      defaults: { m_parent: null, m_packageName: null, m_fullyQualifiedName: null, m_appDomain: undefined },
    });
  }
}
