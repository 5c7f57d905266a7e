// Records that connect names with characters, frames and registers.
import { ENCODED_U32, recordOf, STRING, UI8, UI16 } from '../layout';

/** A character and the name under which other films can import it. */
export const SWFAsset = recordOf(
  'flash.__native.format.swf.data::SWFAsset',
  { characterId: UI16, name: STRING },
  ({ characterId, name }) => `CharacterID: ${characterId}, Name: ${name}`,
);
export type SWFAsset = InstanceType<typeof SWFAsset>;

/** A character and the class that it is linked to. Id 0 is the main timeline. */
export const SWFSymbol = recordOf(
  'flash.__native.format.swf.data::SWFSymbol',
  { tagId: UI16, name: STRING },
  ({ tagId, name }) => `TagID: ${tagId}, Name: ${name}`,
);
export type SWFSymbol = InstanceType<typeof SWFSymbol>;

/** The start of a scene. Scenes and frame labels count frames from 0. */
export const SWFScene = recordOf(
  'flash.__native.format.swf.data::SWFScene',
  { offset: ENCODED_U32, name: STRING },
  ({ offset, name }) => `Frame: ${offset}, Name: ${name}`,
);
export type SWFScene = InstanceType<typeof SWFScene>;
export const SWFFrameLabel = recordOf(
  'flash.__native.format.swf.data::SWFFrameLabel',
  { frameNumber: ENCODED_U32, name: STRING },
  ({ frameNumber, name }) => `Frame: ${frameNumber}, Name: ${name}`,
);
export type SWFFrameLabel = InstanceType<typeof SWFFrameLabel>;

/** A parameter of an old (AVM1) function, passed in a register or, if `register` is 0, in the variable `name`. */
export const SWFRegisterParam = recordOf(
  'flash.__native.format.swf.data::SWFRegisterParam',
  { register: UI8, name: STRING },
  ({ register, name }) => `$${register}:${name}`,
);
export type SWFRegisterParam = InstanceType<typeof SWFRegisterParam>;
