import { logFailure } from '../../kernel/asc';
import { type DisplayObject, Event, IOErrorEvent, Loader, URLRequest } from '../../playerglobal/flash';

/** Loads a module of another website. If that fails, the game continues without it. */
export function fetchModule(address: string, onLoaded: (content: DisplayObject | null) => void): Loader {
  const loader = new Loader();
  const info = loader.contentLoaderInfo;
  info.addEventListener(Event.COMPLETE, () => onLoaded(info.content));
  info.addEventListener(IOErrorEvent.IO_ERROR, ({ text }: IOErrorEvent) => logFailure(text));
  loader.load(new URLRequest(address));
  return loader;
}
