/*
 * Declares the stream and the promise through which an application would read a picture or video
 * from the camera. `InputMediaStream` is just a table of absent and failing members.
 * `MediaPromise` can pass the events of an inner stream on to its own listeners, from registration
 * until the stream reports that it was closed.
 */
import { define } from '../../kernel/asc';
import { IFilePromise } from '../desktop/IFilePromise';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { type ErrorEvent, IOErrorEvent, ProgressEvent } from '../events/statusEvents';
import { addUnbacked, surfaceClass } from '../native/utils/surface';
import { IDataInput } from '../utils/IDataInput';

/**
 * Registering and unregistering both go through this list, so each listener that is added can also
 * be removed.
 */
const REFLECTED = [Event.COMPLETE, ProgressEvent.PROGRESS, IOErrorEvent.IO_ERROR, Event.CLOSE];

export const InputMediaStream = surfaceClass('flash.media::InputMediaStream', {
  base: EventDispatcher,
  implements: [IDataInput],
  absent: ['bytesAvailable', 'endian', 'objectEncoding'],
  failing: [
    ...['open', 'close', 'readBoolean', 'readByte', 'readBytes', 'readDouble', 'readFloat', 'readInt'],
    ...['readMultiByte', 'readObject', 'readShort', 'readUnsignedByte', 'readUnsignedInt', 'readUnsignedShort'],
    ...['readUTF', 'readUTFBytes'],
  ],
});

/** A picture or video that the phone's camera has taken. Cameras aren't supported, so it can't be opened. */
export class MediaPromise extends EventDispatcher {
  declare readonly file: unknown;
  declare readonly mediaType: string;
  declare readonly relativePath: string;
  declare readonly open: () => IDataInput;
  /**
   * While this is null, `close` and the two methods for event handlers do nothing.
   */
  _stream: (EventDispatcher & { close(): void }) | null = null;
  get isAsync(): boolean {
    return true;
  }
  close(): void {
    this._stream?.close();
  }
  reportError(e: ErrorEvent): void {
    this.dispatchEvent(e);
  }
  registerEventHandlers(): void {
    for (const type of REFLECTED) this._stream?.addEventListener(type, this.reflectURLStreamEvent);
  }
  unregisterEventHandlers(): void {
    // Removal needs the same function that was added, so the method itself is passed and not a new
    // closure.
    for (const type of REFLECTED) this._stream?.removeEventListener(type, this.reflectURLStreamEvent);
  }
  reflectURLStreamEvent(event: Event): void {
    if (event instanceof IOErrorEvent) this.reportError(event);
    else this.dispatchEvent(event);
    // The listeners stay after a complete or error event, because a close event can still follow.
    // They are removed after the close event has been passed on.
    if (event.type === Event.CLOSE) this.unregisterEventHandlers();
  }
  static {
    addUnbacked(this.prototype, {
      absent: ['mediaType', 'relativePath'],
      failing: ['getURI', 'getMediaStreamObject', 'open', 'file'],
    });
    define(this, 'flash.media::MediaPromise', { implements: [IFilePromise] });
  }
}
