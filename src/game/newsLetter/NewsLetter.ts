/*
 * Switches the newsletter clip between its frames `off`, `form` and `thanks`. The buttons at the
 * end find the clip through their `parent` and call its methods. Sending reads the two text boxes
 * and posts their contents to the studio's site.
 */
import { define } from '../../kernel/asc';
import {
  MovieClip,
  type TextField,
  URLLoader,
  URLRequest,
  URLRequestMethod,
  URLVariables,
} from '../../playerglobal/flash';
import { defineButtons } from '../buttons/defineButtons';
import type { SimpleButton } from '../buttons/SimpleButton';
import { Config } from '../general/Config';
import { settings } from '../general/settings';

/** The form to subscribe to the studio's newsletter. Hidden if `settings` has no address for it. */
export class NewsLetter extends MovieClip {
  declare nameBox: TextField | null;
  declare emailBox: TextField | null;
  constructor() {
    super();
    this.visible = settings.studioSite !== '';
  }
  showForm(): void {
    this.gotoAndStop('form');
  }
  hideForm(): void {
    this.gotoAndStop('off');
  }
  signUp(): void {
    const name = this.nameBox?.text;
    const address = this.emailBox?.text;
    // A missing box counts as empty. The form stays open if the name is empty or the address has
    // no @: `ann` is refused, but `a@` passes.
    if (!name || !address?.includes('@')) return;
    const request = new URLRequest(`${settings.studioSite}/subs/remote/addtolist.php`);
    request.method = URLRequestMethod.POST;
    request.data = Object.assign(new URLVariables(), {
      t_name: name,
      t_email: address,
      t_source: Config.GAMEID,
      t_domain: Config.DOMAIN,
    });
    new URLLoader(request);
    // Runs right after the request starts, without waiting for a reply.
    this.gotoAndStop('thanks');
  }
  static {
    define(this, 'com.brindlewick.newsLetter::NewsLetter', { defaults: { nameBox: null, emailBox: null } });
  }
}

/**
 * The cast isn't checked at run time, so these buttons must be direct children of the form.
 */
const formOf = ({ parent }: SimpleButton): NewsLetter => parent as NewsLetter;
defineButtons('com.brindlewick.newsLetter', {
  showFormButton: (button) => formOf(button).showForm(),
  closeFormButton: (button) => formOf(button).hideForm(),
  sendFormButton: (button) => formOf(button).signUp(),
});
