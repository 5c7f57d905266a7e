// A clip of several frames plays without end, unless its class stops it. For classes that do no more, and for those that the app
// doesn't have yet, films bring a table: the frames on which each rests.
import films from 'made-films';
import { className, define, registered } from '../kernel/asc';
import type { DisplayObject } from '../playerglobal/display/DisplayObject';
import { MouseEvent } from '../playerglobal/events/inputEvents';
import { MovieClip } from '../playerglobal/native/symbols/MovieClip';

/** Until the game has its own: the button of the loading screen leads to the menu. */
class MainTimeline extends MovieClip {
  declare loadBar: (MovieClip & { readonly loader?: DisplayObject }) | null;
  showLoader(): void {
    this.loadBar?.__gotoAndStop(100);
    this.loadBar?.loader?.addEventListener(MouseEvent.CLICK, () => this.__play());
  }
  showMenu(): void {
    this.__gotoAndStop('menu');
  }
  static {
    define(this, 'start::MainTimeline', { frames: { 1: 'showLoader', 33: 'showMenu' }, dynamic: true });
  }
}

function defineRestingClip(name: string, rests: readonly number[]): void {
  const Base = name.endsWith('::MainTimeline') ? MainTimeline : MovieClip;
  const frames = Object.fromEntries(rests.map((frame) => [frame - 1, 'stop' as const]));
  define(class extends Base {}, name, {
    frames,
    record: () => ({ t: 'class', n: name, id: 1, bs: [className(Base) as string, 'Object'], fa: { tr: {} } }),
  });
}

for (const { rests } of films)
  for (const [name, frames] of Object.entries(rests)) {
    const qualifiedName = name.replace(/\.(?=[^.]*$)/, '::');
    if (!registered(qualifiedName)) defineRestingClip(qualifiedName, frames);
  }
