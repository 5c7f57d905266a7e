/*
 * Holds the options that a program passes along when it loads something. The constructor converts
 * or checks its three arguments, but the fields are plain, so later assignments aren't checked.
 * The other options start with defaults and can only be set after construction.
 */
import { define, strict } from '../../kernel/asc';
import type { DisplayObjectContainer } from '../display/DisplayObjectContainer';
import { ApplicationDomain } from './ApplicationDomain';
import { SecurityDomain } from './SecurityDomain';

/** Options for loading a film or picture. Only `applicationDomain` has an effect. */
export class LoaderContext {
  allowCodeImport = true;
  allowLoadBytesCodeExecution = true;
  applicationDomain: ApplicationDomain | null;
  checkPolicyFile: boolean;
  imageDecodingPolicy: string | null = null;
  parameters: object | null = null;
  requestedContentParent: DisplayObjectContainer | null = null;
  securityDomain: SecurityDomain | null;
  constructor(
    checkPolicyFile = false,
    applicationDomain: ApplicationDomain | null = null,
    securityDomain: SecurityDomain | null = null,
  ) {
    // Any non-empty string becomes true, even "false".
    this.checkPolicyFile = Boolean(checkPolicyFile);
    this.applicationDomain = strict(applicationDomain, ApplicationDomain);
    this.securityDomain = strict(securityDomain, SecurityDomain);
  }
  static {
    define(this, 'flash.system::LoaderContext');
  }
}
