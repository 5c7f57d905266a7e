// Buttons that open web pages.

import { define, logFailure, trace } from '../../kernel/asc';
import { Velmora } from '../../velmora/Velmora';
import { openPage } from '../general/openPage';
import { settings } from '../general/settings';
import { BattleButton } from './BattleButton';
import { defineButtons } from './defineButtons';

/** Opens a list of more games. The button is hidden if there is none. */
export class VardelLinkButton extends BattleButton {
  constructor() {
    super();
    if (!Velmora.ui.isElementAvailable()) this.visible = false;
  }
  override buttonAction(): void {
    trace('click moregames');
    try {
      Velmora.ui.openElement();
    } catch (e) {
      logFailure(e);
    }
  }
  static {
    define(this, 'com.brindlewick.buttons::VardelLinkButton');
  }
}

/** The buttons "link1" to "link3" open the earlier games of the series. */
const LINK = /^link([123])$/;
defineButtons(
  'com.brindlewick.buttons',
  {
    PlayOriginalLinkButton({ name }) {
      const number = name?.match(LINK)?.[1];
      if (number) openPage(settings.pages.series[Number(number) - 1] ?? '');
    },
  },
  BattleButton,
);
