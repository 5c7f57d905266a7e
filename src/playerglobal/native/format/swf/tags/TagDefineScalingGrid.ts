import { SWFRectangle } from '../data/SWFRectangle';
import { record, UI16 } from '../layout';
import { IDefinitionTag } from './ITag';
import { tagOf } from './tagOf';

/** The centre area of a character that is scaled as a 9-slice grid. */
export const TagDefineScalingGrid = tagOf(
  'flash.__native.format.swf.tags::TagDefineScalingGrid',
  { type: 78, version: 8, as: IDefinitionTag },
  { characterId: UI16, splitter: record(SWFRectangle) },
  ({ characterId, splitter }) => `CharacterID: ${characterId}, Splitter: ${splitter}`,
);
export type TagDefineScalingGrid = InstanceType<typeof TagDefineScalingGrid>;
