import { target } from '../core/page';

/** Evaluates a script in the page's global scope. */
export function runScript(text: string): void {
  try {
    // biome-ignore lint/security/noGlobalEval: these are the game's own scripts
    // biome-ignore lint/complexity/noCommaOperator: called like this, `eval` uses the global scope
    (0, eval)(text);
  } catch (e) {
    setTimeout(() => {
      throw e; // thrown asynchronously, so that a faulty script doesn't stop the start
    });
  }
}

/** Runs the downloaded scripts that have waited for the end of the opening advertisement. */
export function runWaitingScripts(): void {
  target.isPrerollShowed = false;
  for (const script of target.evalArray.splice(0)) runScript(script);
}
