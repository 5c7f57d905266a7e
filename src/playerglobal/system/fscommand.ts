import { as, defineFunctions } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';

/**
 * Would send a command to the program that shows the film. It does nothing, because this app communicates in other
 * ways.
 */
export function fscommand(command: string, args = ''): void {
  as(command, String);
  as(args, String);
}
defineFunctions('flash.system', { fscommand });

export const FSCommand = surfaceClass('flash.system::FSCommand', { final: true });
