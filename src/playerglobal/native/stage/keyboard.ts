import type { EventDispatcher } from '../../events/EventDispatcher';

/** The page's hidden input element, which opens the phone's keyboard when it gets the focus. */
export interface NativeKeyboard extends EventDispatcher {
  show(): void;
  hide(): void;
  isFocused(): boolean;
  __updateTransform(): void; // moves the input element over the text field that has the focus
}
/** `create` is set by `native/text/NativeKeyboard.ts`. The stage calls it once the elements of the stage exist. */
export const keyboard: { instance: NativeKeyboard | null; create: () => NativeKeyboard | null } = {
  instance: null,
  create: () => null,
};
