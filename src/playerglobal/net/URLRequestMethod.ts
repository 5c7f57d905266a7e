/*
 * Maps each HTTP method name to the same text as a constant.
 */
import { constants } from '../native/utils/surface';

export const URLRequestMethod = constants('flash.net::URLRequestMethod', {
  POST: 'POST',
  GET: 'GET',
  PUT: 'PUT',
  DELETE: 'DELETE',
  HEAD: 'HEAD',
  OPTIONS: 'OPTIONS',
});
