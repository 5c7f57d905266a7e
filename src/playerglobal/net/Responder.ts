import { define } from '../../kernel/asc';

type Handler = (...args: never[]) => void;

/** Callbacks for the result of a remote call. They are never called, since no connection succeeds. */
export class Responder {
  // biome-ignore lint/complexity/noUselessConstructor: programs hand it their functions
  constructor(_result: Handler, _status: Handler | null = null) {}
  static {
    define(this, 'flash.net::Responder');
  }
}
