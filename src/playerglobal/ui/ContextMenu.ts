/*
 * Opens the application's context menu at the pointer and lets a chosen item report itself by an
 * event. A request enters through `hooks.menus.show`, which climbs from an object to the nearest
 * owner of a menu and calls that menu's `show`. This collects the items, adds debugging commands
 * if `Capabilities.isDebugger` is set, and hands the list to one overlay that all menus share. The
 * hooks are assigned when the module is loaded, so they need an import of it first.
 */
import { as, define, strict } from '../../kernel/asc';
import { compiler } from '../../kernel/compiler';
import {
  cacheDisplayObject,
  cacheGraphics,
  noCacheGraphics,
  renderAtlas,
  renderBatch,
  renderDraw,
} from '../debug/debugFlags';
import { MemoryManager } from '../debug/MemoryManager';
import type { InteractiveObject } from '../display/InteractiveObject';
import type { Event } from '../events/Event';
import { ContextMenuEvent } from '../events/inputEvents';
import { hooks } from '../native/hooks';
import { current, debugFlags } from '../native/now';
import { MenuOverlay } from '../native/overlays/MenuOverlay';
import type { URLRequest } from '../net/URLRequest';
import { Capabilities } from '../system/Capabilities';
import { NativeMenu, NativeMenuItem } from './nativeMenus';

/**
 * Standard items of context menus, such as "Print". They are never shown: menus only contain the items of the
 * application.
 */
export class ContextMenuBuiltInItems {
  forwardAndBack = false;
  loop = false;
  play = false;
  print = false;
  quality = false;
  rewind = false;
  save = false;
  zoom = false;
  static {
    define(this, 'flash.ui::ContextMenuBuiltInItems', { final: true });
  }
}
export class ContextMenuClipboardItems {
  clear = false;
  copy = false;
  cut = false;
  paste = false;
  selectAll = false;
  static {
    define(this, 'flash.ui::ContextMenuClipboardItems', { final: true });
  }
}

export class ContextMenuItem extends NativeMenuItem {
  caption: string | null;
  separatorBefore: boolean;
  enabled: boolean;
  visible: boolean;
  constructor(caption: string | null, separatorBefore = false, enabled = true, visible = true) {
    super();
    this.caption = as(caption, String);
    // The defaults replace only omitted or undefined arguments. A null gets past them and becomes
    // false here, even for `enabled` and `visible`.
    this.separatorBefore = Boolean(separatorBefore);
    this.enabled = Boolean(enabled);
    this.visible = Boolean(visible);
  }
  /**
   * Carries over the four values only. Listeners that were added to this item aren't passed on.
   */
  clone(): ContextMenuItem {
    return new ContextMenuItem(this.caption, this.separatorBefore, this.enabled, this.visible);
  }
  /** Called when the user has selected this item. */
  click(): void {
    this.dispatchEvent(new ContextMenuEvent(ContextMenuEvent.MENU_ITEM_SELECT));
  }
  static {
    define(this, 'flash.ui::ContextMenuItem', { final: true });
  }
}

/**
 * A context menu. If the object under the pointer has none, the menu of its nearest parent is opened. Phones show no
 * context menus.
 */
export class ContextMenu extends NativeMenu {
  static sMenu: MenuOverlay | null = null;
  static sDefaultBuiltInItems: ContextMenuBuiltInItems | null = null;
  static sDefaultClipboardItems: ContextMenuClipboardItems | null = null;
  static readonly isSupported = true;
  builtInItems: ContextMenuBuiltInItems;
  clipboardItems: ContextMenuClipboardItems;
  clipboardMenu = false;
  customItems: ContextMenuItem[] | null = [];
  link: URLRequest | null = null;
  constructor() {
    super();
    // The overlay is static, so creating a menu, also by `clone`, closes a menu that is open at
    // that moment and replaces the overlay for all menus.
    ContextMenu.sMenu?.close();
    ContextMenu.sMenu = new MenuOverlay();
    // Both default objects are created with the first menu and then shared, so a change made
    // through one menu is seen by the others that still hold them.
    ContextMenu.sDefaultBuiltInItems ??= new ContextMenuBuiltInItems();
    ContextMenu.sDefaultClipboardItems ??= new ContextMenuClipboardItems();
    this.builtInItems = ContextMenu.sDefaultBuiltInItems;
    this.clipboardItems = ContextMenu.sDefaultClipboardItems;
  }
  static get isOpened(): boolean {
    return Boolean(ContextMenu.sMenu?.opened);
  }
  clone(): ContextMenu {
    const copy = new ContextMenu();
    copy.link = this.link;
    copy.clipboardMenu = this.clipboardMenu;
    // The copy gets its own list but the same items: adding an item to it leaves this menu alone,
    // while a new caption of an item shows in both. If the list is null, the copy keeps the empty
    // one from the constructor.
    if (this.customItems) copy.customItems = [...this.customItems];
    return copy;
  }
  hideBuiltInItems(): void {}
  show(event: Event | null): void {
    const page = event?._base as MouseEvent | null | undefined;
    const { stage } = current;
    if (!event || !page || !stage) return;
    // Comes before the checks for phones and for an empty list, so the default action is cancelled
    // even if no menu opens.
    event.preventDefault();
    if (Capabilities.CONSTS.mobile) return;
    // Works on a copy, because the debugging commands are pushed into this list. Pushed into
    // `customItems`, they would pile up with each opening.
    const items = [...(this.customItems ?? [])];
    if (Capabilities.isDebugger) this.__renderDebugItems(items);
    if (!items.length) return;
    // Page coordinates are scaled for the overlay: with a ratio of 2, a click at 100, 40 opens the
    // menu at 200, 80.
    const ratio = Capabilities.__getPixelAspectRatio();
    // In full screen, a browser paints the full-screen element and what is inside it, so a menu
    // attached to the document's body would stay out of sight.
    const parent = stage.__page.__fullscreen ? stage.body : document.body;
    ContextMenu.sMenu?.open(parent, items, page.pageX * ratio, page.pageY * ratio);
    this.dispatchEvent(new ContextMenuEvent(ContextMenuEvent.MENU_SELECT));
  }

  /**
   * Appends to the list it is given. The captions reflect the flags at this moment, which suffices
   * because `show` builds the items anew for each opening.
   */
  __renderDebugItems(items: ContextMenuItem[]): void {
    const add = (caption: string, handler: (() => unknown) | null, isEnabled = true, separatorBefore = false): void =>
      void items.push(this.__createDebugItem(caption, separatorBefore, isEnabled, handler));
    const { renderDebug } = debugFlags;
    // A view counts as on only if `renderDebug` is set too. The two views exclude each other: if
    // `isDrawn` is true, its entry reads "x Hide" and the entry for batches is disabled, and the
    // other way round.
    const isDrawn = renderDebug && debugFlags.renderDraw;
    const isBatched = renderDebug && debugFlags.renderBatch;
    const stats = current.stage?.__stats;
    const toggleStats = () => {
      if (stats) stats.visible = !stats.visible;
    };
    // Without a stage there are no statistics to toggle, so the entry is disabled. The separator
    // is wanted only if items of the application precede; the length is read before this entry is
    // pushed.
    add(`${stats?.visible ? 'x Hide' : 'Show '} fps monitor.`, toggleStats, Boolean(stats), items.length > 0);
    add(`${debugFlags.cacheDebug ? 'x Stop' : 'Start '} showing caches of effects and clipping.`, cacheDisplayObject);
    add(`${debugFlags.graphicsDebug ? 'x Stop' : 'Start'} showing rasterized vector caches.`, cacheGraphics);
    add(
      `${debugFlags.simpleGraphicsDebug ? 'x Stop' : 'Start'} showing vector objects drawn via WebGL.`,
      noCacheGraphics,
    );
    add(`${renderDebug && debugFlags.renderAtlas ? 'x Hide' : 'Show'} current WebGL batch atlas.`, renderAtlas);
    add(`${isDrawn ? 'x Hide' : 'Show'} current WebGL drawing frame (use arrows).`, renderDraw, !isBatched);
    add(`${isBatched ? 'x Hide' : 'Show'} current WebGL drawing frame in batches (use arrows).`, renderBatch, !isDrawn);
    add('Print memory usage statistics.', () => MemoryManager.print(false));
    // Strips quotes and braces from the JSON text; the next line then puts a space after each
    // comma and colon. An object with a = 1 and b = 2 thus becomes "a:1,b:2" and finally "a: 1, b:
    // 2".
    const version = JSON.stringify(compiler.version).replace(/["{}]/g, '');
    add(version.replace(/[,:]/g, '$& '), null, false, true);
  }
  __createDebugItem(
    caption: string,
    separatorBefore: boolean,
    enabled: boolean,
    handler: (() => unknown) | null,
  ): ContextMenuItem {
    const item = new ContextMenuItem(caption, separatorBefore, enabled);
    // A disabled item gets no listener at all, so its handler can't run even if `click` is called.
    if (enabled && handler) item.addEventListener(ContextMenuEvent.MENU_ITEM_SELECT, () => void handler());
    return item;
  }
  static {
    define(this, 'flash.ui::ContextMenu', { final: true });
  }
}

// Registering through `hooks` lets `Mouse.ts` ask whether a menu is open without importing this
// module.
hooks.menus = {
  isOpened: () => ContextMenu.isOpened,
  show(object, event) {
    const { stage } = current;
    // Gives the stage a menu of its own on the first request, so that the climb from an object on
    // the stage ends there at the latest. This menu starts without items and then opens only if
    // debugging commands are added.
    if (stage) stage._contextMenu ??= new ContextMenu();
    let owner: InteractiveObject | null = object;
    while (owner && !owner._contextMenu) owner = owner.parent;
    strict(owner?._contextMenu as ContextMenu | null, ContextMenu)?.show(event);
  },
};
