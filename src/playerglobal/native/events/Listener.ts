import { define, type int } from '../../../kernel/asc';
import { ObjectPool } from '../utils/ObjectPool';

/** An entry of a listener list; also of the broadcast lists, where the listener is a display object. */
export class Listener {
  static readonly __pool = new ObjectPool(() => new Listener());
  constructor(
    /** A weak reference to it when `useWeakReference` is set. */
    public listener: object | null = null,
    public useCapture = false,
    public priority: int = 0,
    public useWeakReference = false,
  ) {}
  /** Null once a weakly held one is gone. */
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
  /** Before it goes back to the pool. */
  __identity(): this {
    return this.__setTo(null, false, 0, false);
  }
  static {
    define(this, 'flash.__native.events::Listener', { plain: true });
  }
}
