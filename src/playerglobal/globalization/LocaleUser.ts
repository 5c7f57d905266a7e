import { as } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { LastOperationStatus } from './enumerations';
import { GlobalizationLocales, listOf } from './GlobalizationLocales';

interface HostService {
  supportedLocalesOf(locales: string[]): string[];
}
/** Returns the locales that a class of `Intl` supports. */
export const localesOf = (service: HostService): Vector$String =>
  listOf(service.supportedLocalesOf([...GlobalizationLocales.LOCALES] as string[]));

/**
 * The base class of classes that format, parse or compare texts by locale. It also stores whether the last operation
 * failed.
 */
export class LocaleUser {
  readonly __requestedLocaleIDName: string;
  readonly __actualLocaleIDName: string;
  __lastOperationStatus: string = LastOperationStatus.NO_ERROR;
  constructor(name: unknown, supported: Vector$String) {
    this.__requestedLocaleIDName = as(name, String)!;
    this.__actualLocaleIDName = GlobalizationLocales.getActualLocaleIDName(supported, this.__requestedLocaleIDName);
  }
  get requestedLocaleIDName(): string {
    return this.__requestedLocaleIDName;
  }
  get actualLocaleIDName(): string {
    return this.__actualLocaleIDName;
  }
  get lastOperationStatus(): string {
    return this.__lastOperationStatus;
  }
  /** Returns the result of `work`. If it throws an error, sets an error status and returns the result of `fallback`. */
  __report<T>(work: () => T, fallback: () => T): T {
    try {
      const result = work();
      this.__lastOperationStatus = LastOperationStatus.NO_ERROR;
      return result;
    } catch {
      this.__lastOperationStatus = LastOperationStatus.ERROR_CODE_UNKNOWN;
      return fallback();
    }
  }
}
