import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { Filter } from '../data/filters/Filter';
import {
  FilterBevel,
  FilterBlur,
  FilterColorMatrix,
  FilterConvolution,
  FilterDropShadow,
  FilterGlow,
  FilterGradientBevel,
  FilterGradientGlow,
} from '../data/filters/filters';

export class SWFFilterFactory {
  /** By filter id. */
  static readonly sTypeToClass: readonly (new (id: uint) => Filter)[] = [
    FilterDropShadow,
    FilterBlur,
    FilterGlow,
    FilterBevel,
    FilterGradientGlow,
    FilterConvolution,
    FilterColorMatrix,
    FilterGradientBevel,
  ];
  static create(id: uint): Filter {
    const c = SWFFilterFactory.sTypeToClass[id];
    if (!c) throw new ASError(`Unknown filter ID: ${id}`);
    return new c(id);
  }
  static {
    define(this, 'flash.__native.format.swf.factories::SWFFilterFactory', { plain: true });
  }
}
