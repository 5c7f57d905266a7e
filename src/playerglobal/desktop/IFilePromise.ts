import { defineInterface } from '../../kernel/asc';
import type { ErrorEvent } from '../events/statusEvents';
import type { IDataInput } from '../utils/IDataInput';

/** A file whose data is only created when the user drops it into a directory. */
export interface IFilePromise {
  readonly relativePath: string;
  readonly isAsync: boolean;
  open(): IDataInput | null;
  close(): void;
  reportError(e: ErrorEvent): void;
}
export const IFilePromise = defineInterface<IFilePromise>('flash.desktop::IFilePromise');
