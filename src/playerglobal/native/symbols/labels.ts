import { FrameLabel } from '../../display/FrameLabel';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';

const known = new WeakMap<SWFTimelineContainer, readonly FrameLabel[]>();
const isWholeNumber = (name: string): boolean => String(Number(name) >>> 0) === name;

/**
 * Returns the frame labels of a timeline, sorted by frame. If a frame has several, labels that are whole numbers come
 * first, in ascending order.
 */
export function getCurrentLabels(timeline: SWFTimelineContainer): readonly FrameLabel[] {
  let labels = known.get(timeline);
  if (!labels) {
    const numbers: [string, number][] = [];
    const others: [string, number][] = [];
    for (const entry of timeline.frameIndexes) (isWholeNumber(entry[0]) ? numbers : others).push(entry);
    numbers.sort(([a], [b]) => Number(a) - Number(b));
    labels = [...numbers, ...others].sort(([, a], [, b]) => a - b).map(([name, frame]) => new FrameLabel(name, frame));
    known.set(timeline, labels);
  }
  return labels;
}
