import * as SdkLog from './SdkLog';

type Listener = (...values: never[]) => void;

/** Listeners by event name, in the order in which they were added. */
export class Listeners {
  private readonly byName = new Map<string, readonly Listener[]>();

  add(name: string, listener: Listener): void {
    this.byName.set(name, [...(this.byName.get(name) ?? []), listener]);
  }
  /** Calls all listeners of an event. Exceptions are logged and don't stop the others. */
  call(name: string, ...values: unknown[]): void {
    for (const listener of this.byName.get(name) ?? [])
      try {
        listener(...(values as never[]));
      } catch (e) {
        SdkLog.error(e);
      }
  }
  clear(): void {
    this.byName.clear();
  }
}
