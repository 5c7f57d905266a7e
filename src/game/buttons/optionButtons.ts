// Buttons of the options panel, and the one that opens it.
import { Options } from '../game/Options';
import { openPage } from '../general/openPage';
import { settings } from '../general/settings';
import { CornerButton } from './BattleButton';
import { defineButtons } from './defineButtons';

const QUALITIES = new Map([
  ['high', Options.HIGH],
  ['med', Options.MEDIUM],
  ['low', Options.LOW],
]);
defineButtons('com.brindlewick.game.optionButtons', {
  // The name of the button selects the level. A button without a name, or with one that isn't in
  // the map, leaves the quality as it is.
  qualityOptionsButton({ name }) {
    const level = QUALITIES.get(name ?? '');
    if (level) Options.setQuality(level);
  },
  particleOptionsButton: ({ name }) => Options.setParticles(name === 'p_on'),
  closeOptionsButton: () => Options.closeOptionsPanel(),
  updateFlashPlayerButton: () => openPage(settings.pages.playerDownload),
});
// This button needs a call of its own because the base class applies to all buttons of a call.
defineButtons(
  'com.brindlewick.game.optionButtons',
  { openOptionsButton: () => Options.openOptionsPanel() },
  CornerButton,
);
