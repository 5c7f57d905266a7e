import { PortalProvider } from './PortalProvider';

/** The websites of the game's publisher. */
export class PublisherProvider extends PortalProvider {
  override readonly owner = 'publisher';
}
