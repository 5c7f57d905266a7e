/*
 * Defines four sets of string constants, each under its qualified `flash.data` name. The values
 * are what programs pass as options, such as 'create' for opening a connection.
 */
import { constants } from '../native/utils/surface';

export const SQLMode = constants('flash.data::SQLMode', { CREATE: 'create', READ: 'read', UPDATE: 'update' });
export const SQLTransactionLockType = constants('flash.data::SQLTransactionLockType', {
  DEFERRED: 'deferred',
  EXCLUSIVE: 'exclusive',
  IMMEDIATE: 'immediate',
});
export const SQLColumnNameStyle = constants('flash.data::SQLColumnNameStyle', {
  DEFAULT: 'default',
  LONG: 'long',
  SHORT: 'short',
});
export const SQLCollationType = constants('flash.data::SQLCollationType', { BINARY: 'binary', NO_CASE: 'noCase' });
