import { logFailure } from '../../kernel/asc';

/** `report` handles an error that a listener has thrown, and returns whether that succeeded. Set by the stage. */
export const errors: { report: (e: unknown) => boolean } = {
  report: (e) => {
    logFailure(e);
    return false;
  },
};
