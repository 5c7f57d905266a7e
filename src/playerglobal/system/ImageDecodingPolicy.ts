import { define } from '../../kernel/asc';

export class ImageDecodingPolicy {
  static readonly ON_DEMAND = 'onDemand';
  static readonly ON_LOAD = 'onLoad';
  static {
    define(this, 'flash.system::ImageDecodingPolicy', { final: true });
  }
}
