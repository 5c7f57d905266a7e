// Runs the game's downloaded scripts, but not before the opening advertisement has ended.
import { velmora } from '../core/page';

/** From now on, scripts wait until `runWaitingScripts` is called. */
export function holdScripts(): void {
  velmora.isPrerollShowed = true;
}
export function runWaitingScripts(): void {
  velmora.isPrerollShowed = false;
  for (const script of velmora.evalArray.splice(0)) runScript(script);
}
/** Evaluates a script in the page's global scope. */
export function runScript(text: string): void {
  if (velmora.isPrerollShowed) {
    velmora.evalArray.push(text);
    return;
  }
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
