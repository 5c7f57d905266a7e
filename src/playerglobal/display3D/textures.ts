/*
 * Wraps the internal textures in event dispatchers. Uploads check and convert their arguments and
 * pass them on synchronously to the internal texture, which each wrapper holds for its whole life.
 * Readiness is announced by a "textureReady" event from the base class: compressed uploads request
 * it with a short delay, while video textures send it when the internal texture calls back.
 */
import { define, type int, strict, uint } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import { BitmapData } from '../display/BitmapData';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { uploadATF } from '../native/format/uploadATF';
import type { WCubeTexture } from '../native/renderer3D/WCubeTexture';
import type { WRectangleTexture } from '../native/renderer3D/WRectangleTexture';
import type { WTexture } from '../native/renderer3D/WTexture';
import type { WTextureBase } from '../native/renderer3D/WTextureBase';
import type { VideoStream, WVideoTexture } from '../native/renderer3D/WVideoTexture';
import { ByteArray } from '../utils/ByteArray';
import { setTimeout } from '../utils/functions';

/**
 * Streams and cameras are identified by their qualified names, so this module needs no runtime
 * import of their classes.
 */
const streams: Named<VideoStream> = { name: 'flash.net::NetStream' };
const cameras: Named<object> = { name: 'flash.media::Camera' };

/** The base class of textures. Each is the public interface of an internal texture. */
export class TextureBase<T extends WTextureBase = WTextureBase> extends EventDispatcher {
  constructor(readonly __native: T) {
    super();
  }
  dispose(): void {
    this.__native.dispose();
  }
  /**
   * Dispatches synchronously, so listeners run before this method returns.
   */
  __sendReady(): void {
    this.dispatchEvent(new Event(Event.TEXTURE_READY));
  }
  __sendReadySoon(): void {
    // The delay lets the calling code finish first, so a listener that is added right after the
    // upload call still receives the event.
    setTimeout(() => this.__sendReady(), 1);
  }
  static {
    define(this, 'flash.display3D.textures::TextureBase');
  }
}

export class Texture extends TextureBase<WTexture> {
  uploadFromBitmapData(source: BitmapData, miplevel: uint = 0): void {
    // Level 0 is the default, so callers without mipmaps can leave out the second argument.
    this.__native.uploadFromBitmapData(strict(source, BitmapData), uint(miplevel));
  }
  uploadFromByteArray(data: ByteArray, byteArrayOffset: uint, miplevel: uint = 0): void {
    this.__native.uploadFromByteArray(strict(data, ByteArray), uint(byteArrayOffset), uint(miplevel));
  }
  /**
   * Uploads a texture file in the ATF format. Does nothing if `data` has another format. `async`: true also dispatches
   * "textureReady" afterwards; the upload itself is always synchronous.
   */
  uploadCompressedTextureFromByteArray(data: ByteArray, byteArrayOffset: uint, async = false): void {
    // The `!` is only for the type checker; a null that `strict` lets through would reach
    // `uploadATF`.
    uploadATF(this.__native, strict(data, ByteArray)!, uint(byteArrayOffset));
    // The event says that the call is over, not that the data was accepted: it is also sent if
    // `data` had another format and nothing was uploaded. An error thrown above prevents it.
    if (async) this.__sendReadySoon();
  }
  static {
    define(this, 'flash.display3D.textures::Texture');
  }
}

/** A texture with six sides, in the order +x, -x, +y, -y, +z, -z. */
export class CubeTexture extends TextureBase<WCubeTexture> {
  uploadFromBitmapData(source: BitmapData, side: uint, miplevel: uint = 0): void {
    // `side` is an index into the order given above, so 0 is +x and 5 is -z.
    this.__native.uploadFromBitmapData(strict(source, BitmapData), uint(side), uint(miplevel));
  }
  uploadFromByteArray(data: ByteArray, byteArrayOffset: uint, side: uint, miplevel: uint = 0): void {
    this.__native.uploadFromByteArray(strict(data, ByteArray), uint(byteArrayOffset), uint(side), uint(miplevel));
  }
  /** Has no effect, because cube textures don't support the ATF format. */
  uploadCompressedTextureFromByteArray(data: ByteArray, _byteArrayOffset: uint, async = false): void {
    // Called for its check alone, as the result is discarded. If it throws, no event is scheduled.
    strict(data, ByteArray);
    // Code that waits for "textureReady" before it continues isn't left hanging, even though
    // nothing is uploaded.
    if (async) this.__sendReadySoon();
  }
  static {
    define(this, 'flash.display3D.textures::CubeTexture');
  }
}

export class RectangleTexture extends TextureBase<WRectangleTexture> {
  uploadFromBitmapData(source: BitmapData): void {
    this.__native.uploadFromBitmapData(strict(source, BitmapData));
  }
  uploadFromByteArray(data: ByteArray, byteArrayOffset: uint): void {
    this.__native.uploadFromByteArray(strict(data, ByteArray), uint(byteArrayOffset));
  }
  static {
    define(this, 'flash.display3D.textures::RectangleTexture');
  }
}

export class VideoTexture extends TextureBase<WVideoTexture> {
  constructor(native: WVideoTexture) {
    super(native);
    // Must follow `super`, because the arrow function uses `this`. The internal texture has a
    // single callback slot and now refers back to this wrapper; a second wrapper around the same
    // texture would take over its events.
    native.__onReady = () => this.__sendReady();
  }
  get videoWidth(): int {
    // Read from the internal texture at each access and not cached here, so callers see its
    // current size.
    return this.__native.videoWidth;
  }
  get videoHeight(): int {
    return this.__native.videoHeight;
  }
  attachNetStream(netStream: VideoStream): void {
    this.__native.attachNetStream(strictNamed(netStream, streams));
  }
  attachCamera(theCamera: object): void {
    strictNamed(theCamera, cameras);
  }
  static {
    define(this, 'flash.display3D.textures::VideoTexture');
  }
}
