import { logFailure } from '../../kernel/asc';

/** Called for each error that a listener has thrown. Returns false if it couldn't be reported. Assigned by the stage. */
export const errors: { report: (e: unknown) => boolean } = {
  report: (e) => {
    logFailure(e);
    return false;
  },
};
