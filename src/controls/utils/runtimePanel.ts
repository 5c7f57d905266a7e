import { definition } from '../../kernel/asc';

/** The page's panel of settings, as far as controls touch it. */
export interface RuntimePanel {
  /** "left" or "right". */
  readonly align: string;
  /** It is open. */
  readonly showed: boolean;
  on(event: string, listener: () => void): void;
}
/** Null: the page has none. */
export const runtimePanel = (): RuntimePanel | null =>
  (definition('self.asc.panel.ASCPanel') as { readonly instance: RuntimePanel | null } | null)?.instance ?? null;
