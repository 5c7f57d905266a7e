import { definition } from '../../kernel/asc';

/** The part of the runtime's settings panel that controls use. */
export interface RuntimePanel {
  /** The side of the stage where the panel is: "left" or "right". */
  readonly align: string;
  /** True while the panel is open. */
  readonly showed: boolean;
  on(event: string, listener: () => void): void;
}
/** Returns the runtime's settings panel, or null if the page has none. */
export const runtimePanel = (): RuntimePanel | null =>
  (definition('self.asc.panel.ASCPanel') as { readonly instance: RuntimePanel | null } | null)?.instance ?? null;
