import type { EventDispatcher } from '../../events/EventDispatcher';

/** The page's hidden input that brings up the phone keyboard. */
export interface NativeKeyboard extends EventDispatcher {
  show(): void;
  hide(): void;
  isFocused(): boolean;
  __updateTransform(): void; // lays it over the field in focus
}
/** Filled by the text fields. The stage has it made once its elements stand. */
export const keyboard: { instance: NativeKeyboard | null; create: () => NativeKeyboard | null } = {
  instance: null,
  create: () => null,
};
