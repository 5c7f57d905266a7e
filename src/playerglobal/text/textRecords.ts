// Objects that methods of text fields return.
import type { Named } from '../../kernel/named';
import { surfaceClass } from '../native/utils/surface';
import { integer, number, object, variable } from '../native/utils/values';
import type { TextFormat } from './TextFormat';

/** Sizes and positions of a line of text, in pixels. */
export const TextLineMetrics = surfaceClass('flash.text::TextLineMetrics', {
  values: [
    variable(number('x', Number.NaN)),
    variable(number('width', Number.NaN)),
    variable(number('height', Number.NaN)),
    variable(number('ascent', Number.NaN)),
    variable(number('descent', Number.NaN)),
    variable(number('leading', Number.NaN)),
  ],
});
export type TextLineMetrics = InstanceType<typeof TextLineMetrics>;

export const TextExtent = surfaceClass('flash.text::TextExtent', {
  values: [
    variable(number('width', Number.NaN)),
    variable(number('height', Number.NaN)),
    variable(number('textFieldWidth', Number.NaN)),
    variable(number('textFieldHeight', Number.NaN)),
    variable(number('ascent', Number.NaN)),
    variable(number('descent', Number.NaN)),
  ],
});
export type TextExtent = InstanceType<typeof TextExtent>;

const format: Named<TextFormat> = { name: 'flash.text::TextFormat' };
export const TextRun = surfaceClass('flash.text::TextRun', {
  values: [
    variable(integer('beginIndex', 0)),
    variable(integer('endIndex', 0)),
    variable(object('textFormat', format)),
  ],
});
export type TextRun = InstanceType<typeof TextRun>;
