import { className, define, recordOfClass } from '../../kernel/asc';
import { SimpleButton } from './SimpleButton';

/**
 * Defines a class for each button that only needs an action. The keys are class names. Each action is called with the
 * button that was clicked. Symbols of the film extend these classes (assets/film/required.json).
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
      record: () => recordOfClass(qualifiedName, className(Base)!, []),
    });
  }
}
