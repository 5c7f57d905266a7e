import { define, recordOfClass } from '../../kernel/asc';
import { SimpleButton } from './SimpleButton';

/**
 * Defines classes of buttons that only need an action. The keys are the class names; an action gets the button that was
 * clicked. Symbols of the film extend these classes (assets/film/required.json).
 */
export function defineButtons(
  packageName: string,
  actions: Readonly<Record<string, (button: SimpleButton) => void>>,
  Base = SimpleButton,
): void {
  for (const [name, act] of Object.entries(actions)) {
    class Button extends Base {
      override buttonAction(): void {
        act(this);
      }
    }
    const qualifiedName = `${packageName}::${name}`;
    define(Button, qualifiedName, {
      record: () => recordOfClass(qualifiedName, 'com.brindlewick.buttons::SimpleButton', []),
    });
  }
}
