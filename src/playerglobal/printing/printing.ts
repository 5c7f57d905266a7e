// Printing. No platform here has a print service that programs can use, so print jobs never start.
import { ASError, define, type int, strict, toNumber } from '../../kernel/asc';
import { Sprite } from '../display/Sprite';
import { EventDispatcher } from '../events/EventDispatcher';
import { Rectangle } from '../geom/Rectangle';
import { constants, surfaceClass } from '../native/utils/surface';
import { flag, unsigned, variable } from '../native/utils/values';

export const PrintJobOrientation = constants('flash.printing::PrintJobOrientation', {
  LANDSCAPE: 'landscape',
  PORTRAIT: 'portrait',
});
export const PrintMethod = constants('flash.printing::PrintMethod', {
  AUTO: 'auto',
  VECTOR: 'vector',
  BITMAP: 'bitmap',
});
export const PaperSize = constants('flash.printing::PaperSize', {
  LETTER: 'letter',
  LEGAL: 'legal',
  EXECUTIVE: 'executive',
  STATEMENT: 'statement',
  FOLIO: 'folio',
  ENV_10: 'env_10',
  ENV_MONARCH: 'env_monarch',
  A4: 'a4',
  A5: 'a5',
  A6: 'a6',
  ENV_B5: 'env_b5',
  JIS_B5: 'jis_b5',
  ENV_DL: 'env_dl',
  ENV_C5: 'env_c5',
  CHOUKEI3GOU: 'choukei3gou',
  CHOUKEI4GOU: 'choukei4gou',
  ENV_PERSONAL: 'env_personal',
});
/**
 * `PrintJob.addPage` reads this option and passes it on in a plain object.
 */
export const PrintJobOptions = surfaceClass('flash.printing::PrintJobOptions', {
  parameters: [{ printAsBitmap: variable(flag()) }],
});
export const PrintUIOptions = surfaceClass('flash.printing::PrintUIOptions', {
  parameters: [
    { minPage: variable(unsigned(0)) },
    { maxPage: variable(unsigned(0)) },
    { disablePageRange: variable(flag()) },
  ],
});

/**
 * A rectangle given by its four edges instead of a position and a size.
 */
interface Box {
  xMin: number;
  yMin: number;
  xMax: number;
  yMax: number;
}
export class PrintJob extends EventDispatcher {
  static readonly isSupported = false;
  /**
   * These codes tell `invoke` and `_invoke` which operation is wanted. The values are part of the
   * public class, so they must stay unchanged.
   */
  static readonly kGetPaperHeight = 1;
  static readonly kGetPaperWidth = 3;
  static readonly kGetPageHeight = 5;
  static readonly kGetPageWidth = 7;
  static readonly kGetOrientation = 9;
  static readonly kStart = 100;
  static readonly kAddPage = 101;
  static readonly kSend = 102;
  static _checkSupported(): boolean {
    return false;
  }
  /**
   * `invoke` returns undefined, and so do this getter and the four after it, which is why their
   * type is `unknown`.
   */
  get paperHeight(): unknown {
    return this.invoke(PrintJob.kGetPaperHeight);
  }
  get paperWidth(): unknown {
    return this.invoke(PrintJob.kGetPaperWidth);
  }
  get pageHeight(): unknown {
    return this.invoke(PrintJob.kGetPageHeight);
  }
  get pageWidth(): unknown {
    return this.invoke(PrintJob.kGetPageWidth);
  }
  get orientation(): unknown {
    return this.invoke(PrintJob.kGetOrientation);
  }
  /**
   * Only the result 1 means that the job has started. `invoke` returns undefined, so programs get
   * false, as if the user had cancelled.
   */
  start(): boolean {
    return this.invoke(PrintJob.kStart) === 1;
  }
  send(): void {
    this.invoke(PrintJob.kSend);
  }
  addPage(
    sprite: Sprite,
    printArea: Rectangle | null = null,
    options: InstanceType<typeof PrintJobOptions> | null = null,
    frameNum: int = 0,
  ): void {
    // All arguments are checked and converted before `_invoke` is called, so a wrong argument is
    // reported even though nothing is printed.
    const page = strict(sprite, Sprite);
    const area = this.toClassicRectangle(printArea);
    const given = strict(options, PrintJobOptions);
    const frame = toNumber(frameNum) | 0;
    // Copies the option to a plain object, so later changes to `options` have no effect on the
    // page. Null stays null.
    const look = given && { printAsBitmap: given.printAsBitmap };
    // Frame numbers start at 1, so 0 and negative numbers are passed as -1, while 3 stays 3. The
    // comparison is strict: only a result of exactly 0 throws error 2057, and the undefined that
    // `_invoke` returns doesn't.
    if (this._invoke(PrintJob.kAddPage, page, area, look, frame > 0 ? frame : -1) === 0)
      ASError.throwError(ASError, 2057);
  }
  /**
   * Converts a position and size to edges: a rectangle at (10, 20) with a width of 100 and a
   * height of 50 becomes `xMin` 10, `yMin` 20, `xMax` 110 and `yMax` 70. Null stays null, which
   * stands for no given area.
   */
  toClassicRectangle(rect: Rectangle | null): Box | null {
    const r = strict(rect, Rectangle);
    return r && { xMin: r.left, yMin: r.top, xMax: r.right, yMax: r.bottom };
  }
  /** Does nothing, because there is no print service. */
  invoke(_code: int, ..._values: unknown[]): unknown {
    return undefined;
  }
  /**
   * The result must not be 0, because `addPage` would then throw an error.
   */
  _invoke(_code: int, ..._values: unknown[]): unknown {
    return undefined;
  }
  static {
    define(this, 'flash.printing::PrintJob');
  }
}
