import { define, type Interface, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { type Fields, operations, type Row } from '../layout';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

interface Kind {
  type: uint;
  version: uint;
  level?: uint;
  /** The interface that the tag implements in addition to `ITag`, such as `IDefinitionTag`. */
  as?: Interface<never>;
  hasLongHeader?: boolean;
  /** True if the tag can only be written. It is read as `TagUnknown`. */
  isOnlyWritten?: boolean;
}
type MadeTag<R extends Row> = Tag & Fields<R> & { clone(): MadeTag<R> };
type TagClass<R extends Row> = (new () => MadeTag<R>) & { readonly TYPE: uint };

/**
 * Defines a class of tags whose content is a fixed list of fields. `name` is the qualified class name, such as
 * "…tags::TagEnd" for the tag "End".
 */
export function tagOf<R extends Row>(
  name: string,
  { type, version, level, as, hasLongHeader = false, isOnlyWritten }: Kind,
  row: R,
  text: (tag: Fields<R>, indent: uint) => string = () => '',
): TagClass<R> {
  const { initialise, read, write, copy } = operations(row);
  const c = class extends Tag {
    static readonly TYPE = type;
    constructor() {
      super();
      initialise(this);
    }
    parse(data: SWFData, length: uint): void {
      read(this, data, data.position + length);
    }
    __publishBody(data: SWFData): void {
      write(this, data);
    }
    clone(): Tag {
      return copy(this, new c());
    }
    override __text(indent: uint): string {
      return text(this as unknown as Fields<R>, indent);
    }
  };
  define(c, name, {
    plain: true,
    implements: as ? [as as Interface<Tag>] : [],
    defaults: { __hasLongHeader: hasLongHeader },
  });
  const tagName = name.slice(name.indexOf('::Tag') + '::Tag'.length);
  if (isOnlyWritten) SWFTagFactory.describe(c, tagName, version, level);
  else SWFTagFactory.register(c, tagName, version, level);
  return c as unknown as TagClass<R>;
}
