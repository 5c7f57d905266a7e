import { define } from '../../kernel/asc';

type Handler = (...args: never[]) => void;

/** Connections that take one have nothing to tell it. */
export class Responder {
  // biome-ignore lint/complexity/noUselessConstructor: programs hand it their functions
  constructor(_result: Handler, _status: Handler | null = null) {}
  static {
    define(this, 'flash.net::Responder');
  }
}
