import { define } from '../../kernel/asc';

/** The security domain. There is only one, to which everything belongs. */
export class SecurityDomain {
  static __currentDomain: SecurityDomain | null = null;
  static get currentDomain(): SecurityDomain {
    SecurityDomain.__currentDomain ??= new SecurityDomain();
    return SecurityDomain.__currentDomain;
  }
  static {
    define(this, 'flash.system::SecurityDomain');
  }
}
