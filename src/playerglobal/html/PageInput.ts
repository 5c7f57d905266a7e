/*
 * Listens on the page and its event sprite, converts each event into plain numbers and flags, and
 * passes them to the page's `nativeOn…` methods. For most input, a truthy answer means that the
 * page has handled the event, which is then stopped. Between events the class remembers the
 * pressed key, the cursor to restore and the clipboard of a drag, and each of these is cleared by
 * the event that ends it. Open lists of select elements are closed through `__popup` along the
 * way.
 */
import type { uint } from '../../kernel/asc';
import type { Clipboard } from '../desktop/Clipboard';
import { NativeDragManager, type NativeDragOptions } from '../desktop/drag';
import type { JSClipboard } from '../desktop/JSClipboard';
import type { BitmapData } from '../display/BitmapData';
import type { NativeDragEvent } from '../events/applicationEvents';
import type { Event } from '../events/Event';
import { EventPhase } from '../events/EventPhase';
import type { EventListener } from '../events/IEventDispatcher';
import { FocusEvent, KeyboardEvent, MouseEvent, type TextEvent } from '../events/inputEvents';
import { Point } from '../geom/Point';
import { Keyboard } from '../ui/Keyboard';
import { Mouse } from '../ui/Mouse';
import { MouseCursor } from '../ui/MouseCursor';
import { NativeMenu, NativeMenuItem } from '../ui/nativeMenus';
import type { HTMLLoader } from './HTMLLoader';

/**
 * The order matters, because the four flags are spread into the argument lists of the engine's
 * methods.
 */
type Keys = readonly [shift: boolean, control: boolean, alt: boolean, command: boolean];
type Pointed = MouseEvent | NativeDragEvent;
type Operation = (...values: unknown[]) => unknown;

/** A menu item that the browser engine adds to the context menu. */
interface Item {
  readonly title: string;
  readonly separator: boolean;
  readonly enabled: boolean;
  /**
   * An item with this list becomes a submenu, even if the list is empty, and its `action` isn't
   * used.
   */
  readonly subMenu?: readonly Item[];
  readonly action: number;
}
/** The methods that native menus have on desktop systems. In web views, `NativeMenu` lacks them. */
interface HostMenu extends NativeMenu {
  readonly numItems: number;
  addItem(item: NativeMenuItem): void;
  addSubmenu(menu: NativeMenu, title: string): void;
  removeItemAt(index: number): void;
}

export const [LEFT, MIDDLE, RIGHT] = [0, 1, 2] as const;
const COMMANDS = ['copy', 'cut', 'paste', 'selectAll'];
/**
 * Gives "nativeDragEnter", "nativeDragOver" and so on. `onNativeDrag` compares against these same
 * strings.
 */
const DRAGS = ['Enter', 'Over', 'Exit', 'Drop', 'Start', 'Update', 'Complete'].map((step) => `nativeDrag${step}`);
const WINDOW_CHANGES = ['activate', 'deactivate'];
/** Returns the name of the browser engine's method that handles an event, such as `nativeOnCopy` for "copy". */
const operationOf = (event: Event): string => `nativeOn${event.type[0]?.toUpperCase()}${event.type.slice(1)}`;
const keysOf = ({ shiftKey, controlKey, altKey, commandKey }: Pointed): Keys => [
  shiftKey,
  controlKey,
  altKey,
  commandKey,
];
/** Stops the event if the page has handled it. */
const consume = (event: Event, isConsumed: unknown): void => {
  if (isConsumed) event.stopImmediatePropagation();
};
/**
 * Returns true if the event was dispatched to this object itself. The page and its sprite listen for the same events,
 * which bubble from one to the other.
 */
const isOwn = (event: Event): boolean => event.target === event.currentTarget;

/** Forwards mouse, keyboard, focus and drag events to the browser engine. */
export class PageInput {
  /**
   * The same menu serves every opening: it is emptied and filled again on each "contextMenu"
   * event.
   */
  m_contextMenu = new NativeMenu();
  /** A copy of the last "keyDown" event of a key that is still pressed. */
  m_currentRepeatKeyboardEvent: KeyboardEvent | null = null;
  /** The cursor that was set before the pointer moved over the page. */
  m_savedMouseCursor: string | null = null;
  /** The clipboard of the current drag over the page. */
  m_clipboard: JSClipboard | null = null;
  constructor(readonly page: HTMLLoader) {
    const { m_eventSprite: sprite, onTextInput } = page;
    sprite._contextMenu = this.m_contextMenu; // replaces the runtime's own context menu
    // Kept apart because these are registered on both the sprite and the page. Each of these
    // handlers checks `isOwn`, so an event that bubbles from one to the other is handled once.
    const keys: [type: string, listener: EventListener][] = [
      [KeyboardEvent.KEY_DOWN, this.onKeyDown],
      [KeyboardEvent.KEY_UP, this.onKeyUp],
      [FocusEvent.KEY_FOCUS_CHANGE, this.onKeyFocusChange],
      [FocusEvent.FOCUS_IN, this.onFocusIn],
      [FocusEvent.FOCUS_OUT, this.onFocusOut],
    ];
    const press = (button: uint) => (event: MouseEvent) => this.invokeMouseDown(event, button);
    const release = (button: uint) => (event: MouseEvent) => this.invokeMouseUp(event, button);
    const listeners: [type: string, listener: EventListener][] = [
      [
        MouseEvent.MOUSE_DOWN,
        (event: MouseEvent) => {
          // Only the left button is followed outside the page. `onLeftMouseUp` takes these
          // listeners off again.
          this.followOnStage('addEventListener');
          this.invokeMouseDown(event, LEFT);
        },
      ],
      [MouseEvent.MOUSE_UP, this.onLeftMouseUp],
      [MouseEvent.MIDDLE_MOUSE_DOWN, press(MIDDLE)],
      [MouseEvent.MIDDLE_MOUSE_UP, release(MIDDLE)],
      [MouseEvent.RIGHT_MOUSE_DOWN, press(RIGHT)],
      [MouseEvent.RIGHT_MOUSE_UP, release(RIGHT)],
      [MouseEvent.MOUSE_MOVE, this.onMouseMove],
      [MouseEvent.MOUSE_OUT, this.onMouseOut],
      [MouseEvent.MOUSE_WHEEL, this.onMouseWheel],
      [MouseEvent.CONTEXT_MENU, this.onContextMenu],
      ...keys,
      ...DRAGS.map((type): [string, EventListener] => [type, this.onNativeDrag]),
      ['addedToStage', page.onAddedToStage],
      ['removedFromStage', page.onRemovedFromStage],
    ];
    for (const [type, listener] of listeners) sprite.addEventListener(type, listener);
    for (const on of [sprite, page]) {
      for (const type of COMMANDS) on.addEventListener(type, this.onCommand);
      on.addEventListener('textInput', onTextInput as (event: TextEvent) => void);
    }
    for (const [type, listener] of keys) page.addEventListener(type, listener);
  }
  private callEngine(event: Event, ...values: unknown[]): unknown {
    // The method is found by name at run time, so a new event type in `COMMANDS` or `DRAGS` needs
    // a page method with the matching name.
    return (Reflect.get(this.page, operationOf(event)) as Operation)(...values);
  }
  /** Returns the position of an event on the page and on the screen, as [x, y, x, y]. */
  private positionsOf(event: Pointed): number[] {
    // The screen position is derived from the stage coordinates, the page position from the local
    // ones. All four are rounded, so 10.4 is passed as 10.
    const screen = this.page.nativeWindowGlobalToScreen(new Point(event.stageX, event.stageY)) as Point;
    return [event.localX, event.localY, screen.x, screen.y].map(Math.round);
  }

  // mouse events

  /**
   * Adds or removes listeners on the stage. They are needed while a mouse button is pressed, because the pointer may
   * leave the page.
   */
  private followOnStage(change: 'addEventListener' | 'removeEventListener'): void {
    // Without a stage nothing happens. Removing works because the handlers are fields, so the same
    // function is passed each time.
    this.page.stage?.[change](MouseEvent.MOUSE_UP, this.onLeftMouseUp);
    this.page.stage?.[change](MouseEvent.MOUSE_MOVE, this.onMouseMove);
  }
  readonly onLeftMouseUp = (event: MouseEvent): void => {
    this.followOnStage('removeEventListener');
    this.invokeMouseUp(event, LEFT);
  };
  invokeMouseDown(event: MouseEvent, button: uint): void {
    const place = this.positionsOf(event);
    // The open list also listens for presses on the stage, but an event that the page consumes
    // never bubbles that far, so the list is closed here as well.
    if (button === LEFT) this.page.__popup.closePopupWindowIfNeeded();
    const isConsumed = this.page.nativeOnMouseDown(...place, button, event.clickCount, ...keysOf(event));
    // Comes after the engine's call, so the engine learns of the press before the focus moves to
    // the sprite.
    this.getFocusIfNeeded();
    consume(event, isConsumed);
  }
  invokeMouseUp(event: MouseEvent, button: uint): void {
    consume(event, this.page.nativeOnMouseUp(...this.positionsOf(event), button, 0, ...keysOf(event)));
  }
  readonly onMouseMove = (event: MouseEvent): void => {
    const place = this.positionsOf(event);
    // Null means that the pointer has just come in. Saving on later moves as well would store AUTO
    // and lose the original: a "hand" cursor is saved on the first move, and restored by
    // `onMouseOut`.
    if (this.m_savedMouseCursor === null) {
      this.m_savedMouseCursor = Mouse.cursor;
      Mouse.cursor = MouseCursor.AUTO;
    }
    consume(event, this.page.nativeOnMouseMove(...place, ...keysOf(event), event.buttonDown));
  };
  readonly onMouseOut = (): void => {
    if (this.m_savedMouseCursor !== null) Mouse.cursor = this.m_savedMouseCursor;
    // Makes the next move over the page save the cursor afresh.
    this.m_savedMouseCursor = null;
  };
  readonly onMouseWheel = (event: MouseEvent): void => {
    const place = this.positionsOf(event);
    this.page.__popup.closePopupWindowIfNeeded();
    consume(event, this.page.nativeOnMouseWheel(...place, 0, event.delta, ...keysOf(event)));
  };

  // keys, focus, and commands such as "copy"

  private isHeld({ keyCode, keyLocation }: KeyboardEvent): boolean {
    const held = this.m_currentRepeatKeyboardEvent;
    // The location tells apart keys that share a code, such as left and right Shift. With no key
    // held, the comparison is with undefined and fails.
    return held?.keyCode === keyCode && held.keyLocation === keyLocation;
  }
  private codesOf(event: KeyboardEvent): unknown[] {
    const { charCode, keyCode, shiftKey, altKey } = event;
    // The event type doesn't declare these two flags, and where the runtime doesn't set them the
    // engine receives undefined.
    const { controlKey, commandKey } = event as KeyboardEvent & { controlKey?: boolean; commandKey?: boolean };
    return [charCode, keyCode, shiftKey, controlKey, altKey, commandKey];
  }
  readonly onKeyDown = (event: KeyboardEvent): void => {
    if (!isOwn(event)) return;
    // Must be read before the next line stores the event, or every press would count as a repeat.
    // Only the latest key is remembered: if B is pressed while A is held, a further "keyDown" of A
    // counts as new.
    const isRepeated = this.isHeld(event);
    if (!isRepeated) this.m_currentRepeatKeyboardEvent = event.clone() as KeyboardEvent; // the stage reuses its events
    const isDismissing = event.charCode === Keyboard.ESCAPE || event.charCode === Keyboard.ENTER;
    // The list closes before the engine sees the key, and the key is still passed on.
    if (isDismissing && this.page.__popup.m_activePopupWindow) this.page.__popup.closePopupWindowIfNeeded();
    if (!this.page.nativeOnKeyDown(...this.codesOf(event), isRepeated)) return;
    event.stopImmediatePropagation();
    event.preventDefault();
  };
  readonly onKeyUp = (event: KeyboardEvent): void => {
    if (!isOwn(event)) return;
    // Releasing another key leaves the record alone: with A and then B pressed, letting go of A
    // keeps B as the held key.
    if (this.isHeld(event)) this.m_currentRepeatKeyboardEvent = null;
    consume(event, this.page.nativeOnKeyUp(...this.codesOf(event)));
  };
  readonly onKeyFocusChange = (event: FocusEvent): void => {
    if (isOwn(event)) this.page.nativeOnKeyFocusChange(event);
  };
  private isInside(object: unknown): boolean {
    // The page and its sprite count as one for the focus, so moving between them neither enters
    // nor leaves the page.
    return object === this.page || object === this.page.m_eventSprite;
  }
  readonly onFocusIn = (event: FocusEvent): void => {
    if (!isOwn(event)) return;
    // Added even if the focus comes from the page or its sprite, because `onFocusOut` removes the
    // listeners in that case too.
    for (const type of WINDOW_CHANGES)
      this.page.m_nativeWindow?.addEventListener(type, this.onWindowActivateOrDeactivate);
    if (!this.isInside(event.relatedObject)) this.page.nativeFocusIn(event.direction);
  };
  readonly onFocusOut = (event: FocusEvent): void => {
    if (!isOwn(event) || !this.page.stage) return;
    this.leaveWindow();
    if (this.isInside(event.relatedObject)) return;
    // Delayed instead of closing at once, because the focus may have gone to the list itself. The
    // timer's handler closes it only if it isn't active.
    this.page.__popup.setUpActivePopupWindowDismissTimer();
    this.page.nativeFocusOut();
  };
  leaveWindow(): void {
    for (const type of WINDOW_CHANGES)
      this.page.m_nativeWindow?.removeEventListener(type, this.onWindowActivateOrDeactivate);
  }
  readonly onWindowActivateOrDeactivate = ({ type }: Event): void => {
    if (type === 'activate') this.page.onWindowActivate();
    else this.page.onWindowDeactivate();
  };
  readonly getFocusIfNeeded = (): void => {
    const { stage, m_eventSprite } = this.page;
    // A focus that is already on the page or the sprite stays where it is.
    if (stage && !this.isInside(stage.focus)) stage.focus = m_eventSprite;
  };
  readonly onCommand = (event: Event): void => {
    // For "selectAll" this calls `nativeOnSelectAll`. If the answer is falsy, the event goes on
    // unchanged to other listeners.
    if (!this.callEngine(event)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };

  // filling the page's context menu and handling its items

  readonly onContextMenu = (event: MouseEvent): void => {
    const menu = this.m_contextMenu as HostMenu;
    const place = this.positionsOf(event);
    // Removes the items of the previous opening, which would otherwise pile up.
    while (menu.numItems) menu.removeItemAt(0);
    this.page.nativeOnContextMenu(...place, false, false, false, false);
    // Read only after the engine's call above, which is told where the menu opens. A missing list
    // counts as empty.
    const items = (Reflect.get(this.page, 'm_htmlContextMenuItems') ?? []) as readonly Item[];
    this.addSubMenuItems(menu, items);
    // With nothing to show, the event is stopped.
    consume(event, !items.length);
  };
  addSubMenuItems(menu: HostMenu, items: readonly Item[]): void {
    for (const item of items) {
      const { title, separator, enabled, subMenu } = item;
      if (subMenu) {
        const inner = new NativeMenu();
        // Calls itself for the nested items, so menus can be of any depth, and fills each inner
        // menu before it is attached.
        this.addSubMenuItems(inner as HostMenu, subMenu);
        menu.addSubmenu(inner, title);
      } else {
        // The engine's item travels along as `data`, from which `menuItemSelectHandler` takes the
        // action and title to report back.
        const entry = Object.assign(new NativeMenuItem(title, separator), { enabled, data: item });
        entry.addEventListener('select', this.menuItemSelectHandler);
        menu.addItem(entry);
      }
    }
  }
  readonly menuItemSelectHandler = ({ target }: Event): void => {
    const { action, title } = (target as unknown as { data: Item }).data;
    this.page.nativeOnContextMenuItemSelect(action, title);
  };

  // drag and drop

  /** Handles a drag over the page. The page defines in the clipboard which drop effect it accepts. */
  readonly onNativeDrag = (event: NativeDragEvent): void => {
    // Ignores drags that target a child of the sprite and only bubble through it.
    if (event.eventPhase !== EventPhase.AT_TARGET) return;
    const what = [...this.positionsOf(event), ...keysOf(event)];
    const isOver = event.type === 'nativeDragEnter' || event.type === 'nativeDragOver';
    // One clipboard lasts from entering the page until the exit or drop, so what the page sets on
    // it is kept between events.
    if (event.type === 'nativeDragEnter')
      this.m_clipboard = this.page.__createClipboard(false, true, event.clipboard, event.allowedActions);
    const { m_clipboard: clipboard } = this;
    // These three steps belong to a drag that began in this page, so they need no clipboard of an
    // incoming drag.
    if (event.type === 'nativeDragComplete') this.callEngine(event, ...what, event.dropAction);
    else if (event.type === 'nativeDragStart' || event.type === 'nativeDragUpdate') this.callEngine(event, ...what);
    else if (clipboard) {
      if (event.type === 'nativeDragOver') clipboard.dragOptions = event.allowedActions;
      // Reset before each call, because the clipboard is reused and a stop requested during an
      // earlier event would otherwise still count below.
      clipboard.propagationStopped = false;
      this.callEngine(event, ...what, clipboard);
      if (isOver) {
        // Read after the engine's call, so the effect that the page chose during this event is the
        // one that applies.
        event.dropAction = clipboard.dropEffect;
        // After an exit or a drop the clipboard is forgotten, and further events of that kind are
        // ignored until the next "nativeDragEnter".
        event.preventDefault();
      } else this.m_clipboard = null;
      if (clipboard.propagationStopped) event.stopPropagation();
    }
  };
  /** Called when the user starts to drag something out of the page. */
  readonly doDrag = (clipboard: JSClipboard, dragImage: BitmapData, offsetX: number, offsetY: number): void => {
    const { doDrag } = NativeDragManager as unknown as {
      doDrag(
        on: object,
        clipboard: Clipboard,
        image: BitmapData,
        offset: Point,
        options: NativeDragOptions | null,
      ): void;
    };
    // The sprite starts the drag, so the start, update and complete events are dispatched to it
    // and arrive in `onNativeDrag`.
    doDrag(this.page.m_eventSprite, clipboard.clipboard, dragImage, new Point(offsetX, offsetY), clipboard.dragOptions);
  };
}
