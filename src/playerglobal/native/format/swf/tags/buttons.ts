import { SWFColorTransform } from '../data/SWFColorTransform';
import { record, UI16 } from '../layout';
import { IDefinitionTag } from './ITag';
import { tagOf } from './tagOf';

/** Colours the characters of a button of the first generation. */
export const TagDefineButtonCxform = tagOf(
  'flash.__native.format.swf.tags::TagDefineButtonCxform',
  { type: 23, version: 2, as: IDefinitionTag },
  [
    ['characterId', UI16],
    ['buttonColorTransform', record(SWFColorTransform)],
  ],
  ({ characterId, buttonColorTransform }) => `ID: ${characterId}, ColorTransform: ${buttonColorTransform}`,
);
