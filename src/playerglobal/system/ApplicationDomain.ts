import { ArgumentError, as, define, definition, strict, type uint } from '../../kernel/asc';
import type { ByteArray } from '../utils/ByteArray';
import { Vector$String } from '../vec/Vector';
import { catalog } from './catalogs';

type DomainClass = typeof ApplicationDomain;
/** The domains that `currentDomain` returns: one for `ApplicationDomain`, and one for each subclass. */
const currentDomains = new Map<DomainClass, ApplicationDomain>();
/** Returns true if the value is a package instead of a class or function. */
const isPackage = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === null;

/**
 * A set of classes and functions that programs can find by name. If a name isn't found, the parent domain is searched.
 */
export class ApplicationDomain {
  static get currentDomain(): ApplicationDomain {
    let domain = currentDomains.get(this);
    if (!domain) {
      domain = new this().__strict();
      currentDomains.set(this, domain);
    }
    return domain;
  }
  static readonly MIN_DOMAIN_MEMORY_LENGTH: uint = 1024;

  __catalogName: string = catalog.new();
  __parentDomain: ApplicationDomain | null;
  __strictMode = false;
  declare __swfInstanceUID: uint | undefined;
  /**
   * Only for the domain of a film. Several films can have a symbol for the same class. For the class of a symbol, this
   * returns the class or a subclass whose objects show the symbol of this film. Other definitions are returned unchanged.
   */
  __ofFilm: ((definition: unknown) => unknown) | null = null;
  constructor(parentDomain: ApplicationDomain | null = null) {
    this.__parentDomain = strict(parentDomain, ApplicationDomain);
  }
  /**
   * Domains that were created without a parent have the current domain as their parent. Only the current domain and its
   * copies have none.
   */
  get parentDomain(): ApplicationDomain | null {
    if (this.__parentDomain) return this.__parentDomain;
    const current = (this.constructor as DomainClass).currentDomain;
    if (current.__catalogName === this.__catalogName || current.__parentDomain === this) return null;
    this.__parentDomain = current;
    return current;
  }
  domainMemory(): ByteArray | null {
    return null;
  }
  getDefinition(name: string): unknown {
    const text = as(name, String);
    if (text === null) {
      if (this.__strictMode) throw new ArgumentError('ArgumentError: Error #1507: Argument name cannot be null.', 1507);
      return null;
    }
    const found = this.__getDefinition(text);
    if (found === null || found === undefined) {
      if (this.__strictMode) throw new ArgumentError(`Error #1065: Variable ${text} is not defined.`, 1065);
      return null;
    }
    return this.__ofFilm ? this.__ofFilm(found) : found;
  }
  hasDefinition(name: string): boolean {
    const text = as(name, String);
    return text !== null && (this.__getDefinition(text) ?? null) !== null;
  }
  /** Returns the names of everything that this domain itself defines. */
  getQualifiedDefinitionNames(): Vector$String {
    const names = new Vector$String() as Vector$String;
    for (const name of catalog.names(this.__catalogName) ?? []) names.push(name);
    return names;
  }
  toString(): string {
    return '[object ApplicationDomain]';
  }
  __getDefinition(name: string): unknown {
    const own = catalog.get(this.__catalogName, name) ?? null;
    if (own !== null) return own;
    const parent = this.parentDomain;
    if (parent) return parent.__getDefinition(name);
    const found = definition(name);
    return isPackage(found) ? null : found;
  }
  __strict(): this {
    this.__strictMode = true;
    return this;
  }
  /** Makes this domain a copy of another one, with copies of its parents. */
  __copyFrom(other: ApplicationDomain | null): this {
    if (!other) return this;
    this.__catalogName = other.__catalogName;
    if (other.__parentDomain)
      this.__parentDomain = new (this.constructor as DomainClass)().__copyFrom(other.__parentDomain);
    return this;
  }
  __clone(): ApplicationDomain {
    return new (this.constructor as DomainClass)().__copyFrom(this);
  }
  static {
    define(this, 'flash.system::ApplicationDomain', { final: true });
  }
}
