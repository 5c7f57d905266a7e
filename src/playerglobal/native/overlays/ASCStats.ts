/*
 * Displays performance as two rows of five cells, one for frame rates and draw counts, one for
 * frame times. Callers report counts to `draw` and timings to `frame`, which lets `check` decide
 * whether the page is updated. Rates are averages over a window that restarts after
 * `resetInterval`, while counts and times belong to the last frame. There is no timer, so the
 * display changes only during calls of `frame` or `setFrameRate`.
 */
import { clock } from '../../../kernel/asc';
import type { Statistics } from '../stage/settings';
import { CornerOverlay, configure, createElement } from './overlay';

const DEFAULTS = {
  size: { width: 250, height: 100 },
  margin: { x: 0, y: 0 },
  font: { family: 'Verdana', size: { main: 14, frameRate: 22, frameTime: 22 } },
  color: {
    main: 'rgba(0,0,0,0.62)',
    line: 'rgba(255,255,255,0.2)',
    text: {
      main: 'white',
      frameRate: 'rgba(67,255,85,1)',
      frameTime: 'rgba(67,178,255,1)',
      warning: 'rgb(255, 85, 67)',
      info: 'rgb(190, 190, 190)',
    },
  },
  warning: { frameRateThreshold: 15, frameRate: 1.4, frameTime: 1.4 },
  time: { updateInterval: 500, resetInterval: 1000 },
};
type RowName = 'frameRate' | 'frameTime';
interface Row {
  readonly marker: HTMLElement;
  /**
   * In order: the target, the measured value as a headline, and three details. `show` assigns its
   * values by index.
   */
  readonly cells: readonly HTMLElement[];
}
/** The x position of the vertical line through the overlay, relative to the overlay's width. */
const DIVIDER = '44%';

/** Shows the frame rate and frame times in a corner of the stage. It ignores the mouse. */
export class ASCStats extends CornerOverlay implements Statistics {
  readonly body: HTMLElement;
  private readonly config: typeof DEFAULTS;
  private readonly rows: Readonly<Record<RowName, Row>>;
  private targetRate = 0;
  private targetTime = 0;
  /** The numbers of application frames that were run and of frames that were drawn since `lastReset`. */
  private entered = 0;
  private rendered = 0;
  /**
   * For the last frame: the number of drawn images, of draw calls with many images, and of draw calls with one image.
   */
  private drawn = [0, 0, 0];
  /**
   * For the last frame: the milliseconds spent on running application frames, on preparing the drawing, and on drawing.
   */
  private times = [0, 0, 0];
  private lastUpdate = 0;
  private lastReset: number;

  constructor({ align, zIndex = 65, config }: { align?: string; zIndex?: number; config?: unknown } = {}) {
    super(align);
    this.config = configure(DEFAULTS, config);
    const { size, margin, font, color, time } = this.config;
    this.body = createElement(
      'div',
      {
        position: 'absolute',
        left: '0',
        top: '0',
        zIndex: String(zIndex),
        width: `${size.width}px`,
        height: `${size.height}px`,
        margin: `${margin.y}px 0 0 ${margin.x}px`,
        transformOrigin: '0 0',
        pointerEvents: 'none',
        userSelect: 'none',
        fontFamily: font.family,
        background: color.main,
      },
      { 'aria-hidden': 'true' },
    );
    // `createRow` also appends the row to the body, so this order puts the frame rate on top.
    this.rows = { frameRate: this.createRow('frameRate'), frameTime: this.createRow('frameTime') };
    this.body.appendChild(
      createElement('div', {
        position: 'absolute',
        left: DIVIDER,
        top: '0',
        height: '100%',
        borderLeft: `1px solid ${color.line}`,
      }),
    );
    // Backdates the window so that `setFrameRate` fills the cells at once. It also keeps `update`
    // from dividing by a time of 0.
    this.lastReset = clock.now() - time.resetInterval;
    this.setFrameRate(60);
    this.place();
  }
  private createRow(name: RowName): Row {
    const { font, color } = this.config;
    const row = createElement('div', { display: 'flex', height: '50%', alignItems: 'center' });
    const marker = createElement('span', { width: '2%', height: '100%', background: color.text[name] });
    // Five cells of 19.6% and the marker of 2% fill the row exactly. White space is preserved
    // because one cell shows two numbers on separate lines.
    const cells = Array.from({ length: 5 }, (_, i) => {
      const isHeadline = i === 1;
      const cell = createElement('span', {
        width: '19.6%',
        textAlign: 'center',
        whiteSpace: 'pre',
        fontSize: `${isHeadline ? font.size[name] : font.size.main}px`,
        fontStyle: i > 1 ? 'italic' : 'normal',
        color: isHeadline ? color.text[name] : i ? color.text.info : color.text.main,
      });
      cell.textContent = '-';
      return cell;
    });
    row.append(marker, ...cells);
    this.body.appendChild(row);
    return { marker, cells };
  }

  protected override getUnmirrored(): readonly HTMLElement[] {
    return Object.values(this.rows).flatMap(({ cells }) => cells);
  }
  protected override getReferenceLength(width: number): number {
    return width;
  }

  /**
   * The rate is cut off but the time is rounded: 60 gives 60 and 17 ms, 29.97 gives 29 and 33 ms.
   */
  setFrameRate(framesPerSecond: number): void {
    this.targetRate = Math.trunc(framesPerSecond);
    this.targetTime = Math.round(1000 / framesPerSecond);
    this.check();
  }
  /**
   * Only stores the numbers. They appear with the next update that `frame` or `setFrameRate`
   * causes.
   */
  draw(images: number, batches: number, singles: number): void {
    this.drawn[0] = images;
    this.drawn[1] = batches;
    this.drawn[2] = singles;
  }
  /**
   * Each call counts as one drawn frame, whatever number of application frames `entered` adds. The
   * times replace those of the previous call.
   */
  frame(entered: number, enterTime: number, prepareTime: number, renderTime: number): void {
    this.entered += entered;
    this.rendered++;
    this.times[0] = enterTime;
    this.times[1] = prepareTime;
    this.times[2] = renderTime;
    this.check();
  }

  private check(): void {
    const now = clock.now();
    const { updateInterval, resetInterval } = this.config.time;
    if (now - this.lastReset >= resetInterval) {
      // Has to come before the reset, because it reads the counters and `lastReset`.
      this.update(now);
      this.lastReset = now;
      this.entered = this.rendered = 0;
      this.drawn.fill(0);
      this.times.fill(0);
    } else if (now - this.lastUpdate >= updateInterval) this.update(now);
  }
  private update(now: number): void {
    const { warning } = this.config;
    // Scales counts to a full second: 30 frames drawn in 500 ms give a factor of 2 and a rate of
    // 60.
    const perSecond = 1000 / (now - this.lastReset);
    const rate = Math.trunc(this.rendered * perSecond);
    const [images, batches, singles] = this.drawn;
    const times = this.times.map(Math.trunc);
    // Sums first and cuts off afterwards, so the total can exceed the sum of the parts shown: 1.6,
    // 2.7 and 3.8 appear as 1, 2 and 3, but the total as 8.
    const total = Math.trunc(this.times.reduce((sum, time) => sum + time, 0));
    // For a target of 60 the limit is about 42.9, so 42 is a warning and 43 isn't. For a target of
    // 20 the quotient is about 14.3, so the threshold of 15 applies.
    const leastRate = Math.max(this.targetRate / warning.frameRate, warning.frameRateThreshold);
    const details = [Math.trunc(this.entered * perSecond), images, `${batches}\n${singles}`];
    this.show('frameRate', [this.targetRate, rate, ...details], rate < leastRate);
    this.show('frameTime', [this.targetTime, total, ...times], total > this.targetTime * warning.frameTime);
    this.lastUpdate = now;
  }
  private show(name: RowName, values: readonly unknown[], isWarning: boolean): void {
    const { marker, cells } = this.rows[name];
    const { text } = this.config.color;
    cells.forEach((cell, i) => {
      const shown = String(values[i]);
      // Skips cells whose text is unchanged, which spares the browser needless changes to the
      // page.
      if (cell.textContent !== shown) cell.textContent = shown;
    });
    marker.style.background = cells[1]!.style.color = isWarning ? text.warning : text[name];
  }
}
