/*
 * Adds a number for deblocking to the options of `LoaderContext`. It is the first parameter, so
 * the others move back by one place: a single `true` sets the filter here, not `checkPolicyFile`.
 * No range is enforced.
 */
import { define, toNumber } from '../../kernel/asc';
import type { ApplicationDomain } from './ApplicationDomain';
import { LoaderContext } from './LoaderContext';
import type { SecurityDomain } from './SecurityDomain';

export class JPEGLoaderContext extends LoaderContext {
  deblockingFilter: number;
  constructor(
    deblockingFilter = 0,
    checkPolicyFile = false,
    applicationDomain: ApplicationDomain | null = null,
    securityDomain: SecurityDomain | null = null,
  ) {
    super(checkPolicyFile, applicationDomain, securityDomain);
    this.deblockingFilter = toNumber(deblockingFilter);
  }
  static {
    define(this, 'flash.system::JPEGLoaderContext');
  }
}
