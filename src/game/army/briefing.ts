// Texts about a mission: the briefing before it, the loading screen, and the report after it.
import type { Clips, Pages } from 'film-clips';
import { Event, type MovieClip, type TextField } from '../../playerglobal/flash';
import { results } from '../battlefield/battleState';
import { GameState } from '../campaign/GameState';
import { Controller } from '../game/Controller';
import { screen } from '../general/screen';
import { LevelData } from '../tables/LevelData';
import { money, updateStartButtons } from './troops';
import { Typing } from './typing';

/** Text fields and the medal for the best results of a level. Several screens have these children. */
interface Results {
  readonly levelScore: TextField;
  readonly totalScore: TextField;
  readonly medal: MovieClip;
}
function showResults({ levelScore, totalScore, medal }: Results): void {
  const index = Controller.main.level - 1;
  levelScore.text = String(GameState.campaign.levelScores[index]);
  totalScore.text = String(GameState.getTotalScore());
  medal.gotoAndStop((GameState.campaign.levelResults[index] ?? 0) + 1);
}
function describeLevel(): string {
  const index = Controller.main.level - 1;
  const { LEVELNAMES, LEVELDESCRIPTIONS } = LevelData;
  return `${LEVELNAMES[index]?.toUpperCase() ?? ''}\n\n${LEVELDESCRIPTIONS[index] ?? ''}`;
}

// the briefing before a mission

const briefing = new Typing();
type BriefingPage = Pages['setup_popup_3109']['briefing'];
const briefingField = (): TextField | null => screen.root?.popup?.briefing ?? null;

export function showMissionInfo(popup: BriefingPage): void {
  popup.missionBriefTitle.text = `Mission ${Controller.main.level} Briefing`;
  showResults(popup);
  briefing.start(popup.briefing, describeLevel());
  updateStartButtons();
  screen.root?.addEventListener(Event.ENTER_FRAME, typeOutMissionBriefing);
}
/** Types the next letters of the briefing. Called each frame until it is complete or its page is closed. */
function typeOutMissionBriefing(): void {
  const field = briefingField();
  if (field && !briefing.isDone) briefing.advance(field);
  else screen.root?.removeEventListener(Event.ENTER_FRAME, typeOutMissionBriefing);
}
export function showGeneratingBriefing(page: Clips['Symbol6904_3211']): void {
  page.missionTitle.text = `LOADING MISSION ${Controller.main.level}`;
  page.briefing.text = describeLevel();
  showResults(page);
}

// the report after a mission

const LINE = '-'.repeat(43);
const MEDALS = ['', 'Bronze', 'Silver', 'Gold'];
/** The text field `fallen` names at most this many units. The others are only counted. */
const NAMED = 4;
const count = (n: number, what: string): string => `${n} ${what}${n > 1 ? 's' : ''}`;

const debriefing = new Typing();
type DebriefingPage = Pages['ingamePanelContent_2613']['levelcomplete'];
/** The page that shows the latest report. */
let page: DebriefingPage | null = null;

/** Shows the report of a won mission. */
export function showReport(content: DebriefingPage): void {
  const { rewards, levelScore, levelStars, levelCivilians, levelCivilianDeaths } = results;
  if (!rewards) return;
  const { medal, medalCash, gemCash, score, gain, hasSavedAll } = rewards;
  const { ALLVIPSSAVEDBONUS, NOCIVDEATHSBONUS, ALLSTARSBONUS } = GameState;
  const fallen = rewards.fallen.map(({ title }) => title);
  const hasLostNobody = fallen.length === 0;
  const civilians = hasSavedAll
    ? `No Civ deaths (+${NOCIVDEATHSBONUS} pts)`
    : `Civ deaths: ${levelCivilianDeaths} (Save all for Gold!)`;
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
  content.medalInfo.text = [
    'All Hostiles Destroyed',
    levelCivilianDeaths ? `${count(levelCivilianDeaths, 'Civilian')} Died` : 'All Civilians Rescued',
    hasLostNobody ? 'No Troops Died' : `${count(fallen.length, 'Troop')} Died`,
  ].join('\n');
  const others = fallen.length - NAMED;
  content.fallen.text = fallen.slice(0, NAMED).join(', ') + (others > 0 ? ` and ${others} more` : '');
  showResults(content);
  content.levelScore.text = String(score);
  if (gain <= 0) content.submitScoreButton.gotoAndStop('off');

  page = content;
  debriefing.start(content.debriefing, lines.join('\n'));
  content.addEventListener(Event.ENTER_FRAME, typeOutBriefing);
}
/** Returns the text field of the report, or null if its page is closed. */
const openField = (): TextField | null => (page?.parent ? page.debriefing : null);
function typeOutBriefing(): void {
  const field = openField();
  if (field && !debriefing.isDone) {
    debriefing.advance(field);
    field.scrollV++;
    if (debriefing.isDone) page?.stamp?.gotoAndPlay(2);
  } else page?.removeEventListener(Event.ENTER_FRAME, typeOutBriefing);
}
/**
 * Completes the report at once if it is still being typed, and returns false then. Buttons call this first, so that one
 * click shows the whole text and the next one closes the page.
 */
export function showCompleteBriefing(): boolean {
  const field = openField();
  if (!field || debriefing.isDone) return true;
  debriefing.finish(field);
  field.scrollV = field.maxScrollV;
  page?.stamp?.gotoAndPlay(2);
  return false;
}
