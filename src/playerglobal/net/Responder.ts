import { define } from '../../kernel/asc';

type Handler = (...args: never[]) => void;

/**
 * Functions that receive the result of a call to a server. They are never called, because connections to servers aren't
 * supported.
 */
export class Responder {
  // biome-ignore lint/complexity/noUselessConstructor: programs hand it their functions
  constructor(_result: Handler, _status: Handler | null = null) {}
  static {
    define(this, 'flash.net::Responder');
  }
}
