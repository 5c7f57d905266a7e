import { as, defineFunctions } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';

/** Tells the program that shows the film; ours listens by other ways. */
export function fscommand(command: string, args = ''): void {
  as(command, String);
  as(args, String);
}
defineFunctions('flash.system', { fscommand });

export const FSCommand = surfaceClass('flash.system::FSCommand', { final: true });
