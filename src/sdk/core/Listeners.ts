import * as SdkLog from './SdkLog';

type Listener = (...values: never[]) => void;

/** Functions by the event that they wait for, in the order in which they came. */
export class Listeners {
  private readonly byName = new Map<string, readonly Listener[]>();

  add(name: string, listener: Listener): void {
    this.byName.set(name, [...(this.byName.get(name) ?? []), listener]);
  }
  /** One that throws stops nobody. */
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
