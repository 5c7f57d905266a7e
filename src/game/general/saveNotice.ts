// The notice that tells the player whether the game was saved. The film closes it by itself, unless it shows a problem.
import { screen } from './screen';

export function showSaved(): void {
  screen.root?.gameSavedMessage?.gotoAndStop('saved');
}
/** Shows the player a problem with the saved games. */
export function showSaveProblem(message: string): void {
  const notice = screen.root?.gameSavedMessage;
  if (!notice) return;
  notice.gotoAndStop('unsaved');
  const reason = notice.unsaved?.reason;
  if (reason) reason.text = message;
}
