// Texts about a mission: the briefing before it, the loading screen, and the report after it.
import type { Clips, Pages } from 'film-clips';
import type { MovieClip, TextField } from '../../playerglobal/flash';
import { results } from '../buildingDestructor/scoring';
import { GameState } from '../campaign/GameState';
import { missionEnd } from '../campaign/missionEnd';
import { Controller } from '../game/Controller';
import { START } from '../general/labels';
import { LevelData } from '../tables/LevelData';
import { money, updateStartButtons } from './troops';
import { Typing } from './typing';

/** Text fields and the medal for the best results of a level. Several screens have these children. */
interface Results {
  readonly levelScore: TextField;
  readonly totalScore: TextField;
  readonly medal: MovieClip;
}
/**
 * Levels count from 1 but the campaign's arrays from 0, so level 5 reads index 4.
 */
function showResults({ levelScore, totalScore, medal }: Results): void {
  const index = Controller.main.level - 1;
  levelScore.text = String(GameState.campaign.levelScores[index]);
  totalScore.text = String(GameState.getTotalScore());
  // Frames count from 1: a level without a stored result counts as 0 and shows frame 1, and a
  // result of 3 shows frame 4.
  medal.gotoAndStop((GameState.campaign.levelResults[index] ?? 0) + 1);
}
function describeLevel(): string {
  const index = Controller.main.level - 1;
  const { LEVELNAMES, LEVELDESCRIPTIONS } = LevelData;
  // For a level that the tables lack, both parts become empty, so the fields never show
  // "undefined".
  return `${LEVELNAMES[index]?.toUpperCase() ?? ''}\n\n${LEVELDESCRIPTIONS[index] ?? ''}`;
}

// the briefing before a mission

const briefing = new Typing();
export function showBriefing(popup: Pages['setup_popup_3109']['briefing']): void {
  popup.missionBriefTitle.text = `Mission ${Controller.main.level} Briefing`;
  showResults(popup);
  // Starting again ends a run still in progress, so a reopened briefing is typed from its first
  // letter.
  briefing.start(popup.briefing, describeLevel());
  updateStartButtons();
}
export function showLoadingText(page: Clips['Symbol6904_3211']): void {
  page.missionTitle.text = `LOADING MISSION ${Controller.main.level}`;
  // Unlike the briefing, this text is set in one go, without `Typing`.
  page.briefing.text = describeLevel();
  showResults(page);
}

// the report after a mission

const LINE = '-'.repeat(43);
const MEDALS = ['', 'Bronze', 'Silver', 'Gold'];
/** The text field `fallen` names at most this many units. The others are only counted. */
const NAMED = 4;
/**
 * Gives "1 Troop" but "3 Troops". Zero would get the singular, so both callers choose another text
 * for it.
 */
const count = (n: number, what: string): string => `${n} ${what}${n > 1 ? 's' : ''}`;

/**
 * Kept apart from `briefing`, so that `finishReport` can only complete the report.
 */
const debriefing = new Typing();

/** Shows the report of a won mission. */
export function showReport(page: Pages['ingamePanelContent_2613']['levelcomplete']): void {
  const { rewards } = missionEnd;
  const { levelScore, levelStars, levelCivilians, levelCivilianDeaths } = results;
  // Without rewards the page stays as it is and no typing starts.
  if (!rewards) return;
  const { medal, medalCash, gemCash, score, gain, hasSavedAll } = rewards;
  const { ALLVIPSSAVEDBONUS, NOCIVDEATHSBONUS, ALLSTARSBONUS } = GameState;
  const fallen = rewards.fallen.map(({ title }) => title);
  const hasLostNobody = fallen.length === 0;
  const civilians = hasSavedAll
    ? `No Civ deaths (+${NOCIVDEATHSBONUS} pts)`
    : `Civ deaths: ${levelCivilianDeaths} (Save all for Gold!)`;
  // Spreading an empty array leaves a line out altogether, while an empty string makes a blank
  // line. So a mission without civilians has no line about them.
  const lines = [
    ...(hasLostNobody ? [] : [`${fallen.join(', ')} (KIA)`]),
    `Mission ${Controller.main.level} Clear`,
    `Score: ${levelScore}`,
    LINE,
    `Mission Successful (+${ALLVIPSSAVEDBONUS} pts)`,
    ...(levelCivilians > 0 ? [civilians] : []),
    hasLostNobody ? `No units died! (+${ALLSTARSBONUS} pts)` : 'Lose no units for a Gold Medal!',
    LINE,
    '',
    `${levelStars} gems collected (+${money(gemCash)})`,
    `${MEDALS[medal]} Medal Awarded${medalCash ? ` (+${money(medalCash)})` : ''}`,
    `Mission Earnings: ${money(gemCash + medalCash)}`,
    `Total Funds: ${money(GameState.campaign.cash)}`,
    '',
    `Final Mission Score: ${score}`,
    gain > 0 ? `Total Score +${gain}` : 'Total Score Unchanged',
  ];
  page.medalInfo.text = [
    'All Hostiles Destroyed',
    levelCivilianDeaths ? `${count(levelCivilianDeaths, 'Civilian')} Died` : 'All Civilians Rescued',
    hasLostNobody ? 'No Troops Died' : `${count(fallen.length, 'Troop')} Died`,
  ].join('\n');
  // With six fallen units this is 2, giving four names and " and 2 more". With four or fewer it is
  // zero or negative, and nothing is added.
  const others = fallen.length - NAMED;
  page.fallen.text = fallen.slice(0, NAMED).join(', ') + (others > 0 ? ` and ${others} more` : '');
  showResults(page);
  // Must come after `showResults`, which puts the campaign's stored score into the same field. The
  // report shows the score of this mission instead.
  page.levelScore.text = String(score);
  if (gain <= 0) page.submitScoreButton.gotoAndStop('off');

  // Runs after every few letters and scrolls down, so that the newest line stays in view. The
  // stamp plays once the last letter is written, also when `finishReport` completes the text. If
  // the field leaves the screen earlier, typing stops without this call and the stamp doesn't
  // play.
  debriefing.start(page.debriefing, lines.join('\n'), (isDone) => {
    page.debriefing.scrollV = page.debriefing.maxScrollV;
    if (isDone) page.stamp.gotoAndPlay(START);
  });
}
/** Shows the whole report at once. Returns false if nothing is missing. */
export const finishReport = (): boolean => debriefing.finish();
