import { define } from '../../kernel/asc';
import { kernelHooks } from '../../kernel/hooks';
import { Base64 as KernelBase64 } from '../../kernel/utils/base64';
import { ByteArray } from './ByteArray';

/** Converts bytes to base64 text and back. Decoding stops at the first invalid character, such as a line break. */
export class Base64 {
  static encode(bytes: ByteArray): string {
    return KernelBase64.encode(bytes.__bytes);
  }
  static decode(text: string): ByteArray {
    const [sound] = String(text).match(/^[A-Za-z0-9+/]*/)!;
    return new ByteArray().__fromArrayBuffer(KernelBase64.decode(sound));
  }
  static {
    define(this, 'flash.__native.utils::Base64', { plain: true });
  }
}

kernelHooks.unpackRecord = (text) => {
  const bytes = Base64.decode(text);
  bytes.uncompress();
  return bytes.toString();
};
