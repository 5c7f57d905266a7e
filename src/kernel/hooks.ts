/**
 * Functions that the kernel calls, but which the class library implements. It assigns them when it is loaded: search for
 * "kernelHooks.unpackRecord =". `playerglobal/native/hooks.ts` does the same for the layers above.
 */
export const kernelHooks: {
  /** Decompresses a class record from Base64 text. */
  unpackRecord: (text: string) => string;
} = {
  unpackRecord() {
    throw new Error('A compressed class record was read before the byte buffers started');
  },
};
