/** A rectangle. Its unit is the CSS pixel, unless a comment says otherwise. */
export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
