// Tags that end frames or timelines, or divide them into scenes.
import { SWFFrameLabel, SWFScene } from '../data/names';
import { ENCODED_U32, list } from '../layout';
import { listing } from '../text';
import { IDisplayListTag } from './ITag';
import { tagOf } from './tagOf';

export const TagEnd = tagOf('flash.__native.format.swf.tags::TagEnd', { type: 0, version: 1 }, {});
export const TagShowFrame = tagOf(
  'flash.__native.format.swf.tags::TagShowFrame',
  { type: 1, version: 1, as: IDisplayListTag },
  {},
);
/** The scenes of the main timeline. `frameLabels` are only stored; timelines use the labels from `TagFrameLabel`. */
export const TagDefineSceneAndFrameLabelData = tagOf(
  'flash.__native.format.swf.tags::TagDefineSceneAndFrameLabelData',
  { type: 86, version: 9 },
  { scenes: list(ENCODED_U32, SWFScene), frameLabels: list(ENCODED_U32, SWFFrameLabel) },
  ({ scenes, frameLabels }, indent) =>
    listing('Scenes', scenes, indent + 2) + listing('FrameLabels', frameLabels, indent + 2),
);
