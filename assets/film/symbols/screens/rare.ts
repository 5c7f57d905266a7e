/*
 * Defines small symbols for the shop and its dialogs: square icon plates, speech bubbles with a
 * tip, and buttons with a label. It exports nothing, so it has to be imported for its effect, and
 * other code can reach the symbols only by their names.
 */
import { art, symbol } from '../../format';
import { fuse, poly, type Ramp } from '../../kit/draw';
import { ENAMEL, GEAR, LAGOON, MOSS, SIGNAL } from '../../kit/palette';
import { type Icon, button as plateOf } from '../../kit/ui';
import { message, word } from '../../makers';
import { lines } from './common';

const icon = (name: string, sign: Icon, ramp: Ramp) =>
  symbol(name, { layers: [art(plateOf(38, 38, { ramp, icon: sign }))] });
icon('icon1airstrike_1251', 'strike', SIGNAL);
icon('icon1mech_1255', 'wrench', LAGOON);
icon('icon1medic_1259', 'medic', LAGOON);
/**
 * The origin lies inside the bubble, whose tail points down to (0, 20). The text is 184 wide,
 * which leaves 4 on either side of the 192 wide body.
 */
const tip = (name: string, what: string) =>
  message(
    name,
    [
      art(
        fuse(
          [
            {
              d: poly('-96 -34 6, 96 -34 6, 96 10 6, 8 10, 0 20 2, -8 10, -96 10 6'),
              fill: ENAMEL[1],
            },
          ],
          2,
        ),
      ),
      lines(what, -92, -34, 184, 46, { colour: '#33305a', align: 'center', size: 16 }),
    ],
    { frames: 60 },
  );
tip('buy_airstrike_tip_1252', 'An air strike opens the hardest walls.');
tip('buy_medic_tip_1256', 'A medic heals one unit in battle.');
// This text is about the mechanic, although the symbol's name says medic.
tip('buy_medic_tipcopy_1260', 'A mechanic cares for your vehicles.');
for (const [name, label, ramp] of [
  ['tagexampleairbuyunitcontinue_1787', 'GO ON', SIGNAL],
  ['tagexampleairbuyunitbuttoncopy7_1790', 'HIRE', MOSS],
  ['tagexampleairbuyunitbuttoncopy13_1819', 'BUY', MOSS],
  ['tagexampleairbuyunitcontinuecopy_2799', 'READY', SIGNAL],
  ['tagexampleairbuyunitbuttoncopy6_2819', 'NAMES', GEAR],
  ['tagexampleairbuyunitbuttoncopy3_3197', 'START', SIGNAL],
] as const)
  symbol(name, { layers: [art(plateOf(104, 44, { ramp })), word(label, 0, 7, 104, 20)] });
