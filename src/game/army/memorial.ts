/*
 * Shows the campaign's dead units, four to a page, with a picture and statistics for each. Drawing
 * a page also records the clip and page number in `shown`. The handlers for turning pages read
 * that record and draw the neighbouring page, so they do nothing until a page has been shown.
 */
import type { Pages } from 'film-clips';
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import type { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { drawUnit } from './troops';

/** The numbers of the units on a page. */
const PLACES = [1, 2, 3, 4] as const;
type Memorial = Pages['memorial_3096']['on'];

/** The memorial and its current page, for the buttons that turn the pages. */
let shown: { readonly memorial: Memorial; readonly page: int } | null = null;

function show(clip: MovieClip, isVisible: boolean): void {
  clip.visible = isVisible;
  clip.alpha = isVisible ? 1 : 0;
}
/** Shows a page of the memorial. Pages count from 1. */
export function showMemorialPage(memorial: Memorial, page: int = 1): void {
  shown = { memorial, page };
  const first = (page - 1) * PLACES.length;
  const { deadUnits } = GameState.campaign;
  memorial.prevPage.gotoAndStop(page > 1 ? 'on' : 'off');
  // On only if a unit lies beyond this page. With 8 dead units, page 2 gives 4 + 4 < 8, which is
  // false.
  memorial.nextPage.gotoAndStop(first + PLACES.length < deadUnits.length ? 'on' : 'off');
  for (const place of PLACES) {
    // On page 2 `first` is 4, so places 1 to 4 show indexes 4 to 7.
    const unit = deadUnits[first + place - 1];
    const picture = memorial[`p${place}`];
    const statistics = memorial[`s${place}`];
    // Set for filled places too, because an earlier page may have hidden the same clips.
    show(picture, unit !== undefined);
    show(statistics, unit !== undefined);
    if (!unit) continue;
    drawUnit(picture, unit);
    showStatistics(statistics, unit);
  }
}
function showStatistics(texts: Memorial['s1'], unit: ArmyUnit): void {
  texts.missionCount.text = String(unit.missions);
  texts.killsCount.text = String(unit.kills);
  texts.starsCount.text = String(unit.starsCollected);
  texts.bestCombo.text = String(unit.bestCombo);
  texts.civsCount.text = String(unit.CIVsSaved);
}
const turn = (step: int) => (): void => {
  if (shown) showMemorialPage(shown.memorial, shown.page + step);
};
export const nextMemPage = turn(1);
export const prevMemPage = turn(-1);
