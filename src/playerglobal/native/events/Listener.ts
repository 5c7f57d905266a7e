import { define, type int } from '../../../kernel/asc';
import { ObjectPool } from '../utils/ObjectPool';

/** An entry in a list of event listeners. In the lists for broadcast events, `listener` is a display object. */
export class Listener {
  static readonly __pool = new ObjectPool(() => new Listener());
  constructor(
    /** The listener, or a weak reference to it if `useWeakReference` was set. */
    public listener: object | null = null,
    public useCapture = false,
    public priority: int = 0,
    public useWeakReference = false,
  ) {}
  /** Returns the listener, or null if it was only weakly referenced and has been garbage-collected. */
  getListener(): object | null {
    if (!this.useWeakReference || !this.listener) return this.listener;
    return (this.listener as WeakRef<object>).deref() ?? null;
  }
  __setTo(listener: object | null, useCapture: boolean, priority: int, useWeakReference: boolean): this {
    this.listener = listener;
    this.useCapture = useCapture;
    this.priority = priority;
    this.useWeakReference = useWeakReference;
    return this;
  }
  /** Resets the entry before it is returned to the pool. */
  __identity(): this {
    return this.__setTo(null, false, 0, false);
  }
  static {
    define(this, 'flash.__native.events::Listener', { plain: true });
  }
}
