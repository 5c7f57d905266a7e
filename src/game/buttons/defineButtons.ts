import { define, recordOfClass } from '../../kernel/asc';
import { SimpleButton } from './SimpleButton';

/**
 * The classes of buttons that only act: a row each, by name. What `this` would be is the argument; its name and its holders may
 * tell what is meant. Their pictures extend them (assets/film/required.json).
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
