import { target } from '../core/page';

/** In the page's global scope. */
export function runScript(text: string): void {
  try {
    // biome-ignore lint/security/noGlobalEval: the game's own scripts, downloaded on its demand
    // biome-ignore lint/complexity/noCommaOperator: called so, it runs globally
    (0, eval)(text);
  } catch (e) {
    setTimeout(() => {
      throw e; // the page's own error, not one of the start
    });
  }
}

/** The opening advertisement is over, or has not come: the game's scripts may run. */
export function runWaitingScripts(): void {
  target.isPrerollShowed = false;
  for (const script of target.evalArray.splice(0)) runScript(script);
}
