import { strict } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { surfaceClass } from '../native/utils/surface';
import { NetStream } from '../net/NetStream';
import { AVStream } from './avStreams';
import { Camera } from './Camera';

/** A video layer behind the stage. Web views don't support it. */
export const StageVideo = surfaceClass('flash.media::StageVideo', {
  base: EventDispatcher,
  fixed: { colorSpaces: null, depth: 0, pan: null, videoHeight: 0, videoWidth: 0, viewPort: null, zoom: null },
  idle: {
    attachAVStream: [(v) => strict(v, AVStream)],
    attachCamera: [(v) => strict(v, Camera)],
    attachNetStream: [(v) => strict(v, NetStream)],
  },
});
