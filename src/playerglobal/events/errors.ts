import { logFailure } from '../../kernel/asc';

/**
 * `report` is called for each error that a listener has thrown. It returns false if the error couldn't be reported. The
 * stage replaces this default, which only logs the error.
 */
export const errors: { report: (e: unknown) => boolean } = {
  report: (e) => {
    logFailure(e);
    return false;
  },
};
