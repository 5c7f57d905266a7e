import { SWFColorTransform } from '../data/SWFColorTransform';
import { record, UI16 } from '../layout';
import { IDefinitionTag } from './ITag';
import { tagOf } from './tagOf';

/** A colour transform for the characters of a `TagDefineButton`. */
export const TagDefineButtonCxform = tagOf(
  'flash.__native.format.swf.tags::TagDefineButtonCxform',
  { type: 23, version: 2, as: IDefinitionTag },
  { characterId: UI16, buttonColorTransform: record(SWFColorTransform) },
  ({ characterId, buttonColorTransform }) => `ID: ${characterId}, ColorTransform: ${buttonColorTransform}`,
);
