// The notice that tells the player whether the game was saved. The film closes it by itself, unless it shows a problem.
import { screen } from '../general/screen';

/** Shows a problem with the saved games or, if `problem` is null, that the game was saved. */
export function showSaveNotice(problem: string | null): void {
  const notice = screen.root?.gameSavedMessage;
  notice?.gotoAndStop(problem === null ? 'saved' : 'unsaved');
  const reason = notice?.unsaved?.reason;
  if (reason && problem !== null) reason.text = problem;
}
/**
 * Called when the campaign that is being played was saved in another tab. Saving here would overwrite that, unless the
 * player selects the campaign again in the menu.
 */
export function warnOfLaterSave(): void {
  if (screen.root?.currentLabel !== 'menu') showSaveNotice('Another tab has a later save of this story.');
}
