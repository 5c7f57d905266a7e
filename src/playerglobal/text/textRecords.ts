// Objects that methods of text fields return.
import type { Named } from '../../kernel/named';
import { surfaceClass } from '../native/utils/surface';
import { integer, number, object, variable } from '../native/utils/values';
import type { TextFormat } from './TextFormat';

/** Sizes and positions of a line of text, in pixels. */
export const TextLineMetrics = surfaceClass('flash.text::TextLineMetrics', {
  parameters: [
    { x: variable(number(Number.NaN)) },
    { width: variable(number(Number.NaN)) },
    { height: variable(number(Number.NaN)) },
    { ascent: variable(number(Number.NaN)) },
    { descent: variable(number(Number.NaN)) },
    { leading: variable(number(Number.NaN)) },
  ],
});
/**
 * The constant above holds the class as a value only. This alias lets the same name serve as the
 * type of its instances.
 */
export type TextLineMetrics = InstanceType<typeof TextLineMetrics>;

/**
 * The measures are declared with NaN, whereas the indices of `TextRun` are declared with 0. NaN
 * equals nothing, not even itself, so test for it with `Number.isNaN`.
 */
export const TextExtent = surfaceClass('flash.text::TextExtent', {
  parameters: [
    { width: variable(number(Number.NaN)) },
    { height: variable(number(Number.NaN)) },
    { textFieldWidth: variable(number(Number.NaN)) },
    { textFieldHeight: variable(number(Number.NaN)) },
    { ascent: variable(number(Number.NaN)) },
    { descent: variable(number(Number.NaN)) },
  ],
});
export type TextExtent = InstanceType<typeof TextExtent>;

/**
 * `TextFormat` is imported as a type only, and such imports vanish at run time. Naming the class
 * by a string keeps this module from loading its module.
 */
const format: Named<TextFormat> = { name: 'flash.text::TextFormat' };
export const TextRun = surfaceClass('flash.text::TextRun', {
  parameters: [
    { beginIndex: variable(integer(0)) },
    { endIndex: variable(integer(0)) },
    { textFormat: variable(object(format)) },
  ],
});
export type TextRun = InstanceType<typeof TextRun>;
