// Checks WebGL in page tests. After a GL error, the next call that draws, uploads or reads throws. Calls are counted by
// name.
import { test } from 'node:test';
import { WContext3D } from '../../src/playerglobal/native/renderer3D/WContext3D';

const calls = new Map<string, number>();
/**
 * The GL functions after which `getError` is called. That waits for the GPU, so it isn't done after every call. The
 * browser keeps an error until the next call of `getError`.
 */
const CHECKED = /^(draw|tex|copy|readPixels|clear$|bufferData)/;
for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext])
  for (const name of Object.getOwnPropertyNames(prototype)) {
    const { value: call } = Object.getOwnPropertyDescriptor(prototype, name) ?? {};
    if (typeof call !== 'function' || name === 'getError' || name === 'constructor') continue;
    Object.defineProperty(prototype, name, {
      value(this: WebGLRenderingContext, ...args: unknown[]) {
        calls.set(name, (calls.get(name) ?? 0) + 1);
        const result = call.apply(this, args);
        const error = CHECKED.test(name) ? this.getError() : 0;
        if (error && error !== this.CONTEXT_LOST_WEBGL) throw new Error(`GL error ${error}, at the latest by ${name}`);
        return result;
      },
    });
  }

/** Returns how often `work` calls each GL function. */
export function callsOf(work: () => void): Record<string, number> {
  calls.clear();
  work();
  return Object.fromEntries(calls);
}

/** Adds one test for each WebGL version. Contexts that the test creates use that version. */
export function testOnBothVersions(name: string, body: (version: 1 | 2) => void | Promise<void>): void {
  for (const version of [1, 2] as const)
    test(`${name}, WebGL ${version}`, async () => {
      WContext3D.sMaxVersion = version;
      await body(version);
    });
}
