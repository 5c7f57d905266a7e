// Buttons for the corners of the stage: the publisher's logo and "more games".
import { define, type int, trace } from '../kernel/asc';
import { MouseEvent } from '../playerglobal/events/inputEvents';
import { DropShadowFilter } from '../playerglobal/filters/DropShadowFilter';
import { FilmMovieClip } from '../playerglobal/native/symbols/FilmMovieClip';

/** The part of the game services that these buttons use. */
interface Services {
  readonly ui: {
    isElementAvailable(name?: string): unknown;
    isElementInteractive?(name?: string): unknown;
    openElement(name?: string): void;
  };
  readonly UIElements: { readonly LOGO: string };
}
type Vertical = 'top' | 'bottom';
type Horizontal = 'left' | 'right';
/** Distances from the stage's edges, in pixels. They are meant for a stage of 1024 x 768, and scaled for others. */
type Margins = readonly [side: number, top: number, bottom: number];

/** A button that is scaled with the stage. When created, it hides itself if `ui.isElementAvailable` returns false. */
class CornerButton extends FilmMovieClip {
  declare static readonly TOP: Vertical;
  declare static readonly BOTTOM: Vertical;
  declare static readonly LEFT: Horizontal;
  declare static readonly RIGHT: Horizontal;
  /**
   * These fields are only declared, which creates no code. Their values come from the constructor
   * or from the defaults passed to `define`.
   */
  declare _sdk: Services | null;
  declare _baseX: int;
  declare _baseY: int;
  declare _landscape: boolean;
  declare baseWidth: number;
  declare baseHeight: number;

  constructor(width: int = 1024, height: int = 768, sdk: Services | null = null, landscape = true) {
    super();
    this._sdk = sdk;
    this._baseX = width;
    this._baseY = height;
    this._landscape = landscape;
    this.scaleX = this.scaleY = this.__scale;
    this.filters = [new DropShadowFilter(5, 90, 0, 0.3, 7, 7)];
    // This runs once the fields are set, and before the subclass calls `align`. Without services,
    // the button stays visible but takes no clicks.
    if (sdk) this.__follow(sdk);
  }
  get __scale(): number {
    // Landscape stages scale by their width, upright ones by their height: 640 x 480 gives 640 /
    // 1024 = 0.625, and an upright stage of 480 x 640 gives 640 / 768, about 0.83.
    return this._landscape ? this._baseX / 1024 : this._baseY / 768;
  }
  __follow(_sdk: Services): void {}
  __acceptClicks(): void {
    // `click` is looked up on the instance, so the subclass's override is registered.
    this.addEventListener(MouseEvent.CLICK, this.click);
    this.buttonMode = true;
  }
  click(_event: MouseEvent): void {}
  /**
   * Positions refer to the button's centre, so half its size is added to the margin. `width` and
   * `height` already include the scale; only the margins must be multiplied by it. A logo of 185 x
   * 44 at scale 0.625, on the right of a stage 640 wide, gets x = 640 - 57.8 - 25, cut to 557. A
   * word that matches no branch leaves its coordinate unchanged.
   */
  __align(vertical: string, horizontal: string, [side, top, bottom]: Margins): this {
    const { width, height, __scale: scale } = this;
    if (vertical === 'top') this.y = Math.trunc(height / 2 + top * scale);
    if (vertical === 'bottom') this.y = Math.trunc(this._baseY - height / 2 - bottom * scale);
    if (horizontal === 'left') this.x = Math.trunc(width / 2 + side * scale);
    if (horizontal === 'right') this.x = Math.trunc(this._baseX - width / 2 - side * scale);
    return this;
  }
  static {
    define(this, 'com.velmorakit::CornerButton', {
      defaults: { _sdk: null, _baseX: 1024, _baseY: 768, _landscape: true },
    });
  }
}
const corners = { TOP: 'top', BOTTOM: 'bottom', LEFT: 'left', RIGHT: 'right' } as const;

export class Logo extends CornerButton {
  constructor(width?: int, height?: int, sdk?: Services | null, landscape?: boolean) {
    // Omitted arguments arrive as undefined, so the defaults of CornerButton's constructor apply.
    super(width, height, sdk, landscape);
    this.align();
  }
  align(vertical = 'bottom', horizontal = 'right'): this {
    return this.__align(vertical, horizontal, this._landscape ? [40, 43, 41] : [23, 50, 45]);
  }
  override __follow({ ui, UIElements }: Services): void {
    this.visible = Boolean(ui.isElementAvailable(UIElements.LOGO));
    // Services may lack `isElementInteractive`. The logo then takes no clicks, even if it is
    // visible.
    if (ui.isElementInteractive?.(UIElements.LOGO)) this.__acceptClicks();
  }
  override click(_event: MouseEvent): void {
    trace('click on VelmLogo');
    this._sdk?.ui.openElement(this._sdk.UIElements.LOGO);
  }
  static {
    define(this, 'com.velmorakit::Logo', { defaults: { baseWidth: 185, baseHeight: 44 } });
    // Sets the constants on this class itself, as CornerButton only declares them.
    Object.assign(this, corners);
  }
}

export class MoreGames extends CornerButton {
  constructor(width?: int, height?: int, sdk?: Services | null, landscape?: boolean) {
    super(width, height, sdk, landscape);
    this.align();
  }
  align(vertical = 'bottom', horizontal = 'left'): this {
    return this.__align(vertical, horizontal, this._landscape ? [40, 31, 31] : [23, 26, 26]);
  }
  override __follow({ ui }: Services): void {
    // Unlike the logo, this asks without a name, so services that compare names may answer false
    // and hide the button. Clicks are accepted in either case.
    this.visible = Boolean(ui.isElementAvailable());
    this.__acceptClicks();
  }
  override click(_event: MouseEvent): void {
    trace('click on VelmMG');
    this._sdk?.ui.openElement();
  }
  static {
    define(this, 'com.velmorakit::MoreGames', { defaults: { baseWidth: 104, baseHeight: 104 } });
    Object.assign(this, corners);
  }
}

/**
 * The main timeline of the film with the buttons' drawings. If that film is played by itself, it shows both buttons.
 */
export class MainTimeline extends FilmMovieClip {
  frame1(): void {
    this.addChild(new Logo(1024, 768));
    this.addChild(new MoreGames(1024, 768));
  }
  static {
    define(this, 'Buttons_fla::MainTimeline', { frames: { 1: 'frame1' } });
  }
}
