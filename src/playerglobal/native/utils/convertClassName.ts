import { className, defineFunctions, registered } from '../../../kernel/asc';

/** The package of the classes from which symbols of films are created. */
export const INSTANCES = 'flash.__native.format.swf.instance::';

/**
 * Converts the class name of an object that a film has created to the name of its public class, such as
 * "…swf.instance::SpriteAsset" to "flash.display::Sprite". Other names are returned unchanged.
 */
export function convertClassName(name: string): string {
  let c = name.startsWith(INSTANCES) ? registered(name) : null;
  while (c && className(c)?.startsWith(INSTANCES)) c = Object.getPrototypeOf(c);
  return (c && className(c)) || name;
}
defineFunctions('flash.__native.format.swf.utils', { convertClassName });
