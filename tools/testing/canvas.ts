/**
 * Returns the context of a new canvas outside the page, set up for frequent pixel reads.
 */
export function canvas(width: number, height: number): CanvasRenderingContext2D {
  const element = Object.assign(document.createElement('canvas'), { width, height });
  return element.getContext('2d', { willReadFrequently: true })!;
}
