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
import type { SWFData } from '../SWFData';

export class SWFFilterFactory {
  /** The class for each type of filter. The index is the filter's id in films. */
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
  /** Reads the number of filters, then the id and the fields of each. */
  static readList(data: SWFData): Filter[] {
    return data.readList(data.readUI8(), () => {
      const filter = SWFFilterFactory.create(data.readUI8());
      filter.parse(data);
      return filter;
    });
  }
  static writeList(data: SWFData, filters: readonly Filter[]): void {
    data.writeNumber(1, filters.length);
    for (const filter of filters) {
      data.writeUI8(filter.id);
      filter.publish(data);
    }
  }
  static {
    define(this, 'flash.__native.format.swf.factories::SWFFilterFactory', { plain: true });
  }
}
