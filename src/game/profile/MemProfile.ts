import { define, type int } from '../../kernel/asc';
import { MovieClip, System, type TextField, Timer, TimerEvent } from '../../playerglobal/flash';

/** Draws a graph of the game's memory use, for testing. */
export class MemProfile extends MovieClip {
  declare memUsage: TextField;
  declare profilePoints: int[];
  declare maxMem: int;
  /** Width of the graph in pixels. Each sample is a pixel wide. */
  declare w: int;
  /** Height of the graph in pixels. The highest sample so far has this height. */
  declare h: int;
  /** Colour of the graph. */
  declare c: int;
  declare scale: number;

  constructor() {
    super();
    this.init();
  }
  /**
   * Starts to measure the memory use every `interval` milliseconds. `colour` is that of the graph. A width or height of
   * -1 keeps the current one.
   */
  init(interval: int = 200, colour: int = 0xff0000, width: int = -1, height: int = -1): void {
    if (width !== -1) this.w = width;
    if (height !== -1) this.h = height;
    this.c = colour;
    this.maxMem = 0;
    this.profilePoints = [];
    const timer = new Timer(interval);
    timer.addEventListener(TimerEvent.TIMER, this.update);
    timer.start();
  }
  update(): void {
    const points = this.profilePoints;
    const memory = System.totalMemory | 0;
    points.push(memory);
    const isFull = points.length > this.w;
    if (isFull) points.shift();
    const isHighest = memory > this.maxMem;
    if (isHighest) {
      this.maxMem = memory;
      this.scale = this.h / memory;
    }
    if (isHighest || isFull || points.length === 1) this.doFullRedraw();
    else this.updateGraph();
    this.memUsage.text = `${memory}/${this.maxMem}`;
  }
  doFullRedraw(): void {
    this.graphics.clear();
    this.graphics.lineStyle(1, this.c);
    this.graphics.moveTo(0, 0);
    for (const [i, point] of this.profilePoints.entries()) this.graphics.lineTo(i + 1, -point * this.scale);
  }
  updateGraph(): void {
    const { length } = this.profilePoints;
    this.graphics.lineTo(length, -this.profilePoints[length - 1]! * this.scale);
  }
  static {
    define(this, 'com.brindlewick.profile::MemProfile', {
      defaults: { maxMem: -1, w: 640, h: 64, c: 0xff0000, scale: 1 },
    });
  }
}
