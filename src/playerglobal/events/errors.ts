import { logFailure } from '../../kernel/asc';

/** Where an error that a listener threw goes; filled by the stage. True: handled. */
export const errors: { report: (e: unknown) => boolean } = {
  report: (e) => {
    logFailure(e);
    return false;
  },
};
